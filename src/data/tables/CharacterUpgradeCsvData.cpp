/*
 * Reads the account-wide upgrades and works out their prices and values by level, either from the
 * level table or from the row's own formula, depending on whether the row's multiplier is above 0.
 * Load prepares the descriptions in steps: translate, fill in the condition range, then make the
 * green and red copies. The monsters' names are still unknown at that point, so {8} stays in the
 * texts until ConvertMonsterName is called.
 */
#include "data/tables/CharacterUpgradeCsvData.h"

#include <cmath>

#include "data/DataPorts.h"
#include "data/csv/CsvReader.h"
#include "data/tables/CharacterCsvData.h"
#include "data/tables/LevelCsvData.h"
#include "data/text/ColorPlaceholders.h"
#include "data/text/KoreanUtil.h"
#include "data/text/LocalizeManager.h"
#include "engine/text/Format.h"

int64_t CharacterUpgradeCsvData::GetPrice(int addUpgrade) const {
    return PriceAbove(DataPorts::upgradeLevel(uniqueIdStr) + addUpgrade);
}

int64_t CharacterUpgradeCsvData::PriceAbove(int level) const {
    if (levelPriceMul > 0)
        return LevelCsvData::At(level + 1).needExp * levelPriceMul;
    // Without a jump level the price grows evenly.
    double steps = jumpLevel > 0 ? std::floor(level / jumpLevel) : 0;
    // With upgradePrice 100, addPrice 10, increasePrice 2 and jumpLevel 10, level 25 has passed
    // two jumps: 100 + 10 * 4 * 25 = 1100.
    double price = upgradePrice + std::floor(addPrice * std::pow(increasePrice, steps) * level);
    // Converting a double beyond the range of int64_t is undefined, so huge prices stop at the
    // maximum.
    return price < 9e18 ? int64_t(price) : INT64_MAX;
}

double CharacterUpgradeCsvData::GetUpgradeValue(int level) const {
    return levelValueMul > 0 ? LevelCsvData::At(level).researchIncrease * levelValueMul
                             : value * level;
}

double CharacterUpgradeCsvData::GetUpgradeAddValue(int level) const {
    // Without the level table each level adds the same `value`, in step with GetUpgradeValue.
    return levelValueMul > 0 ? LevelCsvData::At(level).researchIncreaseAdd * levelValueMul : value;
}

double CharacterUpgradeCsvData::GetLevelUpBonus(int level) const {
    // This bonus compounds while the others grow evenly: 1.1 gives 1.21 at level 2, and level 0
    // gives 1.
    return std::pow(levelUpBonus, level);
}

double CharacterUpgradeCsvData::GetFirstLineMinValue() const {
    // Below 1 the distance is stretched on the reciprocal, which keeps the result above 0: 0.8 is
    // 1 / 1.25 and becomes 1 / 1.375, about 0.727.
    return minValue >= 1 ? minValue : 1 / (1 + (1 / minValue - 1) * 1.5);
}

double CharacterUpgradeCsvData::GetFirstLineMaxValue() const {
    // 1.2 becomes 1.3; a maximum below 1 stays as it is.
    return maxValue < 1 ? maxValue : 1 + (maxValue - 1) * 1.5;
}

void CharacterUpgradeCsvData::StaticInit() {
    dict.clear();
    typeListDict.clear();
}

bool CharacterUpgradeCsvData::Load() {
    typeListDict.clear();
    OrderedMap<std::string, CharacterUpgradeCsvData*> rows;
    bool read = CsvReader::ReadObject(rows, "uniqueId", "Tables/Brannic - Upgrade");
    dict = std::move(rows);
    if (!read)
        return false;
    for (auto& [id, row] : dict) {
        row->uniqueIdStr = row->uniqueId;
        row->name = LocalizeManager::GetString(row->name);
        row->desc = LocalizeManager::GetString(row->desc);
        if (row->desc.find("{6}") != std::string::npos &&
            row->desc.find("{7}") != std::string::npos) {
            // The two placeholders span ten values: a conditionValue of 20 is shown as 11 and 20.
            row->desc = ReplaceAll(row->desc, "{6}", NumberText(row->conditionValue - 9, "N0"));
            row->desc = ReplaceAll(row->desc, "{7}", NumberText(row->conditionValue, "N0"));
        }
        bool found = false;
        std::string green = ColorPlaceholders(row->desc, 5, "#00ff00", &found);
        // Otherwise the coloured texts remain as the table gave them.
        if (found) {
            row->descGreenColored = green;
            row->descRedColored = ColorPlaceholders(row->desc, 5, "#ff0000");
        }
        typeListDict[row->type].push_back(row);
    }
    return true;
}

void CharacterUpgradeCsvData::ConvertMonsterName() {
    for (auto& [id, row] : dict) {
        if (row->desc.find("{8}") == std::string::npos)
            continue;
        // A monster's upgrade carries the monster's own id, so the row's key finds the fighter.
        CharacterCsvData** fighter = CharacterCsvData::dict.Find(id);
        if (!fighter)
            throw Error(ErrorKind::notFound,
                        "Upgrade " + id + ": its description names a monster that does not exist");
        const std::string& monster = (*fighter)->name;
        // The coloured copies were made in Load and need the name as well. The particle has to be
        // replaced first, while {8} still marks its place; it is "과" after a final consonant and
        // "와" after a vowel.
        for (std::string* text : {&row->desc, &row->descGreenColored, &row->descRedColored}) {
            // Only the particle behind the name bends to it; "효과" stays.
            if (LocalizeManager::IsKorean())
                *text =
                    ReplaceAll(*text, "{8}과",
                               "{8}" + KoreanUtil::GetComleteWordByJongsung(monster, "과", "와"));
            *text = ReplaceAll(*text, "{8}", monster);
        }
    }
}

std::pair<int, int64_t> CharacterUpgradeCsvData::GetBatchPrice(int level, int wanted) const {
    int count = 0;
    int64_t total = 0;
    // With a cap of 10, level 8 and 5 wanted, the loop stops after two levels and adds
    // PriceAbove(8) and PriceAbove(9).
    for (; count < wanted && !IsMaxUpgrade(level + count); ++count) {
        int64_t price = PriceAbove(level + count);
        // Compared before adding, so the total sticks at the maximum instead of overflowing.
        total = price > INT64_MAX - total ? INT64_MAX : total + price;
    }
    return {count, total};
}

bool CharacterUpgradeCsvData::IsOfType(const std::string& uniqueId, Type type) {
    auto row = dict.find(uniqueId);
    return row != dict.end() && row->second->type == type;
}
