/*
 * Absorbs damage to the target out of a limited store. StartDuration hooks the handler and calls
 * Fill, which sizes the store through FullAmount and resets the use count; a renewed duplicate
 * count fills it again. For a hit, Absorption says how much the shield would like to take, and the
 * handler caps that, lowers the damage and charges the store. When the store or the uses run out,
 * the durations on the same object end together.
 */
#include "battle/effects/SkillEffectShield.h"

#include <algorithm>

#include "battle/BattleView.h"
#include "battle/units/Life.h"
#include "player/AttributeContainer.h"

REGISTER_COMPONENT(SkillEffectShield)

double SkillEffectShield::FullAmount() const {
    const Life& life = *targetAttr->life;
    // Without its caster the attack part is 0: a DamageRate shield then holds nothing, and
    // DamageMaxLifeRate keeps only its share of life.
    double attack =
        creatorAttr ? creatorAttr->GetStatValue(AttributeType::magicalAttack) * totalAmount : 0;
    switch (subType) {
        case SubType::Value:
            return totalAmount;
        case SubType::DamageRate:
            return attack;
        case SubType::MaxLifeRate:
            return life.maxLife * totalAmount;
        case SubType::LifeRate:
            return life.life * totalAmount;
        case SubType::DamageMaxLifeRate:
            // With 1000 full life, totalAmount2 0.1, 200 attack and totalAmount 1.5, this is 100 +
            // 300 = 400.
            return life.maxLife * totalAmount2 + attack;
    }
    return 0;
}

bool SkillEffectShield::StartDuration() {
    if (!SkillEffectEvent::StartDuration())
        return false;
    // Cleared before Fill, which passes this flag on with the displayed number.
    if (subType == SubType::DamageRate)
        skillUseInfo.isCritical = false;
    targetAttr->life->eventBeforeApplyDamage.Add(this, &SkillEffectShield::OnBeforeApplyDamage);
    Fill();
    return true;
}

void SkillEffectShield::Fill() {
    // The rest is replaced, not added to: a shield of 300 worn down to 50 is back at 300, not 350,
    // if the stats are unchanged.
    remainAmount = FullAmount();
    remainCount = count;
    if (BattleView::numbersOn)
        BattleView::eventNumber(
            *target, {BattleView::Number::Shield, remainAmount, skillUseInfo.isCritical, {}});
}

void SkillEffectShield::SetDuplicateCount(int newCount) {
    SkillEffectEvent::SetDuplicateCount(newCount);
    if (newCount > 0 && IsRunning() && target)
        Fill();
}

void SkillEffectShield::EndDuration() {
    if (!IsRunning())
        return;
    if (targetAttr)
        targetAttr->life->eventBeforeApplyDamage.Remove(this,
                                                        &SkillEffectShield::OnBeforeApplyDamage);
    SkillEffectEvent::EndDuration();
}

double SkillEffectShield::Absorption(double damage) const {
    const Life& life = *targetAttr->life;
    // The unit in which absorbAmount counts for the two critical types. For the subtypes based on
    // attack it is 0, and those types then absorb nothing.
    double measure = subType == SubType::Value         ? 1
                     : subType == SubType::LifeRate    ? life.life
                     : subType == SubType::MaxLifeRate ? life.maxLife
                                                       : 0;
    switch (type) {
        case Type::Normal:
            return subType == SubType::Value ? absorbAmount : damage * absorbAmount;
        case Type::Critical:
            // The test for 0 matters because absorbAmount is infinite by default, and 0 times
            // infinity is not a number.
            return measure == 0 ? 0 : measure * absorbAmount;
        case Type::ReverseCritical:
            // With 1000 full life and absorbAmount 0.2 the threshold is 200, so a hit of 500 loses
            // 300 and 200 pass through.
            return measure == 0 ? 0 : std::max(0.0, damage - measure * absorbAmount);
    }
    return 0;
}

double SkillEffectShield::OnBeforeApplyDamage(SceneObject*, Life&, double& damage, SkillUseInfo&) {
    if (damage == 0 || remainInnerCoolTime != 0 || !IsRunning())
        return damage;
    // Absorption may be infinite or exceed the hit; these caps keep both the damage and the store
    // from going below 0.
    double absorbed = std::min({Absorption(damage), damage, remainAmount});
    remainInnerCoolTime = innerCoolTime;
    remainAmount -= absorbed;
    damage -= absorbed;
    if (remainCount >= 1)
        --remainCount;
    if (damage <= 0 && BattleView::numbersOn)
        BattleView::eventNumber(*target, {BattleView::Number::Absorb, 0, false, {}});
    // Other durations on this object end too, so an effect that accompanies the shield does not
    // outlast it. A negative count never gets here by itself.
    if (remainCount == 0 || remainAmount <= 0)
        for (SkillEffectDuration* duration : object->GetComponents<SkillEffectDuration>())
            duration->End();
    return damage;
}

std::vector<std::string> SkillEffectShield::GetFormatedDesc(int level) const {
    std::vector<std::string> figures;
    AddGrown(figures, durationTime, durationUpgrade, level);
    AddGrown(figures, totalAmount * valueDescMultiply, amountUpgrade, level);
    return figures;
}
