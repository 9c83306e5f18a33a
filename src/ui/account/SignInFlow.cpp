/*
 * Signs in with Apple or Google, asks the server whether that account has a game, and then loads
 * it or hands the new account to the menu. The buttons stay locked from the first click until the
 * sign-in fails or Undo frees them. While a device with a user id waits for the outcome, a
 * temporary mark is set; loading, linking and Undo each clear it.
 */
#include "ui/account/SignInFlow.h"

#include "ui/account/AccountMessages.h"
#include "ui/framework/LocalizeString.h"
#include "ui/framework/PopupConfirm.h"
#include "ui/framework/UiSound.h"

void SignInFlow::SignIn(LoginAccountType type) {
    SetButtonsInteractable(false);
    UiSound::Play(&AudioClips::popupUI);
    // The answer may come after the menu has gone, so `alive` is asked before `this` is touched.
    auto done = [this, alive = Ref(&menu), type](bool success) {
        if (alive)
            SiginInCallback(success, FirebaseManager::AccountName(type));
    };
    if (type == LoginAccountType::AppleId)
        FirebaseManager::instance->FBSignInApple(done);
    else
        FirebaseManager::instance->FBSignInGoogle(done);
}

void SignInFlow::SiginInCallback(bool success, Text accountTypeStr) {
    // Nobody is signed in here, so freeing the buttons is enough and Undo isn't needed.
    if (!success) {
        SetButtonsInteractable(true);
        return AccountMessages::Toast(Format(LC("{0} 로그인 실패"), accountTypeStr));
    }
    // Were the game to end now, the next login would put the account's game in the guest's place.
    if (FirebaseManager::IsUserIdExist())
        FirebaseManager::SetTempSignedIn(true);
    // `Text` is a reference, but [=] copies the string itself, so the name lasts until the reply.
    Ask("/checkFirebaseId", Json::Object({{"language", EnumName(LocalizeManager::type)}}), false,
        [=, this](const Json& reply) { OnChecked(reply, accountTypeStr); });
}

void SignInFlow::Ask(Text action, Json body, bool saveFirst, ServerRequest::OnReply show) {
    body.Set("firebaseId", FirebaseManager::instance->user->UserId);
    ServerRequest request{
        .action = action, .body = std::move(body), .show = std::move(show), .saveFirst = saveFirst};
    request.refused = [this](const Json& reply) {
        ServerRequest::TellReason(reply);
        Undo();
    };
    // Unlike a refusal, a failure doesn't call Undo here; the menu's ErrorCallback decides.
    request.failed = [this](Text error) { ErrorCallback(error); };
    request.Send(&menu);
}

void SignInFlow::OnChecked(const Json& reply, Text accountTypeStr) {
    if (!GetFieldBool(reply, "accountExist"))
        return OnAccountIsNew(accountTypeStr);
    // The identity is read now and kept by value, since the player may answer the popup long after
    // the reply is gone.
    auto load = [=, this, received = LoginIdentity::Read(reply)] {
        FirebaseManager::SetTempSignedIn(false);
        ConfirmLoadExistSuccessCallback(accountTypeStr, received);
    };
    // Without a user id on the device there is no guest game to lose, so nobody is asked.
    if (!FirebaseManager::IsUserIdExist())
        return load();
    PopupConfirm::instance->SetTitleAndDesc(
        LC("경고"),
        LC("선택한 계정에 이미 사용중인 게임 정보가 존재합니다.\n<color=red>현재 플레이 중인 "
           "게스트 계정은 소멸되고,\n선택한 계정으로 게임이 재시작 됩니다.</color>\n그래도 "
           "진행하시겠습니까?"),
        false, load, [this] { CancelLoadExistCallback(); });
}

void SignInFlow::Link(Text action, Json body, bool saveFirst, Text accountTypeStr) {
    body.Set("loginType", EnumName(FirebaseManager::instance->GetLoginAccountType()));
    Ask(action, std::move(body), saveFirst, [=, this](const Json&) {
        FirebaseManager::SetTempSignedIn(false);
        AccountMessages::GoodNews(
            Format(LC("계정 연동 성공\n{0}로 연동되었습니다."), accountTypeStr));
        LinkGuestSuccessCallback();
    });
}

void SignInFlow::CancelLoadExistCallback() {
    Undo();
    AccountMessages::GoodNews(LC("계정 로그인을 취소하였습니다."));
}

void SignInFlow::Undo() {
    FirebaseManager::SetTempSignedIn(false);
    SetButtonsInteractable(true);
    FirebaseManager::instance->FBSignOut();
}
