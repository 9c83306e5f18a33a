#pragma once

#include <vector>

#include "data/text/LocalizeManager.h"
#include "engine/ui/Image.h"
#include "ui/framework/BaseFrame.h"

// Picks one of the eight languages. The game then starts over from the loading scene, so that
// every screen and every table is built anew in it.
class PopupLanguage : public BaseFrame {
    COMPONENT(PopupLanguage, BaseFrame, buttons, radioImages, spriteRadioOn, spriteRadioOff)
    REQUIRED(buttons, radioImages)

    std::vector<Ref<Button>> buttons;  // in the order of the languages
    std::vector<Ref<Image>> radioImages;
    const Sprite *spriteRadioOn = nullptr, *spriteRadioOff = nullptr;
    LocalizeManager::Type selectedType{};

    void SetSelectedType(LocalizeManager::Type type);
    void OnClickConfirm() override;

    void OnCreated() override;

private:
    void RequestChange();
};
