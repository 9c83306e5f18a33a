/*
 * Changes, turns and mirrors vectors by their parts and declares the conversions between screen,
 * world and canvas. The functions for parts are generated by macros: one set is written once and
 * expanded three times, for putting, adding and multiplying. The changing forms do the work, and
 * the copying forms call them on their own copy. At the end, templates accept points of the other
 * dimension and pass them on to the declared conversions.
 */
#pragma once

#include <cmath>
#include <limits>

#include "engine/math/Quat.h"
#include "engine/math/Vec.h"
#include "engine/scene/SceneObject.h"

// Only pointers to these are used here, so their headers aren't needed.
class Camera;
class Canvas;

// Vectors by parts. `setX` changes the caller's vector and hands it on, `x` and `withX` answer a
// changed copy; with "Plus" behind the name they add, with "Mul" they multiply. Names of several
// parts take a vector or single numbers: xz(v, {5, 7}) puts 5 into x and 7 into z.
namespace VnVectorExtension {

// `change` is the operator itself: =, += or *=. The set form returns the caller's vector, so calls
// can be nested; the others take v by value and so can't touch the original.
#define VN_ONE_PART(Suffix, change, V, part, Part)                                        \
    inline V& set##Part##Suffix(V& v, float value) {                                      \
        v.part change value;                                                              \
        return v;                                                                         \
    }                                                                                     \
    inline V with##Part##Suffix(V v, float value) { return set##Part##Suffix(v, value); } \
    inline V part##Suffix(V v, float value) { return set##Part##Suffix(v, value); }

// The members a and b are given apart from the names, so the second number goes to y for xy but to
// z for xz. Both the Vec2 and the number forms end in the first function.
#define VN_TWO_PARTS(Suffix, change, V, parts, Parts, a, b)                                \
    inline V& set##Parts##Suffix(V& v, float first, float second) {                        \
        v.a change first;                                                                  \
        v.b change second;                                                                 \
        return v;                                                                          \
    }                                                                                      \
    inline V& set##Parts##Suffix(V& v, Vec2 value) {                                       \
        return set##Parts##Suffix(v, value.x, value.y);                                    \
    }                                                                                      \
    inline V with##Parts##Suffix(V v, float first, float second) {                         \
        return set##Parts##Suffix(v, first, second);                                       \
    }                                                                                      \
    inline V with##Parts##Suffix(V v, Vec2 value) { return set##Parts##Suffix(v, value); } \
    inline V parts##Suffix(V v, float first, float second) {                               \
        return set##Parts##Suffix(v, first, second);                                       \
    }                                                                                      \
    inline V parts##Suffix(V v, Vec2 value) { return set##Parts##Suffix(v, value); }

// The value is copied on the way in, so a vector may be passed as its own value: setXyzPlus(v, v)
// doubles it.
#define VN_ALL_PARTS(Suffix, change, V)                                                         \
    inline V& setXyz##Suffix(V& v, float x, float y, float z) {                                 \
        v.x change x;                                                                           \
        v.y change y;                                                                           \
        v.z change z;                                                                           \
        return v;                                                                               \
    }                                                                                           \
    inline V& setXyz##Suffix(V& v, V value) {                                                   \
        return setXyz##Suffix(v, value.x, value.y, value.z);                                    \
    }                                                                                           \
    inline V withXyz##Suffix(V v, float x, float y, float z) {                                  \
        return setXyz##Suffix(v, x, y, z);                                                      \
    }                                                                                           \
    inline V withXyz##Suffix(V v, V value) { return setXyz##Suffix(v, value); }                 \
    inline V xyz##Suffix(V v, float x, float y, float z) { return setXyz##Suffix(v, x, y, z); } \
    inline V xyz##Suffix(V v, V value) { return setXyz##Suffix(v, value); }

// The empty first argument gives the plain names without a suffix. The rest is handed on to the
// family unchanged.
#define VN_WAYS(family, ...) \
    family(, =, __VA_ARGS__) family(Plus, +=, __VA_ARGS__) family(Mul, *=, __VA_ARGS__)

// Each line with one part makes nine functions: setX, withX and x, then the same with Plus and
// with Mul. For (1, 2, 3), xPlus(v, 4) answers (5, 2, 3).
VN_WAYS(VN_ONE_PART, Vec3, x, X)
VN_WAYS(VN_ONE_PART, Vec3, y, Y)
VN_WAYS(VN_ONE_PART, Vec3, z, Z)
VN_WAYS(VN_TWO_PARTS, Vec3, xy, Xy, x, y)
VN_WAYS(VN_TWO_PARTS, Vec3, xz, Xz, x, z)
VN_WAYS(VN_ALL_PARTS, Vec3)
VN_WAYS(VN_ONE_PART, Vec2, x, X)
VN_WAYS(VN_ONE_PART, Vec2, y, Y)
VN_WAYS(VN_TWO_PARTS, Vec2, xy, Xy, x, y)
#undef VN_WAYS
#undef VN_ALL_PARTS
#undef VN_TWO_PARTS
#undef VN_ONE_PART

inline Vec2 xy(Vec3 v) { return {v.x, v.y}; }
// Without a value to put in, the name reads the two parts instead of changing them.
inline Vec2 withXy(Vec3 v) { return {v.x, v.y}; }
// The z ends up in the y of the result: (1, 2, 3) gives (1, 3). To put it back, use xz with a
// value.
inline Vec2 xz(Vec3 v) { return {v.x, v.z}; }
inline Vec2 withXz(Vec3 v) { return {v.x, v.z}; }

// The named axis is the one whose sign flips, so this mirrors left and right, not about the x
// axis.
inline Vec3 withMirrorX(Vec3 v) { return {-v.x, v.y, v.z}; }
inline Vec3 withMirrorY(Vec3 v) { return {v.x, -v.y, v.z}; }
inline Vec3 withMirrorZ(Vec3 v) { return {v.x, v.y, -v.z}; }
// Two flipped signs are the same as half a turn about z.
inline Vec3 withMirrorXy(Vec3 v) { return {-v.x, -v.y, v.z}; }
inline Vec3 withMirrorXz(Vec3 v) { return {-v.x, v.y, -v.z}; }
inline Vec2 withMirrorX(Vec2 v) { return {-v.x, v.y}; }
inline Vec2 withMirrorY(Vec2 v) { return {v.x, -v.y}; }
inline Vec2 withMirrorXy(Vec2 v) { return -v; }

// --- Turned by degrees, against the clock when y points up
inline Vec2 Rotate(Vec2 v, float degrees) {
    // The factor turns degrees into radians. A quarter turn takes (1, 0) to (0, 1), up to
    // rounding.
    float c = std::cos(degrees * 0.017453292f), s = std::sin(degrees * 0.017453292f);
    return {v.x * c - v.y * s, v.x * s + v.y * c};
}
inline Vec2 RotateClokwise(Vec2 v, float degrees) { return Rotate(v, -degrees); }
inline Vec3 RotateX(Vec3 v, float degrees) {
    // Y takes the place of x here and z that of y, so 90 degrees take the y axis to the z axis.
    Vec2 turned = Rotate({v.y, v.z}, degrees);
    return {v.x, turned.x, turned.y};
}
inline Vec3 RotateY(Vec3 v, float degrees) {
    // The pair is z before x, so that 90 degrees take the z axis to the x axis; the other order
    // would turn the opposite way. The parts come back swapped for the same reason.
    Vec2 turned = Rotate({v.z, v.x}, degrees);
    return {turned.y, v.y, turned.x};
}
inline Vec3 RotateZ(Vec3 v, float degrees) {
    Vec2 turned = Rotate({v.x, v.y}, degrees);
    return {turned.x, turned.y, v.z};
}
inline Vec3 RotateEuler(Vec3 v, float xDeg, float yDeg, float zDeg) {
    // One rotation from all three angles, so the order in which the axes apply is that of
    // FromEuler.
    return Quat::FromEuler({xDeg, yDeg, zDeg}) * v;
}
inline Vec2 RotateEuler(Vec2 v, float xDeg, float yDeg, float zDeg) {
    // Turns in space and then drops z, so a turn about x or y can shorten the vector: (0, 1)
    // turned by 60 about x becomes (0, 0.5).
    return xy(RotateEuler(Vec3{v.x, v.y, 0}, xDeg, yDeg, zDeg));
}

// The dot product, a single number: (1, 2) and (3, 4) give 11. To multiply part by part, use
// xyMul.
inline float Multiply(Vec2 vector1, Vec2 vector2) { return Dot(vector1, vector2); }
inline Vec2 toVec2(Vec3 v) { return {v.x, v.y}; }
inline Vec3 toVec3(Vec2 v) { return {v.x, v.y, 0}; }
// With a distance as z this makes a screen point for sToWorld3DPos.
inline Vec3 toVec3WithZ(Vec2 v, float z) { return {v.x, v.y, z}; }

// --- Between the screen (s, pixels from the lower left corner), the world (w) and a canvas (c, its
// own units from its middle). The z of a screen point is its distance from the camera; none given
// means the plane z = 0. Without a camera or canvas the main ones are used.
constexpr float NoDistance = std::numeric_limits<float>::quiet_NaN();

// Keeps the pixel and puts the distance into z, so the result can go straight into the
// sToWorld3DPos that takes a Vec3, with the main camera.
Vec3 toScreenPlanePos(Vec2 v, float screenPlaneDistance = NoDistance);
Vec3 sToWorld3DPos(Vec3 v, const Camera* cam = nullptr);
Vec3 sToWorld3DPos(Vec2 v, const Camera* cam = nullptr, float screenPlaneDistance = NoDistance);
// The object must not be null; only its position counts.
Vec3 sToWorld3DPos(Vec2 v, const Camera* cam, const SceneObject* targetObjForPlane);
// The result lies at the target's depth, on a plane that faces the camera, not on one of equal z.
// The camera has no default here, and null throws.
Vec3 sToWorld3DPos(Vec2 v, const Camera* cam, Vec3 targetPosForPlane);
Vec2 wToScreen2DPos(Vec3 v, const Camera* cam = nullptr);

Vec2 sToCanvasPos(Vec2 v, const Canvas* canvas = nullptr);
// With a rectTr the result is in the units of that object, not of the canvas.
Vec2 sToCanvasLocalPos(Vec2 v, const Canvas* canvas = nullptr, const SceneObject* rectTr = nullptr);
Vec2 cToScreenPos(Vec2 v, const Canvas* canvas = nullptr);

// Goes over the screen: the canvas point becomes a pixel first, and the distance applies from
// there.
Vec3 cToWorld3DPos(Vec2 v, const Canvas* canvas = nullptr, const Camera* cam = nullptr,
                   float screenPlaneDistance = NoDistance);
Vec3 cToWorld3DPos(Vec2 v, const Canvas* canvas, const Camera* cam,
                   const SceneObject* targetObjForPlane);
Vec3 cToWorld3DPos(Vec2 v, const Canvas* canvas, const Camera* cam, Vec3 targetPosForPlane);

// The depth is lost on the way, so places behind one another on a line of sight give the same
// point.
Vec2 wToCanvasPos(Vec3 v, const Canvas* canvas = nullptr, const Camera* cam = nullptr);
Vec2 wToCanvasLocalPos(Vec3 v, const Canvas* canvas = nullptr, const SceneObject* rectTr = nullptr,
                       const Camera* cam = nullptr);

// Screen points with a z, which is ignored, and world points on the plane z = 0.
#define VN_OTHER_FORM(name, V, convert)             \
    template <std::same_as<V> Point, class... Args> \
    auto name(Point v, Args... args) {              \
        return name(convert(v), args...);           \
    }
// Matches only the exact other type. The converted point then has the type of the declared
// function, so the call goes there and not back into the template; arguments left out still get
// their defaults there.
VN_OTHER_FORM(toScreenPlanePos, Vec3, toVec2)
VN_OTHER_FORM(sToCanvasPos, Vec3, toVec2)
VN_OTHER_FORM(sToCanvasLocalPos, Vec3, toVec2)
VN_OTHER_FORM(wToScreen2DPos, Vec2, toVec3)
VN_OTHER_FORM(wToCanvasPos, Vec2, toVec3)
VN_OTHER_FORM(wToCanvasLocalPos, Vec2, toVec3)
#undef VN_OTHER_FORM

template <class... Args>
Vec2 sToWorld2DPos(Args... args) {
    // The types of the arguments choose the overload, and z is dropped only from the finished
    // place. A bare {1, 2} can't be deduced here; write Vec2{1, 2}.
    return xy(sToWorld3DPos(args...));
}
template <class... Args>
Vec2 cToWorld2DPos(Args... args) {
    return xy(cToWorld3DPos(args...));
}

}  // namespace VnVectorExtension
