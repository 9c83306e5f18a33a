#pragma once

#include <cmath>
#include <vector>

#include "engine/math/Rect.h"
#include "engine/math/Vec.h"

// Directions, turns and places on lines.
namespace VnVectorUtil {

inline Vec2 Multiply(float scalar, Vec2 vector) { return vector * scalar; }
inline Vec2 Multiply(Vec2 vector, float scalar) { return vector * scalar; }
inline Vec2 Divide(Vec2 vector, float scalar) { return vector / scalar; }
inline Vec2 Plus(Vec2 vector1, Vec2 vector2) { return vector1 + vector2; }
inline Vec2 Minus(Vec2 vector1, Vec2 vector2) { return vector1 - vector2; }
inline Vec2 Minus(Vec2 vector) { return -vector; }
inline float DistanceSquared(Vec2 u, Vec2 w) { return Dot(u - w, u - w); }

float SignedAngle(Vec2 u, Vec2 w);  // degrees from u to w, positive with the clock
float Angle(Vec2 dir);              // 0 upwards, 90 to the right; below 360
Vec3 GetRotateZ(Vec3 v, float angle);
Vec2 RotateAroundPivot(Vec2 v, float angleRadians, Vec2 pivot);
Vec3 ClampMagnitude(Vec3 vec, float maxLength);

// To two decimals, halves to the even neighbour; z stays.
void RoundNear(float& value);
void RoundNear(Vec2& value);
void RoundNear(Vec3& value);

// The place on the line through a and b nearest to p; clamped, it stays between the two.
Vec3 GetNormalPosOntoLineAB(Vec3 p, Vec3 a, Vec3 b, bool clamping);

// Where to steer to stay on a path that runs towards larger x, looking 25 units ahead on it.
Vec3 GetPathFollowTargetPos(Vec3 curLocation, Vec3 curVelocity, const std::vector<Vec3>& points,
                            float futureDistance, float& futureLocationToPathDistance);

}  // namespace VnVectorUtil

// Whether lines, circles, ellipses and upright rectangles meet. A shape inside another one without
// touching its outline doesn't.
namespace VnGeometryUtil {

inline bool CircleContainPoint(Vec2 circleCenter, float radius, Vec2 point) {
    return Distance(circleCenter, point) < radius;
}
inline float Dist(float fromX, float fromY, float toX, float toY) {
    return Distance(Vec2{fromX, fromY}, Vec2{toX, toY});
}
bool LineSegmentIntersection(Vec2 p1, Vec2 p2, Vec2 p3, Vec2 p4);

// How often a stretch crosses the circle, and where: of two crossings the far one first.
int LineCircleIntersection(Vec2 lineStartPos, Vec2 lineEndPos, Vec2 circlePos, float radius,
                           Vec2& p1, Vec2& p2);
int LineCircleIntersection2(Vec2 lineStartPos, Vec2 lineEndPos, Vec2 circlePos, float radius);

bool LineRectIntersection(Vec2 p1, Vec2 p2, Rect rect);
bool CircleRectIntersection(Vec2 cp, float radius, Rect rect);
bool LineEllipseIntersection(float x1, float y1, float x2, float y2, float ex, float ey,
                             float width, float height);
bool EllipseRectIntersection(float rx, float ry, float rw, float rh, float ex, float ey, float ew,
                             float eh);
inline bool EllipseRectIntersection(Vec2 cp, float ew, float eh, Rect rect) {
    return EllipseRectIntersection(rect.x, rect.y, rect.width, rect.height, cp.x, cp.y, ew, eh);
}
// Here being inside counts; the rectangle is turned about its middle.
bool CircleRectRotatedIntersection(Vec2 cp, float radius, Rect rect, float rectAngleRadians);

}  // namespace VnGeometryUtil
