#pragma once

#include <vector>

#include "engine/scene/Component.h"

// Marks a part of the interface that lies over the floating numbers, such as a banner. No number is
// left half hidden under it: it stops below, or goes.
class NumberCover : public Component {
    COMPONENT(NumberCover, Component, risesOver)

    bool risesOver = false;  // numbers stand above this one, as above a face

    static inline std::vector<Ref<NumberCover>> shown;

    void OnEnabled() override;
    void OnDisabled() override;
};
