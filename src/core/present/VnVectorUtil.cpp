/*
 * Geometry in two groups of free functions that share no state: angles, turns and places on lines,
 * then tests whether shapes meet. Angles come back in degrees, while the turning functions take
 * radians. Tests against an upright rectangle hand its edges one by one, through AnyEdge, to the
 * matching line test. For a turned rectangle the circle's middle is turned back instead.
 */
#include "core/present/VnVectorUtil.h"

#include <array>
#include <cfloat>

namespace VnVectorUtil {

// Cross and dot product grow alike with the lengths, so neither vector needs unit length. From (0,
// 1) to (1, 0) they are -1 and 0, an angle of -90 that the negative factor makes 90.
float SignedAngle(Vec2 u, Vec2 w) {
    return std::atan2(u.x * w.y - u.y * w.x, Dot(u, w)) * -57.29578f;
}

float Angle(Vec2 dir) {
    // The sum before fmod lies between 270 and 630, so the remainder is never negative. For (1, 0)
    // it is 360 - 180 + 270 = 450, which leaves 90.
    return std::fmod(360 - (180 + std::atan2(dir.y, dir.x) * 57.29578f) + 270, 360.0f);
}

Vec3 GetRotateZ(Vec3 v, float angle) {
    Vec2 turned = RotateAroundPivot({v.x, v.y}, angle, {});
    return {turned.x, turned.y, v.z};
}

Vec2 RotateAroundPivot(Vec2 v, float angleRadians, Vec2 pivot) {
    float c = std::cos(angleRadians), s = std::sin(angleRadians);
    Vec2 way = v - pivot;
    // With y upwards a positive angle turns against the clock: (2, 1) about (1, 1) by a quarter
    // turn has the offset (1, 0), which becomes (0, 1) and ends at (1, 2).
    return pivot + Vec2{c * way.x - s * way.y, s * way.x + c * way.y};
}

Vec3 ClampMagnitude(Vec3 vec, float maxLength) {
    return vec.SquaredLength() < maxLength * maxLength ? vec : vec.Normalized() * maxLength;
}

void RoundNear(float& value) { value = std::nearbyint(value * 100) / 100; }
void RoundNear(Vec2& value) {
    RoundNear(value.x);
    RoundNear(value.y);
}
void RoundNear(Vec3& value) {
    RoundNear(value.x);
    RoundNear(value.y);
}

Vec3 GetNormalPosOntoLineAB(Vec3 p, Vec3 a, Vec3 b, bool clamping) {
    Vec3 dir = (b - a).Normalized();
    float way = Dot(p - a, dir);
    return a + dir * (clamping ? Clamp(way, 0, Distance(a, b)) : way);
}

Vec3 GetPathFollowTargetPos(Vec3 curLocation, Vec3 curVelocity, const std::vector<Vec3>& points,
                            float futureDistance, float& futureLocationToPathDistance) {
    constexpr float ahead = 25;
    Vec3 future = curLocation + curVelocity.Normalized() * futureDistance;
    Vec3 target = curLocation;
    // With fewer than two points the loop doesn't run, and the caller gets the current place and
    // this value.
    futureLocationToPathDistance = FLT_MAX;
    for (size_t i = 0; i + 1 < points.size(); i++) {
        Vec3 a = points[i], b = points[i + 1];
        Vec3 nearest = GetNormalPosOntoLineAB(future, a, b, false);
        // This relies on a.x <= b.x. On a stretch towards smaller x the test would hold for every
        // place, and b would be taken each time.
        if (nearest.x > b.x || nearest.x < a.x)
            nearest = b;
        float distance = Distance(future, nearest);
        if (distance >= futureLocationToPathDistance)
            continue;
        futureLocationToPathDistance = distance;
        // On a level stretch from x 0 to 100 with the nearest place at 90, this gives 115. If
        // another stretch follows, 10 units are used up as far as b and the other 15 run along
        // that one.
        target = nearest + (b - a).Normalized() * ahead;
        // Past the end of this stretch the path goes on along the next.
        if ((target.x < a.x || target.x > b.x) && i + 2 < points.size())
            target = b + (points[i + 2] - b).Normalized() * (ahead - Distance(nearest, b));
    }
    return target;
}

}  // namespace VnVectorUtil

namespace VnGeometryUtil {

bool LineSegmentIntersection(Vec2 p1, Vec2 p2, Vec2 p3, Vec2 p4) {
    Vec2 a = p2 - p1, b = p3 - p4, c = p1 - p3;
    // Cramer's rule without the division: alpha / denominator is the place along p1-p2, beta /
    // denominator the one along p3-p4, both from 0 to 1 on the segments. Parallel lines give 0 and
    // count as not meeting, even when they overlap.
    float denominator = a.y * b.x - a.x * b.y;
    float alpha = b.y * c.x - b.x * c.y, beta = a.x * c.y - a.y * c.x;
    // The comparisons below stand in for the division, so they need a positive denominator.
    if (denominator < 0) {
        denominator = -denominator;
        alpha = -alpha;
        beta = -beta;
    }
    return denominator > 0 && alpha >= 0 && alpha <= denominator && beta >= 0 &&
           beta <= denominator;
}

int LineCircleIntersection(Vec2 lineStartPos, Vec2 lineEndPos, Vec2 circlePos, float radius,
                           Vec2& p1, Vec2& p2) {
    p1 = p2 = {};
    Vec2 s = lineStartPos, e = lineEndPos, d = e - s;
    float qa = Dot(d, d), qb = 2 * Dot(d, s - circlePos);
    float qc = Dot(s, s) + Dot(circlePos, circlePos) - 2 * Dot(s, circlePos) - radius * radius;
    float det = qb * qb - 4 * qa * qc;
    if (det < 0)
        return 0;
    // The larger root lies further towards the end. From (0, 0) to (10, 0) with a circle of radius
    // 3 about (5, 0) the roots are 0.8 and 0.2, so far is (8, 0) and near (2, 0).
    Vec2 far = s + d * ((-qb + std::sqrt(det)) / (2 * qa));
    Vec2 near = s + d * ((-qb - std::sqrt(det)) / (2 * qa));
    auto beyond = [&](float Vec2::* axis) {
        float low = std::min(s.*axis, e.*axis), high = std::max(s.*axis, e.*axis);
        return (far.*axis > high && near.*axis > high) || (far.*axis < low && near.*axis < low);
    };
    if (beyond(&Vec2::x) || beyond(&Vec2::y))
        return 0;

    float fromStart = Distance(circlePos, s), fromEnd = Distance(circlePos, e);
    if (fromStart < radius && fromEnd < radius && det == 0) {
        p1 = far;
        return 1;
    }
    if (fromStart >= radius && fromEnd >= radius && det > 0) {
        p1 = far;
        p2 = near;
        return 2;
    }
    if (fromStart >= radius && fromEnd <= radius) {
        p1 = near;
        return 1;
    }
    if (fromStart <= radius && fromEnd >= radius) {
        p1 = far;
        return 1;
    }
    return 0;
}

int LineCircleIntersection2(Vec2 lineStartPos, Vec2 lineEndPos, Vec2 circlePos, float radius) {
    Vec2 p1, p2;
    return LineCircleIntersection(lineStartPos, lineEndPos, circlePos, radius, p1, p2);
}

// Bottom, right, top, left.
template <class Hit>
static bool AnyEdge(Rect rect, Hit&& hit) {
    Vec2 low = rect.Min(), high = rect.Max();
    std::array<Vec2, 5> corners{low, Vec2{high.x, low.y}, high, Vec2{low.x, high.y}, low};
    for (size_t i = 0; i < 4; i++)
        if (hit(corners[i], corners[i + 1]))
            return true;
    return false;
}

bool LineRectIntersection(Vec2 p1, Vec2 p2, Rect rect) {
    return AnyEdge(rect, [&](Vec2 a, Vec2 b) { return LineSegmentIntersection(p1, p2, a, b); });
}

bool CircleRectIntersection(Vec2 cp, float radius, Rect rect) {
    return AnyEdge(rect,
                   [&](Vec2 a, Vec2 b) { return LineCircleIntersection2(a, b, cp, radius) > 0; });
}

bool LineEllipseIntersection(float x1, float y1, float x2, float y2, float ex, float ey,
                             float width, float height) {
    if (x1 == x2) {
        // An upright line has no slope; looked at from the side it has.
        if (y1 == y2)
            return false;
        // Once swapped, the x values differ, so this goes only one level deep. A single point
        // would swap for ever, hence the return above.
        return LineEllipseIntersection(y1, x1, y2, x2, ey, ex, height, width);
    }
    float startX = x1 - ex, endX = x2 - ex, startY = y1 - ey;
    float slope = (y2 - y1) / (x2 - x1), intercept = startY - startX * slope;
    float a2 = width * width * 0.25f, b2 = height * height * 0.25f;
    float qa = 1 / a2 + slope * slope / b2, qb = 2 * slope * intercept / b2;
    float qc = intercept * intercept / b2 - 1, det = qb * qb - 4 * qa * qc;
    if (det < 0)
        return false;
    // The roots are x values relative to the ellipse's middle. One lies on the segment when the
    // two ends are on different sides of it, or at it, which makes the product 0 or less.
    for (float root : {(std::sqrt(det) - qb) / (2 * qa), (-qb - std::sqrt(det)) / (2 * qa)})
        if ((startX - root) * (endX - root) <= 0)
            return true;
    return false;
}

bool EllipseRectIntersection(float rx, float ry, float rw, float rh, float ex, float ey, float ew,
                             float eh) {
    return AnyEdge({rx, ry, rw, rh}, [&](Vec2 a, Vec2 b) {
        return LineEllipseIntersection(a.x, a.y, b.x, b.y, ex, ey, ew, eh);
    });
}

bool CircleRectRotatedIntersection(Vec2 cp, float radius, Rect rect, float rectAngleRadians) {
    // Turning the middle back by the same angle puts the circle into the rectangle's own upright
    // frame; distances stay the same, so the radius needs no change.
    Vec2 inside = VnVectorUtil::RotateAroundPivot(cp, -rectAngleRadians, rect.Center());
    if (rect.Contains(inside))
        return true;
    Vec2 nearest{Clamp(inside.x, rect.Min().x, rect.Max().x),
                 Clamp(inside.y, rect.Min().y, rect.Max().y)};
    return VnVectorUtil::DistanceSquared(inside, nearest) < radius * radius;
}

}  // namespace VnGeometryUtil
