#pragma once

#include "ui/framework/BaseFrame.h"

// Covers everything while a purchase, an advertisement or a request is under way.
class PopupWaitPanel : public BaseFrame {
    COMPONENT(PopupWaitPanel, BaseFrame)

    static inline Ref<PopupWaitPanel> instance;

    void OnCreated() override {
        instance = this;
        RefreshSetup();
    }
};
