#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "ui/framework/TabItem.h"

// One button that opens and closes some frames, and hides others meanwhile.
class ToggleFrameButton : public Component {
    COMPONENT(ToggleFrameButton, Component, frames, disableFrames, button, needChapterNum,
              textNeedChapterNum, disableFrameToggle)
    REQUIRED(button)

    std::vector<Ref<SceneObject>> frames;  // the first one tells whether they are open
    std::vector<Ref<SceneObject>> disableFrames;
    Ref<Button> button;
    int needChapterNum = 0;
    Ref<Label> textNeedChapterNum;    // its parent is the lock's cover
    bool disableFrameToggle = false;  // the others come back when the frames close
    Event<ToggleFrameButton&> eventOnClickToggle;

    virtual void OnClickToggle();
    void Toggle();
    bool IsToggleOn() const;

    void OnCreated() override;
    void OnDestroyed() override;

private:
    void OnStartGame();
    void RefreshLock();
};

// Of several such buttons only one is on, and none while a battle begins or ends.
class ToggleSyncor : public Component {
    COMPONENT(ToggleSyncor, Component, buttons)

    std::vector<Ref<ToggleFrameButton>> buttons;
    std::vector<Ref<TabItem>> tabButtons;

    void ToggleInteractables(bool value);

    void OnCreated() override;

    // --- no caller in the game yet
    void AddTabItems(const std::vector<Ref<TabItem>>& tabItems);

private:
    void OnToggle(ToggleFrameButton& button);
    void OnActivateTab(TabItem& item);
    void TurnOff(const ToggleFrameButton* except);
};
