#pragma once

#include "engine/scene/Component.h"

ENUM(FitMode, unconstrained, minSize, preferredSize)

// Gives its own rectangle the size that its content asks for.
class ContentSizeFitter : public Component {
    COMPONENT(ContentSizeFitter, Component, horizontalFit, verticalFit)

    FitMode horizontalFit = FitMode::unconstrained;
    FitMode verticalFit = FitMode::unconstrained;
};
