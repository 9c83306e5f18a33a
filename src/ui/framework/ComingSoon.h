#pragma once

#include "engine/ui/Button.h"

// A door whose room is still being built: the button says so. When the screen is there, this
// component goes from the button's file.
class ComingSoon : public Component {
    COMPONENT(ComingSoon, Component)

    static void Tell();

    void OnCreated() override;
};
