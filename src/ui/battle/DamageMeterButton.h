#pragma once

#include "ui/framework/ToggleFrameButton.h"

// Opens and closes the damage meter.
class DamageMeterButton : public ToggleFrameButton {
    COMPONENT(DamageMeterButton, ToggleFrameButton)
};
