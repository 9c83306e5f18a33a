#include "battle/effects/SkillEffectUpgradeCharacterCreator.h"

#include "battle/units/CharacterCreator.h"

REGISTER_COMPONENT(SkillEffectUpgradeCharacterCreator)

std::vector<std::string> SkillEffectUpgradeCharacterCreator::GetFormatedDesc(int level) const {
    std::vector<std::string> figures;
    if (lifeTimeUpgrade != UpgradeType::none && characterCreator)
        figures.push_back(
            ColoredDesc(characterCreator->lifeTime * UpgradeMultiplier(lifeTimeUpgrade, level)));
    if (attackUpgrade != UpgradeType::none)
        figures.push_back(ColoredDesc(valueDescMultiply * UpgradeMultiplier(attackUpgrade, level)));
    return figures;
}
