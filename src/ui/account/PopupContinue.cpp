/*
 * Wires two buttons, each of which switches on its own popup.
 */
#include "ui/account/PopupContinue.h"

REGISTER_COMPONENT(PopupContinue)

void PopupContinue::OnCreated() {
    buttonLoadFromKey->eventClick.Add(this, &PopupContinue::OnClickLoadFromKey);
    buttonGetKeyByEmail->eventClick.Add(this, &PopupContinue::OnClickGetKeyByEmail);
}
