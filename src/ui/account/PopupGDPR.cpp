/*
 * Asks for the consent at the title and shows it again in the settings, with mode deciding what
 * the buttons do. At the title a confirmation is stored, sent if there is a login, and handed on
 * to the enclosing PopupRule, while closing quits the game. In the settings both buttons only
 * close the popup. While it is enabled, the ad consent controller holds its privacy button.
 */
#include "ui/account/PopupGDPR.h"

#include "core/present/VnEngineUtil.h"
#include "data/VEKConst.h"
#include "data/text/LocalizeManager.h"
#include "engine/res/Preferences.h"
#include "net/FirebaseManager.h"
#include "net/HttpNetworkManager.h"
#include "player/User.h"
#include "services/Platform.h"
#include "ui/account/PopupRule.h"
#include "ui/account/PushConsent.h"
#include "ui/framework/ServerRequest.h"
#include "ui/framework/UiSound.h"
#include "ui/store/AdConsentController.h"
#include "ui/store/RewardAdManager.h"

REGISTER_COMPONENT(PopupGDPR)

namespace {
// PopupRule reads the first key under the same spelling to decide whether to ask, so the two have
// to change together.
constexpr const char *agreedKey = "__gdprAgree__", *timeKey = "__gdprAgreeTime__";

// Drops the local copy once the request that carries the consent has settled.
void ForgetConsent(const Json&) {
    Preferences::DeleteKey(agreedKey);
    Preferences::DeleteKey(timeKey);
    Preferences::Save();
}

// The login takes the consent to the server. A new account is asked after its login, and may never
// have another.
void TellServerAfterLogin() {
    if (User::instance->userInfo->userIdx == 0)
        return;
    ServerRequest{.action = "/adPushAgree",
                  .body = Json::Object(
                      {{"gdprAgree", 1}, {"gdprAgreeTime", Preferences::GetString(timeKey)}}),
                  .settle = ForgetConsent,
                  .refused = ServerRequest::SayNothing}
        .Send();
}

// Passing null takes the button away from the controller, so that it does not keep one from a
// popup that is off.
void HandToAds(Button* privacyButton) {
    if (!RewardAdManager::instance)
        return;
    AdConsentController& controller = *RewardAdManager::instance->_consentController;
    controller.privacyButton = privacyButton;
    controller.UpdatePrivacyButton();
}
}  // namespace

void PopupGDPR::Show(Mode where) {
    // Set before the object is activated, because OnEnabled reads it to decide on the close
    // button.
    mode = where;
    object->SetActive(true);
}

void PopupGDPR::OnCreated() {
    leranMore->eventClick.Add(this, [] {
        HttpNetworkManager::OpenURL(Platform::IsApple() ? VEKConst::gdprUrliOS
                                                        : VEKConst::gdprUrlAndroid);
    });
    if (disagree)
        disagree->eventClick.Add(this, [this] {
            // Looked up at each click, since a user id may appear after the popup was created.
            // Without an account, or without accountNotice, the general notice opens.
            bool hasAccount = accountNotice && FirebaseManager::IsUserIdExist();
            (hasAccount ? accountNotice : popupGDPRNotice)->SetOn();
        });
    if (admobPrivacyButton)
        admobPrivacyButton->eventClick.Add(this,
                                           [] { RewardAdManager::instance->OpenPrivacyOptions(); });
}

void PopupGDPR::OnEnabled() {
    BaseFrame::OnEnabled();
    buttonClose->object->SetActive(mode == Mode::Setting);
    HandToAds(admobPrivacyButton);
}

void PopupGDPR::OnDisabled() {
    BaseFrame::OnDisabled();
    HandToAds(nullptr);
}

void PopupGDPR::OnClickConfirm() {
    SetOff(false);
    // Reading the text again in the settings leaves the stored consent and its time untouched.
    if (mode == Mode::Setting)
        return;
    Preferences::SetInt(agreedKey, 1);
    Preferences::SetString(timeKey, PushConsent::TimeStamp());
    Preferences::Save();
    User::instance->userInfo->gdprAgree = 1;
    // Has to follow the writes above, as the request reads the time stamp back from the
    // preferences.
    TellServerAfterLogin();
    // Dereferenced without a test: used at the title, this popup has to sit below a PopupRule in
    // the scene.
    PopupRule& rule = *object->GetComponentInParent<PopupRule>();
    // Korean players who have not passed the terms see them next. For others the confirm button is
    // clicked in code, with no terms shown.
    if (LocalizeManager::IsKorean() && Preferences::GetInt("__rule__") == 0)
        rule.frame->SetActive(true);
    else
        rule.buttonConfirm->Click();
}

void PopupGDPR::OnClickClose() {
    if (mode == Mode::Setting)
        return SetOff();
    UiSound::Play(&AudioClips::closeSound);
    VnEngineUtil::Quit();
}
