#pragma once

#include "ui/account/RemovalFrame.h"

// Removes a guest's account at once; a linked one can still be restored for a month.
class PopupAccountRemoval : public RemovalFrame {
    COMPONENT(PopupAccountRemoval, RemovalFrame, textDesc, textDescGuest)
    REQUIRED(textDesc, textDescGuest)

    Ref<Label> textDesc, textDescGuest;

    void OnClickConfirm() override;
    void OnEnabled() override;
};
