#pragma once

#include "ui/framework/BaseFrame.h"

class PopupBattleStart;
class TeleportPanel;

// Opens the team of the running battle for editing, over the screens from which it is started anew.
class ButtonOrganizeTeam : public Component {
    COMPONENT(ButtonOrganizeTeam, Component, button, chapterFrame, dungeonFrame, teleportPanel,
              popupBattleStart, room)
    REQUIRED(button, chapterFrame, dungeonFrame, teleportPanel, popupBattleStart)

    Ref<Button> button;
    Ref<BaseFrame> chapterFrame, dungeonFrame;
    Ref<TeleportPanel> teleportPanel;
    Ref<PopupBattleStart> popupBattleStart;
    Ref<SceneObject> room;  // seen while a place is free and a hero has nothing to do

    void OnClickButton();
    void RefreshRoom();

    void OnCreated() override;
    void OnEnabled() override { RefreshRoom(); }
};
