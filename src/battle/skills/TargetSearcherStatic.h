#pragma once

#include "battle/skills/TargetSearcherCircle.h"
#include "battle/skills/TargetType.h"

// The target rules of creators.
class TargetSearcherStatic {
public:
    // Adds to `targetList` whom the rule reaches; the circle rules fill it anew.
    static void GetTarget(TargetType targetType, SectorEntity* entity, SectorEntity* target,
                          SectorEntity* sender, Vec3 targetPosition,
                          const TargetSearcherCircle& targetSearcher, EntityList& targetList,
                          bool isMeleeSearch);

    // Drops invalid units and cuts the rest to the searcher's limit, best first.
    static void CheckValid(const SectorEntity* self, const SectorEntity* splashTarget,
                           const TargetSearcher& targetSearcher, EntityList& targetList);
};
