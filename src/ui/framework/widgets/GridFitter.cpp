/*
 * Fits square cells into the object: it counts the active children each frame, tries every useful
 * number of columns and keeps the one with the largest side.
 */
#include "ui/framework/widgets/GridFitter.h"

#include <algorithm>
#include <cfloat>

#include "engine/ui/GridLayoutGroup.h"

REGISTER_COMPONENT(GridFitter)

void GridFitter::OnLateFrame() {
    int cells = int(std::ranges::count_if(object->Children(), &SceneObject::ActiveSelf));
    GridLayoutGroup& grid = *GetComponent<GridLayoutGroup>();
    Vec2 room = object->rect->Size();
    room.x -= grid.padding.left + grid.padding.right;
    // When the content scrolls, only the width and maxSide limit the cells.
    if (scrolls)
        room.y = FLT_MAX;
    auto sideFor = [&](float length, int count) {
        // The gaps are a share of the side: a length of 320 with 3 cells and a share of .1 gives
        // 320 / 3.2 = 100.
        return length / (float(count) + float(count - 1) * gapShare);
    };
    float best = 0;
    for (int columns = minColumns; columns <= std::max(cells, minColumns); ++columns) {
        // Rounds up: 7 cells in 3 columns need 3 rows.
        int rows = std::max((cells + columns - 1) / columns, 1);
        float side = std::min({maxSide, sideFor(room.x, columns), sideFor(room.y, rows)});
        // On a tie the smaller number of columns stays.
        if (side > best) {
            best = side;
            grid.constraintCount = columns;
        }
    }
    grid.cellSize = {best, best};
    grid.spacing = grid.cellSize * gapShare;
}
