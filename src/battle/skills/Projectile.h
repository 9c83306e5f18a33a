#pragma once

#include <limits>
#include <vector>

#include "battle/skills/SkillUseInfo.h"
#include "battle/units/PoolObject.h"

class ProjectileMove;

// Something thrown or shot. It flies through its moves one after another and then rests until it is
// needed again.
class Projectile : public PoolObject<Projectile> {
    COMPONENT(Projectile, PooledComponent, lifeTime)

    float lifeTime = std::numeric_limits<float>::infinity();

    Ref<SceneObject> creator;
    Ref<SceneObject> target;
    SkillUseInfo createInfo;
    std::vector<Ref<ProjectileMove>> projectileMoves;
    float remainLifeTime = 0;
    int currentMoveIdx = -1;

    void Init(SceneObject* creator, SceneObject* target, const SkillUseInfo& createInfo);

    void OnCreated() override;
    void OnEnabled() override;
    void OnStep() override;

    // --- no caller in the game yet
    // Ends what monsters have thrown, and what has lost its thrower.
    static void DisableTeam1All();
    // Shifts everything that flies along x.
    static void MoveAll(float diffX);

private:
    void OnEndMove();
    void AddMonsterEffect();
};
