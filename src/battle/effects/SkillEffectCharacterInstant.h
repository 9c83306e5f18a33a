#pragma once

#include "battle/effects/SkillEffect.h"

// What the amount of an instant effect is measured on.
ENUM(InstantApplyType, AttackRate, LifeRate, LifeRateByMissingLife, CreatorLifeRate,
     AttackAndCreatorLifeRate, DamagedValue)

// Acts once on its target: heals, wakes the dead, cures, strips, or changes cooldowns.
class SkillEffectCharacterInstant : public SkillEffect {
    COMPONENT(SkillEffectCharacterInstant, SkillEffect, type, applyType, value, valueUpgrade,
              valueDescMultiply, valueSecond, valueSecondUpgrade, valueSecondDescMultiply)
    ENUM_MEMBER(Type, Heal, Resurrect, CureDebuff, RemoveBuff, ResetCool, AddCool, AddLevel)

    Type type = Type::Heal;
    InstantApplyType applyType = InstantApplyType::AttackRate;
    float value = 1;
    UpgradeType valueUpgrade = UpgradeType::none;
    float valueDescMultiply = 100;
    float valueSecond = 0;
    UpgradeType valueSecondUpgrade = UpgradeType::none;
    float valueSecondDescMultiply = 100;

    Event<SkillEffectCharacterInstant&> eventApplyInstantEffect;

    bool StepBySystem() override;
    bool CanApply(const SectorEntity& unit) const override;
    std::vector<std::string> GetFormatedDesc(int level) const override;
    virtual void ApplyInstantEffect();

protected:
    void UpgradeValues();

private:
    void Heal();
    double HealBase() const;
};
