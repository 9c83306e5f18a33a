#pragma once

#include "engine/scene/Component.h"

// Puts as many columns into the grid on its object as fit, and widens them to fill it.
class GridWidener : public Component {
    COMPONENT(GridWidener, Component, minWidth)

    float minWidth = 100;  // of a cell

    void OnLateFrame() override;
};
