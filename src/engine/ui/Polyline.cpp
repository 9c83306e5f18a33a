/*
 * Draws a line as one four-cornered polygon for each pair of neighbouring points.
 */
#include "engine/ui/Polyline.h"

REGISTER_COMPONENT(Polyline)

void Polyline::Draw(UiPainter& painter) {
    painter.list.Begin(nullptr, material);
    for (size_t i = 1; i < points.size(); ++i) {
        Vec2 from = points[i - 1], way = points[i] - from;
        float length = way.Length();
        // Equal neighbours have no direction, and dividing by their distance would fail.
        if (length <= 0)
            continue;
        // Both vectors are half the thickness long, so a thickness of 4 reaches 2 to either side.
        Vec2 along = way / length * (thickness / 2), aside{-along.y, along.x};
        // Each piece reaches past its ends, so corners close.
        from -= i > 1 ? along : Vec2();
        Vec2 to = points[i] + (i + 1 < points.size() ? along : Vec2());
        const Vec2 corners[] = {from - aside, to - aside, to + aside, from + aside}, uvs[4] = {};
        painter.Polygon(corners, uvs, color);
    }
}
