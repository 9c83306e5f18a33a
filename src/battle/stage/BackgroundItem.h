#pragma once

#include "engine/scene/Component.h"

// The place of a chapter, below the scene's "Backgrounds". Says how far its ground reaches.
class BackgroundItem : public Component {
    COMPONENT(BackgroundItem, Component, min, max)

    // The ground's corners, unless a child "Walkable" with a box says otherwise.
    Vec3 min, max;

    struct Bounds {
        Vec3 min, max;
    };
    Bounds Ground() const;

    static BackgroundItem* Active();  // the place that is shown; null when there is none
};
