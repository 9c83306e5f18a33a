/*
 * Finds the two points around a time and joins them with a cubic that keeps both values and
 * slopes.
 */
#include "engine/math/Curve.h"

#include <algorithm>
#include <cmath>

float Curve::At(float time) const {
    if (points.empty())
        return 0;
    float start = points.front().time, length = points.back().time - start;
    // Folds with a period of twice the length: points from 0 to 2 and time 3 give |-1|, so 1.
    if (pingPong && length > 0 && time > start + length)
        time = start + std::abs(std::remainder(time - start, 2 * length));
    auto next = std::ranges::upper_bound(points, time, {}, &Point::time);
    if (next == points.begin() || next == points.end())
        return next == points.begin() ? next->value : points.back().value;
    const Point &a = next[-1], &b = *next;
    float span = b.time - a.time, t = (time - a.time) / span, rest = 1 - t;
    return a.value + (b.value - a.value) * t * t * (3 - 2 * t) +
           span * t * rest * (a.slope * rest - b.slope * t);
}
