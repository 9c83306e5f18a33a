// The upgrades of the account and the bonuses they add up to.

#include <algorithm>

#include "core/collections/DictionaryExtensions.h"
#include "data/GameConst.h"
#include "data/tables/CharacterUpgradeCsvData.h"
#include "player/AttributeContainer.h"
#include "player/User.h"

using Upgrade = CharacterUpgradeCsvData;

namespace {
// The loops below rely on getting an empty list for a type without rows, so that it adds nothing.
const std::vector<Upgrade*>& RowsOf(Upgrade::Type type) {
    return DictionaryExtensions::FindOrEmpty(Upgrade::typeListDict, type);
}

const Upgrade* RowOf(const std::string& uniqueId) {
    Upgrade** row = Upgrade::dict.Find(uniqueId);
    return row ? *row : nullptr;
}

// Which ten levels of a hero a row makes cheaper.
int LevelTens(const Upgrade& row) { return row.conditionValue / 10 - 1; }
}  // namespace

// The member pointer lets gold and ingots share one loop. Rows of other types than these three add
// nothing, even if they carry such a bonus.
double User::SumUpgrades(double (Upgrade::*value)(int) const) const {
    double sum = 0;
    for (Upgrade::Type type :
         {Upgrade::Type::dungeon, Upgrade::Type::hunter_rank, Upgrade::Type::hunter_level})
        for (const Upgrade* row : RowsOf(type))
            sum += (row->*value)(userInfo->GetUpgrade(row->uniqueId));
    return sum;
}

void User::CalcGoldBonus() { goldBonus = SumUpgrades(&Upgrade::GetGoldBonus); }
void User::CalcIngotBonus() { ingotBonus = SumUpgrades(&Upgrade::GetIngotBonus); }

void User::CalcTeamLevel() {
    // Counted afresh from 1 on each call, so repeated calls don't pile up.
    teamLevel = 1;
    for (const Upgrade* row : RowsOf(Upgrade::Type::dungeon))
        teamLevel += row->GetAddTeamLevel(userInfo->GetUpgrade(row->uniqueId));
}

// With team level 5 heroes stop at 15, unless MaxHunterLevel is lower.
int User::GetMaxLevel() const { return std::min(GameConst::MaxHunterLevel, teamLevel + 10); }

void User::CalcLevelUpBonus(int levelTens) {
    // LevelTens gives 2 for a conditionValue of 30 and -1 for one of 5; what has no place in the
    // array is dropped here.
    if (levelTens < 0 || levelTens >= int(levelUpBonuses.size()))
        return;
    double bonus = 1;
    for (Upgrade::Type type : {Upgrade::Type::hunter_rank, Upgrade::Type::hunter_level})
        for (const Upgrade* row : RowsOf(type))
            if (row->levelUpBonus != 0 && LevelTens(*row) == levelTens) {
                bonus *= row->GetLevelUpBonus(userInfo->GetUpgrade(row->uniqueId));
                // The break leaves the inner loop alone, so the first fitting row of each type
                // counts and at most two factors are multiplied.
                break;
            }
    levelUpBonuses[levelTens] = bonus;
}

// A bonus of 25 is kept as the factor 1.25. An unknown id leaves the map as it is.
void User::CalcMonsterBonus(const std::string& uniqueId) {
    if (const Upgrade* row = RowOf(uniqueId))
        monsterBonuses[uniqueId] = 1 + row->GetMonsterBonus(userInfo->GetUpgrade(uniqueId)) * 0.01;
}

void User::CalcAllBonuses() {
    CalcGoldBonus();
    CalcIngotBonus();
    for (int i = 0; i < int(levelUpBonuses.size()); ++i)
        CalcLevelUpBonus(i);
    CalcTeamLevel();
    for (const auto& [uniqueId, row] : Upgrade::dict)
        if (row->monsterBonus > 0)
            CalcMonsterBonus(uniqueId);
}

// Rebuilds just the totals this row feeds. They are worked out from the stored levels, so the new
// level must be in userInfo beforehand.
void User::RefreshBonuses(const Upgrade& row) {
    if (row.goldBonus > 0)
        CalcGoldBonus();
    if (row.ingotBonus > 0)
        CalcIngotBonus();
    if (row.levelUpBonus > 0)
        CalcLevelUpBonus(LevelTens(row));
    if (row.addTeamLevel > 0)
        CalcTeamLevel();
    if (row.monsterBonus > 0)
        CalcMonsterBonus(row.uniqueId);
}

// The id must have a row, because the result of RowOf is dereferenced here; both callers test that
// first.
void User::SetUpgradeLevel(const std::string& uniqueId, int level) {
    userInfo->myUpgrades[uniqueId].level = level;
    RefreshBonuses(*RowOf(uniqueId));
    SavePort::setInt("upgrade_" + uniqueId, level);
}

void User::AddUpgrade(const std::string& uniqueId, int addLevel) {
    if (!RowOf(uniqueId))
        return;
    int level = userInfo->GetUpgrade(uniqueId) + addLevel;
    SetUpgradeLevel(uniqueId, level);
    RecalcStatAll();
    CompleteEndedQuests();
    eventChangeUpgrade(uniqueId, level);
}

// Takes final levels, where AddUpgrade takes a step to add. Hero stats are recalculated once after
// the loop instead of once per upgrade.
void User::SetUpgrades(const OrderedMap<std::string, int>& levels) {
    for (const auto& [uniqueId, level] : levels) {
        const UpgradeInfo* known = userInfo->myUpgrades.Find(uniqueId);
        // A level that was not stored yet gets written even if it is 0, as known is null then.
        if (!RowOf(uniqueId) || (known && known->level == level))
            continue;
        SetUpgradeLevel(uniqueId, level);
        eventChangeUpgrade(uniqueId, level);
    }
    RecalcStatAll();
}

void User::RecalcStatAll() {
    for (const auto& attr : attrList)
        if (attr)
            attr->RecalcStatWithUpgradeEvent();
}
