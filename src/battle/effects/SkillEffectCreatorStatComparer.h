/*
 * Sets up a creator whose inherited template serves when the check holds and whose second template
 * serves otherwise; both stats are read from the same unit.
 */
#pragma once

#include "battle/effects/SkillEffectCreator.h"
#include "data/enums/AttributeType.h"

// Chooses between two effects by comparing two stats of one unit.
class SkillEffectCreatorStatComparer : public SkillEffectCreator {
    COMPONENT(SkillEffectCreatorStatComparer, SkillEffectCreator, checkType, valueCheckType, lAtt,
              rAtt, skillEffectSecondPref)
    ENUM_MEMBER(CheckType, Target, Creator)

    CheckType checkType = CheckType::Target;
    ValueChecker::CheckType valueCheckType = ValueChecker::CheckType::OrAbove;
    // Left side of the check, with rAtt on the right; swapping the two turns the comparison round.
    AttributeType lAtt = AttributeType::none;
    AttributeType rAtt = AttributeType::none;
    Ref<CreatedStuff> skillEffectSecondPref;  // when the check fails

    CreatedStuff* CreateSkillEffect(SceneObject& creator, SceneObject& target,
                                    CreatedStuff* pref) override;
};
