/*
 * Shows a notice when the button on the same object is clicked; without a button it does nothing.
 */
#include "ui/framework/ComingSoon.h"

#include "ui/framework/AlertUI.h"

REGISTER_COMPONENT(ComingSoon)

void ComingSoon::Tell() { AlertUI::Show("준비 중입니다."); }

void ComingSoon::OnCreated() {
    if (Button* button = GetComponent<Button>())
        button->eventClick.Add(this, [] { Tell(); });
}
