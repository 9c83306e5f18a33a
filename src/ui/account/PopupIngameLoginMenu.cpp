/*
 * Starts a Google or Apple sign-in from within the game and handles its outcomes through the
 * overrides of SignInFlow. A new account is linked to the guest's game, and the menu closes. An
 * account that already has a game replaces the guest, and the title is loaded. An error undoes the
 * attempt and is reported.
 */
#include "ui/account/PopupIngameLoginMenu.h"

#include "core/present/VnWidgetExtension.h"
#include "player/ServerAccounts.h"
#include "player/User.h"
#include "ui/account/AccountMessages.h"
#include "ui/account/SettingFrame.h"
#include "ui/framework/LocalizeString.h"

REGISTER_COMPONENT(PopupIngameLoginMenu)

void PopupIngameLoginMenu::OnCreated() {
    // Remembers which buttons were usable at the start, as the later switching would overwrite
    // that.
    oriInteractableGoogle = googleIdLoginButton->interactable;
    oriInteractableApple = appleIdLoginButton->interactable;
    googleIdLoginButton->eventClick.Add(this, [this] { SignIn(LoginAccountType::GoogleId); });
    appleIdLoginButton->eventClick.Add(this, [this] { SignIn(LoginAccountType::AppleId); });
}

void PopupIngameLoginMenu::SetButtonsInteractable(bool value) {
    BaseFrame::SetButtonsInteractable(value);
    // For a button that began switched off, true && false keeps it off when the others come back.
    VnWidgetExtension::SetInteractableExt(googleIdLoginButton, value && oriInteractableGoogle);
    VnWidgetExtension::SetInteractableExt(appleIdLoginButton, value && oriInteractableApple);
}

void PopupIngameLoginMenu::OnAccountIsNew(Text accountTypeStr) {
    Link("/linkFirebaseIdSetting", Json::Object(), true, accountTypeStr);
}

void PopupIngameLoginMenu::LinkGuestSuccessCallback() {
    SettingFrame::Instance->RefreshButtons();
    SetButtonsInteractable(true);
    SetOff();
}

void PopupIngameLoginMenu::ConfirmLoadExistSuccessCallback(Text accountTypeStr,
                                                           const LoginIdentity& received) {
    // Taken before the user data is deleted, because GiveUp needs the guest's account afterwards.
    const Json guest = ServerAccounts::InUse();
    FirebaseManager::RemoveFCMTokenFromServer();
    FirebaseManager::DeleteUserDataAndStopGame();
    ServerAccounts::GiveUp(guest);
    // Written after the guest's data is deleted, so that the deletion cannot take the new login
    // with it.
    received.StoreWithName();
    FirebaseManager::RestoreGlobalPrefs();
    Preferences::Save();
    AccountMessages::GoodNewsOnLeaving(Format(
        LC("{0}로 로그인하여 게임 정보를 불러왔습니다.") + "\n" + LC("시작 화면으로 돌아갑니다."),
        accountTypeStr));
    User::ForceGotoTitle();
    object->SetActive(false);
}

void PopupIngameLoginMenu::ErrorCallback(Text error) {
    Undo();
    AccountMessages::UnknownError(error, false);
}
