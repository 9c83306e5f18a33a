#pragma once

#include <string>
#include <vector>

#include "core/math/Maths.h"

// One piece of a smooth path: a quadratic curve with its two ends and the point that pulls it.
struct VnBezierSegment {
    Vec3 start, control, end;

    Vec3 At(float t) const {
        return start + t * (t * (end - start) + 2 * (1 - t) * (control - start));
    }
    std::string ToString() const;
};

// The easing curves as functions; the ratio is not clamped.
namespace VnEasingFuntion {
template <std::floating_point T>
T Linear(T ratio) {
    return ratio;
}
template <std::floating_point T>
T QuadIn(T ratio) {
    return vn::easing(ratio, QUAD_IN);
}
template <std::floating_point T>
T QuadOut(T ratio) {
    return vn::easing(ratio, QUAD_OUT);
}
template <std::floating_point T>
T QuadInOut(T ratio) {
    return vn::easing(ratio, QUAD_IN_OUT);
}
}  // namespace VnEasingFuntion

namespace vn {

// Points along a smooth curve through the given ones: the first is left out, the last is exact.
// Every stretch gets the same number of points, whatever its length.
std::vector<Vec3> makeQuadBezierPath(const std::vector<Vec3>& points, int count = 10,
                                     VnEasingType type = LINEAR);

}  // namespace vn
