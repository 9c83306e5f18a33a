/*
 * Keeps one action for the confirm button, runs it on a click and then closes the popup unless
 * banCloseOnConfirm holds it open.
 */
#include "ui/framework/ConfirmFrame.h"

#include <utility>

#include "ui/framework/BackButtonManager.h"

REGISTER_COMPONENT(ConfirmFrame)

void ConfirmFrame::Open(bool useCloseConfirm, Action confirm) {
    confirmFunc = std::move(confirm);
    confirmFuncExecOnce = true;
    banCloseOnConfirm = false;
    SetOn(useCloseConfirm);
}

void ConfirmFrame::OnClickConfirm() {
    BaseFrame::OnClickConfirm();
    // By default the action is taken out before it runs, so it can't run twice. Otherwise a copy
    // runs, and the stored one serves further clicks until SetOff empties it.
    Action action = confirmFuncExecOnce ? std::exchange(confirmFunc, {}) : confirmFunc;
    if (action)
        action();
    if (!banCloseOnConfirm)
        SetOff(false);
}

void ConfirmFrame::SetOff(bool _useCloseConfirm) {
    BaseFrame::SetOff(_useCloseConfirm);
    confirmFunc = {};
}

// Has to follow Open, which sets both flags back to their defaults.
void ConfirmFrame::BanClose(bool _banCloseOnConfirm, bool closeOthers, bool _confirmFuncExecOnce) {
    if (BackButtonManager::instance)
        BackButtonManager::instance->KeepToItself(*this);
    for (Button* button : {buttonBlank.Get(), buttonClose.Get(), buttonCancel.Get()})
        if (button)
            button->enabled = false;
    if (closeOthers && BackButtonManager::instance)
        BackButtonManager::instance->CloseAll();
    confirmFuncExecOnce = _confirmFuncExecOnce;
    banCloseOnConfirm = _banCloseOnConfirm;
}
