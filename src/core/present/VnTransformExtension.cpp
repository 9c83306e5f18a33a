/*
 * Remembers and restores the places of scene objects, searches their children, turns them towards
 * a point and converts their positions to and from canvas units. Saved places live in one map for
 * the whole program, keyed by the object's number: SaveTransform fills it, RestoreTransform reads
 * it and DisposeAll empties it. Aiming at a screen point first finds a world point and then goes
 * on as aiming at that. The canvas functions go through CanvasOf, which picks a canvas when none
 * is given and throws when there is none.
 */
#include "core/present/VnTransformExtension.h"

#include <unordered_map>

#include "core/log/Trace.h"
#include "core/log/Vn.h"
#include "core/math/Maths.h"
#include "core/objects/Lookup.h"
#include "core/present/VnDebugDraw.h"
#include "core/present/VnVectorUtil.h"
#include "engine/base/ProgramLoad.h"
#include "engine/ui/Canvas.h"
#include "engine/world/Camera.h"

namespace VnTransformExtension {

using Type = VnSavedTransformType;

// By the object's number, which no later object gets.
static std::unordered_map<int, VnSavedTransformData> _savedTransforms;
// Defined below the map, so that the map already exists when this is built.
static const AtProgramLoad reset(30, DisposeAll);

void DisposeAll() { _savedTransforms.clear(); }

// The types are stored with the values, so that SetTransformDataFrom can write each back in the
// space it was read in. The scale is always the local one.
VnSavedTransformData GetTransformData(const SceneObject* tr, Type posType, Type rotType) {
    return {posType, posType == Type::Local ? tr->LocalPosition() : tr->Position(), rotType,
            rotType == Type::Local ? tr->LocalRotation() : tr->Rotation(), tr->LocalScale()};
}

void SetTransformDataFrom(SceneObject* tr, const VnSavedTransformData& data, bool pos, bool rot,
                          bool scale) {
    if (pos && data.positionType == Type::Local)
        tr->SetLocalPosition(data.position);
    else if (pos)
        tr->SetPosition(data.position);
    if (rot && data.rotationType == Type::Local)
        tr->SetLocalRotation(data.rotation);
    else if (rot)
        tr->SetRotation(data.rotation);
    if (scale)
        tr->SetLocalScale(data.localScale);
}

// A second save of the same object replaces the first.
VnSavedTransformData SaveTransform(SceneObject* tr, Type posType, Type rotType) {
    return _savedTransforms[tr->InstanceId()] = GetTransformData(tr, posType, rotType);
}

// The saved place stays in the map, so it can be restored again, also part by part.
void RestoreTransform(SceneObject* tr, bool pos, bool rot, bool scale) {
    if (HasSavedTransform(tr))
        SetTransformDataFrom(tr, GetSavedTransform(tr), pos, rot, scale);
    else
        vn::traceWarn("transform is not saved.", tr->name);
}

bool HasSavedTransform(const SceneObject* tr) {
    return _savedTransforms.contains(tr->InstanceId());
}

VnSavedTransformData GetSavedTransform(const SceneObject* tr) {
    // Uses find, since operator[] would add an entry and make HasSavedTransform true for an object
    // that was never saved.
    auto saved = _savedTransforms.find(tr->InstanceId());
    return saved == _savedTransforms.end() ? VnSavedTransformData() : saved->second;
}

int GetSiblingCount(const SceneObject* tr) { return vn::GetSiblingCount(*tr); }

SceneObject* FindRecrusively(SceneObject* tr, std::string_view name) {
    if (tr->name == name)
        return tr;
    // Depth first: everything below one child is searched before the next child, so a deep match
    // under the first wins over a direct second child.
    for (SceneObject* child : tr->Children())
        if (SceneObject* found = FindRecrusively(child, name))
            return found;
    return nullptr;
}

void LookAt2DWorldPos(SceneObject* tr, Vec3 targetWorldPos, bool offset90, float percent) {
    VnDebugDraw::DrawCircle({targetWorldPos.x, targetWorldPos.y, 0}, 0.1f,
                            {1, 0.92156863f, 0.015686275f, 1});
    Vec3 way = targetWorldPos - tr->Position();
    float angle = VnVectorUtil::Angle({way.x, way.y});
    Vec3 angles = tr->LocalRotation().Euler();
    // Wrapping picks the short way: a difference of 270 becomes -90. If Angle gives 90 and z is 0,
    // the turn is -90, or 0 with offset90.
    float turn = vn::wrapDegrees((offset90 ? 90.0f : 0.0f) - angle - angles.z, -180, 180, false);
    // The x and y angles are kept. Limiting percent means that 2 doesn't overshoot and -1 doesn't
    // turn away.
    tr->SetLocalRotation(Quat::FromEuler({angles.x, angles.y, angles.z + Clamp01(percent) * turn}));
}

void LookAt2DScreenPos(SceneObject* tr, Vec2 screenPos, bool offset90, float percent) {
    Camera* camera = Camera::Main();
    if (!camera)
        throw Error::Missing("cam");
    // Where the line of sight meets the plane in which the object turns.
    Vec3 target = VnVectorExtension::sToWorld3DPos(screenPos, camera);
    // The point found so far lies on z = 0, so it slides along the sight to the object's z. For an
    // object at z = 5 and a sight.z of 0.5 that is 10 lengths of the sight vector. A sight almost
    // parallel to the plane never meets it usefully, and the point stays.
    Vec3 sight = camera->View().Forward();
    if (std::abs(sight.z) > 1e-4f)
        target += sight * ((tr->Position().z - target.z) / sight.z);
    LookAt2DWorldPos(tr, target, offset90, percent);
}

Rect GetWorldRect(const RectTransform* rt) {
    // Two opposite corners span the result, so for a rectangle turned about z the sizes are not
    // its own sides.
    Vec3 low = rt->WorldCorner(0), high = rt->WorldCorner(2);
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

// Changes the caller's pointer, which can still be null afterwards; CanvasOf checks for that.
void checkCanvas(const Canvas*& canvas) {
    if (!canvas)
        canvas = vn::MainCanvasOrFirst();
}

static const SceneObject& CanvasOf(const Canvas* canvas) {
    checkCanvas(canvas);
    if (!canvas)
        throw Error::Missing("canvas");
    return *canvas->object;
}
// Takes the numbers as a place on the canvas's own plane, where z is 0.
static Vec3 ToWorld(float x, float y, const Canvas* canvas) {
    return CanvasOf(canvas).TransformPoint({x, y, 0});
}

Vec2 canvXY(const RectTransform* t, const Canvas* canvas) {
    Vec3 place = CanvasOf(canvas).InverseTransformPoint(t->object->Position());
    return {place.x, place.y};
}
float canvX(const RectTransform* t, const Canvas* canvas) { return canvXY(t, canvas).x; }
float canvY(const RectTransform* t, const Canvas* canvas) { return canvXY(t, canvas).y; }

void canvXY(RectTransform* t, Vec2 value, const Canvas* canvas) {
    // Writes z as well, so the object lands on the plane of the canvas.
    xyz(t->object, ToWorld(value.x, value.y, canvas));
}
void canvX(RectTransform* t, float value, const Canvas* canvas) {
    // Only the world x is written; y and z stay.
    x(t->object, ToWorld(value, 0, canvas).x);
}
void canvY(RectTransform* t, float value, const Canvas* canvas) {
    y(t->object, ToWorld(0, value, canvas).y);
}
void canvXYPlus(RectTransform* t, Vec2 value, const Canvas* canvas) {
    xyzPlus(t->object, ToWorld(value.x, value.y, canvas));
}
void canvXPlus(RectTransform* t, float value, const Canvas* canvas) {
    xPlus(t->object, ToWorld(value, 0, canvas).x);
}
void canvYPlus(RectTransform* t, float value, const Canvas* canvas) {
    yPlus(t->object, ToWorld(0, value, canvas).y);
}
void canvXYMul(RectTransform* t, Vec2 factors) {
    Vec3 place = t->object->Position();
    t->object->SetPosition({place.x * factors.x, place.y * factors.y, 0});
}

}  // namespace VnTransformExtension

Rect VnTransformUtil::RectToScreenSpace(const RectTransform* rt) {
    Vec3 scale = rt->object->WorldScale(), place = rt->object->Position();
    // The world scale turns the rectangle's own units into world units, and the position is taken
    // as its middle: 100 by 50 at scale 2 around (300, 200) gives {200, 150, 200, 100}.
    Vec2 size = rt->LocalRect().Size() * Vec2{scale.x, scale.y};
    return {place.x - size.x / 2, place.y - size.y / 2, size.x, size.y};
}
