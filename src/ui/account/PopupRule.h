#pragma once

#include "engine/ui/Toggle.h"
#include "ui/framework/BaseFrame.h"

class PopupGDPR;

// What has to be agreed before the first login: the terms for Korean players, the European consent
// where it applies, and push messages for those who want them. The answers wait in the preferences
// until the login takes them to the server.
class PopupRule : public BaseFrame {
    COMPONENT(PopupRule, BaseFrame, buttonGame, buttonPrivacy, toggleGame, togglePrivacy,
              toggleAdPushAgree, toggleNightPushAgree, frame, popupGDPR)
    REQUIRED(buttonGame, buttonPrivacy, toggleGame, togglePrivacy, toggleAdPushAgree,
             toggleNightPushAgree, frame, popupGDPR, buttonConfirm)

    Ref<Button> buttonGame, buttonPrivacy;
    Ref<Toggle> toggleGame, togglePrivacy, toggleAdPushAgree, toggleNightPushAgree;
    Ref<SceneObject> frame;
    Ref<PopupGDPR> popupGDPR;
    Event<> eventConfirm;  // whenever it has closed

    static void OpenPrivacyPage();
    // The European consent alone, for a new account on a device that has passed the terms. False
    // when the account needs none.
    bool AskForConsent();

    void OnClickConfirm() override;
    // The back key would press the confirm button, and so agree in the player's name.
    void AddBackButtonStack() override {}

    void OnCreated() override;
    void OnDisabled() override;

private:
    void CheckGDPR();
    void OnToggleRequired(bool);
    void OnToggleAdPush(bool value);
    void OnToggleNightPush(bool value);
    void AllowNight(bool allowed);
};
