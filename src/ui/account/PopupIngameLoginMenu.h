#pragma once

#include "ui/account/SignInFlow.h"
#include "ui/framework/BaseFrame.h"

// Lets a guest bind the game to an account, or change to the game that the account has already.
class PopupIngameLoginMenu : public BaseFrame, public SignInFlow {
    COMPONENT(PopupIngameLoginMenu, BaseFrame, googleIdLoginButton, appleIdLoginButton)
    REQUIRED(googleIdLoginButton, appleIdLoginButton)

    Ref<Button> googleIdLoginButton, appleIdLoginButton;

    PopupIngameLoginMenu() : SignInFlow(static_cast<Component&>(*this)) {}
    // A sign-in that the device lacks stays off.
    void SetButtonsInteractable(bool value) override;

    void OnCreated() override;

private:
    void ConfirmLoadExistSuccessCallback(Text accountTypeStr,
                                         const LoginIdentity& received) override;
    void OnAccountIsNew(Text accountTypeStr) override;
    void LinkGuestSuccessCallback() override;
    void ErrorCallback(Text error) override;

    bool oriInteractableGoogle = true, oriInteractableApple = true;
};
