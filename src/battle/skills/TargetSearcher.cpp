/*
 * Accepts a unit that meets the condition and then every checker, stopping at the first refusal. A
 * null target is refused; owner must not be null.
 */
#include "battle/skills/TargetSearcher.h"

#include "battle/units/Life.h"
#include "engine/scene/SceneObject.h"
#include "player/AttributeContainer.h"

bool TargetSearcher::IsValidTarget(const SectorEntity* owner, const SectorEntity* target) const {
    if (!target || !targetCondition.IsValid(*owner->life->attr, *target->life->attr))
        return false;
    for (const RequireChecker& checker : requireCheckers)
        if (!checker.Check(*owner, *target))
            return false;
    return true;
}
