/*
 * Registers an immunity with the target's forcer at the start and removes it at the end, under the
 * same kind and pointer.
 */
#include "battle/effects/SkillEffectImmune.h"

#include "battle/units/Forcer.h"
#include "player/AttributeContainer.h"

REGISTER_COMPONENT(SkillEffectImmune)

bool SkillEffectImmune::StartDuration() {
    using enum ForcerType;
    bool isKnown = forcerType == Pull || forcerType == Stun || forcerType == Freeze ||
                   forcerType == KnockBack || forcerType == Silence || forcerType == Stiff;
    // Any other kind is finished at once, before the base start can show an icon or visuals.
    if (!isKnown) {
        isFinished = true;
        return false;
    }
    if (!SkillEffectDuration::StartDuration())
        return false;
    targetAttr->forcer->AddImmune(forcerType, this);
    return true;
}

void SkillEffectImmune::EndDuration() {
    // Must be tested before the base call, which ends the running state.
    if (!IsRunning())
        return;
    if (targetAttr)
        targetAttr->forcer->RemoveImmune(forcerType, this);
    SkillEffectDuration::EndDuration();
}
