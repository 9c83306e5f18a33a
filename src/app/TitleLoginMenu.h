#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "ui/account/SignInFlow.h"

// The three ways into the game on a device that knows no player yet: Google, Apple, or as a guest.
// On any other device it closes itself at once.
class TitleLoginMenu : public Component, public SignInFlow {
    COMPONENT(TitleLoginMenu, Component, googleIdLoginButton, appleIdLoginButton,
              guestIdLoginButton, guestIdLoginButtonText)
    REQUIRED(googleIdLoginButton, appleIdLoginButton, guestIdLoginButton, guestIdLoginButtonText)

    Ref<Button> googleIdLoginButton, appleIdLoginButton, guestIdLoginButton;
    Ref<Label> guestIdLoginButtonText;

    TitleLoginMenu() : SignInFlow(static_cast<Component&>(*this)) {}
    void ShowAni() { object->SetActive(true); }
    void CloseThisWindow();
    // A button that the scene has switched off stays off.
    void SetButtonsInteractable(bool interactable) override;

    void OnCreated() override;
    void OnEnabled() override;

private:
    void ConfirmLoadExistSuccessCallback(Text accountTypeStr,
                                         const LoginIdentity& received) override;
    void OnAccountIsNew(Text accountTypeStr) override;
    void LinkGuestSuccessCallback() override { CloseThisWindow(); }
    void ErrorCallback(Text error) override;

    bool oriInteractableGoogle = true, oriInteractableApple = true, oriInteractableGuest = true;
    bool _guestLogined = false;
};
