#pragma once

#include "engine/math/Vec.h"

// A rotation. Euler angles are in degrees and turn about z, then x, then y; positive yaw turns
// +z towards +x.
struct Quat {
    float x = 0, y = 0, z = 0, w = 1;

    friend bool operator==(const Quat&, const Quat&) = default;

    static Quat AroundAxis(Vec3 axis, float degrees) {
        float half = degrees * DegreesToRadians / 2, s = std::sin(half);
        return {axis.x * s, axis.y * s, axis.z * s, std::cos(half)};
    }
    static Quat FromEuler(Vec3 degrees);
    static Quat Yaw(float degrees) { return AroundAxis({0, 1, 0}, degrees); }

    // Looks along a direction with the world's up; the identity for the zero vector.
    static Quat Look(Vec3 direction);

    Vec3 Euler() const;  // each angle in [0, 360)
    Quat Inverse() const { return {-x, -y, -z, w}; }
};

Quat operator*(Quat a, Quat b);
Vec3 operator*(Quat q, Vec3 v);

// The short way round, even speed.
Quat Slerp(Quat a, Quat b, float t);
