#pragma once

#include <memory>

#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "player/BattleUserInfo.h"

// An opponent to choose for a team battle. No screen offers one yet.
class BattlePVPUI : public Component {
    COMPONENT(BattlePVPUI, Component, baseCharacter, button, textRank, textName, textPoint,
              textPower, imageSelected, idx)
    REQUIRED(imageSelected)

    Ref<SceneObject> baseCharacter, imageSelected;
    Ref<Button> button;
    Ref<Label> textRank, textName, textPoint, textPower;
    int idx = 0;
    std::shared_ptr<BattleUserInfo> currentInfo;

    void OnCreated() override { imageSelected->SetActive(false); }

    // --- no caller in the game yet
    BattleUserInfo* GetBattleUserInfo() const { return currentInfo.get(); }
};

// The banner of one player of a team battle.
class BattleUserBanner : public Component {
    COMPONENT(BattleUserBanner, Component, textRank, textPoint, textPower, textName, button,
              imageProfile, imageSelected, idx)
    REQUIRED(button, imageSelected)

    Ref<Label> textRank, textPoint, textPower, textName;
    Ref<Button> button;
    Ref<Image> imageProfile;
    Ref<SceneObject> imageSelected;
    Event<BattleUserBanner&> eventClickButton;
    std::shared_ptr<BattleUserInfo> battleUserInfo;
    int idx = 0;

    void OnClickButton() { eventClickButton(*this); }

    void OnCreated() override;
};
