/*
 * Combines, applies and converts rotations held as unit quaternions. Euler angles come in through
 * FromEuler, where Look ends too, and leave through Euler. Slerp scales its result back to unit
 * length; the products don't, and turning a vector counts on it.
 */
#include "engine/math/Quat.h"

#include <algorithm>

// The right factor turns first: (a * b) * v is a * (b * v).
Quat operator*(Quat a, Quat b) {
    return {a.w * b.x + a.x * b.w + a.y * b.z - a.z * b.y,
            a.w * b.y - a.x * b.z + a.y * b.w + a.z * b.x,
            a.w * b.z + a.x * b.y - a.y * b.x + a.z * b.w,
            a.w * b.w - a.x * b.x - a.y * b.y - a.z * b.z};
}

Vec3 operator*(Quat q, Vec3 v) {
    Vec3 axis{q.x, q.y, q.z};
    Vec3 t = Cross(axis, v) * 2;
    return v + t * q.w + Cross(axis, t);
}

Quat Quat::FromEuler(Vec3 degrees) {
    return AroundAxis({0, 1, 0}, degrees.y) * AroundAxis({1, 0, 0}, degrees.x) *
           AroundAxis({0, 0, 1}, degrees.z);
}

Quat Quat::Look(Vec3 direction) {
    if (direction.SquaredLength() < 1e-10f)
        return {};
    float flat = std::sqrt(direction.x * direction.x + direction.z * direction.z);
    float yaw = flat > 1e-6f ? std::atan2(direction.x, direction.z) : 0;
    // A positive turn about x tips +z down, hence the minus: {0, 1, 0} gives a pitch of -90.
    float pitch = -std::atan2(direction.y, flat);
    return FromEuler({pitch * RadiansToDegrees, yaw * RadiansToDegrees, 0});
}

Vec3 Quat::Euler() const {
    // Forward and up of the turned axes give pitch, yaw and roll one after the other.
    Vec3 forward = *this * Vec3{0, 0, 1};
    float pitch = -std::asin(std::clamp(forward.y, -1.0f, 1.0f));
    float yaw, roll;
    // Looking straight up or down, yaw and roll turn about the same line, so yaw takes all of it.
    if (std::abs(forward.y) < 0.99999f) {
        yaw = std::atan2(forward.x, forward.z);
        roll = std::atan2((*this * Vec3{1, 0, 0}).y, (*this * Vec3{0, 1, 0}).y);
    } else {
        Vec3 right = *this * Vec3{1, 0, 0};
        yaw = std::atan2(-right.z, right.x);
        roll = 0;
    }
    auto positive = [](float radians) {
        float degrees = radians * RadiansToDegrees;
        if (degrees < 0)
            degrees += 360;
        // -0.000001 + 360 rounds to 360 as a float, which would leave the range.
        return degrees >= 360 ? 0 : degrees;
    };
    return {positive(pitch), positive(yaw), positive(roll)};
}

Quat Slerp(Quat a, Quat b, float t) {
    float dot = a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w;
    // q and -q are the same rotation; the nearer one gives the short way.
    if (dot < 0) {
        b = {-b.x, -b.y, -b.z, -b.w};
        dot = -dot;
    }
    float from = 1 - t, to = t;
    // Near 1 the sine nears 0 and can't divide, so the plain weights stay.
    if (dot < 0.9995f) {
        float angle = std::acos(dot), sine = std::sin(angle);
        from = std::sin((1 - t) * angle) / sine;
        to = std::sin(t * angle) / sine;
    }
    Quat q{a.x * from + b.x * to, a.y * from + b.y * to, a.z * from + b.z * to,
           a.w * from + b.w * to};
    float length = std::sqrt(q.x * q.x + q.y * q.y + q.z * q.z + q.w * q.w);
    return {q.x / length, q.y / length, q.z / length, q.w / length};
}
