// The two consents to push messages. The switches stay where the player put them, whatever the
// server answers.

#include "player/User.h"
#include "services/LocalNoti.h"
#include "ui/account/AccountMessages.h"
#include "ui/account/PushConsent.h"
#include "ui/account/SettingFrame.h"
#include "ui/framework/LocalizeString.h"
#include "ui/framework/ServerRequest.h"
#include "ui/framework/UiSound.h"

namespace {
// The answer goes out as 1 or 0, not as true or false, with the moment of the choice beside it
// under the name plus "Time".
void AddConsent(Json& body, const std::string& name, bool agreed) {
    body.Set(name, int(agreed));
    body.Set(name + "Time", PushConsent::TimeStamp());
}

}  // namespace

// The switches take their state from the player's record silently and before the handlers are
// added, so that opening the settings sends no request. Only a 1 counts as agreed.
void SettingFrame::BindConsents() {
    const UserInfo& record = *User::instance->userInfo;
    toggleAdPushAgree->SetSilently(record.adPushAgree == 1);
    toggleNightPushAgree->SetSilently(record.nightPushAgree == 1);
    AllowNight(toggleAdPushAgree->IsOn());
    toggleAdPushAgree->eventValueChanged.Add(this, &SettingFrame::OnToggleAdPushAgree);
    toggleNightPushAgree->eventValueChanged.Add(this, &SettingFrame::OnToggleNightPushAgree);
}

void SettingFrame::AllowNight(bool allowed) {
    Label& label = *toggleNightPushAgree->object->Parent()->Find("Label")->GetComponent<Label>();
    PushConsent::AllowNight(*toggleNightPushAgree, label, allowed);
}

void SettingFrame::OnToggleAdPushAgree(bool value) {
    // Taken before the request can lock the switches: `allow` frees the night switch only if it
    // was free before the click.
    const bool nightWasAllowed = toggleNightPushAgree->interactable;
    UiSound::Play(&AudioClips::toggleSound);
    Json body = Json::Object();
    // Has to be read before the night switch is turned off below. With both on, turning ads off
    // sends nightPushAgree 0 and adPushAgree 0 in one request; with the night already off,
    // adPushAgree 0 goes alone. The night switch is turned silently, or it would send a request of
    // its own.
    const bool withNight = !value && toggleNightPushAgree->IsOn();
    if (withNight) {
        toggleNightPushAgree->SetSilently(false);
        AddConsent(body, "nightPushAgree", false);
    }
    AddConsent(body, "adPushAgree", value);
    ServerRequest request{.action = "/adPushAgree",
                          .body = std::move(body),
                          .failed = ServerRequest::Tells("광고성 푸시 알림 설정 실패.")};
    request.allow = [=, this](bool usable) {
        toggleAdPushAgree->interactable = usable;
        toggleNightPushAgree->interactable = usable && nightWasAllowed;
    };
    request.show = [=, this](const Json&) {
        // The record follows only when the reply is shown, so a failed request leaves it as it
        // was. Without ads there is no night consent either, and every local notification goes.
        UserInfo& record = *User::instance->userInfo;
        record.adPushAgree = value;
        if (!value) {
            record.nightPushAgree = 0;
            LocalNoti::CancelAllNotis();
        }
        PushConsent::ShowReceipt(PushConsent::AdMessage(value, withNight));
        AllowNight(value);
    };
    request.Send(this);
}

void SettingFrame::OnToggleNightPushAgree(bool value) {
    UiSound::Play(&AudioClips::toggleSound);
    Json body = Json::Object();
    AddConsent(body, "nightPushAgree", value);
    ServerRequest request{.action = "/nightPushAgree",
                          .body = std::move(body),
                          .failed = ServerRequest::Tells("야간 푸시 알림 설정 실패:")};
    // Both, since who takes the other consent back takes back this one too.
    request.allow = [this](bool usable) {
        toggleNightPushAgree->interactable = toggleAdPushAgree->interactable = usable;
    };
    request.show = [value](const Json&) {
        // Refusing the night cancels only the night's notifications; the consent to ads stays as
        // it is.
        User::instance->userInfo->nightPushAgree = value;
        if (!value)
            LocalNoti::CancelNightTimeNotis();
        PushConsent::ShowReceipt(value
                                     ? LC("[Wyrmcrest] 야간 푸시 알림 수신 동의\n처리되었습니다.")
                                     : LC("[Wyrmcrest] 야간 푸시 알림 수신 거부\n처리되었습니다."));
    };
    request.Send(this);
}
