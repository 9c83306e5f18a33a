/*
 * Tests points against the capsule's enclosing box: with radius 0.5, a point 0.4 off in both x and
 * z is inside, though 0.57 from the axis.
 */
#include "battle/units/CapsuleCollider.h"

#include "engine/scene/SceneObject.h"

#include <cmath>

#include "engine/scene/SceneObject.h"

REGISTER_COMPONENT(CapsuleCollider)

bool CapsuleCollider::BoundsContain(Vec3 point) const {
    Vec3 offset = point - Position();
    return std::abs(offset.x) <= radius && std::abs(offset.z) <= radius && offset.y >= 0 &&
           offset.y <= height;
}
