/*
 * Gives short functions for reading and changing the places, turns, scales and interface
 * rectangles of scene objects, and declares the saving, aiming and canvas functions. Most of the
 * short ones come from macros that generate a reader, a writer, a Plus and a Mul form under one
 * name. A change to a single number reads the whole value, replaces one part and writes it all
 * back, so the other parts keep what they had. The macros are undefined again after their last
 * use, so only the functions remain for those who include this.
 */
#pragma once

#include <string_view>

#include "core/present/VnVectorExtension.h"
#include "engine/math/Rect.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/RectTransform.h"

// Local is measured from the parent, World from the origin of the scene.
enum class VnSavedTransformType { Local, World };

// Where an object was, how it was turned and how large.
struct VnSavedTransformData {
    // Position and rotation each carry their own space, so one can be local while the other is in
    // the world. The scale has no such choice.
    VnSavedTransformType positionType = VnSavedTransformType::Local;
    Vec3 position;
    VnSavedTransformType rotationType = VnSavedTransformType::Local;
    // Four zeros are not even the identity rotation, so a default value must not be written to an
    // object as a turn.
    Quat rotation{0, 0, 0, 0};
    Vec3 localScale;
};

namespace VnTransformExtension {

// --- Remembered places. One an object; they stay until DisposeAll or the object's end.
VnSavedTransformData GetTransformData(const SceneObject* tr,
                                      VnSavedTransformType posType = VnSavedTransformType::Local,
                                      VnSavedTransformType rotType = VnSavedTransformType::Local);
// Each flag leaves its part of the object alone when false: (tr, data, true, false, false) moves
// it but neither turns nor scales it.
void SetTransformDataFrom(SceneObject* tr, const VnSavedTransformData& data, bool pos = true,
                          bool rot = true, bool scale = true);
// Returns a copy of what was stored, so changing the result doesn't change the remembered place.
VnSavedTransformData SaveTransform(SceneObject* tr,
                                   VnSavedTransformType posType = VnSavedTransformType::Local,
                                   VnSavedTransformType rotType = VnSavedTransformType::Local);
// A warning, and nothing else, when it was never saved.
void RestoreTransform(SceneObject* tr, bool pos = true, bool rot = true, bool scale = true);
// Ask this before using GetSavedTransform, whose zeros don't say by themselves that nothing was
// saved.
bool HasSavedTransform(const SceneObject* tr);
VnSavedTransformData GetSavedTransform(const SceneObject* tr);  // all zeros when never saved
// Forgets the places of all objects at once, not of a single one.
void DisposeAll();

// --- Hierarchy
int GetSiblingCount(const SceneObject* tr);
inline SceneObject* ExtFindChild(const SceneObject* tr, std::string_view name) {
    return tr->Find(name);
}
SceneObject* FindRecrusively(SceneObject* tr, std::string_view name);  // itself first

// --- Turns about z until its y axis points at the place (its x axis with `offset90`), the short
// way, and only a part of that way with a smaller percent.
void LookAt2DWorldPos(SceneObject* tr, Vec3 targetWorldPos, bool offset90 = false,
                      float percent = 1);
// Uses the main camera and throws without one. The object is aimed at the point under the pixel in
// its own z plane.
void LookAt2DScreenPos(SceneObject* tr, Vec2 screenPos, bool offset90 = false, float percent = 1);

// Takes the place in the object's own units, so {0, 0, 0} gives the object's position.
inline Vec3 localToWorldPos(const SceneObject* tr, Vec3 localPos) {
    return tr->TransformPoint(localPos);
}
inline Vec3 worldToLocalPos(const SceneObject* tr, Vec3 worldPos) {
    return tr->InverseTransformPoint(worldPos);
}
// Takes the place in the units of the parent, as LocalPosition does: passing the object's own
// LocalPosition gives its world position. Without a parent the two spaces are the same and the
// place comes back unchanged.
inline Vec3 parentLocalToWorldPos(const SceneObject* tr, Vec3 localPos) {
    return tr->Parent() ? tr->Parent()->TransformPoint(localPos) : localPos;
}
// The way back from parentLocalToWorldPos, fit for SetLocalPosition.
inline Vec3 worldToParentLocalPos(const SceneObject* tr, Vec3 worldPos) {
    return tr->Parent() ? tr->Parent()->InverseTransformPoint(worldPos) : worldPos;
}

inline Rect GetLocalRect(const RectTransform* rt) { return rt->LocalRect(); }
Rect GetWorldRect(const RectTransform* rt);

// --- Single numbers of a place. Each name reads; with a value it writes; with "Plus" it adds and
// with "Mul" it multiplies.
#define VN_NUMBER(name, Target, T, Get, Set, part)                           \
    inline T name(const Target* t) { return t->Get().part; }                 \
    inline void name(Target* t, T value) {                                   \
        auto whole = t->Get();                                               \
        whole.part = value;                                                  \
        t->Set(whole);                                                       \
    }                                                                        \
    inline void name##Plus(Target* t, T value) { name(t, name(t) + value); } \
    inline void name##Mul(Target* t, T value) { name(t, name(t) * value); }

// Joins the prefix to X, Y and Z: the prefix local makes localX, localXPlus, localXMul and the
// same for the other two axes.
#define VN_AXES(prefix, Get, Set)                         \
    VN_NUMBER(prefix##X, SceneObject, float, Get, Set, x) \
    VN_NUMBER(prefix##Y, SceneObject, float, Get, Set, y) \
    VN_NUMBER(prefix##Z, SceneObject, float, Get, Set, z)

// Two or three axes of a position together, as a vector or as single numbers.
#define VN_PAIR(name, Get, Set, a, b)                                                             \
    inline Vec2 name(const SceneObject* t) { return {t->Get().a, t->Get().b}; }                   \
    inline void name(SceneObject* t, Vec2 value) {                                                \
        Vec3 whole = t->Get();                                                                    \
        whole.a = value.x;                                                                        \
        whole.b = value.y;                                                                        \
        t->Set(whole);                                                                            \
    }                                                                                             \
    inline void name(SceneObject* t, float first, float second) { name(t, Vec2{first, second}); } \
    inline void name##Plus(SceneObject* t, Vec2 value) { name(t, name(t) + value); }              \
    inline void name##Mul(SceneObject* t, Vec2 value) { name(t, name(t) * value); }

// All three axes at once. Writing needs no reading first, since nothing of the old value remains.
// Mul goes axis by axis: (1, 2, 3) times (2, 0, 1) is (2, 0, 3).
#define VN_ALL(name, Get, Set)                                                         \
    inline Vec3 name(const SceneObject* t) { return t->Get(); }                        \
    inline void name(SceneObject* t, Vec3 value) { t->Set(value); }                    \
    inline void name(SceneObject* t, float x, float y, float z) { t->Set({x, y, z}); } \
    inline void name##Plus(SceneObject* t, Vec3 value) { t->Set(t->Get() + value); }   \
    inline void name##Mul(SceneObject* t, Vec3 value) { t->Set(t->Get() * value); }

// Names without a prefix work in the world, those with local from the parent; the two differ as
// soon as a parent is moved, turned or scaled. For an object at (1, 2, 3), xPlus(t, 4) moves it to
// (5, 2, 3) and xMul(t, 4) to (4, 2, 3).
VN_NUMBER(x, SceneObject, float, Position, SetPosition, x)
VN_NUMBER(y, SceneObject, float, Position, SetPosition, y)
VN_NUMBER(z, SceneObject, float, Position, SetPosition, z)
VN_PAIR(xy, Position, SetPosition, x, y)
VN_PAIR(xz, Position, SetPosition, x, z)
VN_ALL(xyz, Position, SetPosition)
VN_AXES(local, LocalPosition, SetLocalPosition)
VN_PAIR(localXY, LocalPosition, SetLocalPosition, x, y)
VN_PAIR(localXZ, LocalPosition, SetLocalPosition, x, z)
VN_ALL(localXYZ, LocalPosition, SetLocalPosition)
VN_AXES(localScale, LocalScale, SetLocalScale)

inline void localScaleXY(SceneObject* t, float v) { t->SetLocalScale({v, v, t->LocalScale().z}); }
// Adds the same amount to both axes, which changes their proportion: (1, 2, 3) plus 0.5 is (1.5,
// 2.5, 3).
inline void localScaleXYPlus(SceneObject* t, float v) {
    t->SetLocalScale(t->LocalScale() + Vec3{v, v, 0});
}
// The factor 1 keeps z, and x and y keep their proportion: (1, 2, 3) times 2 is (2, 4, 3).
inline void localScaleXYMul(SceneObject* t, float v) {
    t->SetLocalScale(t->LocalScale() * Vec3{v, v, 1});
}
// Makes all axes equal, so an uneven scale is lost; localScaleXYZMul keeps the proportions.
inline void localScaleXYZ(SceneObject* t, float v) { t->SetLocalScale({v, v, v}); }
inline void localScaleXYZPlus(SceneObject* t, float v) {
    t->SetLocalScale(t->LocalScale() + Vec3{v, v, v});
}
inline void localScaleXYZMul(SceneObject* t, float v) { t->SetLocalScale(t->LocalScale() * v); }

// Angles are read in [0, 360).
#define VN_ANGLE(name, Get, Set, part)                                                    \
    inline float name(const SceneObject* t) { return t->Get().Euler().part; }             \
    inline void name(SceneObject* t, float degrees) {                                     \
        Vec3 angles = t->Get().Euler();                                                   \
        angles.part = degrees;                                                            \
        t->Set(Quat::FromEuler(angles));                                                  \
    }                                                                                     \
    inline void name##Plus(SceneObject* t, float degrees) { name(t, name(t) + degrees); } \
    inline void name##Mul(SceneObject* t, float factor) { name(t, name(t) * factor); }
// Writing one angle rebuilds the rotation from all three. The same rotation can be written as
// different sets of angles, so the other two may read differently afterwards. Plus and Mul start
// from the angle as read: 350 plus 20 is written as 370 and reads as 10, while a turn of -10 reads
// as 350, so half of it is 175 and not -5.
VN_ANGLE(rotX, Rotation, SetRotation, x)
VN_ANGLE(rotY, Rotation, SetRotation, y)
VN_ANGLE(rotZ, Rotation, SetRotation, z)
VN_ANGLE(localRotX, LocalRotation, SetLocalRotation, x)
VN_ANGLE(localRotY, LocalRotation, SetLocalRotation, y)
VN_ANGLE(localRotZ, LocalRotation, SetLocalRotation, z)

// --- Rectangles of the interface
#define VN_RECT_NUMBERS(name, Get, Set)                   \
    VN_NUMBER(name##X, RectTransform, float, Get, Set, x) \
    VN_NUMBER(name##Y, RectTransform, float, Get, Set, y)
VN_RECT_NUMBERS(anc, AnchoredPosition, SetAnchoredPosition)
VN_RECT_NUMBERS(offsetMax, OffsetMax, SetOffsetMax)
VN_RECT_NUMBERS(offsetMin, OffsetMin, SetOffsetMin)
VN_RECT_NUMBERS(sizeDelta, SizeDelta, SetSizeDelta)
VN_RECT_NUMBERS(pivot, Pivot, SetPivot)
VN_RECT_NUMBERS(anchorMax, AnchorMax, SetAnchorMax)
VN_RECT_NUMBERS(anchorMin, AnchorMin, SetAnchorMin)
VN_NUMBER(width, RectTransform, float, SizeDelta, SetSizeDelta, x)
VN_NUMBER(height, RectTransform, float, SizeDelta, SetSizeDelta, y)
VN_NUMBER(left, RectTransform, float, OffsetMin, SetOffsetMin, x)
VN_NUMBER(bottom, RectTransform, float, OffsetMin, SetOffsetMin, y)

// Insets count inwards, so these two have the opposite sign of the corner's offset.
#define VN_INSET(name, offset)                                                         \
    inline float name(const RectTransform* t) { return -offset(t); }                   \
    inline void name(RectTransform* t, float value) { offset(t, -value); }             \
    inline void name##Plus(RectTransform* t, float value) { offset##Plus(t, -value); } \
    inline void name##Mul(RectTransform* t, float value) { offset##Mul(t, value); }
VN_INSET(top, offsetMaxY)
VN_INSET(right, offsetMaxX)

inline Vec2 ancXY(const RectTransform* t) { return t->AnchoredPosition(); }
// Writes both numbers in one call, where ancX and ancY would each read and write the whole
// position.
inline void ancXY(RectTransform* t, Vec2 value) { t->SetAnchoredPosition(value); }
inline void ancXYPlus(RectTransform* t, Vec2 value) { ancXY(t, ancXY(t) + value); }
// Part by part: (10, 20) times (2, 0.5) is (20, 10).
inline void ancXYMul(RectTransform* t, Vec2 value) { ancXY(t, ancXY(t) * value); }

#undef VN_INSET
#undef VN_RECT_NUMBERS
#undef VN_ANGLE
#undef VN_ALL
#undef VN_PAIR
#undef VN_AXES
#undef VN_NUMBER

// --- Places in the units of a canvas, the main one when none is given
void checkCanvas(const Canvas*& canvas);  // fills an empty variable with that one
// The object's position seen from the canvas, so parents in between don't matter. Throws when no
// canvas is given and none is found.
Vec2 canvXY(const RectTransform* t, const Canvas* canvas = nullptr);
float canvX(const RectTransform* t, const Canvas* canvas = nullptr);
float canvY(const RectTransform* t, const Canvas* canvas = nullptr);
// Also brings the object onto the plane of the canvas, which the forms for a single axis don't do.
void canvXY(RectTransform* t, Vec2 value, const Canvas* canvas = nullptr);
// The world y and z are left as they are.
void canvX(RectTransform* t, float value, const Canvas* canvas = nullptr);
void canvY(RectTransform* t, float value, const Canvas* canvas = nullptr);
void canvXYPlus(RectTransform* t, Vec2 value, const Canvas* canvas = nullptr);
void canvXPlus(RectTransform* t, float value, const Canvas* canvas = nullptr);
void canvYPlus(RectTransform* t, float value, const Canvas* canvas = nullptr);
// These two ways work on the world's units; both at once also puts it on the plane z = 0.
void canvXYMul(RectTransform* t, Vec2 factors);
// The same with single numbers; the canvas stays the last argument.
inline void canvXY(RectTransform* t, float x, float y, const Canvas* canvas = nullptr) {
    canvXY(t, Vec2{x, y}, canvas);
}
inline void canvXYPlus(RectTransform* t, float x, float y, const Canvas* canvas = nullptr) {
    canvXYPlus(t, Vec2{x, y}, canvas);
}
inline void canvXYMul(RectTransform* t, float x, float y) { canvXYMul(t, Vec2{x, y}); }
// Scales the distance from the world's origin, not from the middle of the canvas: a world x of 400
// times 0.5 is 200 wherever the canvas is. Unlike canvXYMul it keeps z.
inline void canvXMul(RectTransform* t, float factor) { xMul(t->object, factor); }
inline void canvYMul(RectTransform* t, float factor) { yMul(t->object, factor); }

}  // namespace VnTransformExtension

namespace VnTransformUtil {
// The numbers are world units, which are pixels only where the world's places are pixels, as on a
// canvas over the screen. A turn of the object is not taken into account.
Rect RectToScreenSpace(const RectTransform* rt);
}
