/*
 * Gives the vector arithmetic and scalar helpers that rotations, transforms and rectangles build
 * on. Everything works on values: the binary operators return new vectors, and only the compound
 * assignments change their left side. Normalized tests its divisor; the other divisions don't, so
 * a zero there gives infinity or NaN.
 */
#pragma once

#include <cmath>

// Vectors in single precision. The battlefield is the x-z plane, y points up.

struct Vec2 {
    float x = 0, y = 0;

    friend bool operator==(const Vec2&, const Vec2&) = default;
    Vec2& operator+=(Vec2 o) { return *this = {x + o.x, y + o.y}; }
    Vec2& operator-=(Vec2 o) { return *this = {x - o.x, y - o.y}; }
    Vec2& operator*=(float s) { return *this = {x * s, y * s}; }
    float Length() const { return std::sqrt(x * x + y * y); }
};

inline Vec2 operator+(Vec2 a, Vec2 b) { return {a.x + b.x, a.y + b.y}; }
inline Vec2 operator-(Vec2 a, Vec2 b) { return {a.x - b.x, a.y - b.y}; }
inline Vec2 operator-(Vec2 a) { return {-a.x, -a.y}; }
inline Vec2 operator*(Vec2 a, float s) { return {a.x * s, a.y * s}; }
// Part by part, which scales each axis on its own; Dot gives the sum.
inline Vec2 operator*(Vec2 a, Vec2 b) { return {a.x * b.x, a.y * b.y}; }
inline Vec2 operator/(Vec2 a, float s) { return {a.x / s, a.y / s}; }
inline Vec2 operator/(Vec2 a, Vec2 b) { return {a.x / b.x, a.y / b.y}; }
inline float Dot(Vec2 a, Vec2 b) { return a.x * b.x + a.y * b.y; }

struct Vec3 {
    float x = 0, y = 0, z = 0;

    // Exact in each part; Near allows for rounding.
    friend bool operator==(const Vec3&, const Vec3&) = default;
    Vec3& operator+=(Vec3 o) { return *this = {x + o.x, y + o.y, z + o.z}; }
    Vec3& operator-=(Vec3 o) { return *this = {x - o.x, y - o.y, z - o.z}; }
    Vec3& operator*=(float s) { return *this = {x * s, y * s, z * s}; }
    // Spares the root in comparisons, but the limit must be squared too: 1e-10 stands for a length
    // of 1e-5.
    float SquaredLength() const { return x * x + y * y + z * z; }
    float Length() const { return std::sqrt(SquaredLength()); }

    // The zero vector when this one is too short to have a direction.
    Vec3 Normalized() const {
        float length = Length();
        return length > 1e-5f ? Vec3{x / length, y / length, z / length} : Vec3{};
    }

    // The same place on the ground.
    Vec3 Flat() const { return {x, 0, z}; }
};

inline Vec3 operator+(Vec3 a, Vec3 b) { return {a.x + b.x, a.y + b.y, a.z + b.z}; }
inline Vec3 operator-(Vec3 a, Vec3 b) { return {a.x - b.x, a.y - b.y, a.z - b.z}; }
inline Vec3 operator-(Vec3 a) { return {-a.x, -a.y, -a.z}; }
inline Vec3 operator*(Vec3 a, float s) { return {a.x * s, a.y * s, a.z * s}; }
inline Vec3 operator*(float s, Vec3 a) { return a * s; }
inline Vec3 operator*(Vec3 a, Vec3 b) { return {a.x * b.x, a.y * b.y, a.z * b.z}; }
inline Vec3 operator/(Vec3 a, float s) { return {a.x / s, a.y / s, a.z / s}; }
inline float Dot(Vec3 a, Vec3 b) { return a.x * b.x + a.y * b.y + a.z * b.z; }
// At right angles to both, and swapping them flips the sign: x with y gives +z, y with x gives -z.
inline Vec3 Cross(Vec3 a, Vec3 b) {
    return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
}
inline float Distance(Vec3 a, Vec3 b) { return (a - b).Length(); }
inline float Distance(Vec2 a, Vec2 b) { return (a - b).Length(); }

// Two places count as one below a hundred-thousandth of a unit.
inline bool Near(Vec3 a, Vec3 b) { return (a - b).SquaredLength() < 1e-10f; }

struct Vec4 {
    float x = 0, y = 0, z = 0, w = 0;
    friend bool operator==(const Vec4&, const Vec4&) = default;
};

// t isn't held between 0 and 1: Lerp(10, 20, 1.5) is 25.
inline float Lerp(float a, float b, float t) { return a + (b - a) * t; }
inline Vec2 Lerp(Vec2 a, Vec2 b, float t) { return a + (b - a) * t; }
inline Vec3 Lerp(Vec3 a, Vec3 b, float t) { return a + (b - a) * t; }
// NaN fails both comparisons and comes through unchanged.
inline float Clamp(float v, float low, float high) { return v < low ? low : v > high ? high : v; }
inline float Clamp01(float v) { return Clamp(v, 0, 1); }
// Level at both ends: from 0 to 10, v = 2.5 gives t = 0.25 and 0.0625 * 2.5 = 0.15625. With from
// above to it falls instead of rising; the two must differ.
inline float SmoothStep(float from, float to, float v) {
    float t = Clamp01((v - from) / (to - from));
    return t * t * (3 - 2 * t);
}

constexpr float Pi = 3.14159265358979f;
constexpr float DegreesToRadians = Pi / 180;
constexpr float RadiansToDegrees = 180 / Pi;
