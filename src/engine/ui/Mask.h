#pragma once

#include "engine/scene/Component.h"

// Shows this object's graphic and what lies below it only inside its rectangle, whose corners may
// be round; or shows what lies below it only outside: then it is a hole, through which pointers go
// as well.
class Mask : public Component {
    COMPONENT(Mask, Component, radius, inverse, showGraphic)

    float radius = 0;  // canvas units; half the height makes a pill or a circle
    bool inverse = false;
    bool showGraphic = true;  // the object's own
};
