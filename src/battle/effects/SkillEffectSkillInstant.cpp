/*
 * Resets or shifts cooldowns in a single step, then reports itself finished so that the effect
 * system discards it.
 */
#include "battle/effects/SkillEffectSkillInstant.h"

#include "battle/skills/Skill.h"
#include "battle/units/SkillUser.h"
#include "player/AttributeContainer.h"

REGISTER_COMPONENT(SkillEffectSkillInstant)

bool SkillEffectSkillInstant::StepBySystem() {
    ApplyInstantEffect();
    return false;
}

void SkillEffectSkillInstant::ApplyInstantEffect() {
    constexpr float anyCooldown = 99999;
    SkillUser& user = *targetAttr->skillUser;
    // Without a name of its own it takes eventSkillName; if the lookup yields null, the whole
    // SkillUser is addressed.
    Skill* skill = user.GetSkill(skillName.empty() ? skillUseInfo.eventSkillName : skillName);
    if (type == Type::ResetCool)
        skill ? skill->ResetCool(anyCooldown) : user.ResetCool(anyCooldown);
    else
        skill ? skill->AddCool(value) : user.AddCool(value);
}
