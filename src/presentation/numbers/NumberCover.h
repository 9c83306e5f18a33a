#pragma once

#include <vector>

#include "engine/scene/Component.h"

// Marks a part of the interface that lies over the floating numbers, such as a speech bubble.
// No number is left half hidden under it.
class NumberCover : public Component {
    COMPONENT(NumberCover, Component)

    static inline std::vector<Ref<NumberCover>> shown;

    void OnEnabled() override;
    void OnDisabled() override;
};
