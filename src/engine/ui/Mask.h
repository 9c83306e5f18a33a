#pragma once

#include "engine/scene/Component.h"

// Shows what lies below this object only inside its rectangle, whose corners may be round; or only
// outside of it: then it is a hole, through which pointers go as well.
class Mask : public Component {
    COMPONENT(Mask, Component, radius, inverse, showGraphic)

    float radius = 0;  // canvas units; half the height makes a pill or a circle
    bool inverse = false;
    bool showGraphic = true;  // the object's own
};
