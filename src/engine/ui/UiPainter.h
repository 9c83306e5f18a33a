#pragma once

#include "engine/gfx/UiDrawList.h"
#include "engine/math/Affine.h"

// What a graphic draws with: its own units around its pivot in, screen pixels out.
class UiPainter {
public:
    UiDrawList& list;
    Affine place;     // from the graphic's units to screen pixels
    float alpha = 1;  // of all groups around it
    float glow = 0;   // light on the picture, as a share of its colour

    Vec2 ToScreen(Vec2 local) const {
        Vec3 at = place.x * local.x + place.y * local.y + place.origin;
        return {at.x, at.y};
    }
    void Quad(const Rect& rect, const Rect& uv, Color color);
    // Corners in order around a convex shape.
    void Polygon(std::span<const Vec2> corners, std::span<const Vec2> uvs, Color color);
};
