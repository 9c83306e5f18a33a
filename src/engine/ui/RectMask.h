#pragma once

#include "engine/math/Vec.h"
#include "engine/scene/Component.h"

// Cuts everything below this object off at its rectangle, fading out towards the edges. Around a
// scrolled list it fades only where the list goes on.
class RectMask : public Component {
    COMPONENT(RectMask, Component, softness)

    Vec2 softness;  // canvas units at the left and right, and at the upper and lower edges
    bool fadesLeft = true, fadesRight = true, fadesBottom = true, fadesTop = true;
};
