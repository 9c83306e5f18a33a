#pragma once

#include "engine/scene/SceneObject.h"

// An upright box around `center` of its object, never turned or scaled.
class BoxCollider : public Component {
    COMPONENT(BoxCollider, Component, center, size)

    Vec3 center;
    Vec3 size{1, 1, 1};

    Vec3 Min() const { return Position() + center - size * 0.5f; }
    Vec3 Max() const { return Position() + center + size * 0.5f; }
};
