#pragma once

#include "ui/framework/PopupConfirm.h"

// The button that gives the battle up, after a question, and leaves for the scene of the town.
class GameSceneUI : public Component {
    COMPONENT(GameSceneUI, Component, popupConfirm, buttonTown, townScene)
    REQUIRED(buttonTown)

    Ref<PopupConfirm> popupConfirm;  // none: the game's own
    Ref<Button> buttonTown;
    std::string townScene = "TownScene";

    void OnClickTown();

    void OnCreated() override { buttonTown->eventClick.Add(this, &GameSceneUI::OnClickTown); }
};
