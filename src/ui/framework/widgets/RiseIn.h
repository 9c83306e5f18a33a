#pragma once

#include "engine/scene/Component.h"

// Whenever they appear, the children of its object rise into their places one after another. Each
// needs a CanvasGroup.
class RiseIn : public Component {
    COMPONENT(RiseIn, Component, interval)

    float interval = .05f;  // real seconds

    void OnEnabled() override;
};
