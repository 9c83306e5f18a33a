#pragma once

#include "engine/ui/Button.h"

// Puts the game to rest.
class PowerSavingButton : public Component {
    COMPONENT(PowerSavingButton, Component, button)
    REQUIRED(button)

    Ref<Button> button;

    void OnCreated() override;
};
