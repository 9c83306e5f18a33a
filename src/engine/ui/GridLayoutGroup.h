#pragma once

#include "engine/ui/LayoutGroup.h"

ENUM(GridCorner, upperLeft, upperRight, lowerLeft, lowerRight)
ENUM(GridAxis, horizontal, vertical)
ENUM(GridConstraint, flexible, fixedColumnCount, fixedRowCount)

// Children in cells of one size, row after row or column after column.
class GridLayoutGroup : public LayoutGroup {
    COMPONENT(GridLayoutGroup, LayoutGroup, cellSize, spacing, startCorner, startAxis, constraint,
              constraintCount, centersLastLine)

    Vec2 cellSize{100, 100}, spacing;
    GridCorner startCorner = GridCorner::upperLeft;
    GridAxis startAxis = GridAxis::horizontal;
    GridConstraint constraint = GridConstraint::flexible;
    int constraintCount = 2;
    bool centersLastLine = false;  // of rows: a short last one stands in the middle

    LayoutWish Wish(int axis) override;
    void Arrange(int axis) override;
    uint64_t Settings() const override;
    int CellsThatFit(int axis) const;
};
