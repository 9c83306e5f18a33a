/*
 * Arranges the cards in each late frame by how many are active. Up to four become one enlarged row
 * with the seller behind it; more keep the plain grid, with the seller beside them if the second
 * row has room. The grid's own spacing and padding are noted at creation and put back first,
 * because the enlarged row overwrites them.
 */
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
    heightBehindRow = seller->rect->AnchoredPosition().y;
}

// In the middle of so many free places at the end of the second row.
void GoodsRow::PlaceSellerBeside(int free) {
    seller->SetLocalScale({besideCards, besideCards, 1});
    float step = grid->cellSize.x + spacing.x;
    // With 5 columns and 2 free places this is 5 - 1 = 4 steps from the left padding, the middle
    // of the last two columns.
    float middle = padding.left + (float(grid->CellsThatFit(0)) - float(free) / 2) * step;
    seller->rect->SetAnchoredPosition(
        {middle - object->rect->Size().x, seller->rect->Size().y * besideCards / 2 - ground});
}

// Behind the last of so many cards, which hides the legs.
void GoodsRow::PlaceSellerBehind(int shown, float scale) {
    seller->SetLocalScale({1, 1, 1});
    Vec2 step = (grid->cellSize + spacing) * scale;
    seller->rect->SetAnchoredPosition({(float(shown - 1) * step.x - object->rect->Size().x) / 2,
                                       heightBehindRow - grid->cellSize.y * (largest - scale)});
}

void GoodsRow::Arrange() {
    if (!grid)
        return;
    grid->spacing = spacing;
    grid->padding = padding;
    int shown = int(std::ranges::count_if(object->Children(), &SceneObject::ActiveSelf));
    bool few = shown > 0 && shown <= mostInRow;
    // With 5 columns, 7 cards leave 3 places and the seller fits; 10 leave none, and 12 give -2.
    int columns = grid->CellsThatFit(0), free = 2 * columns - shown;
    bool beside = !few && free > 0 && free <= columns;
    stage->SetActive(few || beside);
    view->SetActive(few);
    if (beside)
        PlaceSellerBeside(free);
    Vec2 room = object->Parent()->rect->Size(), card = grid->cellSize;
    float scale = 1;
    if (few)
        scale = std::min(largest, room.x / (float(shown) * (card.x + spacing.x) + spacing.x));
    for (SceneObject* child : object->Children())
        child->SetLocalScale({scale, scale, 1});
    grid->childAlignment = few ? ChildAlignment::upperCenter : ChildAlignment::upperLeft;
    if (few) {
        PlaceSellerBehind(shown, scale);
        // Scaling a card does not widen its cell, so the gap makes up for it: card 200, gap 20 and
        // scale 1.2 give 264 - 200 = 64.
        grid->spacing = (card + spacing) * scale - card;
        grid->padding = {0, room.y - below - card.y * (1 + scale) / 2, 0, 0};
    }
}
