#pragma once

#include <string>

class CharacterUpgradeCsvData;

// What a research of the dungeons or of the heroes gives: for each level, and at one level.
namespace ResearchTexts {

std::string PerLevel(const CharacterUpgradeCsvData& row);
// Before the first level, a discount says what that level will give.
std::string AtLevel(const CharacterUpgradeCsvData& row, int level);
// Large values as prices are written.
std::string Amount(double value);

}  // namespace ResearchTexts
