/*
 * For each listed prefab that the target carries as a running effect, has copyCreator make it
 * again from the target's place. It acts in one step and then ends.
 */
#include "battle/effects/SkillEffectCopyDuration.h"

#include "battle/effects/SkillEffectCreatorCopyDuration.h"
#include "battle/effects/SkillEffectDuration.h"

REGISTER_COMPONENT(SkillEffectCopyDuration)

bool SkillEffectCopyDuration::StepBySystem() {
    ApplyInstantEffect();
    return false;
}

void SkillEffectCopyDuration::ApplyInstantEffect() {
    for (const auto& pref : targetPrefs) {
        SceneObject* running = SkillEffectDuration::FindRunning(*target, *pref->object);
        auto* carried = running ? running->GetComponent<SkillEffectDuration>() : nullptr;
        if (!carried || !creator)
            continue;
        // The one creator serves all prefabs in turn, so it must be pointed at the current one
        // before each Create.
        copyCreator->targetPref = pref;
        SkillUseInfo info = carried->skillUseInfo;
        static_cast<ObjectCreator&>(*copyCreator)
            .Create(*creator, target, creator, target->Position(), nullptr, info, 0);
    }
}
