#pragma once

#include "battle/effects/CharacterEvent.h"
#include "battle/effects/SkillEffectAttribute.h"

class Life;

// A change of stats that ends when something happens: a ward until the first hit.
class SkillEffectAttributeEvent : public SkillEffectAttribute {
    COMPONENT(SkillEffectAttributeEvent, SkillEffectAttribute, characterEvent)

    CharacterEvent characterEvent = CharacterEvent::Kill;

    bool StartDuration() override;
    void EndDuration() override;

private:
    void OnEvent(SceneObject*, SceneObject*, SkillUseInfo&) { End(); }
    void OnEventDamaged(SceneObject*, SceneObject*, SkillUseInfo&);
    void OnEventKill(Life&) { End(); }
    void OnEventKilled(Life&, SceneObject*) { End(); }
    void Listen(bool on);
};
