#pragma once

#include "engine/scene/Component.h"

// Keeps all shown cells of the grid on its object inside it: the more there are, the smaller they
// get and the more of them stand in a row.
class GridFitter : public Component {
    COMPONENT(GridFitter, Component, maxSide, minColumns, gapShare, scrolls)

    float maxSide = 108;
    int minColumns = 5;
    float gapShare = .2f;  // of a cell's side
    bool scrolls = false;  // a list: always `minColumns` cells share its width

    void OnLateFrame() override;
};
