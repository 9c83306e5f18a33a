#pragma once

#include "ui/account/AccountRequestFrame.h"

// Shows the key with which the account is loaded on another device, and gets a new one.
class AccountFrame : public AccountRequestFrame {
    COMPONENT(AccountFrame, AccountRequestFrame, textAuthKey, buttonGetNewAuthKey)
    REQUIRED(textAuthKey, buttonGetNewAuthKey)

    Ref<Label> textAuthKey;
    Ref<Button> buttonGetNewAuthKey;

    void GetNewAuthKey();

    void OnCreated() override;
    void OnEnabled() override;

private:
    void ShowError(const std::string& error) override;
};
