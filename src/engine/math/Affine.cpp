/*
 * Inverts a transform by the cross products of its columns, so sheared and unevenly scaled spaces
 * work too.
 */
#include "engine/math/Affine.h"

Affine Affine::Inverse() const {
    Vec3 yz = Cross(y, z), zx = Cross(z, x), xy = Cross(x, y);
    float determinant = Dot(x, yz);
    float f = std::abs(determinant) > 1e-20f ? 1 / determinant : 0;
    Vec3 rowX = yz * f, rowY = zx * f, rowZ = xy * f;
    Affine inverse{
        {rowX.x, rowY.x, rowZ.x}, {rowX.y, rowY.y, rowZ.y}, {rowX.z, rowY.z, rowZ.z}, {}};
    // Needs the finished columns, so that the old origin lands on zero.
    inverse.origin = -inverse.Direction(origin);
    return inverse;
}

Vec3 Affine::InversePoint(Vec3 world) const { return Inverse().Point(world); }
