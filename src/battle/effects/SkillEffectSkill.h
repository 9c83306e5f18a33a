#pragma once

#include "battle/effects/SkillEffectDuration.h"
#include "battle/skills/TargetType.h"
#include "battle/skills/ValueChecker.h"
#include "battle/units/ObjectCreators.h"

class Skill;

// Changes one skill of its target while it lasts; it can be used up by using the skill.
class SkillEffectSkill : public SkillEffectDuration {
    COMPONENT(SkillEffectSkill, SkillEffectDuration, skillName, type, values, valuesUpgrade,
              valueDescMultiply, availableCount, targetCount, countUpgrade, subType, targetType,
              checkType, objectCreators)
    ENUM_MEMBER(Type, ValueRate, Haste, ResourceBonus, ChangeSomething, AddCreators)
    ENUM_MEMBER(SubType, TargetType, RequireCheckerCheckType, TargetLimitCount)

    std::string skillName;
    Type type = Type::ValueRate;
    std::vector<float> values;  // for one use after another
    UpgradeType valuesUpgrade = UpgradeType::none;
    float valueDescMultiply = 100;
    int availableCount = 0;  // uses before it ends; 0: no limit
    int targetCount = 0;
    UpgradeType countUpgrade = UpgradeType::none;
    SubType subType = SubType::TargetType;
    ::TargetType targetType = ::TargetType::Target;
    ValueChecker::CheckType checkType = ValueChecker::CheckType::OrAbove;
    ObjectCreators objectCreators;

    std::vector<std::string> GetFormatedDesc(int level) const override;
    bool StartDuration() override;
    void EndDuration() override;

    // The skill was used. True when that ended the effect.
    bool Consume();

private:
    float ValueOfUse(int use) const;
    void ChangeSkill();
    void RestoreSkill();

    int consumedCount = 0;
    float currentValue = 0;
    Ref<Skill> skill;
};
