/*
 * Fills the description of a research with its numbers. PerLevel takes the row's plain values,
 * AtLevel what the row works out for a level. Both pass them by position, so the order of the
 * arguments has to fit the placeholders in the descriptions.
 */
#include "ui/heroes/research/ResearchTexts.h"

#include <cmath>
#include <string_view>
#include <utility>

#include "data/tables/CharacterUpgradeCsvData.h"
#include "data/text/NumberHelper.h"
#include "ui/framework/LocalizeString.h"

// How far something can grow stands in brackets, and is not what one level gives.
static std::string WithoutLimits(std::string text) {
    for (auto [open, close] : {std::pair{" (", ")"}, std::pair{"（", "）"}})
        for (size_t at = 0; (at = text.find(open, at)) != std::string::npos;) {
            size_t end = text.find(close, at);
            if (end == std::string::npos)
                break;
            // The bracket goes with the blank before it: "Attack {0} (max 50)" becomes "Attack
            // {0}". The next search starts at the same place, where the rest of the text has moved
            // up.
            text.erase(at, end + std::string_view(close).size() - at);
        }
    return text;
}

std::string ResearchTexts::PerLevel(const CharacterUpgradeCsvData& row) {
    // The inner call puts the description into the label with its placeholders intact, and the
    // outer one fills those.
    return Format(Format(LC("레벨당 {0}"), WithoutLimits(row.desc)), row.value, row.goldBonus,
                  row.ingotBonus, row.levelUpBonus, row.addTeamLevel);
}

std::string ResearchTexts::AtLevel(const CharacterUpgradeCsvData& row, int level) {
    // Rounded to two decimals: 0.126 becomes 0.13.
    double discount = std::round(row.GetLevelUpBonus(level) * 100) / 100;
    bool isMonster = row.type == CharacterUpgradeCsvData::Type::monster;
    return Format(row.ColoredDesc(level), Amount(row.GetUpgradeValue(level)),
                  row.GetGoldBonus(level), row.GetIngotBonus(level), discount,
                  isMonster ? row.GetMonsterBonus(level) : row.GetAddTeamLevel(level));
}

std::string ResearchTexts::Amount(double value) {
    if (value >= 100'000)
        return NumberHelper::GetNumString(value, 0);
    // 999 is written as it is, 1500 with the format N0, and from 100,000 on the branch above
    // applies.
    return value < 1000 ? Format("{0}", value) : ToStringLC(value, "N0");
}
