/*
 * Counts down an interval with each step and, when it runs out, creates auraEffects anew at the
 * creator's place. Init sets a full interval, so the first pulse has to wait for it.
 */
#include "battle/effects/SkillEffectAura.h"

#include "engine/loop/Clock.h"
#include "engine/scene/SceneObject.h"

REGISTER_COMPONENT(SkillEffectAura)

void SkillEffectAura::Init(SceneObject& newCreator, SceneObject& newTarget, SceneObject* newSender,
                           const CreateInfo& createInfo) {
    SkillEffectDuration::Init(newCreator, newTarget, newSender, createInfo);
    remainAuraCheckTime = auraCheckTime;
}

void SkillEffectAura::OnStep() {
    if (remainAuraCheckTime <= 0 || !creator)
        return;
    remainAuraCheckTime -= float(Clock::Step);
    if (remainAuraCheckTime > 0)
        return;
    // Added, not set, so time overrun is not lost: -0.01 left and an interval of 0.5 make 0.49.
    remainAuraCheckTime += auraCheckTime;
    auraEffects.EndStuffs();
    auraEffects.Create(*creator, target, creator, creator->Position(), nullptr, skillUseInfo);
}
