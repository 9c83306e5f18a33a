#pragma once

#include "battle/effects/SkillEffect.h"

class CreatedStuff;
class SkillEffectCreatorCopyDuration;

// Spreads lasting effects that its target carries to others.
class SkillEffectCopyDuration : public SkillEffect {
    COMPONENT(SkillEffectCopyDuration, SkillEffect, targetPrefs, copyCreator)

    std::vector<Ref<CreatedStuff>> targetPrefs;
    Ref<SkillEffectCreatorCopyDuration> copyCreator;  // says to whom

    bool StepBySystem() override;

private:
    void ApplyInstantEffect();
};
