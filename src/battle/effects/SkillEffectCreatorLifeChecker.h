#pragma once

#include "battle/effects/SkillEffectCreator.h"

// Chooses between two effects by how much life somebody has left.
class SkillEffectCreatorLifeChecker : public SkillEffectCreator {
    COMPONENT(SkillEffectCreatorLifeChecker, SkillEffectCreator, checkType, valueCheckType,
              needAmount, skillEffectLifeRemainderPref)
    ENUM_MEMBER(CheckType, TargetRate, CreatorRate, CreatorTargetDiffRate)

    CheckType checkType = CheckType::TargetRate;
    ValueChecker::CheckType valueCheckType = ValueChecker::CheckType::OrAbove;
    float needAmount = 1;
    Ref<CreatedStuff> skillEffectLifeRemainderPref;  // when the check fails

    CreatedStuff* CreateSkillEffect(SceneObject& creator, SceneObject& target,
                                    CreatedStuff* pref) override;
};
