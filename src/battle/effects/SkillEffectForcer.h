#pragma once

#include "battle/effects/SkillEffectDuration.h"
#include "battle/units/ForcerType.h"

// Takes its target out of its own hands: stun, pull, knock-back and the like.
class SkillEffectForcer : public SkillEffectDuration {
    COMPONENT(SkillEffectForcer, SkillEffectDuration, forcerType, value)

    ForcerType forcerType = ForcerType::Stun;
    float value = 0;  // speed of a pull or knock-back

    bool StartDuration() override;
    void EndDuration() override;

private:
    Vec3 Force() const;
};
