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
    void OnUse(SceneObject*, SceneObject*, SkillUseInfo&);
    void OnKill(Life&) { End(); }
    void OnKilled(Life&, SceneObject*) { End(); }
    void Listen(bool on);
};
