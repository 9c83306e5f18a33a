/*
 * Lays a chain of quadratic curves through the given points and samples it. Segments builds the
 * pieces, and makeQuadBezierPath turns each eased share of the way into a piece and a place on it.
 */
#include "core/math/Paths.h"

std::string VnBezierSegment::ToString() const {
    return "[vnBezierSegment:" + vn::toText(start) + "," + vn::toText(control) + "," +
           vn::toText(end) + "]";
}

namespace vn {

static std::vector<VnBezierSegment> Segments(const std::vector<Vec3>& points) {
    if (points.size() < 2)
        throw Error::OutOfRange("points");
    // With the control in the middle, the curve is a straight line at even speed.
    if (points.size() == 2)
        return {{points[0], (points[0] + points[1]) * 0.5f, points[1]}};
    std::vector<VnBezierSegment> segments;
    // Sets the direction at the first joint parallel to the line from point 0 to point 2. Points
    // at 0, 4 and 8 get the controls 2 and 6.
    Vec3 control = points[1] - (points[2] - points[0]) * 0.25f;
    for (size_t i = 0; i + 1 < points.size(); i++) {
        // Mirrored at the joint, so that the curve has no kink there.
        if (i > 0)
            control = points[i] * 2 - control;
        segments.push_back({points[i], control, points[i + 1]});
    }
    return segments;
}

std::vector<Vec3> makeQuadBezierPath(const std::vector<Vec3>& points, int count,
                                     VnEasingType type) {
    std::vector<VnBezierSegment> segments = Segments(points);
    float share = float(segments.size());
    std::vector<Vec3> path;
    for (int i = 1; i <= count; i++) {
        float s = easing(float(i) / float(count), type);
        if (s == 1) {
            path.push_back(points.back());
            continue;
        }
        // With three pieces, s 0.5 makes 1.5: piece 1, halfway.
        float index = clamp(std::floor(share * s), 0, share - 1);
        path.push_back(segments[size_t(index)].At(share * s - index));
    }
    return path;
}

}  // namespace vn
