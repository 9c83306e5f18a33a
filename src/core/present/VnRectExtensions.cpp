/*
 * Holds the rectangle tests and the grid layouts that are too long to be inline.
 */
#include "core/present/VnRectExtensions.h"

namespace VnRectExtensions {

// The full test accepts shared edges, so a rectangle contains itself; the partial one is strict,
// so mere touching doesn't count.
bool ContainsRect(Rect r, Rect b, bool full) {
    Vec2 rMax = r.Max(), bMax = b.Max();
    if (full)
        return r.x <= b.x && r.y <= b.y && rMax.x >= bMax.x && rMax.y >= bMax.y;
    return bMax.y > r.y && rMax.x > b.x && bMax.x > r.x && rMax.y > b.y;
}

bool TryIntersects(Rect r, Rect b, Rect& intersection) {
    Vec2 min{std::max(r.x, b.x), std::max(r.y, b.y)};
    Vec2 max{std::min(r.Max().x, b.Max().x), std::min(r.Max().y, b.Max().y)};
    // Disjoint rectangles give a negative width or height here and fail the test below.
    intersection = FromEdges(min, max);
    // A sliver is none.
    if (intersection.width >= 0.001f && intersection.height >= 0.001f)
        return true;
    intersection = {};
    return false;
}

Rect ExpandTo(Rect r, Vec2 pos) {
    return FromEdges({std::min(r.x, pos.x), std::min(r.y, pos.y)},
                     {std::max(r.Max().x, pos.x), std::max(r.Max().y, pos.y)});
}

Rect SplitGrid(Rect r, float width, float height, int index) {
    float fitting = r.width / width;
    // Width 100 with cells of 30 gives 3 columns, so index 4 is column 1 of row 1. The bounds keep
    // the cast valid and the divisor at least 1.
    int columns = fitting >= 1 && fitting < 1e9f ? int(fitting) : 1;
    return {r.x + float(index % columns) * width, r.y + float(index / columns) * height, width,
            height};
}

Rect SplitTableGrid(Rect r, int columnCount, float rowHeight, int index) {
    float width = r.width / float(columnCount);
    return {r.x + width * float(index % columnCount), r.y + rowHeight * float(index / columnCount),
            width, rowHeight};
}

}  // namespace VnRectExtensions
