#pragma once

#include "engine/ui/Button.h"
#include "ui/framework/widgets/RectTransformInfo.h"

// Folds a menu out and in. While it is closed, the menu's red dot sits on the button.
class BurgerButton : public Component {
    COMPONENT(BurgerButton, Component, button, burgerMenu, inheritMenuNotice, defaultIsOn, useX,
              useY, imageSprite, spriteOn, spriteOff, layoutRect)
    REQUIRED(button, burgerMenu)

    Ref<Button> button;
    Ref<SceneObject> burgerMenu;
    Ref<RectTransform> inheritMenuNotice;
    bool defaultIsOn = false;
    bool useX = false, useY = true;  // which way it folds
    Ref<Image> imageSprite;
    const Sprite* spriteOn = nullptr;
    const Sprite* spriteOff = nullptr;
    Ref<RectTransform> layoutRect;  // makes room while the menu moves
    bool isOn = false;

    void OnClickButton();
    void EndIngAndRefreshSprite();
    void RefreshSprite();
    void RefreshInheritMenuNotice();

    void OnCreated() override;
    void OnLateFrame() override { RebuildLayout(); }
    void OnDestroyed() override;

    // --- no caller in the game yet
    void SetOnImmediate(bool value);

private:
    void FoldAxis(int axis, float end);
    void RebuildLayout();
    void TellBackKey();
    void PutNoticeOnButton();

    RectTransformInfo inheritMenuNoticeInfo;
    bool ing = false;
};
