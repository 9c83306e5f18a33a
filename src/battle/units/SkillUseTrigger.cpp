/*
 * Creates no object, so each path returns null: with the chance createRate it disables the living
 * caster's Mover and asks its SkillUser to start the skill called skillName.
 */
#include "battle/units/SkillUseTrigger.h"

#include "battle/units/Life.h"
#include "battle/units/Mover.h"
#include "battle/units/SkillUser.h"
#include "engine/base/Random.h"

REGISTER_COMPONENT(SkillUseTrigger)

CreatedStuff* SkillUseTrigger::Create(SceneObject& creator, SceneObject*, SceneObject*, Vec3,
                                      SkillUseInfo&) {
    // A rate of 1 or more draws no random number.
    if (createRate < 1 && Random::rules.Value() >= createRate)
        return nullptr;
    if (creator.GetComponent<Life>()->died)
        return nullptr;
    creator.GetComponent<Mover>()->enabled = false;
    SkillUser& user = *creator.GetComponent<SkillUser>();
    user.StartSkillByTrigger(user.GetSkill(skillName));
    return nullptr;
}
