#pragma once

#include "battle/effects/SkillEffectEvent.h"

class CreatedStuff;
class Life;

// Turns each direct hit on its target into damage over time.
class SkillEffectMakeDot : public SkillEffectEvent {
    COMPONENT(SkillEffectMakeDot, SkillEffectEvent, skillEffectDotPref)
    REQUIRED(skillEffectDotPref)

    Ref<CreatedStuff> skillEffectDotPref;  // carries a SkillEffectPeriodic

    bool StartDuration() override;
    void EndDuration() override;

private:
    CreatedStuff& CreateSkillEffect() const;
    double OnBeforeApplyDamageReduce(SceneObject* attacker, Life&, double& damage, SkillUseInfo&);
};
