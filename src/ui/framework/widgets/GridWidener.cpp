/*
 * Each late frame recounts the columns from the current width and stretches the cells over what is
 * left.
 */
#include "ui/framework/widgets/GridWidener.h"

#include <algorithm>

#include "engine/ui/GridLayoutGroup.h"

REGISTER_COMPONENT(GridWidener)

void GridWidener::OnLateFrame() {
    GridLayoutGroup& grid = *GetComponent<GridLayoutGroup>();
    float gap = grid.spacing.x;
    // One gap more, since n cells have n - 1 gaps: 470 wide with gaps of 10 and no padding gives
    // 480 / 110, so 4 columns of 110.
    float room = object->rect->Size().x - grid.padding.left - grid.padding.right + gap;
    grid.constraint = GridConstraint::fixedColumnCount;
    grid.constraintCount = std::max(1, int(room / (minWidth + gap)));
    grid.cellSize.x = std::max(minWidth, room / float(grid.constraintCount) - gap);
}
