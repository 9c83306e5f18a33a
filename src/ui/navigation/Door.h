#pragma once

#include "ui/framework/BaseFrame.h"
#include "ui/framework/TabItem.h"

// A button that leads to a screen. It is locked like a tab, and like a tab it shows no red dot
// while it is.
class Door : public TabItem {
    COMPONENT(Door, TabItem, code, frame)

    std::string code;      // for GotoUtil: "Goto_ShopFrame_Tab, 1"
    Ref<BaseFrame> frame;  // a frame or popup that has no code

    void Activate(bool silent = false) override;
};
