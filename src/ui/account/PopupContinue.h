#pragma once

#include "ui/framework/BaseFrame.h"

// The two ways back to an account without a sign-in: with its key, or by asking for the key.
class PopupContinue : public BaseFrame {
    COMPONENT(PopupContinue, BaseFrame, buttonLoadFromKey, buttonGetKeyByEmail, popupLoadFromKey,
              popupGetKeyByEmail)
    REQUIRED(buttonLoadFromKey, buttonGetKeyByEmail, popupLoadFromKey, popupGetKeyByEmail)

    Ref<Button> buttonLoadFromKey, buttonGetKeyByEmail;
    Ref<SceneObject> popupLoadFromKey, popupGetKeyByEmail;

    void OnClickLoadFromKey() { popupLoadFromKey->SetActive(true); }
    void OnClickGetKeyByEmail() { popupGetKeyByEmail->SetActive(true); }

    void OnCreated() override;
};
