/*
 * Turns one use of a skill into a blow on the target's life and, where something is drained, a
 * heal for the caster. ApplyInstantEffect runs the whole chain: it scales the value, takes a base
 * amount, settles kind, element and critical, applies the damage, then drains and raises the
 * events. The helpers read the shared value and skillUseInfo, so the order of the steps matters.
 */
#include "battle/effects/SkillEffectDamage.h"

#include "battle/units/Life.h"
#include "core/math/RandomMT.h"
#include "data/tables/CharacterCsvData.h"
#include "engine/scene/SceneObject.h"
#include "player/AttributeContainer.h"
#include "player/User.h"

REGISTER_COMPONENT(SkillEffectDamage)

namespace {
AttackType KindOf(const AttributeContainer& attr) {
    return attr.csvData ? attr.csvData->attackType : AttackType::none;
}
}  // namespace

// Gives the raw measure without the skill's value, which travels separately in valueRate. With
// LifeRate, a life of 1000 and a value of 0.1, this returns 1000 and valueRate is multiplied by
// 0.1.
double SkillEffectDamage::BaseDamage() const {
    const Life& life = *targetAttr->life;
    switch (applyType) {
        case InstantApplyType::AttackRate: {
            double attack = creatorAttr->GetStatValue(KindOf(*creatorAttr) == AttackType::magical
                                                          ? AttributeType::magicalAttack
                                                          : AttributeType::physicalAttack);
            // The learnt bonus counts only for team 0 striking a monster of team 1.
            if (creatorAttr->teamIdx == 0 && targetAttr->teamIdx == 1 && targetAttr->isMonster)
                attack = HitRules::Learnt(attack, User::MonsterBonusOf(targetAttr->UniqueId()));
            return attack;
        }
        case InstantApplyType::LifeRate:
            return life.maxLife;
        case InstantApplyType::LifeRateByMissingLife:
            return life.maxLife - life.life;
        case InstantApplyType::DamagedValue:
            return skillUseInfo.damagedValue;
        default:
            return 0;
    }
}

// A stat that converts all damage overrides the skill's own kind; magical is asked first and wins
// when both are set.
AttackType SkillEffectDamage::DamageKind() const {
    if (creatorAttr->GetStatValue(AttributeType::changeAllDamageMagical) > 0)
        return AttackType::magical;
    if (creatorAttr->GetStatValue(AttributeType::changeAllDamagePhysical) > 0)
        return AttackType::physical;
    return attackType == AttackType::none ? KindOf(*creatorAttr) : attackType;
}

float SkillEffectDamage::CriticalChance(HitRules::Advantage advantage) const {
    return HitRules::CriticalChance(
        {.rate = float(creatorAttr->GetRate(AttributeType::criticalRatePoint)),
         .rateAgainstHurt = float(creatorAttr->GetRate(AttributeType::criticalRatePointLife50)),
         .rateOfSkill = skillUseInfo.additionalCriticalRate,
         .resist = float(targetAttr->GetRate(AttributeType::criticalResist))},
        targetAttr->life->lifeRate, advantage);
}

// Covers the drains that don't depend on the damage dealt; the other types give 0 here and are
// worked out after the blow.
double SkillEffectDamage::DrainBeforeBlow() const {
    const Life& life = *targetAttr->life;
    switch (drainType) {
        case DrainType::Value:
            return drainValue;
        case DrainType::LifeRate:
            return life.maxLife * value;
        case DrainType::LifeRateByMissingLife:
            return (life.maxLife - life.life) * value;
        default:
            return 0;
    }
}

void SkillEffectDamage::Drain(double amount) {
    // Amounts below 1 heal nothing.
    if (amount < 1)
        return;
    // Works on a copy, so the listeners called afterwards still find the blow's own name and
    // critical flag in skillUseInfo.
    SkillUseInfo info = skillUseInfo;
    info.skillName = "drain";
    info.isDrain = true;
    info.isCritical = false;
    creatorAttr->life->ApplyHeal(*creator, amount, info);
}

void SkillEffectDamage::ApplyInstantEffect() {
    // A caster that has left the world, a monster taken away, deals no more blows.
    if (!creatorAttr || !targetAttr)
        return;
    // Changes the member itself and must come first: valueRate and the life-based drains both use
    // the upgraded value.
    value *= float(UpgradeMultiplier(valueUpgrade, skillUseInfo.applyedSkillLevel));
    double damage = BaseDamage();
    skillUseInfo.valueRate *= value;
    skillUseInfo.attackType = DamageKind();
    skillUseInfo.element = applyElement == ApplyElement::ByCharacter ? creatorAttr->currentElement
                                                                     : Element(applyElement);
    // The stat on either side is enough to reverse the advantage; having it on both does not
    // cancel out.
    bool reversed = creatorAttr->GetStatValue(AttributeType::elementAdvantageChange) > 0 ||
                    targetAttr->GetStatValue(AttributeType::elementAdvantageChange) > 0;
    HitRules::Advantage advantage =
        HitRules::Compare(skillUseInfo.element, targetAttr->currentElement, reversed);
    damage = HitRules::WeighElements(damage, advantage,
                                     creatorAttr->GetRate(AttributeType::elementBonusAttack));
    // A blow measured on earlier damage keeps the critical flag it came with instead of rolling
    // anew.
    if (applyType != InstantApplyType::DamagedValue)
        skillUseInfo.isCritical = RandomMT::Range(0.0f, 1.0f) < CriticalChance(advantage);

    // Measured before the blow, which changes the missing life: at 400 of 1000 with a value of 0.5
    // the drain is 300, but after losing 100 more it would be 350.
    double drain = DrainBeforeBlow();
    bool killed = false;
    double dealt = targetAttr->life->ApplyDamage(*creator, damage, skillUseInfo, killed,
                                                 advantage.isAdvantage, advantage.isDisadvantage);
    // The blow may have removed either side; then there is no drain and no event.
    if (!creatorAttr || !targetAttr)
        return;
    // Only these two types use the caster's drainLife: 200 dealt with rates of 0.1 and 0.2 gives
    // back 60.
    if (drainType == DrainType::None || drainType == DrainType::DamageRate)
        drain = dealt * (creatorAttr->GetRate(AttributeType::drainLife) + drainValue);
    Drain(drain);
    eventApplyInstantEffect(*this);
    eventDamage(*this);
    // The target is tested again because a listener above may have removed it.
    if (targetAttr && targetAttr->life->life == 0)
        eventKill(*this);
}
