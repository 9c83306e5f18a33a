/*
 * Takes a new player through the terms and the push consents. On creation it switches itself off
 * if the terms have been passed; otherwise CheckGDPR chooses between the European consent, the
 * Korean terms and passing without a question. The required toggles unlock the confirm button,
 * while the push toggles store their choice as soon as they change. Being disabled raises
 * eventConfirm, which tells the listeners that this step is over.
 */
#include "ui/account/PopupRule.h"

#include "core/present/VnWidgetExtension.h"
#include "data/VEKConst.h"
#include "engine/res/Preferences.h"
#include "engine/ui/Label.h"
#include "net/HttpNetworkManager.h"
#include "player/User.h"
#include "ui/account/PopupGDPR.h"
#include "ui/account/PushConsent.h"
#include "ui/framework/LocalizeString.h"
#include "ui/framework/UiSound.h"
#include "ui/store/AdConsentController.h"

REGISTER_COMPONENT(PopupRule)

namespace {
// One name makes both keys: "adPushAgree" gives "__adPushAgree__", holding 1 or 0, and
// "__adPushAgreeTime__".
void StoreConsent(const std::string& name, bool agreed) {
    Preferences::SetInt("__" + name + "__", agreed);
    Preferences::SetString("__" + name + "Time__", PushConsent::TimeStamp());
}

void PassTerms() {
    Preferences::SetInt("__rule__", 1);
    Preferences::Save();
}
}  // namespace

void PopupRule::OpenPrivacyPage() {
    HttpNetworkManager::OpenURL(LocalizeManager::IsKorean() ? VEKConst::privacyUrl
                                                            : VEKConst::privacyUrlEn);
}

void PopupRule::OnCreated() {
    // Returns before any handler is added, so nothing below runs for a player who has passed the
    // terms.
    if (Preferences::GetInt("__rule__") > 0)
        return object->SetActive(false);
    RefreshSetup();
    buttonGame->eventClick.Add(this, [] { HttpNetworkManager::OpenURL(VEKConst::gameUrl); });
    buttonPrivacy->eventClick.Add(this, OpenPrivacyPage);
    toggleGame->eventValueChanged.Add(this, &PopupRule::OnToggleRequired);
    togglePrivacy->eventValueChanged.Add(this, &PopupRule::OnToggleRequired);
    toggleAdPushAgree->eventValueChanged.Add(this, &PopupRule::OnToggleAdPush);
    toggleNightPushAgree->eventValueChanged.Add(this, &PopupRule::OnToggleNightPush);
    // Night messages stay locked until the toggle for ad messages is turned on.
    AllowNight(false);
    VnWidgetExtension::SetInteractableExt(buttonConfirm, false);
    CheckGDPR();
}

void PopupRule::CheckGDPR() {
    bool asksGdpr =
        AdConsentController::IsGdprApplicable() && Preferences::GetInt("__gdprAgree__") == 0;
    // If a Korean player also owes the European consent, the terms stay hidden for now; PopupGDPR
    // turns this frame on after its own confirmation.
    frame->SetActive(!asksGdpr && LocalizeManager::IsKorean());
    if (asksGdpr) {
        popupGDPR->ShowInTitle();
    } else if (!LocalizeManager::IsKorean()) {
        PassTerms();
        object->SetActive(false);
    }
}

// Asks an account that has not agreed although the European rules apply. The result says whether
// the popup was opened, so the caller can tell if it has to wait.
bool PopupRule::AskForConsent() {
    if (User::instance->userInfo->gdprAgree == 1 || !AdConsentController::IsGdprApplicable())
        return false;
    // The object may have been switched off when the terms were passed, and its child popup could
    // not show then. The terms frame stays hidden.
    object->SetActive(true);
    frame->SetActive(false);
    popupGDPR->ShowInTitle();
    return true;
}

void PopupRule::AllowNight(bool allowed) {
    Label& label = *toggleNightPushAgree->object->Find("Label")->GetComponent<Label>();
    PushConsent::AllowNight(*toggleNightPushAgree, label, allowed);
}

void PopupRule::OnToggleRequired(bool) {
    UiSound::Play(&AudioClips::toggleSound);
    // Evaluated at each change, so unticking either required box locks the button again.
    VnWidgetExtension::SetInteractableExt(buttonConfirm,
                                          toggleGame->IsOn() && togglePrivacy->IsOn());
}

void PopupRule::OnToggleAdPush(bool value) {
    AllowNight(value);
    // Refusing ad messages takes the night messages with it. With both on, value is false and
    // withNight true, so two refusals are stored and one receipt covers both; with night already
    // off, only the ad refusal is stored.
    bool withNight = !value && toggleNightPushAgree->IsOn();
    if (withNight) {
        // Changed silently, so that OnToggleNightPush does not store the refusal again and show a
        // second receipt.
        toggleNightPushAgree->SetSilently(false);
        StoreConsent("nightPushAgree", false);
    }
    StoreConsent("adPushAgree", value);
    PushConsent::ShowReceipt(PushConsent::AdMessage(value, withNight));
}

void PopupRule::OnToggleNightPush(bool value) {
    StoreConsent("nightPushAgree", value);
    PushConsent::ShowReceipt("[" + LC("Wyrmcrest") + "]" +
                             (value ? LC("야간 푸시 알림 수신 동의\n처리되었습니다.")
                                    : LC("야간 푸시 알림 수신 거부\n처리되었습니다.")));
}

void PopupRule::OnClickConfirm() {
    // Stored before closing, because closing leads to OnDisabled, whose listeners may already rely
    // on the passed terms.
    PassTerms();
    SetOff(false);
}

void PopupRule::OnDisabled() {
    BaseFrame::OnDisabled();
    // Tied to being disabled and not to the click, so it is also raised when CheckGDPR switches
    // the object off without a question.
    eventConfirm();
}
