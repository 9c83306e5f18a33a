#include "ui/shop/GoodsRow.h"

#include <algorithm>

REGISTER_COMPONENT(GoodsRow)

namespace {
constexpr int mostInRow = 4;
constexpr float largest = 1.3f;
constexpr float below = 20;  // between the row and the lower edge
}  // namespace

void GoodsRow::OnCreated() {
    grid = GetComponent<GridLayoutGroup>();
    spacing = grid->spacing;
    padding = grid->padding;
}

void GoodsRow::Arrange() {
    if (!grid)
        return;
    int shown = int(std::ranges::count_if(object->Children(), &SceneObject::ActiveSelf));
    bool few = shown > 0 && shown <= mostInRow;
    stage->SetActive(few);
    Vec2 room = object->Parent()->rect->Size(), card = grid->cellSize;
    float scale = 1;
    if (few)
        scale = std::min(largest, room.x / (float(shown) * (card.x + spacing.x) + spacing.x));
    for (SceneObject* child : object->Children())
        child->SetLocalScale({scale, scale, 1});
    grid->spacing = few ? (card + spacing) * scale - card : spacing;
    grid->childAlignment = few ? ChildAlignment::upperCenter : ChildAlignment::upperLeft;
    grid->padding = padding;
    if (few)
        grid->padding = {0, room.y - below - card.y * (1 + scale) / 2, 0, 0};
}
