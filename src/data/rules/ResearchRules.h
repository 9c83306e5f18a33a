#pragma once

#include <algorithm>
#include <cmath>

#include "data/GameConst.h"

namespace ResearchRules {

// How long the research of the next level takes.
inline float Seconds(int level) {
    return std::min(GameConst::ResearchDungeonMaxTime,
                    std::pow(GameConst::ResearchDungeonMultiplyTime, float(level)) *
                        GameConst::ResearchDungeonBaseTime);
}

// What it costs to skip so many blocks of five minutes of a research that costs `price`.
inline double CompleteNowPrice(double unit, int64_t price) {
    return unit * double(GameConst::ResearchDungeonCompletePriceRate * float(price));
}

}  // namespace ResearchRules
