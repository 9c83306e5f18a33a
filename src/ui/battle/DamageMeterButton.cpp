/*
 * Registers the button; all it does comes from ToggleFrameButton.
 */
#include "ui/battle/DamageMeterButton.h"

REGISTER_COMPONENT(DamageMeterButton)
