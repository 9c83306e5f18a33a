#pragma once

#include "engine/math/Quat.h"

// Turns, scales and moves: three columns for the axes and a fourth for the place.
struct Affine {
    Vec3 x{1, 0, 0}, y{0, 1, 0}, z{0, 0, 1}, origin;

    static Affine From(Vec3 position, Quat rotation, Vec3 scale) {
        return {rotation * Vec3{scale.x, 0, 0}, rotation * Vec3{0, scale.y, 0},
                rotation * Vec3{0, 0, scale.z}, position};
    }

    Vec3 Direction(Vec3 v) const { return x * v.x + y * v.y + z * v.z; }
    Vec3 Point(Vec3 v) const { return Direction(v) + origin; }

    // Back from the world into this space; a flattened axis gives zero there.
    Vec3 InversePoint(Vec3 world) const;
    Affine Inverse() const;
};

inline Affine operator*(const Affine& a, const Affine& b) {
    return {a.Direction(b.x), a.Direction(b.y), a.Direction(b.z), a.Point(b.origin)};
}
