/*
 * Builds rectangles from rectangles by a few basic steps that the other functions share. Insets
 * and outsets go through the four-sided Padding, moves through SetPosition, and changes of a
 * single edge through FromEdges. Sizes aren't checked: an edge pushed past its opposite gives a
 * negative width or height, which the next call takes as it is.
 */
#pragma once

#include <algorithm>

#include "engine/math/Rect.h"

// Layout by rectangles where y grows downwards: the top edge is the one with the smaller y. Every
// operation answers a new rectangle.
namespace VnRectExtensions {

bool ContainsRect(Rect r, Rect b, bool full = true);  // not full: a part of it is enough
bool TryIntersects(Rect r, Rect b, Rect& intersection);

// --- Size and padding
inline Rect SetSize(Rect r, float width, float height) { return {r.x, r.y, width, height}; }
inline Rect SetSize(Rect r, Vec2 size) { return SetSize(r, size.x, size.y); }
inline Rect SetWidth(Rect r, float width) { return SetSize(r, width, r.height); }
inline Rect SetHeight(Rect r, float height) { return SetSize(r, r.width, height); }
// The position moves by left and top, but the size shrinks by both sides: {0, 0, 100, 50} with 10,
// 20, 5, 5 becomes {10, 5, 70, 40}.
inline Rect Padding(Rect r, float left, float right, float top, float bottom) {
    return {r.x + left, r.y + top, r.width - (left + right), r.height - (top + bottom)};
}
// Each value counts on both sides, so the width shrinks by twice the horizontal one.
inline Rect Padding(Rect r, float horizontal, float vertical) {
    return Padding(r, horizontal, horizontal, vertical, vertical);
}
inline Rect Padding(Rect r, float padding) { return Padding(r, padding, padding); }
inline Rect HorizontalPadding(Rect r, float left, float right) {
    return Padding(r, left, right, 0, 0);
}
inline Rect HorizontalPadding(Rect r, float padding) { return Padding(r, padding, 0); }
inline Rect VerticalPadding(Rect r, float top, float bottom) {
    return Padding(r, 0, 0, top, bottom);
}
inline Rect VerticalPadding(Rect r, float padding) { return Padding(r, 0, padding); }
// Negative padding: the position goes back by left and top while the size grows by both sides.
inline Rect Expand(Rect r, float left, float right, float top, float bottom) {
    return Padding(r, -left, -right, -top, -bottom);
}
inline Rect Expand(Rect r, float horizontal, float vertical) {
    return Padding(r, -horizontal, -vertical);
}
inline Rect Expand(Rect r, float expand) { return Padding(r, -expand); }
// The limits on width and height keep x and y, so the right or bottom edge is the one that moves.
inline Rect MinWidth(Rect r, float minWidth) { return SetWidth(r, std::max(r.width, minWidth)); }
inline Rect MaxWidth(Rect r, float maxWidth) { return SetWidth(r, std::min(r.width, maxWidth)); }
inline Rect MinHeight(Rect r, float minHeight) {
    return SetHeight(r, std::max(r.height, minHeight));
}
inline Rect MaxHeight(Rect r, float maxHeight) {
    return SetHeight(r, std::min(r.height, maxHeight));
}
Rect ExpandTo(Rect r, Vec2 pos);

// --- A smaller box inside
inline Rect AlignCenter(Rect r, float width, float height) {
    // Half the spare room goes on each side: a box of 40 in a width of 100 starts at 30. A larger
    // box sticks out equally on both sides.
    return {r.x + r.width / 2 - width / 2, r.y + r.height / 2 - height / 2, width, height};
}
inline Rect AlignCenterXY(Rect r, float width, float height) {
    return AlignCenter(r, width, height);
}
inline Rect AlignCenterXY(Rect r, float size) { return AlignCenter(r, size, size); }
// With one size only x is centred and the height stays, unlike AlignCenterXY with one size, which
// gives a centred square.
inline Rect AlignCenter(Rect r, float width) {
    return {r.x + r.width / 2 - width / 2, r.y, width, r.height};
}
inline Rect AlignCenterX(Rect r, float width) { return AlignCenter(r, width); }
inline Rect AlignMiddle(Rect r, float height) {
    return {r.x, r.y + r.height / 2 - height / 2, r.width, height};
}
inline Rect AlignCenterY(Rect r, float height) { return AlignMiddle(r, height); }
inline Rect AlignLeft(Rect r, float width) { return SetWidth(r, width); }
inline Rect AlignTop(Rect r, float height) { return SetHeight(r, height); }
// A height above that of r puts the top edge above r, as there is no clamp here.
inline Rect AlignBottom(Rect r, float height) {
    return {r.x, r.y + r.height - height, r.width, height};
}
// Clamped, it never reaches past the left edge.
inline Rect AlignRight(Rect r, float width, bool clamp = false) {
    // The right edge stays fixed. For x 0, width 100 and a wanted 120, left is -20; clamping moves
    // it to 0 and cuts the result to 100.
    float right = r.x + r.width, left = right - width;
    if (!clamp)
        return {left, r.y, width, r.height};
    left = std::max(r.x, left);
    return {left, r.y, right - left, r.height};
}

// --- Columns, rows and cells
inline Rect Split(Rect r, int index, int count) {
    // The index starts at 0 and isn't checked: of 3 columns in a width of 300, index 1 starts at
    // 100, and index 3 lies just outside at 300. A count of 0 has no usable result.
    float width = r.width / float(count);
    return {r.x + width * float(index), r.y, width, r.height};
}
inline Rect SplitVertical(Rect r, int index, int count) {
    float height = r.height / float(count);
    return {r.x, r.y + height * float(index), r.width, height};
}
Rect SplitGrid(Rect r, float width, float height, int index);
Rect SplitTableGrid(Rect r, int columnCount, float rowHeight, int index);

// --- Place and edges
inline Rect SetPosition(Rect r, Vec2 position) {
    return {position.x, position.y, r.width, r.height};
}
inline Rect ResetPosition(Rect r) { return SetPosition(r, {}); }
inline Rect AddPosition(Rect r, Vec2 move) { return SetPosition(r, r.Min() + move); }
inline Rect AddPosition(Rect r, float x, float y) { return AddPosition(r, {x, y}); }
// Only the position changes. The one-axis forms below pass the present centre of the other axis,
// so that it stays where it is.
inline Rect SetCenter(Rect r, Vec2 center) { return SetPosition(r, center - r.Size() / 2); }
inline Rect SetCenter(Rect r, float x, float y) { return SetCenter(r, {x, y}); }
inline Rect SetCenterX(Rect r, float x) { return SetCenter(r, x, r.Center().y); }
inline Rect SetCenterY(Rect r, float y) { return SetCenter(r, r.Center().x, y); }

// The order of the corners isn't enforced. TryIntersects depends on this, as it recognises
// rectangles that don't meet by a size that isn't positive.
inline Rect FromEdges(Vec2 min, Vec2 max) { return {min.x, min.y, max.x - min.x, max.y - min.y}; }
inline Rect SetMin(Rect r, Vec2 min) { return FromEdges(min, r.Max()); }
inline Rect SetMax(Rect r, Vec2 max) { return FromEdges(r.Min(), max); }
inline Rect SetX(Rect r, float x) { return SetPosition(r, {x, r.y}); }
inline Rect SetY(Rect r, float y) { return SetPosition(r, {r.x, y}); }
// Unlike SetX, this resizes: for x 10 and width 30, SetX to 20 keeps the width at 30, while
// SetXMin to 20 leaves 20, because the right edge stays at 40.
inline Rect SetXMin(Rect r, float x) { return SetMin(r, {x, r.y}); }
inline Rect SetYMin(Rect r, float y) { return SetMin(r, {r.x, y}); }
inline Rect SetXMax(Rect r, float x) { return SetMax(r, {x, r.Max().y}); }
inline Rect SetYMax(Rect r, float y) { return SetMax(r, {r.Max().x, y}); }

// "Add" and "Sub" of each edge: x and y move the rectangle, the others keep the opposite edge.
#define VN_EDGE(Edge, T, current)                                                    \
    inline Rect Add##Edge(Rect r, T value) { return Set##Edge(r, current + value); } \
    inline Rect Sub##Edge(Rect r, T value) { return Set##Edge(r, current - value); }
// The third argument is pasted into the generated functions and refers to their parameter r.
// AddXMin by 5 therefore narrows from the left, while AddXMax by 5 widens to the right.
VN_EDGE(X, float, r.x)
VN_EDGE(Y, float, r.y)
VN_EDGE(XMin, float, r.x)
VN_EDGE(YMin, float, r.y)
VN_EDGE(XMax, float, r.Max().x)
VN_EDGE(YMax, float, r.Max().y)
VN_EDGE(Min, Vec2, r.Min())
VN_EDGE(Max, Vec2, r.Max())
#undef VN_EDGE

}  // namespace VnRectExtensions
