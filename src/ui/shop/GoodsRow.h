#pragma once

#include "engine/ui/GridLayoutGroup.h"

// Lets a few goods fill a page that is made for many: in one row in the middle, larger, before a
// stage with their seller. On the grid of the cards.
class GoodsRow : public Component {
    COMPONENT(GoodsRow, Component, stage)
    REQUIRED(stage)

    Ref<SceneObject> stage;

    void OnCreated() override;
    void OnLateFrame() override { Arrange(); }
    void Arrange();  // at once, when other goods are shown

private:
    Ref<GridLayoutGroup> grid;
    Vec2 spacing;
    Padding padding;
};
