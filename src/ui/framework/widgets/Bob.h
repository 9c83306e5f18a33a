#pragma once

#include "engine/scene/Component.h"

// Lets its object float up and down for ever, on the real clock.
class Bob : public Component {
    COMPONENT(Bob, Component, height, seconds)

    float height = 6, seconds = 2;

    void OnFrame() override;

private:
    float raised = 0;
};
