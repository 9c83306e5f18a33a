#pragma once

#include "engine/ui/GridLayoutGroup.h"

// Lets a few goods fill a page that is made for many: in one row in the middle, larger, before a
// view with their seller. Beside a second row that is not full the seller stands alone. On the grid
// of the cards.
class GoodsRow : public Component {
    COMPONENT(GoodsRow, Component, stage, view, seller)
    REQUIRED(stage, view, seller)

    Ref<SceneObject> stage, view, seller;

    void OnCreated() override;
    void OnLateFrame() override { Arrange(); }
    void Arrange();  // at once, when other goods are shown

private:
    Ref<GridLayoutGroup> grid;
    Vec2 spacing;
    float heightBehindRow = 0;
    Padding padding;

    void PlaceSellerBeside(int free);
    void PlaceSellerBehind(int shown, float scale);
};
