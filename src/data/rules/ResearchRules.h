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

}  // namespace ResearchRules
