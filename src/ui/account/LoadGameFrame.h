#pragma once

#include "ui/account/AccountRequestFrame.h"

// Puts the account of a typed key in the place of this device's, and leads back to the title.
class LoadGameFrame : public AccountRequestFrame {
    COMPONENT(LoadGameFrame, AccountRequestFrame, buttonLoad)
    REQUIRED(buttonLoad, inputField)

    Ref<Button> buttonLoad;

    void OnClickLoad();

    void OnCreated() override;

private:
    void OnLoaded(const Json& reply);
};
