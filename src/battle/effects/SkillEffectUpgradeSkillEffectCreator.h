#pragma once

#include "battle/effects/SkillEffect.h"

class SkillEffectCreator;

// Describes how the chance of an effect grows with its skill; does nothing itself.
class SkillEffectUpgradeSkillEffectCreator : public SkillEffect {
    COMPONENT(SkillEffectUpgradeSkillEffectCreator, SkillEffect, skillEffectCreator,
              createRateUpgrade, valueDescMultiply)

    Ref<SkillEffectCreator> skillEffectCreator;
    UpgradeType createRateUpgrade = UpgradeType::none;
    float valueDescMultiply = 100;
};
