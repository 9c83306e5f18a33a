/*
 * Builds a hero's record from a table row or from another hero, and answers questions about
 * experience and upgrades.
 */
#include "player/CharacterInfo.h"

#include <algorithm>

#include "data/rules/HeroRules.h"
#include "data/tables/CharacterCsvData.h"
#include "data/tables/CharacterUpgradeCsvData.h"
#include "data/tables/LevelCsvData.h"
#include "player/User.h"

// Keeps a pointer to the row, which therefore has to outlive the record.
CharacterInfo::CharacterInfo(const CharacterCsvData& row, int level)
    : uniqueId(row.uniqueId), level(level), grade(GetBaseGrade(row)), csvData(&row) {}

// Whatever is not cleared here, such as level and grade, carries over from the hero.
CharacterInfo CharacterInfo::CopyForSummon(const CharacterInfo& hero) {
    CharacterInfo copy = hero;
    copy.abilities = {};
    copy.abilityLockedInfos = {};
    copy.exp = 0;
    return copy;
}

int CharacterInfo::GetBaseGrade(const CharacterCsvData& row) {
    return HeroRules::FirstStars(row.rank);
}

// The bonus goes by full tens: level 37 asks for that of 3. Fractions are cut off, and the result
// is at least 1.
int64_t CharacterInfo::GetNeedExp() const {
    double exp = double(LevelCsvData::At(level).needExp) * User::LevelUpBonusOf(level / 10);
    return std::max<int64_t>(1, int64_t(exp));
}

int CharacterInfo::GetUpgrade(const std::string& key) const {
    auto upgrade = upgrades.find(key);
    return upgrade == upgrades.end() ? 0 : upgrade->second;
}

// A key that is missing stays missing.
void CharacterInfo::ResetUpgrade(const std::string& key) {
    if (upgrades.contains(key))
        upgrades[key] = 0;
}

int CharacterInfo::GetTotalSpecialLevel() const {
    int total = 0;
    auto specials =
        CharacterUpgradeCsvData::typeListDict.find(CharacterUpgradeCsvData::Type::special);
    if (specials != CharacterUpgradeCsvData::typeListDict.end())
        for (const auto* row : specials->second)
            total += GetUpgrade(row->uniqueIdStr);
    return total;
}
