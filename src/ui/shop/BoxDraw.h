#pragma once

#include <array>
#include <vector>

#include "data/VEKReward.h"

class TreasureBoxCsvData;

// What comes out of treasure boxes. All rolls are those of `Random::rules`.
namespace BoxDraw {

constexpr int diaBoxIdx = 38;
constexpr std::array<float, 10> DiaBoxRates{5, 5, 10, 10, 20, 20, 10, 10, 5, 5};  // by slot, in %
constexpr int mostAtOnce = 300;

int MostBoxes(const TreasureBoxCsvData& box);  // that give `mostAtOnce` rewards
// Opens `count` boxes whose row stands at `boxIdx` of the table. Gold and ingots are raised by
// `goldUp` percent and stand in the big amount.
std::vector<VEKReward> Open(const TreasureBoxCsvData& box, int boxIdx, int count, double goldUp);
// Adds it to the line of its kind. Each piece to wear keeps a line of its own.
void Merge(std::vector<VEKReward>& lines, const VEKReward& reward);

}  // namespace BoxDraw
