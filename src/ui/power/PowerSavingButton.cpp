/*
 * Ties a tap on the button to the start of power saving.
 */
#include "ui/power/PowerSavingButton.h"

#include "ui/power/PowerSaving.h"

REGISTER_COMPONENT(PowerSavingButton)

void PowerSavingButton::OnCreated() {
    button->eventClick.Add(this, [] { PowerSaving::Instance->StartPowerSaving(); });
}
