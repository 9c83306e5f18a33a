#pragma once

#include "engine/scene/Component.h"

// Overrides the room that its object asks a layout for; below 0 nothing is overridden.
class LayoutElement : public Component {
    COMPONENT(LayoutElement, Component, ignoreLayout, minWidth, minHeight, preferredWidth,
              preferredHeight, flexibleWidth, flexibleHeight)

    bool ignoreLayout = false;
    float minWidth = -1, minHeight = -1;
    float preferredWidth = -1, preferredHeight = -1;
    float flexibleWidth = -1, flexibleHeight = -1;
};
