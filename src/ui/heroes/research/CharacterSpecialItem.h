#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Label.h"

class AttributeContainer;
class CharacterUpgradeCsvData;

// One special ability of a hero: what a level adds, what it has added so far, or when it opens.
class CharacterSpecialItem : public Component {
    COMPONENT(CharacterSpecialItem, Component, textTitle, textDesc, textLevel, textLockedInfo,
              imageSelected, imageFrame, icon, locked, fxUpgrade, button)
    REQUIRED(textTitle, textDesc, textLevel, textLockedInfo, imageSelected, imageFrame, icon,
             locked, fxUpgrade, button)

    Ref<Label> textTitle, textDesc, textLevel, textLockedInfo;
    Ref<SceneObject> imageSelected, locked, fxUpgrade;
    Ref<Image> imageFrame, icon;
    Ref<Button> button;
    const CharacterUpgradeCsvData* csvData = nullptr;

    void SetCharacterUpgrade(const CharacterUpgradeCsvData& row);
    void RefreshInfo(const AttributeContainer& attr);
    void SetLocked(bool value);
    void SetSelected(bool value) { imageSelected->SetActive(value); }
    void Blink(float delay);

    static bool IsMaxUpgrade(const CharacterUpgradeCsvData& csvData, int level);
    // Its value in green, or in red while it is none.
    static std::string GetDesc(const AttributeContainer& attr,
                               const CharacterUpgradeCsvData& csvData);
};
