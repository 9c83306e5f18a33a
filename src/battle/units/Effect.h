#pragma once

#include "battle/units/PoolObject.h"

// Which way a visual effect turns when it is made.
ENUM(EffectRotationType, Template, CreatorFoward, CreatorToTarget, TargetToCreator)

// Something to look at that comes and goes. What it looks like is up to the parts below it, which
// read `flipX` from here.
class Effect : public PoolObject<Effect> {
    COMPONENT(Effect, PooledComponent, lifeTime, rotationType)

    float lifeTime = 1;  // goes back to its pool after this; 0: never by itself
    EffectRotationType rotationType = EffectRotationType::Template;
    bool flipX = false;
    float playbackSpeed = 1;

    void OnEnabled() override { despawnTime = remainDespawnTime = lifeTime; }
};
