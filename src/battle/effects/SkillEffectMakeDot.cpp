/*
 * Takes a direct hit away before damage reduction and gives it back to the target as a periodic
 * effect. StartDuration hooks the handler to the target's life and EndDuration unhooks it. In
 * between, the handler binds a new copy of the dot prefab, with the amount split over its ticks,
 * and sets the damage to zero.
 */
#include "battle/effects/SkillEffectMakeDot.h"

#include <algorithm>

#include "battle/effects/SkillEffectPeriodic.h"
#include "battle/effects/SkillEffectSystem.h"
#include "battle/units/CreatedStuff.h"
#include "battle/units/Life.h"
#include "player/AttributeContainer.h"

REGISTER_COMPONENT(SkillEffectMakeDot)

bool SkillEffectMakeDot::StartDuration() {
    if (!SkillEffectEvent::StartDuration())
        return false;
    targetAttr->life->eventBeforeApplyDamageReduce.Add(
        this, &SkillEffectMakeDot::OnBeforeApplyDamageReduce);
    return true;
}

void SkillEffectMakeDot::EndDuration() {
    if (!IsRunning())
        return;
    if (targetAttr)
        targetAttr->life->eventBeforeApplyDamageReduce.Remove(
            this, &SkillEffectMakeDot::OnBeforeApplyDamageReduce);
    SkillEffectEvent::EndDuration();
}

CreatedStuff& SkillEffectMakeDot::CreateSkillEffect() const {
    return Instantiate(skillEffectDotPref, target);
}

double SkillEffectMakeDot::OnBeforeApplyDamageReduce(SceneObject* attacker, Life&, double& damage,
                                                     SkillUseInfo& hit) {
    // Hits already marked periodic pass unchanged, or a tick could be turned into yet another dot.
    if (damage == 0 || hit.isPeriodic || remainInnerCoolTime != 0 || !IsRunning())
        return damage;
    CreatedStuff& dot = CreateSkillEffect();
    auto* periodic = dot.GetComponent<SkillEffectPeriodic>();
    SkillUseInfo info = hit;
    // A hit of 100 over 5 ticks gives 20 for each. The lower bound of 1 prevents a division by
    // zero when TickCount is 0.
    info.damagedValue = damage / std::max(1, periodic ? periodic->TickCount() : 1);
    info.canEvent = false;
    info.duplicateCount = 1;
    SkillEffectSystem::Bind(dot, *attacker, *target, attacker, info);
    return damage = 0;
}
