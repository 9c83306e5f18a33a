#pragma once

#include "ui/framework/BaseFrame.h"

class PopupBattleStart;
class TeleportPanel;

// Opens the team of the running battle for editing, over the screens from which it is started anew.
class ButtonOrganizeTeam : public Component {
    COMPONENT(ButtonOrganizeTeam, Component, button, chapterFrame, dungeonFrame, teleportPanel,
              popupBattleStart)
    REQUIRED(button, chapterFrame, dungeonFrame, teleportPanel, popupBattleStart)

    Ref<Button> button;
    Ref<BaseFrame> chapterFrame, dungeonFrame;
    Ref<TeleportPanel> teleportPanel;
    Ref<PopupBattleStart> popupBattleStart;

    void OnClickButton();

    void OnCreated() override { button->eventClick.Add(this, &ButtonOrganizeTeam::OnClickButton); }
};
