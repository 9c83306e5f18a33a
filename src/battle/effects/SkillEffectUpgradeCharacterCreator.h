#pragma once

#include "battle/effects/SkillEffect.h"

class CharacterCreator;

// Describes how a summon grows with its skill; does nothing itself.
class SkillEffectUpgradeCharacterCreator : public SkillEffect {
    COMPONENT(SkillEffectUpgradeCharacterCreator, SkillEffect, characterCreator, lifeTimeUpgrade,
              attackUpgrade, valueDescMultiply)

    Ref<CharacterCreator> characterCreator;
    UpgradeType lifeTimeUpgrade = UpgradeType::none;
    UpgradeType attackUpgrade = UpgradeType::none;
    float valueDescMultiply = 100;

    std::vector<std::string> GetFormatedDesc(int level) const override;

    // --- no caller in the game yet
    double GetUpgradeAttack(int level) const { return UpgradeMultiplier(attackUpgrade, level); }
};
