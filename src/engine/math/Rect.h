/*
 * Describes a rectangle by its lower left corner and its size.
 */
#pragma once

#include "engine/math/Vec.h"

// An upright rectangle; y grows upwards.
struct Rect {
    float x = 0, y = 0, width = 0, height = 0;

    friend bool operator==(const Rect&, const Rect&) = default;
    Vec2 Center() const { return {x + width / 2, y + height / 2}; }
    Vec2 Min() const { return {x, y}; }
    Vec2 Max() const { return {x + width, y + height}; }
    Vec2 Size() const { return {width, height}; }
    // The right and top edges are outside, so adjoining rectangles share no point.
    bool Contains(Vec2 p) const {
        return p.x >= x && p.y >= y && p.x < x + width && p.y < y + height;
    }
    // Touching edges don't overlap: 0 to 1 and 1 to 2 fails at 1 < 1.
    bool Overlaps(const Rect& o) const {
        return x < o.x + o.width && o.x < x + width && y < o.y + o.height && o.y < y + height;
    }
};
