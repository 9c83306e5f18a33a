/*
 * Counts down to the end of a requested removal and lets the player take it back. Enabling reads
 * the user record, fixes the completion date and picks one of two layouts; each frame then
 * rewrites the remaining time. Confirming asks the server to restore the account, closing returns
 * to a new title, and quitting the application may send a logout.
 */
#include "ui/account/PopupAccountRestore.h"

#include "data/ClientVersion.h"
#include "data/rules/AccountRules.h"
#include "engine/input/Input.h"
#include "engine/ui/Image.h"
#include "net/FirebaseManager.h"
#include "net/HttpNetworkManager.h"
#include "player/User.h"
#include "ui/account/AccountMessages.h"
#include "ui/account/RemovalNotice.h"
#include "ui/framework/LocalizeString.h"
#include "ui/framework/UiSound.h"

REGISTER_COMPONENT(PopupAccountRestore)

DateTimeOffset PopupAccountRestore::CompleteDate(DateTimeOffset requested, bool gdpr) {
    // Counts from the day of the request, not from its hour: a request at 15:00 Korean time on 3
    // March ends as 3 April begins, or as 11 March begins under the European rules.
    return requested.GameDay() + TimeSpan::FromDays(AccountRules::DaysOfGrace(gdpr));
}

std::string PopupAccountRestore::Countdown(TimeSpan remaining) {
    // The backslashes mark literal characters, so 2 days, 3 hours, 4 minutes and 5 seconds read
    // "D-2, 03h 04m 05s".
    return remaining.ToString(R"(\D\-d\,\ hh\h\ mm\m\ ss\s)");
}

void PopupAccountRestore::OnCreated() {
    AccountRequestFrame::OnCreated();
    AppEvents::eventQuit.Add(this, &PopupAccountRestore::OnApplicationWantsToQuit);
}

void PopupAccountRestore::OnEnabled() {
    const UserInfo& record = *User::instance->userInfo;
    isGdpr = record.gdprAgree == 1;
    completeDate = CompleteDate(record.removeAccountTime, isGdpr);
    if (isGdpr) {
        // Only the image and the frame are hidden and the object itself stays active, so the
        // countdown in OnFrame goes on and writes into the label returned here.
        textCompleteDateGDPR = ShowRemovalNotice(*GDPRAccountRemovalProcessNotice, record.userId);
        GetComponent<Image>()->enabled = false;
        object->Find("Frame")->SetActive(false);
    } else {
        textRequestDate->text =
            LC("회원 탈퇴 신청 일자:") + " " +
            record.removeAccountTime.ToOffset(GameOffset).ToString("yyyy-MM-dd HH:mm:ss") +
            " (KST,UTC+9)";
    }
    RefreshCompleteDateText();
}

void PopupAccountRestore::RefreshCompleteDateText() {
    // diffTime is how many seconds the device clock runs ahead of the server: with 30, a device
    // time of 12:00:30 counts as 12:00:00.
    DateTimeOffset modServerTime =
        DateTimeOffset::Now() - TimeSpan::FromSeconds(User::instance->diffTime);
    TimeSpan remaining = completeDate - modServerTime;
    bool over = remaining < TimeSpan();
    // The exchange lets the buttons be switched off only the first time the countdown is found to
    // be over; later frames just rewrite the text. Exactly zero remaining does not count as over
    // yet.
    if (over && !std::exchange(completed, true))
        SetButtonsInteractable(false);
    if (isGdpr)
        textCompleteDateGDPR->text =
            over ? "Account removal process is complete." : Countdown(remaining);
    else
        textCompleteDate->text = over ? LC("탈퇴 처리가 완료되었습니다.")
                                      : LC("탈퇴 처리 완료 일자:") + " " + Countdown(remaining);
}

void PopupAccountRestore::OnClickConfirm() {
    // The European layout offers no way back, so a confirmation sends nothing.
    if (isGdpr)
        return;
    UiSound::Play(&AudioClips::closeSound);
    Ask(buttonConfirm, "/restoreAccount",
        Json::Object({{"restoreFlag", true}, {"language", EnumName(LocalizeManager::type)}}),
        [this](const Json&) {
            SetOff();
            FirebaseManager::StopGame(true);
            AccountMessages::LeaveForTitle(LC("계정 복구 완료."));
        });
}

// The title behind it is still logging in; a new one lets the player choose another account.
void PopupAccountRestore::OnClickClose() {
    SetOff();
    FirebaseManager::StopGame(false);
    User::ForceGotoTitle();
}

// A game that has started logs out by itself, after its last save.
void PopupAccountRestore::OnApplicationWantsToQuit() {
    const User& user = *User::instance;
    // The null test has to stand before userIdx is read. The logout goes out only for a logged-in
    // account whose game has not started, while the network is still running.
    if (user.userInfo && user.userInfo->userIdx != 0 && !user.started &&
        !HttpNetworkManager::instance->isFinishedNetwork)
        HttpNetworkManager::instance->ReqInfoSync(
            "/logout", Json::Object({{"version", ClientVersion::Text()}}));
}
