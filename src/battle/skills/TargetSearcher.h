#pragma once

#include <vector>

#include "battle/skills/RequireChecker.h"
#include "battle/skills/SortType.h"
#include "battle/skills/TargetCondition.h"

// Says which units are valid targets, and how many of them to keep.
struct TargetSearcher {
    FIELDS(TargetSearcher, targetCondition, requireCheckers, targetLimitCount,
           sortTypeForTargetLimit, sortOrderForTargetLimit)

    TargetCondition targetCondition;
    std::vector<RequireChecker> requireCheckers;
    int targetLimitCount = 0;  // 0: all
    SortType sortTypeForTargetLimit = SortType::Distance;
    int sortOrderForTargetLimit = 0;

    bool IsValidTarget(const SectorEntity* owner, const SectorEntity* target) const;
};
