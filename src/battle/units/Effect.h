#pragma once

#include "battle/units/PoolObject.h"

class AudioSource;

// Which way a visual effect turns when it is made.
ENUM(EffectRotationType, Template, CreatorFoward, CreatorToTarget, TargetToCreator)

// Something to look at that comes and goes. What it looks like is up to the parts below it.
class Effect : public PoolObject<Effect> {
    COMPONENT(Effect, PooledComponent, lifeTime, rotationType, randomEffects, useRandomPitch,
              minPitchOffset, maxPitchOffset)

    float lifeTime = 1;  // goes back to its pool after this; 0: never by itself
    EffectRotationType rotationType = EffectRotationType::Template;

    std::vector<Ref<SceneObject>> randomEffects;  // one of them shows, another each time
    // The sound below it is a little higher or lower than that of the others.
    bool useRandomPitch = false;
    float minPitchOffset = -0.05f, maxPitchOffset = 0.05f;
    Ref<AudioSource> audioSrc;
    Vec3 oriScale{1, 1, 1};

    void OnEnabled() override;
    void OnDisabled() override;
};
