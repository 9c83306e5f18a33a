#pragma once

#include "engine/ui/Label.h"

class CharacterUpgradeButton;

// The upgrades that a hero earns with one level, under their heading. No table has any.
class CharacterUpgradeGroup : public Component {
    COMPONENT(CharacterUpgradeGroup, Component, textTitle, buttonParent)
    REQUIRED(textTitle, buttonParent)

    Ref<Label> textTitle;
    Ref<SceneObject> buttonParent;
    std::vector<Ref<CharacterUpgradeButton>> upgradeButtons;
    int level = 0;

    void SetCharacterUpgrade(int heroLevel);
};
