/*
 * Puts a hero's level into the heading and hides the buttons under `buttonParent`, which are
 * gathered on the first call and kept for later ones.
 */
#include "ui/heroes/CharacterUpgradeGroup.h"

#include "ui/framework/ListEntries.h"
#include "ui/framework/LocalizeString.h"
#include "ui/heroes/CharacterUpgradeButton.h"

REGISTER_COMPONENT(CharacterUpgradeGroup)

void CharacterUpgradeGroup::SetCharacterUpgrade(int heroLevel) {
    if (upgradeButtons.empty())
        upgradeButtons = ListEntries::Of<CharacterUpgradeButton>(*buttonParent);
    level = heroLevel;
    textTitle->text = Format(LC("{0}레벨 강화"), level);
    for (CharacterUpgradeButton* button : upgradeButtons)
        button->object->SetActive(false);
}
