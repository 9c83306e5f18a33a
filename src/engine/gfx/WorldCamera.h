#pragma once

#include "engine/math/Quat.h"
#include "engine/math/Vec.h"

// Looks at the battlefield without perspective. It stands anywhere on its line of sight; like every
// camera it looks along its own -z, so the battle's is turned by -35 degrees about x.
struct WorldCamera {
    Vec3 position{0, 0, -1};
    Quat rotation = Quat::FromEuler({-35, 0, 0});
    float halfHeight = 12;  // world units from the middle of the picture to its upper edge

    // The battle's view with this place of the ground in the middle.
    static WorldCamera Over(Vec3 place, float tilt = 35, float halfHeight = 12);

    Vec3 Right() const { return rotation * Vec3{1, 0, 0}; }
    Vec3 Up() const { return rotation * Vec3{0, 1, 0}; }
    Vec3 Forward() const { return rotation * Vec3{0, 0, -1}; }

    // Screen pixels count from the lower left corner of a picture of this size.
    Vec2 ToScreen(Vec3 world, Vec2 screenSize) const;
    Vec3 ToGround(Vec2 pixel, Vec2 screenSize) const;
    float PixelsPerUnit(Vec2 screenSize) const { return screenSize.y / 2 / halfHeight; }

    // Where the line of sight through the middle meets the ground.
    Vec3 GroundCenter() const;
};
