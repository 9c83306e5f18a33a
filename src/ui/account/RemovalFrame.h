#pragma once

#include "ui/account/AccountRequestFrame.h"

// Asks for the account's removal once the player has typed the phrase that the empty field shows.
class RemovalFrame : public AccountRequestFrame {
    COMPONENT(RemovalFrame, AccountRequestFrame)
    REQUIRED(inputField, buttonConfirm)

    void RefreshButtonConfirm();

    void OnEnabled() override;

protected:
    void AskForRemoval(bool guestLogined, bool gdpr, std::function<void()> removed);
    void OnTyped() override { RefreshButtonConfirm(); }
};
