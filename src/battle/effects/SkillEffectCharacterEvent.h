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
    void OnUse(SceneObject* own, SceneObject* other, SkillUseInfo&);
    void OnKill(Life& dead);
    void OnKilled(Life&, SceneObject* killer);
    void OnUseSkill(SceneObject* user, SceneObject* other, Skill& skill);
    void OnUseBasic(SceneObject* user, SceneObject* other);
    void OnRegenLife(SceneObject* unit);
    void React(SceneObject* newTarget, SceneObject* newSender, SceneObject* at,
               const std::string& eventSkillName = "");
    void Listen(bool on);
};
