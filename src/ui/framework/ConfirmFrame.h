#pragma once

#include <functional>
#include <string>

#include "engine/ui/Label.h"
#include "ui/framework/BaseFrame.h"

// A popup with a title, a text and a button that confirms it.
class ConfirmFrame : public BaseFrame {
    COMPONENT(ConfirmFrame, BaseFrame, textTitle, textDesc, isSingleton)
    using Action = std::function<void()>;

    Ref<Label> textTitle, textDesc;
    bool confirmFuncExecOnce = true, banCloseOnConfirm = false;
    bool isSingleton = false;

    // For messages after which the game cannot go on: only the confirm button still answers.
    void BanClose(bool _banCloseOnConfirm = false, bool closeOthers = false,
                  bool _confirmFuncExecOnce = true);

    void OnClickConfirm() override;
    void SetOff(bool _useCloseConfirm) override;
    using BaseFrame::SetOff;

protected:
    void Open(bool useCloseConfirm, Action confirm);

private:
    Action confirmFunc;
};
