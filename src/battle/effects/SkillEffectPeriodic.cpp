/*
 * Repeats an action on the target at a fixed rhythm while the duration runs. Init resets the
 * counters, may tick at once and starts the countdown; StepBySystem runs it down and calls Tick
 * when it expires. Tick either binds a plain damage blow or, if there are creators, runs them with
 * a strength that can grow from tick to tick.
 */
#include "battle/effects/SkillEffectPeriodic.h"

#include <algorithm>

#include "battle/effects/SkillEffectSystem.h"
#include "engine/loop/Clock.h"
#include "player/AttributeContainer.h"

REGISTER_COMPONENT(SkillEffectPeriodic)

void SkillEffectPeriodic::Init(SceneObject& newCreator, SceneObject& newTarget,
                               SceneObject* newSender, const CreateInfo& createInfo) {
    SkillEffectDuration::Init(newCreator, newTarget, newSender, createInfo);
    periodicCount = 0;
    haste = skillUseInfo.applyPeriodicHaste ? skillUseInfo.haste : 1;
    if (startApply)
        Tick();
    remainPeriodicTime = Period();
}

float SkillEffectPeriodic::Period() const {
    // Haste shortens the wait: 2 seconds at haste 2 become 1, before the upgrade multiplier.
    return periodicTime / haste *
           float(UpgradeMultiplier(periodicUpgrade, skillUseInfo.applyedSkillLevel));
}

bool SkillEffectPeriodic::StepBySystem() {
    if (!SkillEffectDuration::StepBySystem())
        return false;
    // A period of 0 leaves the countdown at 0, so no tick follows the optional one from Init.
    if (remainPeriodicTime > 0) {
        remainPeriodicTime -= float(Clock::Step);
        if (remainPeriodicTime <= 0) {
            // Adding the period instead of assigning it keeps the overshoot, so the rhythm does
            // not drift. With 0.02 left and a step of 0.05, the next wait is 0.03 shorter.
            remainPeriodicTime += Period();
            Tick();
        }
    }
    return true;
}

void SkillEffectPeriodic::Tick() {
    if (!creatorAttr || !target)
        return;
    if (periodicEffects.creators.empty()) {
        CreatedStuff* blow = SkillEffectSystem::NewDefaultDamage(
            *creatorAttr, *targetAttr, damageRates.empty() ? 1 : damageRates[0], drainValues);
        SkillEffectSystem::Bind(*blow, *creator, *target, sender, skillUseInfo);
        return;
    }
    SkillUseInfo info = skillUseInfo;
    info.isPeriodic = true;
    // With periodicMultiply 0.5 and a maximum of 2, successive ticks have the factors 1, 1.5, 2
    // and 2. The count goes up after the creation, so the first tick gets no bonus.
    if (periodicMultiply > 0)
        info.valueRate *=
            std::min(1 + periodicMultiply * float(periodicCount), float(maxPeriodicMultiply));
    info.valueRate *= duplicateCount;
    periodicEffects.Create(*creator, target, creator, target->Position(), nullptr, info);
    ++periodicCount;
}

int SkillEffectPeriodic::TickCount() const {
    // The small addend keeps a quotient such as 2.9999 from being cut down to 2. A duration of 5
    // with a period of 1 gives 5, or 6 with startApply.
    return (periodicTime > 0 ? int(durationTime / periodicTime + 0.001f) : 0) + startApply;
}

std::vector<std::string> SkillEffectPeriodic::GetFormatedDesc(int level) const {
    std::vector<std::string> figures;
    AddGrown(figures, durationTime, durationUpgrade, level);
    AddGrown(figures, periodicTime, periodicUpgrade, level);
    return figures;
}
