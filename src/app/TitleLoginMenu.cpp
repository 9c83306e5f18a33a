/*
 * Runs the sign-in choices of the title screen and gives way to the start buttons once it is
 * settled who plays. A Google or Apple click goes to SignIn of the base class, and the overridden
 * callbacks take up the outcome; a guest click closes the menu directly. CloseThisWindow is the
 * common end of the paths that succeed. OnCreated has to run before the buttons are first
 * switched, since it records how the scene had set them.
 */
#include "app/TitleLoginMenu.h"

#include "app/Initializer.h"
#include "core/present/VnWidgetExtension.h"
#include "services/LocalNoti.h"
#include "ui/account/AccountMessages.h"
#include "ui/framework/LocalizeString.h"
#include "ui/framework/UiSound.h"

REGISTER_COMPONENT(TitleLoginMenu)

void TitleLoginMenu::OnCreated() {
    // Read before SetButtonsInteractable has touched the buttons; later, a false set by this menu
    // could be mistaken for the scene's own choice.
    oriInteractableGoogle = googleIdLoginButton->interactable;
    oriInteractableApple = appleIdLoginButton->interactable;
    oriInteractableGuest = guestIdLoginButton->interactable;
    googleIdLoginButton->eventClick.Add(this, [this] { SignIn(LoginAccountType::GoogleId); });
    appleIdLoginButton->eventClick.Add(this, [this] { SignIn(LoginAccountType::AppleId); });
    guestIdLoginButton->eventClick.Add(this, [this] {
        UiSound::Play(&AudioClips::popupUI);
        CloseThisWindow();
    });
}

void TitleLoginMenu::OnEnabled() {
    // Asked again at each enabling, and kept for OnAccountIsNew, which decides by it whether there
    // is a guest to link.
    _guestLogined = FirebaseManager::IsUserIdExist();
    guestIdLoginButtonText->text = _guestLogined ? LC("게스트로 계속하기") : LC("게스트로 로그인");
    if (_guestLogined)
        CloseThisWindow();
    else
        SetButtonsInteractable(true);
}

void TitleLoginMenu::SetButtonsInteractable(bool interactable) {
    using VnWidgetExtension::SetInteractableExt;
    // The stored state limits the request: true for a button that the scene had off gives true &&
    // false, so it stays off.
    SetInteractableExt(googleIdLoginButton, interactable && oriInteractableGoogle);
    SetInteractableExt(appleIdLoginButton, interactable && oriInteractableApple);
    SetInteractableExt(guestIdLoginButton, interactable && oriInteractableGuest);
}

void TitleLoginMenu::CloseThisWindow() {
    Initializer::Instance->ShowGameStartButtons(true);
    SetButtonsInteractable(false);
    object->SetActive(false);
}

void TitleLoginMenu::ConfirmLoadExistSuccessCallback(Text accountTypeStr,
                                                     const LoginIdentity& received) {
    // Both calls come before StoreWithName, while the identity kept on the device is still the
    // previous one.
    FirebaseManager::RemoveFCMTokenFromServer();
    LocalNoti::CancelAllNotis();
    received.StoreWithName();
    Preferences::Save();
    AccountMessages::GoodNews(
        Format(LC("{0}로 로그인하여 게임 정보를 불러왔습니다.\n{1}님 반갑습니다."), accountTypeStr,
               received.userNickName));
    CloseThisWindow();
}

void TitleLoginMenu::OnAccountIsNew(Text accountTypeStr) {
    // A guest who signs in with an unused account keeps the game: the stored id and key are sent
    // along so that the two can be linked. The window then stays open until
    // LinkGuestSuccessCallback closes it.
    if (_guestLogined)
        return Link("/linkFirebaseIdTitle",
                    Json::Object({{"userId", Preferences::GetString("__userId__")},
                                  {"loginKey", Preferences::GetString("__loginKey__")},
                                  {"language", EnumName(LocalizeManager::type)}}),
                    false, accountTypeStr);
    AccountMessages::GoodNews(Format(LC("{0}로 로그인하였습니다."), accountTypeStr));
    CloseThisWindow();
}

void TitleLoginMenu::ErrorCallback(Text error) {
    Undo();
    AccountMessages::UnknownError(error);
}
