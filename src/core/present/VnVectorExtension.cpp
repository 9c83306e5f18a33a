/*
 * Converts points between the screen, the world and a canvas. World places come from Unproject,
 * which starts at the camera and goes sideways by the pixel and ahead by a distance; the overloads
 * differ in how they find that distance. Canvas points reach the world through the screen, and
 * world points reach the canvas the same way. A missing camera or canvas that can't be replaced by
 * a main one throws.
 */
#include "core/present/VnVectorExtension.h"

#include "core/log/Vn.h"
#include "core/math/Maths.h"
#include "engine/app/Screen.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/RectTransform.h"
#include "engine/world/Camera.h"

namespace VnVectorExtension {

// Answers a reference, so the callers need no further check for null.
static const Camera& OrMain(const Camera* cam) {
    if (!cam)
        cam = Camera::Main();
    if (!cam)
        throw Error::Missing("cam");
    return *cam;
}

static const Canvas& OrMainCanvas(const Canvas* canvas) {
    if (!canvas)
        canvas = vn::MainCanvasOrFirst();
    if (!canvas)
        throw Error::Missing("canvas");
    return *canvas;
}

// Distance of a place from the camera, along its line of sight.
static float DepthOf(Vec3 place, const Camera* cam) {
    if (!cam)
        throw Error::Missing("cam");
    WorldCamera view = cam->View();
    // Measured along the sight only, and negative behind the camera: from (0, 0, -10) looking
    // along z, the place (3, 4, 0) is 10 away.
    return Dot(place - view.position, view.Forward());
}

static Vec3 Unproject(Vec3 point, const Camera& cam) {
    WorldCamera view = cam.View();
    Rect picture = cam.PixelRect();
    // The offset from the picture's middle in world units. At 100 pixels a unit, a pixel 200 to
    // the right is 2 units, whatever the distance, so all lines of sight run parallel.
    Vec2 way = (Vec2{point.x, point.y} - picture.Center()) / view.PixelsPerUnit(picture.Size());
    return view.position + view.Right() * way.x + view.Up() * way.y + view.Forward() * point.z;
}

// Without a distance: how far the line of sight through the pixel runs to the plane z = 0.
static float OrPlaneZero(float distance, Vec2 pixel, const Camera* cam) {
    // NaN marks a distance that wasn't given; it equals nothing, not even itself, so == would not
    // find it.
    if (!std::isnan(distance))
        return distance;
    const Camera& camera = OrMain(cam);
    float ahead = camera.View().Forward().z;
    // Starts at distance 0 on the pixel's line and divides the z still to go by the z gained per
    // unit: from z = -10 with 0.5 ahead it is 20. A line almost parallel to the plane gives 0, not
    // a huge number.
    return std::abs(ahead) < 1e-4f ? 0 : -Unproject({pixel.x, pixel.y, 0}, camera).z / ahead;
}

// Always measures with the main camera when no distance is given.
Vec3 toScreenPlanePos(Vec2 v, float screenPlaneDistance) {
    return {v.x, v.y, OrPlaneZero(screenPlaneDistance, v, nullptr)};
}

Vec3 sToWorld3DPos(Vec3 v, const Camera* cam) { return Unproject(v, OrMain(cam)); }
Vec3 sToWorld3DPos(Vec2 v, const Camera* cam, float screenPlaneDistance) {
    // Chosen once, so that the distance and the place come from the same camera.
    const Camera& camera = OrMain(cam);
    return Unproject({v.x, v.y, OrPlaneZero(screenPlaneDistance, v, &camera)}, camera);
}
Vec3 sToWorld3DPos(Vec2 v, const Camera* cam, const SceneObject* targetObjForPlane) {
    return sToWorld3DPos(v, cam, targetObjForPlane->Position());
}
Vec3 sToWorld3DPos(Vec2 v, const Camera* cam, Vec3 targetPosForPlane) {
    // DepthOf throws for a null camera, so it has to run before *cam is used.
    float depth = DepthOf(targetPosForPlane, cam);
    return Unproject({v.x, v.y, depth}, *cam);
}
Vec2 wToScreen2DPos(Vec3 v, const Camera* cam) { return OrMain(cam).WorldToScreen(v); }

// On a canvas over the screen, places in the world are pixels.
Vec2 sToCanvasPos(Vec2 v, const Canvas* canvas) {
    return xy(OrMainCanvas(canvas).object->InverseTransformPoint({v.x, v.y, 0}));
}
Vec2 sToCanvasLocalPos(Vec2 v, const Canvas* canvas, const SceneObject* rectTr) {
    // With a rectTr the canvas isn't looked up at all, so none needs to exist.
    return rectTr ? xy(rectTr->InverseTransformPoint({v.x, v.y, 0})) : sToCanvasPos(v, canvas);
}
Vec2 cToScreenPos(Vec2 v, const Canvas* canvas) {
    // Stretches the canvas's rectangle over the whole screen: if it runs from -400 to 400 on a
    // screen 1600 wide, x = 100 becomes 1000.
    Rect rect = OrMainCanvas(canvas).object->rect->LocalRect();
    return {vn::lmap(v.x, rect.Min().x, rect.Max().x, 0, Screen::size.x),
            vn::lmap(v.y, rect.Min().y, rect.Max().y, 0, Screen::size.y)};
}

Vec3 cToWorld3DPos(Vec2 v, const Canvas* canvas, const Camera* cam, float screenPlaneDistance) {
    return sToWorld3DPos(cToScreenPos(v, canvas), cam, screenPlaneDistance);
}
Vec3 cToWorld3DPos(Vec2 v, const Canvas* canvas, const Camera* cam,
                   const SceneObject* targetObjForPlane) {
    return sToWorld3DPos(cToScreenPos(v, canvas), cam, targetObjForPlane);
}
Vec3 cToWorld3DPos(Vec2 v, const Canvas* canvas, const Camera* cam, Vec3 targetPosForPlane) {
    // Needs a camera, as the target's depth is measured from it.
    return sToWorld3DPos(cToScreenPos(v, canvas), cam, targetPosForPlane);
}

Vec2 wToCanvasPos(Vec3 v, const Canvas* canvas, const Camera* cam) {
    return sToCanvasPos(wToScreen2DPos(v, cam), canvas);
}
Vec2 wToCanvasLocalPos(Vec3 v, const Canvas* canvas, const SceneObject* rectTr, const Camera* cam) {
    return sToCanvasLocalPos(wToScreen2DPos(v, cam), canvas, rectTr);
}

}  // namespace VnVectorExtension
