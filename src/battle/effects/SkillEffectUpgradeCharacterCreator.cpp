/*
 * Lists the figures for a summon's description: its life time, if a creator is set, then its
 * attack, both for the given level.
 */
#include "battle/effects/SkillEffectUpgradeCharacterCreator.h"

#include "battle/units/CharacterCreator.h"

REGISTER_COMPONENT(SkillEffectUpgradeCharacterCreator)

std::vector<std::string> SkillEffectUpgradeCharacterCreator::GetFormatedDesc(int level) const {
    std::vector<std::string> figures;
    if (characterCreator)
        AddGrown(figures, characterCreator->lifeTime, lifeTimeUpgrade, level);
    AddGrown(figures, valueDescMultiply, attackUpgrade, level);
    return figures;
}
