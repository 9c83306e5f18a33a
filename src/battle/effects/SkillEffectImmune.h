#pragma once

#include "battle/effects/SkillEffectDuration.h"
#include "battle/units/ForcerType.h"

// Keeps one kind of control off its target.
class SkillEffectImmune : public SkillEffectDuration {
    COMPONENT(SkillEffectImmune, SkillEffectDuration, forcerType)

    ForcerType forcerType = ForcerType::Stun;

    bool StartDuration() override;
    void EndDuration() override;
};
