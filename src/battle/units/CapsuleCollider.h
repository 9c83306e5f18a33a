#pragma once

#include "engine/scene/Component.h"

// How much room a body takes: an upright capsule that stands on its object's position.
class CapsuleCollider : public Component {
    COMPONENT(CapsuleCollider, Component, radius, height)

    float radius = 0.5f;
    float height = 1.6f;

    // Whether the box around the capsule holds the point.
    bool BoundsContain(Vec3 point) const;
};
