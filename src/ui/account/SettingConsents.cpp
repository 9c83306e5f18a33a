// The two consents to push messages. The switches stay where the player put them, whatever the
// server answers.

#include "core/log/Trace.h"
#include "net/HttpNetworkManager.h"
#include "player/User.h"
#include "services/LocalNoti.h"
#include "ui/account/AccountMessages.h"
#include "ui/account/PushConsent.h"
#include "ui/account/SettingFrame.h"
#include "ui/framework/LocalizeString.h"
#include "ui/framework/UiSound.h"

namespace {
void AddConsent(Json& body, const std::string& name, bool agreed) {
    body.Set(name, int(agreed));
    body.Set(name + "Time", PushConsent::TimeStamp());
}

// `what` is the Korean text; the log keeps it, the player reads it translated.
void ShowFailure(const std::string& what, const std::string& error) {
    vn::traceError(what + "(연결이 원활하지 않습니다.): " + error);
    AccountMessages::Toast(LC(what) + LC("(연결이 원활하지 않습니다.)") + ": " + error);
}
}  // namespace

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
    toggleAdPushAgree->interactable = false;
    const bool nightWasAllowed = std::exchange(toggleNightPushAgree->interactable, false);
    UiSound::Play(&AudioClips::toggleSound);
    Json body = Json::Object();
    const bool withNight = !value && toggleNightPushAgree->IsOn();
    if (withNight) {
        toggleNightPushAgree->SetSilently(false);
        AddConsent(body, "nightPushAgree", false);
    }
    AddConsent(body, "adPushAgree", value);
    HttpNetworkManager::instance->ReqInfo("/adPushAgree", std::move(body), true)
        .Then(this,
              [=, this](const Json& reply) {
                  toggleNightPushAgree->interactable = nightWasAllowed;
                  if (!AccountMessages::Accepted(reply))
                      return;
                  UserInfo& record = *User::instance->userInfo;
                  record.adPushAgree = value;
                  if (!value) {
                      record.nightPushAgree = 0;
                      LocalNoti::CancelAllNotis();
                  }
                  PushConsent::ShowReceipt(PushConsent::AdMessage(value, withNight));
                  AllowNight(value);
              })
        .Catch(this,
               [=, this](const std::string& error) {
                   toggleNightPushAgree->interactable = nightWasAllowed;
                   ShowFailure("광고성 푸시 알림 설정 실패.", error);
               })
        .Finally(this, [this] { toggleAdPushAgree->interactable = true; });
}

void SettingFrame::OnToggleNightPushAgree(bool value) {
    // Who takes the other consent back meanwhile takes back both.
    toggleNightPushAgree->interactable = toggleAdPushAgree->interactable = false;
    UiSound::Play(&AudioClips::toggleSound);
    Json body = Json::Object();
    AddConsent(body, "nightPushAgree", value);
    HttpNetworkManager::instance->ReqInfo("/nightPushAgree", std::move(body), true)
        .Then(this,
              [value](const Json& reply) {
                  if (!AccountMessages::Accepted(reply))
                      return;
                  User::instance->userInfo->nightPushAgree = value;
                  if (!value)
                      LocalNoti::CancelNightTimeNotis();
                  PushConsent::ShowReceipt(
                      value ? LC("[Wyrmcrest] 야간 푸시 알림 수신 동의\n처리되었습니다.")
                            : LC("[Wyrmcrest] 야간 푸시 알림 수신 거부\n처리되었습니다."));
              })
        .Catch(this,
               [](const std::string& error) { ShowFailure("야간 푸시 알림 설정 실패:", error); })
        .Finally(this, [this] {
            toggleNightPushAgree->interactable = toggleAdPushAgree->interactable = true;
        });
}
