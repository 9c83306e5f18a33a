#pragma once

#include <string>

class CharacterUpgradeCsvData;

// What a research of the dungeons or of the heroes gives: for each level, and at one level.
namespace ResearchTexts {

std::string PerLevel(const CharacterUpgradeCsvData& row);
std::string AtLevel(const CharacterUpgradeCsvData& row, int level);

}  // namespace ResearchTexts
