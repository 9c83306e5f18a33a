/*
 * Fills the creator's target list by passing the sector entities of the units involved to the
 * static search.
 */
#include "battle/units/TargetTypeCreator.h"

#include "battle/skills/TargetSearcherStatic.h"

REGISTER_COMPONENT(TargetTypeCreator)

void TargetTypeCreator::SetTargetList(SceneObject& creator, SceneObject* target,
                                      SceneObject* sender, Vec3 targetPosition,
                                      bool isMeleeSearch) {
    // A missing unit becomes a null entity.
    auto entityOf = [](const SceneObject* unit) {
        return unit ? unit->GetComponent<SectorEntity>() : nullptr;
    };
    // Emptied first, so nobody from an earlier search stays in the list.
    targetList.clear();
    TargetSearcherStatic::GetTarget(targetType, entityOf(&creator), entityOf(target),
                                    entityOf(sender), targetPosition, targetSearcher, targetList,
                                    isMeleeSearch);
}
