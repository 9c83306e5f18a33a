#include "battle/units/CapsuleCollider.h"

#include <cmath>

bool CapsuleCollider::BoundsContain(Vec3 point) const {
    Vec3 offset = point - Position();
    return std::abs(offset.x) <= radius && std::abs(offset.z) <= radius && offset.y >= 0 &&
           offset.y <= height;
}
