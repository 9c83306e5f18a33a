/*
 * Spawns one pooled projectile: finds the place the shot leaves from, scatters it at random if
 * asked to, picks this shot's angle and rotation, then hands caster, target and use to the
 * projectile. The picked values are written into the caller's SkillUseInfo and stay there after
 * the call.
 */
#include "battle/units/ProjectileCreator.h"

#include <algorithm>

#include "core/math/RandomMT.h"

REGISTER_COMPONENT(ProjectileCreator)

CreatedStuff* ProjectileCreator::Create(SceneObject& creator, SceneObject* target,
                                        SceneObject* sender, Vec3 targetPosition,
                                        SkillUseInfo& info) {
    bool fromTarget = startType == ProjectileStartType::Target;
    // A start at the target is taken anew on each call, whereas the caster, once filled in, is
    // kept until OnDisabled.
    if (!shootTransform || fromTarget) {
        useStartTypeShootTransform = true;
        shootTransform = fromTarget ? target : &creator;
        if (!shootTransform)
            return nullptr;
    }
    Vec3 position = shootTransform->Position() + shootOffSet;
    if (!Near(shootAddRandomRange, {})) {
        const Vec3& r = shootAddRandomRange;
        position.x += RandomMT::Range(-r.x, r.x);
        position.y += RandomMT::Range(-r.y, r.y);
        position.z += RandomMT::Range(-r.z, r.z);
    }
    // With the values {0, 15}, shots 0, 1 and 2 get 0, 15 and 15; an empty list leaves what info
    // already holds.
    auto ofShot = [&](const std::vector<float>& values, float otherwise) {
        return values.empty() ? otherwise
                              : values[std::min<size_t>(info.channelingIdx, values.size() - 1)];
    };
    info.shotAngle = ofShot(shotAngles, info.shotAngle);
    info.shotRotation = ofShot(shotRotations, info.shotRotation);
    Quat rotation = shotZeroRotation ? Quat{} : Quat::Look(shootTransform->Forward().Flat());
    Projectile& projectile = Projectile::Spawn(*projectilePref, position, rotation);
    projectile.Init(&creator, target, info);
    return projectile.GetComponent<CreatedStuff>();
}

CreatedStuff* ProjectileCreator::CreateForEmptyTarget(SceneObject& creator, SceneObject* sender,
                                                      Vec3 targetPosition, SkillUseInfo& info) {
    // With no target, a start type of Target has no place to shoot from, so this returns null.
    return Create(creator, nullptr, sender, targetPosition, info);
}

void ProjectileCreator::OnDisabled() {
    ObjectCreator::OnDisabled();
    if (useStartTypeShootTransform)
        shootTransform = nullptr;
}
