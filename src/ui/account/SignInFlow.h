#pragma once

#include <string>

#include "core/io/Json.h"
#include "engine/scene/Component.h"
#include "net/FirebaseManager.h"
#include "ui/account/LoginIdentity.h"
#include "ui/framework/ServerRequest.h"

// What the title's and the settings' sign-in menus share: sign in, ask the server whether the
// account has a game already, and leave nobody signed in when anything goes wrong.
class SignInFlow {
public:
    explicit SignInFlow(Component& menu) : menu(menu) {}
    virtual ~SignInFlow() = default;
    virtual void SetButtonsInteractable(bool value) = 0;

protected:
    using Text = const std::string&;

    void SignIn(LoginAccountType type);
    // Binds the sign-in to the game that this device plays. The body gets its id and its kind.
    void Link(Text action, Json body, bool saveFirst, Text accountTypeStr);

    // The account has a game; a guest has agreed to give up his own for it.
    virtual void ConfirmLoadExistSuccessCallback(Text accountTypeStr,
                                                 const LoginIdentity& received) = 0;
    virtual void OnAccountIsNew(Text accountTypeStr) = 0;
    virtual void LinkGuestSuccessCallback() = 0;
    virtual void ErrorCallback(Text error) = 0;
    void Undo();

private:
    // About the account that is signed in. Whoever is refused is signed out again.
    void Ask(Text action, Json body, bool saveFirst, ServerRequest::OnReply show);
    void SiginInCallback(bool success, Text accountTypeStr);
    void OnChecked(const Json& reply, Text accountTypeStr);
    void CancelLoadExistCallback();

    Component& menu;
};
