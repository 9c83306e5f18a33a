#pragma once

#include "battle/effects/CharacterEvent.h"
#include "battle/effects/SkillEffectEvent.h"

class Life;
class Skill;

// Reacts to something that happens to its target: strikes back, heals on a hit, grows with a kill.
class SkillEffectCharacterEvent : public SkillEffectEvent {
    COMPONENT(SkillEffectCharacterEvent, SkillEffectEvent, characterEvent)

    CharacterEvent characterEvent = CharacterEvent::Kill;

    std::string GetDescription(int rank) const override { return DescribeCreateRate(rank); }
    bool StartDuration() override;
    void EndDuration() override;

private:
    // The acting unit's side of an event: its target is served where it stands.
    void OnEventActing(SceneObject* own, SceneObject* other, SkillUseInfo&);
    // The other side: serves the unit itself; position and sender are those of the other one.
    void OnEventReceiving(SceneObject* own, SceneObject* other, SkillUseInfo&);
    void OnEventDamaged(SceneObject* own, SceneObject* other, SkillUseInfo&);
    void OnEventKill(Life& dead);
    void OnEventKilled(Life& own, SceneObject* killer);
    void OnEventUseSkill(SceneObject* user, SceneObject* other, Skill& skill);
    void OnEventUseBasic(SceneObject* user, SceneObject* other);
    void OnEventRegenLife(SceneObject* unit);
    void React(SceneObject* newTarget, SceneObject* newSender, SceneObject* at,
               const std::string& eventSkillName = "");
    void Listen(bool on);
};
