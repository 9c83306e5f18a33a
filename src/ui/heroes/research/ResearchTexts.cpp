#include "ui/heroes/research/ResearchTexts.h"

#include <algorithm>
#include <cmath>

#include "data/tables/CharacterUpgradeCsvData.h"
#include "data/text/NumberHelper.h"
#include "ui/framework/LocalizeString.h"

std::string ResearchTexts::PerLevel(const CharacterUpgradeCsvData& row) {
    return Format(Format(LC("레벨당 {0}"), row.desc), row.value, row.goldBonus, row.ingotBonus,
                  row.levelUpBonus, row.addTeamLevel);
}

std::string ResearchTexts::AtLevel(const CharacterUpgradeCsvData& row, int level) {
    double discount = std::round(row.GetLevelUpBonus(std::max(level, 1)) * 100) / 100;
    return Format(row.ColoredDesc(level), Amount(row.GetUpgradeValue(level)),
                  row.GetGoldBonus(level), row.GetIngotBonus(level), discount,
                  row.GetAddTeamLevel(level));
}

std::string ResearchTexts::Amount(double value) {
    if (value >= 100'000)
        return NumberHelper::GetNumString(value, 0);
    return value < 1000 ? Format("{0}", value) : ToStringLC(value, "N0");
}
