#pragma once

#include "battle/effects/SkillEffectDuration.h"
#include "battle/units/ObjectCreators.h"

// Reaches out from its creator again and again; each pulse ends what the last one made.
class SkillEffectAura : public SkillEffectDuration {
    COMPONENT(SkillEffectAura, SkillEffectDuration, auraCheckTime, auraEffects)

    float auraCheckTime = 0.5f;
    ObjectCreators auraEffects;
    float remainAuraCheckTime = 0;

    void Init(SceneObject& newCreator, SceneObject& newTarget, SceneObject* newSender,
              const CreateInfo& createInfo) override;
    void OnStep() override;
};
