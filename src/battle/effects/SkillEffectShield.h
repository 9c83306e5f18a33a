#pragma once

#include <limits>

#include "battle/effects/SkillEffectEvent.h"

class Life;

// Takes damage in place of its target until it is used up.
class SkillEffectShield : public SkillEffectEvent {
    COMPONENT(SkillEffectShield, SkillEffectEvent, type, subType, totalAmount, amountUpgrade,
              valueDescMultiply, totalAmount2, absorbAmount)
    // Takes from every hit; takes at most so much of a hit; takes all beyond so much of a hit.
    ENUM_MEMBER(Type, Normal, Critical, ReverseCritical)
    ENUM_MEMBER(SubType, Value, DamageRate, MaxLifeRate, LifeRate, DamageMaxLifeRate)

    Type type = Type::Normal;
    SubType subType = SubType::Value;
    float totalAmount = 100;
    UpgradeType amountUpgrade = UpgradeType::none;
    float valueDescMultiply = 100;
    float totalAmount2 = 0;
    double absorbAmount = std::numeric_limits<double>::infinity();  // what `type` speaks of

    std::vector<std::string> GetFormatedDesc(int level) const override;
    bool StartDuration() override;
    void EndDuration() override;
    // Renewed, it holds as much as a new one.
    void SetDuplicateCount(int newCount) override;

private:
    void Fill();
    double OnBeforeApplyDamage(SceneObject*, Life&, double& damage, SkillUseInfo&);
    double FullAmount() const;
    double Absorption(double damage) const;

    double remainAmount = 0;
};
