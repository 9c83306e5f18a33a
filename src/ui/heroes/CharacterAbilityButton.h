#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Label.h"

// A numbered slot that may still be locked. Whoever holds a row of them marks the chosen one.
class CharacterAbilityButton : public Component {
    COMPONENT(CharacterAbilityButton, Component, imageButton, spriteSelected, spriteUnselected,
              textNum, iconNotice, objectLock, button)
    REQUIRED(imageButton, button)

    Ref<Image> imageButton;
    const Sprite* spriteSelected = nullptr;
    const Sprite* spriteUnselected = nullptr;
    Ref<Label> textNum;
    Ref<SceneObject> iconNotice, objectLock;
    Ref<Button> button;

    // --- no caller in the game yet
    void SetLock(bool value);
};
