#pragma once

#include <vector>

#include "engine/scene/Component.h"

// Marks a part of the interface that lies over the floating numbers, such as a banner. None appears
// under it while there is room beside, and those that it comes to lie over grow faint.
class NumberCover : public Component {
    COMPONENT(NumberCover, Component, ofFighter)

    bool ofFighter = false;  // a life bar or a call; calls sort these out themselves

    static inline std::vector<Ref<NumberCover>> shown;

    void OnEnabled() override;
    void OnDisabled() override;
};
