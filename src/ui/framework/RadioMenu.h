#pragma once

#include "engine/ui/Button.h"

// One choice of several.
class RadioItem : public Component {
    COMPONENT(RadioItem, Component)

    Ref<Button> button;
    int idx = 0;
    Event<RadioItem&> eventSelect;

    void Init(int i);
    void OnDestroyed() override;
};

// Marks the chosen one of the items below it.
class RadioMenu : public Component {
    COMPONENT(RadioMenu, Component, itemParent, spriteRadioOn, spriteRadioOff)

    Ref<SceneObject> itemParent;
    const Sprite* spriteRadioOn = nullptr;
    const Sprite* spriteRadioOff = nullptr;
    std::vector<Ref<RadioItem>> radioItems;
    Ref<RadioItem> currentItem;
    Event<int> eventSelectItem;  // by the player, also the one that was chosen already

    void SetSelectItemByIdx(int idx);
    int GetCurrentIdx() const { return currentItem ? currentItem->idx : -1; }

    void OnCreated() override { Init(); }

private:
    void Init();
    void SelectItem(RadioItem& item);
    void Choose(RadioItem& item);

    bool init = false;
};
