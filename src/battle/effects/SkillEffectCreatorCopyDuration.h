#pragma once

#include "battle/effects/SkillEffectCreator.h"

// Spreads a lasting effect that somebody already carries.
class SkillEffectCreatorCopyDuration : public SkillEffectCreator {
    COMPONENT(SkillEffectCreatorCopyDuration, SkillEffectCreator)

    Ref<CreatedStuff> targetPref;  // set by whoever spreads

    CreatedStuff* GetSkillEffectPref() const override { return targetPref; }
};
