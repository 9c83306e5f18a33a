/*
 * Alters one named skill of the target and undoes the change at the end. StartDuration looks the
 * skill up and applies the change chosen by type and subType; EndDuration reverts it. Consume is
 * called for a use: it moves on to the next value and may end the effect. currentValue links these
 * steps, as it holds what the skill was last given.
 */
#include "battle/effects/SkillEffectSkill.h"

#include <algorithm>

#include "battle/skills/Skill.h"
#include "battle/units/SkillUser.h"
#include "player/AttributeContainer.h"

REGISTER_COMPONENT(SkillEffectSkill)

float SkillEffectSkill::ValueOfUse(int use) const {
    if (values.empty())
        return 0;
    // Uses past the end keep the last value: with values 1, 2 and 3, use 5 gives 3 before the
    // upgrade.
    return values[std::clamp(use, 0, int(values.size()) - 1)] *
           float(UpgradeMultiplier(valuesUpgrade, skillUseInfo.applyedSkillLevel));
}

bool SkillEffectSkill::StartDuration() {
    if (!SkillEffectDuration::StartDuration())
        return false;
    consumedCount = 0;
    skill = targetAttr->skillUser->GetSkill(skillName);
    // A target without this skill still gets the effect, which then changes nothing.
    if (skill)
        ChangeSkill();
    return true;
}

void SkillEffectSkill::EndDuration() {
    if (!IsRunning())
        return;
    // Has to come before the reference is cleared below, since the skill is needed to undo the
    // change.
    if (skill)
        RestoreSkill();
    SkillEffectDuration::EndDuration();
    skill = nullptr;
}

void SkillEffectSkill::ChangeSkill() {
    if (type == Type::AddCreators) {
        skill->AddCreators(objectCreators, skillUseInfo.applyedSkillLevel);
    } else if (type != Type::ChangeSomething) {
        // Remembered because RestoreSkill must take off exactly what was added, and ValueOfUse may
        // give another figure by then.
        currentValue = ValueOfUse(0);
        skill->AddSkillValue(*this, currentValue);
    } else if (subType == SubType::TargetLimitCount) {
        skill->ChangeTargetLimitCount(*this, targetCount);
    } else if (subType == SubType::RequireCheckerCheckType) {
        skill->ChangeRequireCheckerCheckType(*this, checkType);
    } else {
        skill->ChangeTargetType(*this, targetType);
    }
}

void SkillEffectSkill::RestoreSkill() {
    // These branches mirror ChangeSkill; a type added there needs its counterpart here, or its
    // change outlives the effect.
    if (type == Type::AddCreators)
        skill->RemoveCreators(objectCreators);
    else if (type != Type::ChangeSomething)
        skill->RemoveSkillValue(*this, currentValue);
    else if (subType == SubType::TargetLimitCount)
        skill->RollbackTargetLimitCount(*this);
    else if (subType == SubType::RequireCheckerCheckType)
        skill->RollbackRequireCheckerCheckType(*this);
    else
        skill->RollbackTargetType(*this);
}

bool SkillEffectSkill::Consume() {
    // A single value holds for every use, so there is nothing to exchange.
    if (values.size() > 1) {
        float next = ValueOfUse(consumedCount + 1);
        skill->ModifySkillValue(*this, currentValue, next);
        currentValue = next;
    }
    if (availableCount <= 0)
        return false;
    ++consumedCount;
    // The product is cut to a whole number: 2 uses with a multiplier of 1.5 make 3, and the third
    // ends the effect.
    if (consumedCount <
        int(availableCount * UpgradeMultiplier(countUpgrade, skillUseInfo.applyedSkillLevel)))
        return false;
    EndDuration();
    return true;
}

std::vector<std::string> SkillEffectSkill::GetFormatedDesc(int level) const {
    std::vector<std::string> figures;
    // A count that does not grow is left out of the figures.
    if (countUpgrade != UpgradeType::none)
        figures.push_back(
            ColoredDesc(int(UpgradeMultiplier(countUpgrade, level) * availableCount)));
    if (!values.empty())
        AddGrown(figures, values[0] * valueDescMultiply, valuesUpgrade, level);
    return figures;
}
