#pragma once

#include <string>

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Toggle.h"
#include "ui/framework/BaseFrame.h"

class PopupGDPR;
class RadioMenu;

// The settings: what stays on the device (volumes, frame rate, what a fight shows), the consents
// that the server keeps, and the account with everything around it.
class SettingFrame : public BaseFrame {
    COMPONENT(SettingFrame, BaseFrame, fpsTypeRadioMenu, serverTimeText, textNickname, textUserId,
              textVersion, textAutoPowerSaving, textLanguage, buttonLogoutText,
              loginAccountTypeText, buttonCouponCode, buttonReview, buttonContactUs,
              buttonChangeNickname, buttonCopyUserId, buttonGame, buttonGdpr, buttonPrivacy,
              buttonLanguage, buttonCafe, buttonHelp, buttonPowerSaving, buttonLogout,
              buttonAccountRemoval, toggleAdPushAgree, toggleNightPushAgree, toggleDamageText,
              toggleFx, toggleHittedAuto, toggleAutoPowerSaving, musicSlider, soundSlider,
              loginAccountTypeImage, logoGoogleId, logoAppleId, popupCouponCode,
              changeNicknameFrame, loadGameFrame, popupLanguage, popupHelp, popupIngameLoginMenu,
              popupGDPR, popupGDPRAccountRemoval, popupAccountRemoval, deco, contents)

    static inline Ref<SettingFrame> Instance;
    // Damage texts and effects are in ViewSettings, where the fight's pictures read them.
    static inline bool isHittedAuto = true, isAutoPowerSaving = false;
    static inline Event<bool> eventToggleShowFx;  // the player has switched the effects on or off

    Ref<RadioMenu> fpsTypeRadioMenu;
    Ref<Label> serverTimeText, textNickname, textUserId, textVersion, textAutoPowerSaving,
        textLanguage, buttonLogoutText, loginAccountTypeText;
    Ref<Button> buttonCouponCode, buttonReview, buttonContactUs, buttonChangeNickname,
        buttonCopyUserId, buttonGame, buttonGdpr, buttonPrivacy, buttonLanguage, buttonCafe,
        buttonHelp, buttonPowerSaving, buttonLogout, buttonAccountRemoval;
    Ref<Toggle> toggleAdPushAgree, toggleNightPushAgree, toggleDamageText, toggleFx,
        toggleHittedAuto, toggleAutoPowerSaving;
    // `toggleHittedAuto` is optional: the fight doesn't ask for it.
    Ref<Slider> musicSlider, soundSlider;
    Ref<Image> loginAccountTypeImage;
    const Sprite *logoGoogleId = nullptr, *logoAppleId = nullptr;
    Ref<SceneObject> loadGameFrame;  // a panel that only developers see
    Ref<BaseFrame> popupCouponCode, changeNicknameFrame, popupLanguage, popupHelp,
        popupIngameLoginMenu, popupGDPRAccountRemoval, popupAccountRemoval;
    Ref<PopupGDPR> popupGDPR;
    Ref<RectTransform> deco, contents;

    static std::string GetServerTimeStr();
    static std::string ContactLink(const std::string& userId);
    void RefreshButtons();

    void OnCreated() override;
    void OnFirstRun() override;
    void OnEnabled() override;
    void OnFrame() override;
    void OnDisabled() override;

private:
    void BindButtons();
    void BindSwitches();
    void BindHittedAuto();
    void BindSwitch(Toggle& toggle, const char* key, bool usual, std::string onText,
                    std::string offText);
    void ApplySwitches();
    void SetLanguage();
    void OnResizeScreen();
    void OnClickCoupon();
    void OnClickChangeNickName();
    void OnClickLogoutOrLinkAccountButton();

    // The consents, in SettingConsents.cpp.
    void BindConsents();
    void OnToggleAdPushAgree(bool value);
    void OnToggleNightPushAgree(bool value);
    void AllowNight(bool allowed);

    float remainUpdateTime = 0;
};
