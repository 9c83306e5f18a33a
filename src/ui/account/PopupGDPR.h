#pragma once

#include "ui/framework/BaseFrame.h"

// The consent that European law asks for: required at the title, to be read again in the settings.
class PopupGDPR : public BaseFrame {
    COMPONENT(PopupGDPR, BaseFrame, mode, leranMore, disagree, popupGDPRNotice, accountNotice,
              admobPrivacyButton)
    REQUIRED(leranMore, buttonClose, buttonConfirm)
    ENUM_MEMBER(Mode, Title, Setting)

    Mode mode = Mode::Title;
    Ref<Button> leranMore, disagree, admobPrivacyButton;  // the last two may be missing
    Ref<BaseFrame> popupGDPRNotice;
    Ref<BaseFrame> accountNotice;  // instead, when there is an account to remove; may be missing

    void ShowInTitle() { Show(Mode::Title); }
    void ShowInSetting() { Show(Mode::Setting); }

    void OnClickConfirm() override;
    void OnClickClose() override;  // at the title it ends the game

    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    void Show(Mode where);
};
