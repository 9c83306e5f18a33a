/*
 * Deals damage back when the target is hit, while the hit itself goes on with its full amount.
 * StartDuration fills the budget in remainAmount and hooks the handler, which EndDuration unhooks.
 * For each hit it accepts, the handler asks Reflection for an amount, caps it, charges the budget
 * and the use count, and strikes the receiver. It ends the effect once either of them has run out.
 */
#include "battle/effects/SkillEffectReflex.h"

#include <algorithm>

#include "battle/units/Life.h"
#include "player/AttributeContainer.h"

REGISTER_COMPONENT(SkillEffectReflex)

bool SkillEffectReflex::StartDuration() {
    if (!SkillEffectEvent::StartDuration())
        return false;
    remainAmount = totalAmount;
    targetAttr->life->eventBeforeApplyDamageReduce.Add(
        this, &SkillEffectReflex::OnBeforeApplyDamageReduce);
    return true;
}

void SkillEffectReflex::EndDuration() {
    if (!IsRunning())
        return;
    if (targetAttr)
        targetAttr->life->eventBeforeApplyDamageReduce.Remove(
            this, &SkillEffectReflex::OnBeforeApplyDamageReduce);
    SkillEffectEvent::EndDuration();
}

double SkillEffectReflex::Reflection(double damage) const {
    const Life& life = *targetAttr->life;
    switch (subType) {
        case SubType::Value:
            // The default is infinite, which the caller's cap turns into the whole hit.
            return reflexAmount;
        case SubType::ValueNotOver:
            return std::min(damage, reflexAmount);
        case SubType::DamageRate:
            return damage * reflexAmount;
        case SubType::MaxLifeRate:
            return life.maxLife * reflexAmount;
        case SubType::LifeRate:
            return life.life * reflexAmount;
    }
    return 0;
}

double SkillEffectReflex::OnBeforeApplyDamageReduce(SceneObject* attacker, Life&, double& damage,
                                                    SkillUseInfo& hit) {
    if (!hit.canReflex || !HasCommonBit(hit.rangeType, rangeType) || remainInnerCoolTime != 0 ||
        !IsRunning() || !creatorAttr)
        return damage;
    // Never more than the hit or the rest of the budget goes back: at a DamageRate of 0.3, a hit
    // of 200 asks for 60, but with 40 left only 40 are thrown.
    double thrownBack = std::min({Reflection(damage), damage, remainAmount});
    remainInnerCoolTime = innerCoolTime;
    remainAmount -= thrownBack;
    // A negative count is neither lowered nor equal to 0 below, so it sets no limit.
    if (remainCount >= 1)
        --remainCount;
    bool isUsedUp = remainCount == 0 || remainAmount <= 0;
    SkillUseInfo info = hit;
    info.skillName = "reflexEffect";
    // Without this, two units with this effect could throw the same damage back and forth.
    info.canReflex = false;
    bool killed = false;
    // It goes to whoever cast it; from a friend or the unit itself that means the attacker.
    bool isFriendly = creatorAttr->teamIdx == targetAttr->teamIdx;
    Life* receiver = isFriendly ? attacker->GetComponent<Life>() : creatorAttr->life.Get();
    receiver->ApplyDamage(*target, thrownBack, info, killed, false, false);
    if (isUsedUp)
        End();
    return damage;
}
