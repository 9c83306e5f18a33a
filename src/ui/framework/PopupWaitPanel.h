#pragma once

#include "ui/framework/BaseFrame.h"

// Covers everything while a purchase, an advertisement or a request is under way.
class PopupWaitPanel : public BaseFrame {
    COMPONENT(PopupWaitPanel, BaseFrame)

    static inline Ref<PopupWaitPanel> instance;
    int opening = 0;  // counts up, so that whoever has opened it closes it for nobody else

    void SetOn(bool _useCloseConfirm = false) override {
        ++opening;
        BaseFrame::SetOn(_useCloseConfirm);
    }

    void OnCreated() override {
        instance = this;
        RefreshSetup();
    }
};
