#pragma once

#include "battle/effects/SkillEffectEvent.h"

class Life;

// Spreads every hit on its target over the caster's whole side.
class SkillEffectSoulLink : public SkillEffectEvent {
    COMPONENT(SkillEffectSoulLink, SkillEffectEvent)

    bool StartDuration() override;
    void EndDuration() override;

private:
    double OnBeforeApplyDamageNext(SceneObject* attacker, Life&, double& damage, SkillUseInfo&);
};
