#pragma once

#include "engine/math/Vec.h"
#include "engine/scene/Component.h"

// Cuts everything below this object off at its rectangle; lists fade out towards the edge.
class RectMask : public Component {
    COMPONENT(RectMask, Component, softness)

    Vec2 softness;  // canvas units at the left and right, and at the upper and lower edges
};
