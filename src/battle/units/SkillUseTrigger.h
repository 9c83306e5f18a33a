#pragma once

#include "battle/units/ObjectCreator.h"

// Makes the caster use another of its skills, sometimes.
class SkillUseTrigger : public ObjectCreator {
    COMPONENT(SkillUseTrigger, ObjectCreator, createRate, skillName)

    float createRate = 1;
    std::string skillName;

    CreatedStuff* Create(SceneObject& creator, SceneObject* target, SceneObject* sender,
                         Vec3 targetPosition, SkillUseInfo& info) override;
};
