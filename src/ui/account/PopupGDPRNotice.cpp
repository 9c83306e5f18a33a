/*
 * Closes itself on confirmation and opens the account removal instead.
 */
#include "ui/account/PopupGDPRNotice.h"

REGISTER_COMPONENT(PopupGDPRNotice)

void PopupGDPRNotice::OnClickConfirm() {
    SetOff(false);
    accountRemoval->SetOn();
}
