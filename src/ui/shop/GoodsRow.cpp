#include "ui/shop/GoodsRow.h"

#include <algorithm>

REGISTER_COMPONENT(GoodsRow)

namespace {
constexpr int mostInRow = 4;
constexpr float largest = 1.3f;
constexpr float below = 20;  // between the row and the lower edge
constexpr float besideCards = .85f;
constexpr float ground = 46;  // what of the seller's picture lies under the stage
}  // namespace

void GoodsRow::OnCreated() {
    grid = GetComponent<GridLayoutGroup>();
    spacing = grid->spacing;
    padding = grid->padding;
    behindRow = seller->rect->AnchoredPosition();
}

// In the middle of so many free places at the end of the second row; 0: behind the only row.
void GoodsRow::PlaceSeller(int free) {
    float scale = free ? besideCards : 1;
    seller->SetLocalScale({scale, scale, 1});
    Vec2 place = behindRow;
    if (free) {
        float step = grid->cellSize.x + spacing.x;
        float middle = padding.left + (float(grid->CellsThatFit(0)) - float(free) / 2) * step;
        place = {middle - object->rect->Size().x, seller->rect->Size().y * scale / 2 - ground};
    }
    seller->rect->SetAnchoredPosition(place);
}

void GoodsRow::Arrange() {
    if (!grid)
        return;
    grid->spacing = spacing;
    grid->padding = padding;
    int shown = int(std::ranges::count_if(object->Children(), &SceneObject::ActiveSelf));
    bool few = shown > 0 && shown <= mostInRow;
    int columns = grid->CellsThatFit(0), free = 2 * columns - shown;
    bool beside = !few && free > 0 && free <= columns;
    stage->SetActive(few || beside);
    view->SetActive(few);
    PlaceSeller(beside ? free : 0);
    Vec2 room = object->Parent()->rect->Size(), card = grid->cellSize;
    float scale = 1;
    if (few)
        scale = std::min(largest, room.x / (float(shown) * (card.x + spacing.x) + spacing.x));
    for (SceneObject* child : object->Children())
        child->SetLocalScale({scale, scale, 1});
    grid->childAlignment = few ? ChildAlignment::upperCenter : ChildAlignment::upperLeft;
    if (few) {
        grid->spacing = (card + spacing) * scale - card;
        grid->padding = {0, room.y - below - card.y * (1 + scale) / 2, 0, 0};
    }
}
