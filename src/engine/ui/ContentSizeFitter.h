#pragma once

#include "engine/scene/Component.h"

ENUM(FitMode, unconstrained, minSize, preferredSize)

// Gives its own rectangle the size that its content asks for. One that hangs on an edge of its
// parent keeps its distance to that edge, unless its pivot says otherwise.
class ContentSizeFitter : public Component {
    COMPONENT(ContentSizeFitter, Component, horizontalFit, verticalFit)

    FitMode horizontalFit = FitMode::unconstrained;
    FitMode verticalFit = FitMode::unconstrained;
};
