#pragma once

#include "ui/framework/BaseFrame.h"

// Tells who disagrees that the game cannot be played then, and leads to the account's removal.
class PopupGDPRNotice : public BaseFrame {
    COMPONENT(PopupGDPRNotice, BaseFrame, accountRemoval)

    Ref<BaseFrame> accountRemoval;

    void OnClickConfirm() override;
};
