#pragma once

#include "battle/effects/SkillEffectDuration.h"
#include "data/enums/AttributeType.h"
#include "data/enums/ValueType.h"

// Changes one stat of its target while it lasts.
class SkillEffectAttribute : public SkillEffectDuration {
    COMPONENT(SkillEffectAttribute, SkillEffectDuration, valueType, attributeType, value, values,
              valueDescMultiply, attributeValueType, statTargetType, valueStat)
    ENUM_MEMBER(AttiributeValueType, Value, Stat)  // as it stands, or a share of another stat
    ENUM_MEMBER(StatTargetType, Creator, Target, CreatorAndTeamMostAverage, TeamAverage)

    ValueType valueType = ValueType::Base;
    AttributeType attributeType = AttributeType::none;
    float value = 0;
    std::vector<float> values;  // by the place of the creator; instead of `value`
    float valueDescMultiply = 1;
    AttiributeValueType attributeValueType = AttiributeValueType::Value;
    StatTargetType statTargetType = StatTargetType::Creator;  // whose other stat
    AttributeType valueStat = AttributeType::none;
    double applyedValue = 0;

    std::vector<std::string> GetFormatedDesc(int level) const override;
    std::string GetDescription(int rank) const override;
    void SetDuplicateCount(int count) override;
    bool StartDuration() override;
    void EndDuration() override;

    static double GetStatValue(AttributeType attribute, const AttributeContainer* container);

private:
    void StartEffects();
    void EndEffects();
    double Amount() const;
    double ReferenceStat() const;
    bool IsFactor() const;
    float DescValue(int rank) const;
};
