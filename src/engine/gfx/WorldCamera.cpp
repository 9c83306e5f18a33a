#include "engine/gfx/WorldCamera.h"

WorldCamera WorldCamera::Over(Vec3 place, float tilt, float halfHeight) {
    return {place, Quat::FromEuler({-tilt, 0, 0}), halfHeight};
}

Vec2 WorldCamera::ToScreen(Vec3 world, Vec2 screenSize) const {
    Vec3 from = world - position;
    return screenSize / 2 + Vec2{Dot(from, Right()), Dot(from, Up())} * PixelsPerUnit(screenSize);
}

Vec3 WorldCamera::ToGround(Vec2 pixel, Vec2 screenSize) const {
    Vec2 from = (pixel - screenSize / 2) / PixelsPerUnit(screenSize);
    Vec3 place = position + Right() * from.x + Up() * from.y, forward = Forward();
    // A camera that looks along the ground never meets it; the place below is the best answer.
    if (std::abs(forward.y) < 1e-4f)
        return place.Flat();
    return (place - forward * (place.y / forward.y)).Flat();
}

Vec3 WorldCamera::GroundCenter() const { return ToGround({.5f, .5f}, {1, 1}); }
