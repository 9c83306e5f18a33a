#pragma once

#include "engine/scene/Component.h"

// The state of a unit that can do nothing: switching it on stops every part that acts.
class UnControllableState : public Component {
    COMPONENT(UnControllableState, Component)

    void OnEnabled() override;
};
