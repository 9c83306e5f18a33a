#pragma once

#include "battle/skills/TargetSearcherCircle.h"
#include "battle/skills/TargetType.h"
#include "battle/units/ObjectCreator.h"

// A creator that says whom it serves: the target, its surroundings, the caster and so on.
class TargetTypeCreator : public ObjectCreator {
    COMPONENT(TargetTypeCreator, ObjectCreator, targetType, targetSearcher)

    TargetType targetType = TargetType::Target;
    TargetSearcherCircle targetSearcher;

    void SetTargetList(SceneObject& creator, SceneObject* target, SceneObject* sender,
                       Vec3 targetPosition, bool isMeleeSearch) override;
};
