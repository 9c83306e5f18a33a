#pragma once

#include "engine/scene/Component.h"

// The state of a unit that has reached its target: switching it on lets the unit use its skills.
class ActionState : public Component {
    COMPONENT(ActionState, Component)

    void OnEnabled() override;
};
