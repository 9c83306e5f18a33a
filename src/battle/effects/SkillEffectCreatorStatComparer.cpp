/*
 * Compares two stats of the target or the creator and instantiates the matching template under the
 * target.
 */
#include "battle/effects/SkillEffectCreatorStatComparer.h"

#include "player/AttributeContainer.h"

REGISTER_COMPONENT(SkillEffectCreatorStatComparer)

CreatedStuff* SkillEffectCreatorStatComparer::CreateSkillEffect(SceneObject& creator,
                                                                SceneObject& target,
                                                                CreatedStuff* pref) {
    // Only the stats come from the chosen unit; the effect lands on the target either way.
    SceneObject& unit = checkType == CheckType::Target ? target : creator;
    const auto& attr = *unit.GetComponent<AttributeContainer>();
    bool holds =
        ValueChecker::Check(valueCheckType, attr.GetStatValue(lAtt), attr.GetStatValue(rAtt));
    Ref<CreatedStuff> chosen = holds ? pref : skillEffectSecondPref.Get();
    // A null template on the chosen side means that nothing is created.
    return chosen ? &Instantiate(chosen, &target) : nullptr;
}
