/*
 * Listens to one event of the target for as long as the duration runs and answers by creating its
 * objects through CreateByEvent. Listen picks the event's source and handler, and must choose the
 * same pair when it begins and when it ends. The handlers sort out who is served, who sends and
 * where, and React, which most of them call, fills in a copy of the use info.
 */
#include "battle/effects/SkillEffectCharacterEvent.h"

#include "battle/effects/Listening.h"
#include "battle/skills/Skill.h"
#include "battle/units/Life.h"
#include "battle/units/SkillUser.h"
#include "player/AttributeContainer.h"

REGISTER_COMPONENT(SkillEffectCharacterEvent)

bool SkillEffectCharacterEvent::StartDuration() {
    if (!SkillEffectEvent::StartDuration())
        return false;
    Listen(true);
    return true;
}

void SkillEffectCharacterEvent::EndDuration() {
    if (!IsRunning())
        return;
    Listen(false);
    SkillEffectEvent::EndDuration();
}

void SkillEffectCharacterEvent::Listen(bool on) {
    // The events belong to the target, so without its attributes there is nothing to join or
    // leave.
    if (!targetAttr)
        return;
    const Listening listen{this, on};
    using Self = SkillEffectCharacterEvent;
    SkillUser& user = *targetAttr->skillUser;
    switch (characterEvent) {
        case CharacterEvent::Kill:
            return listen(targetAttr->life->eventKill, &Self::OnKill);
        case CharacterEvent::Killed:
            return listen(targetAttr->life->eventKilled, &Self::OnKilled);
        case CharacterEvent::UseSkill:
            return listen(user.eventUseSkill, &Self::OnUseSkill);
        case CharacterEvent::UseBasic:
            return listen(user.eventUseBasic, &Self::OnUseBasic);
        case CharacterEvent::RegenLife:
            return listen(targetAttr->eventRegenLife, &Self::OnRegenLife);
        default:
            return listen(*UseEventOf(user, characterEvent), &Self::OnUse);
    }
}

void SkillEffectCharacterEvent::React(SceneObject* newTarget, SceneObject* newSender,
                                      SceneObject* at, const std::string& eventSkillName) {
    // Covers a kill without a killer too: OnKilled passes the killer as the place, and nothing is
    // created.
    if (!creator || !at)
        return;
    // A copy, so that the skill name and the instant flag of this event do not stay for the next
    // one.
    SkillUseInfo info = skillUseInfo;
    if (!eventSkillName.empty())
        info.eventSkillName = eventSkillName;
    if (characterEvent == CharacterEvent::TryHarmful ||
        characterEvent == CharacterEvent::TryHarmfuled)
        info.isInstantApply = true;
    CreateByEvent(*creator, newTarget, newSender, at->Position(), nullptr, info);
}

bool SkillEffectCharacterEvent::Answers(SkillType type) const {
    if (useSkillType == UseSkillType::All || !AsksForSkillType(characterEvent))
        return true;
    // The type's number is the place of its bit: type 1 gives 2, which Special and BasicSpecial
    // contain. Equipment sets two bits, 4 and 8, and any one in common is enough.
    int bits = type == SkillType::Equipment ? int(UseSkillType::Equipment) : 1 << int(type);
    return int(useSkillType) & bits;
}

void SkillEffectCharacterEvent::OnUse(SceneObject* own, SceneObject* other, SkillUseInfo& use) {
    if (!Answers(use.skillType) || (NeedsLiving(characterEvent) && targetAttr->life->IsDead()))
        return;
    // Whoever is acted upon is served; the one who acts has sent it.
    if (IsReceiving(characterEvent))
        React(own, other, other);
    else
        React(other, own, other);
}

void SkillEffectCharacterEvent::OnKill(Life& dead) { React(dead.object, creator, dead.object); }

void SkillEffectCharacterEvent::OnKilled(Life&, SceneObject* killer) {
    React(killer, creator, killer);
}

void SkillEffectCharacterEvent::OnUseSkill(SceneObject* user, SceneObject* other, Skill& skill) {
    // A skill used without another unit is answered at the user's own place, with no target. The
    // skill's name travels along in the info.
    React(other, user, other ? other : user, skill.Name());
}

void SkillEffectCharacterEvent::OnUseBasic(SceneObject* user, SceneObject* other) {
    React(other, user, other ? other : user);
}

void SkillEffectCharacterEvent::OnRegenLife(SceneObject* unit) {
    // Does not go through React: the unit that regenerates is creator, target and sender at once,
    // and the effect's own creator is not asked for.
    SkillUseInfo info = skillUseInfo;
    CreateByEvent(*unit, unit, unit, unit->Position(), nullptr, info);
}
