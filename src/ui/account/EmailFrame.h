/*
 * Adds a button and a mail label to the inherited request frame, and hooks into its creation and
 * enabling.
 */
#pragma once

#include "ui/account/AccountRequestFrame.h"

// Shows and registers the account's mail address.
class EmailFrame : public AccountRequestFrame {
    COMPONENT(EmailFrame, AccountRequestFrame, buttonInput, textEmail)
    REQUIRED(buttonInput, textEmail, inputField)

    Ref<Button> buttonInput;
    Ref<Label> textEmail;

    void OnClickLoad();

    void OnCreated() override;
    void OnEnabled() override;
};
