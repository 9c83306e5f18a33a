#pragma once

#include "battle/effects/HitRules.h"
#include "battle/effects/SkillEffectCharacterInstant.h"

// A blow. It weighs the caster's attack, the elements and the luck of both sides, and hands the
// result to the life of its target.
class SkillEffectDamage : public SkillEffectCharacterInstant {
    COMPONENT(SkillEffectDamage, SkillEffectCharacterInstant, attackType, applyElement, drainType,
              drainValue)
    ENUM_MEMBER(ApplyElement, ByCharacter, Fire, Water, Nature, Dark, Light)
    // What the life that flows back to the caster is measured on.
    ENUM_MEMBER(DrainType, None, DamageRate, Value, LifeRate, LifeRateByMissingLife)

    AttackType attackType = AttackType::none;  // none: the caster's kind
    ApplyElement applyElement = ApplyElement::ByCharacter;
    DrainType drainType = DrainType::None;
    float drainValue = 0;

    Event<SkillEffectDamage&> eventDamage;
    Event<SkillEffectDamage&> eventKill;

    void ApplyInstantEffect() override;

private:
    double BaseDamage() const;
    AttackType DamageKind() const;
    float CriticalChance(HitRules::Advantage advantage) const;
    double DrainBeforeBlow() const;
    void Drain(double amount);
};
