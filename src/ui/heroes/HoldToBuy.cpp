#include "ui/heroes/HoldToBuy.h"

#include "ui/framework/AlertUI.h"

REGISTER_COMPONENT(HoldToBuy)

void HoldToBuy::WhileLongPressed() {
    // Every toast has a call of its own that hides it.
    int toastBefore = AlertUI::instance->delayCallId;
    LongPressButton::WhileLongPressed();
    if (AlertUI::instance->delayCallId != toastBefore)
        EndPress();
}
