#pragma once

#include <limits>

#include "battle/effects/SkillEffectEvent.h"

class Life;

// Sends a part of each hit on its target back.
class SkillEffectReflex : public SkillEffectEvent {
    COMPONENT(SkillEffectReflex, SkillEffectEvent, rangeType, subType, totalAmount, reflexAmount)
    ENUM_MEMBER(SubType, Value, ValueNotOver, DamageRate, MaxLifeRate, LifeRate)

    RangeType rangeType = RangeType::Any;
    SubType subType = SubType::Value;
    float totalAmount = std::numeric_limits<float>::infinity();  // all that it can send back
    double reflexAmount = std::numeric_limits<double>::infinity();

    bool StartDuration() override;
    void EndDuration() override;

private:
    double OnBeforeApplyDamageReduce(SceneObject* attacker, Life&, double& damage, SkillUseInfo&);
    double Reflection(double damage) const;

    double remainAmount = 0;
};
