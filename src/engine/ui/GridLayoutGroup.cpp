/*
 * Lays children out in cells of one size, with the number of columns and rows either fixed or
 * taken from the room there is. Wish reports the length for one axis, and Arrange sets the places.
 * Both depend on the horizontal axis being settled first: the number of rows follows from the
 * columns that fit the final width. Arrange therefore only sets widths in its first pass and
 * places both directions in the second.
 */
#include "engine/ui/GridLayoutGroup.h"

#include <algorithm>
#include <cmath>

#include "engine/ui/Layout.h"

REGISTER_COMPONENT(GridLayoutGroup)

namespace {
// Division rounded up for positive numbers: 7 children in lines of 3 give (7 + 2) / 3 = 3 lines.
int Ceil(int a, int b) { return (a + b - 1) / b; }
}  // namespace

uint64_t GridLayoutGroup::Settings() const {
    return SettingsHash(padding, childAlignment, cellSize, spacing, startCorner, startAxis,
                        constraint, constraintCount, centersLastLine)
        .value;
}

int GridLayoutGroup::CellsThatFit(int axis) const {
    Vec2 size = object->rect->Size();
    float cell = axis == 0 ? cellSize.x : cellSize.y, gap = axis == 0 ? spacing.x : spacing.y;
    // Cells without any extent would divide by zero below, so practically any number of them fits.
    if (cell + gap <= 0)
        return 1 << 20;
    float room = (axis == 0 ? size.x : size.y) - PaddingSum(axis);
    // n cells have only n - 1 gaps, so one gap is added to the room before dividing: 320 wide with
    // cells of 100 and gaps of 10 gives 330 / 110 = 3. The small extra keeps rounding from losing
    // a cell that fits exactly.
    return std::max(1, int(std::floor((room + gap + .001f) / (cell + gap))));
}

LayoutWish GridLayoutGroup::Wish(int axis) {
    int count = int(LaidOut().size()), fixed = std::max(constraintCount, 1);
    int least = 1, most = 1;
    bool columns = constraint == GridConstraint::fixedColumnCount;
    // The constrained direction has the fixed number, the other one as many lines as the children
    // need: 7 children in 3 fixed columns wish for 3 rows. Flexible grids can shrink to one column
    // but prefer a roughly square shape, 3 columns for 7 children.
    if (constraint != GridConstraint::flexible)
        least = most = (axis == 0) == columns ? fixed : Ceil(count, fixed);
    else if (axis == 0)
        most = int(std::ceil(std::sqrt(float(count))));
    else
        least = most = Ceil(count, CellsThatFit(0));
    float cell = axis == 0 ? cellSize.x : cellSize.y, gap = axis == 0 ? spacing.x : spacing.y;
    auto length = [&](int cells) { return PaddingSum(axis) + (cell + gap) * float(cells) - gap; };
    return {length(least), length(most), 0};
}

void GridLayoutGroup::Arrange(int axis) {
    std::vector<RectTransform*> children = LaidOut();
    if (axis == 0) {
        // Places need the height as well, which is settled in the second pass.
        for (RectTransform* child : children)
            child->PlaceAlong(0, PaddingStart(0), cellSize.x);
        return;
    }
    int count = int(children.size()), fixed = std::max(constraintCount, 1);
    if (!count)
        return;
    int across = constraint == GridConstraint::fixedColumnCount ? fixed
                 : constraint == GridConstraint::fixedRowCount  ? Ceil(count, fixed)
                                                                : CellsThatFit(0);
    int upright = constraint == GridConstraint::fixedRowCount      ? fixed
                  : constraint == GridConstraint::fixedColumnCount ? Ceil(count, fixed)
                                                                   : CellsThatFit(1);
    bool rows = startAxis == GridAxis::horizontal;
    int perLine = rows ? across : upright;
    // No more lines than the children fill, so that the alignment below does not count empty ones.
    int lines = std::clamp(rows ? upright : across, 1, Ceil(count, perLine));
    bool centers = rows && centersLastLine;  // within whole lines, also when it is the only one
    // The block that gets aligned is only as wide as its children need: 2 children where 5 fit
    // make 2 columns, but 5 when the last line is centred.
    int columns = centers ? perLine : rows ? std::clamp(across, 1, count) : lines;
    int rowCount = rows ? lines : std::clamp(upright, 1, count);

    Vec2 step = cellSize + spacing;
    Vec2 start{StartOffset(0, step.x * float(columns) - spacing.x),
               StartOffset(1, step.y * float(rowCount) - spacing.y)};
    // Relies on the order of GridCorner: odd values lie on the right, 2 and 3 below.
    bool fromRight = int(startCorner) % 2, fromBelow = int(startCorner) / 2;
    // 7 children in rows of 3 leave 3 - 1 = 2 places open. The outer modulo turns the 3 of a full
    // row into 0.
    int missing = centers ? (perLine - count % perLine) % perLine : 0;
    for (int i = 0; i < count; ++i) {
        int x = rows ? i % perLine : i / perLine, y = rows ? i / perLine : i % perLine;
        x = fromRight ? columns - 1 - x : x;
        y = fromBelow ? rowCount - 1 - y : y;
        float middle = i / perLine == lines - 1 ? step.x * float(missing) / 2 : 0;
        children[size_t(i)]->PlaceAlong(0, start.x + step.x * float(x) + middle, cellSize.x);
        children[size_t(i)]->PlaceAlong(1, start.y + step.y * float(y), cellSize.y);
    }
}
