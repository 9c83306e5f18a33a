/*
 * Creates effects in answer to events of one skill that the target has. StartDuration finds the
 * skill and Listen hooks the handler for the chosen type; EndDuration calls the same Listen to
 * unhook it. The handlers work out who acts on whom and pass that to CreateByEvent with this
 * effect's own skillUseInfo.
 */
#include "battle/effects/SkillEffectSkillEvent.h"

#include "battle/effects/Listening.h"
#include "battle/effects/SkillEffectDamage.h"
#include "battle/skills/Skill.h"
#include "battle/units/SkillUser.h"
#include "player/AttributeContainer.h"

REGISTER_COMPONENT(SkillEffectSkillEvent)

bool SkillEffectSkillEvent::StartDuration() {
    if (!SkillEffectEvent::StartDuration())
        return false;
    skill = targetAttr->skillUser->GetSkill(skillName);
    Listen(true);
    return true;
}

void SkillEffectSkillEvent::EndDuration() {
    if (!IsRunning())
        return;
    Listen(false);
    SkillEffectEvent::EndDuration();
}

void SkillEffectSkillEvent::Listen(bool on) {
    // If the target lacks the skill, the effect runs without hearing anything.
    if (!skill)
        return;
    // One switch serves both hooking and unhooking, so the two cannot name different handlers. The
    // type must stay the same in between.
    const Listening listen{this, on};
    using Self = SkillEffectSkillEvent;
    switch (type) {
        case Type::Start:
            return listen(skill->eventStartSkill, &Self::OnSkill);
        case Type::End:
            return listen(skill->eventEndSkill, &Self::OnSkill);
        case Type::Cancel:
            return listen(skill->eventCancelSkill, &Self::OnCancel);
        case Type::Use:
            return listen(skill->eventUse, &Self::OnSkill);
        case Type::ApplyInstantEffect:
            return listen(skill->eventApplyInstantEffect, &Self::OnEffect);
        case Type::Kill:
            return listen(skill->eventKill, &Self::OnKill);
    }
}

void SkillEffectSkillEvent::OnSkill(Skill& used) {
    if (!used.target)
        return;
    // The skill's owner acts as both creator and sender; without a current target nothing is
    // created.
    SceneObject& unit = *used.owner->object;
    CreateByEvent(unit, used.target->object, &unit, used.target->Position(), nullptr, skillUseInfo);
}

void SkillEffectSkillEvent::OnEffect(Skill&, SkillEffectCharacterInstant& effect) {
    // Here the parties come from the effect that was applied, whose target may differ from the
    // skill's current one.
    if (effect.creator && effect.target)
        CreateByEvent(*effect.creator, effect.target, effect.sender, effect.target->Position(),
                      nullptr, skillUseInfo);
}

void SkillEffectSkillEvent::OnKill(Skill& used, SkillEffectDamage& effect) {
    // Passing the damage as a SkillEffectCharacterInstant needs its full definition, hence the
    // include above.
    OnEffect(used, effect);
}
