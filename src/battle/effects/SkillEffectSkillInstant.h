#pragma once

#include "battle/effects/SkillEffect.h"

// Changes the cooldown of one skill of its target, or of all when it names none that it has.
class SkillEffectSkillInstant : public SkillEffect {
    COMPONENT(SkillEffectSkillInstant, SkillEffect, type, value, skillName)
    ENUM_MEMBER(Type, ResetCool, AddCool)

    Type type = Type::ResetCool;
    float value = 1;        // seconds that AddCool adds
    std::string skillName;  // empty: the skill that set it off

    Event<SkillEffectSkillInstant&> eventEndSkillEffect;

    bool StepBySystem() override;
    void ApplyInstantEffect();
    void OnDestroyed() override { eventEndSkillEffect(*this); }
};
