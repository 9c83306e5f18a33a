/*
 * Picks the template for a hit by comparing life rates, then instantiates it under the target.
 */
#include "battle/effects/SkillEffectCreatorLifeChecker.h"

#include "battle/units/Life.h"

REGISTER_COMPONENT(SkillEffectCreatorLifeChecker)

CreatedStuff* SkillEffectCreatorLifeChecker::CreateSkillEffect(SceneObject& creator,
                                                               SceneObject& target,
                                                               CreatedStuff* pref) {
    float ofTarget = target.GetComponent<Life>()->lifeRate;
    float ofCreator = creator.GetComponent<Life>()->lifeRate;
    // For CreatorTargetDiffRate the creator's rate is checked against the target's and needAmount
    // is ignored: rates 0.8 and 0.5 are compared with each other.
    bool holds = ValueChecker::Check(
        valueCheckType, checkType == CheckType::TargetRate ? ofTarget : ofCreator,
        checkType == CheckType::CreatorTargetDiffRate ? ofTarget : needAmount);
    Ref<CreatedStuff> chosen = holds ? pref : skillEffectLifeRemainderPref.Get();
    return chosen ? &Instantiate(chosen, &target) : nullptr;
}
