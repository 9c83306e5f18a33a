/*
 * Logs the account out once the player has confirmed. In the game this stops the play, forgets the
 * account and goes to the title; at the title it deletes the saves in place and shows a notice.
 * Both ways pass through the same sign-out, and both hand the old user id to the shop if there is
 * one.
 */
#include "ui/account/Logout.h"

#include "engine/res/Preferences.h"
#include "net/FirebaseManager.h"
#include "net/GameSaveDataManager.h"
#include "net/NetworkView.h"
#include "player/User.h"
#include "ui/account/AccountMessages.h"
#include "ui/framework/LocalizeString.h"
#include "ui/framework/PopupConfirm.h"
#include "ui/store/StorePurchaseManager.h"

namespace {
void SignOut() {
    FirebaseManager::instance->FBSignOut();
    FirebaseManager::RestoreGlobalPrefs();
    // Comes last, so that the changes the calls above make to the preferences are written too.
    Preferences::Save();
}

void LogOut(bool inGame, const std::function<void()>& logoutCallback) {
    // Read before the account is forgotten, because the shop needs the old id afterwards in
    // KeepFor.
    const std::string userId = Preferences::GetString("__userId__");
    StorePurchaseManager* store = StorePurchaseManager::instance;
    if (inGame) {
        // What this account has paid for and the shop has not redeemed.
        if (store)
            store->ProcessReservedPending();
        // Goes ahead of forgetting the account, the same order that ForceLogoutInTitle keeps.
        FirebaseManager::RemoveFCMTokenFromServer();
        Logout::ForgetAccountAndStopGame();
    } else {
        Logout::ForceLogoutInTitle();
    }
    if (store)
        store->KeepFor(userId);
    // The callback is optional, and calling an empty std::function would throw.
    if (logoutCallback)
        logoutCallback();
    const std::string done = LC("로그아웃에 성공했습니다.");
    if (inGame) {
        AccountMessages::GoodNewsOnLeaving(done + "\n" + LC("시작 화면으로 돌아갑니다."));
        User::ForceGotoTitle();
    } else {
        NetworkView::instance->ShowStopNotice(
            {.title = LC("알림"), .text = done, .onConfirm = {}, .staysOpen = false});
    }
}
}  // namespace

void Logout::ForgetAccountAndStopGame() {
    FirebaseManager::DeleteUserDataAndStopGame();
    SignOut();
}

void Logout::ForceLogoutInTitle() {
    FirebaseManager::RemoveFCMTokenFromServer();
    GameSaveDataManager::instance->DeleteAll(true, true);
    SignOut();
}

void Logout::LogoutGuestOrAccount(bool inGameLogined, std::function<void()> logoutCallback) {
    LoginAccountType type = FirebaseManager::instance->GetLoginAccountType();
    std::string name =
        type == LoginAccountType::GuestId ? LC("게스트") : FirebaseManager::AccountName(type);
    std::string question =
        inGameLogined ? LC("{0} 계정을 로그아웃 하시겠습니까?\n로그아웃 후 게임이 재시작 됩니다.")
                      : LC("{0} 계정을 로그아웃 하시겠습니까?");
    // The lambda copies the flag and the callback, because the popup may run it after this
    // function has returned.
    PopupConfirm::instance->SetTitleAndDesc(LC("로그아웃"), Format(question, name), false,
                                            [=] { LogOut(inGameLogined, logoutCallback); });
}
