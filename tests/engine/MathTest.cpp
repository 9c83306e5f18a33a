/*
 * Checks the conventions for turns and places that other code builds on: angles in degrees, read
 * back from 0 up to 360, and yaw turning +z towards +x.
 */
#include <gtest/gtest.h>

#include "engine/math/Affine.h"

TEST(Quat, EulerAnglesComeBackBetweenZeroAndAFullTurn) {
    for (Vec3 angles : {Vec3{0, 90, 0}, Vec3{350, 20, 0}, Vec3{10, 300, 45}, Vec3{0, 0, 200}}) {
        Vec3 read = Quat::FromEuler(angles).Euler();
        EXPECT_NEAR(read.x, angles.x, 0.01f);
        EXPECT_NEAR(read.y, angles.y, 0.01f);
        EXPECT_NEAR(read.z, angles.z, 0.01f);
    }
}

TEST(Quat, PositiveYawTurnsForwardTowardsPlusX) {
    Vec3 forward = Quat::Yaw(90) * Vec3{0, 0, 1};
    EXPECT_NEAR(forward.x, 1, 1e-5f);
    EXPECT_NEAR(Quat::Look({1, 0, 1}).Euler().y, 45, 0.01f);
}

TEST(Affine, InverseLeadsBack) {
    // The uneven scale matters: an inverse that merely turned and moved back would fail.
    Affine place = Affine::From({3, -2, 5}, Quat::FromEuler({20, 130, 40}), {2, 0.5f, 3});
    Vec3 there = place.Point({1, 2, 3});
    EXPECT_LT(Distance(place.InversePoint(there), {1, 2, 3}), 1e-4f);
}
