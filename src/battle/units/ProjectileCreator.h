#pragma once

#include "battle/skills/Projectile.h"
#include "battle/units/TargetTypeCreator.h"

ENUM(ProjectileStartType, Creator, Target)

// Shoots one projectile at each target.
class ProjectileCreator : public TargetTypeCreator {
    COMPONENT(ProjectileCreator, TargetTypeCreator, startType, projectilePref, shootTransform,
              shootOffSet, shootAddRandomRange, shotZeroRotation, shotAngles, shotRotations)

    ProjectileStartType startType = ProjectileStartType::Creator;
    Ref<Projectile> projectilePref;
    Ref<SceneObject> shootTransform;  // where the shot leaves; from the start type when none
    bool useStartTypeShootTransform = false;
    Vec3 shootOffSet;
    Vec3 shootAddRandomRange;
    bool shotZeroRotation = false;
    // One for each shot of a use; the last counts for all further ones.
    std::vector<float> shotAngles, shotRotations;

    CreatedStuff* Create(SceneObject& creator, SceneObject* target, SceneObject* sender,
                         Vec3 targetPosition, SkillUseInfo& info) override;
    CreatedStuff* CreateForEmptyTarget(SceneObject& creator, SceneObject* sender,
                                       Vec3 targetPosition, SkillUseInfo& info) override;
    void OnDisabled() override;
};
