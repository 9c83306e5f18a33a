#include "ui/heroes/research/ResearchTexts.h"

#include "data/tables/CharacterUpgradeCsvData.h"
#include "ui/framework/LocalizeString.h"

std::string ResearchTexts::PerLevel(const CharacterUpgradeCsvData& row) {
    return Format(Format(LC("레벨당 {0}"), row.desc), row.value, row.goldBonus, row.ingotBonus,
                  row.levelUpBonus, row.addTeamLevel);
}

std::string ResearchTexts::AtLevel(const CharacterUpgradeCsvData& row, int level) {
    return Format(row.ColoredDesc(level), row.GetUpgradeValue(level), row.GetGoldBonus(level),
                  row.GetIngotBonus(level), row.GetLevelUpBonus(level), row.GetAddTeamLevel(level));
}
