/*
 * Sizes the reward board by the number of visible items, stacks banner, subtitle, board and button
 * around the middle, and scales the cells to match. Fit is the way in: it counts the active items
 * once and hands that count to BoardFor, Place and ArrangeCells, so all of them agree. It must run
 * again whenever items are switched on or off.
 */
#include "ui/items/RewardBoard.h"

#include <algorithm>

#include "engine/ui/GridLayoutGroup.h"

REGISTER_COMPONENT(RewardBoard)

namespace {
constexpr float cellSide = 108;  // for which cells are made; larger ones are scaled
constexpr float gapShare = .2f;
constexpr int mostInOneRow = 5;

float SideFor(int shown, bool small) { return shown > 1 ? 140 : small ? 124 : 200; }

Vec2 BoardFor(int shown, bool small) {
    if (shown == 0)
        return {420, 250};
    if (shown > 2 * mostInOneRow)
        return {940, 380};
    if (shown > mostInOneRow)
        return {720, 320};
    float side = SideFor(shown, small);
    if (shown == 1)
        return small ? Vec2{400, 196} : Vec2{560, 290};
    // Three items at a side of 140 take 140 * 3.4 + 88 = 564 by 212.
    return {std::max(380.f, side * (float(shown) + gapShare * float(shown - 1)) + 88), side + 72};
}
}  // namespace

void RewardBoard::Fit(const std::vector<Ref<Item>>& items, bool small) {
    auto isShown = [](const Ref<Item>& item) { return item && item->object->ActiveSelf(); };
    int shown = int(std::ranges::count_if(items, isShown));
    bool alone = shown == 1 && !small;
    face->enabled = !alone;
    rays->SetActive(!small);
    motion->dimShare = small ? .6f : 1;
    Place(BoardFor(shown, small), small);
    ArrangeCells(items, shown, small);

    textName->object->SetActive(alone);
    burst->object->SetActive(false);
    if (!alone)
        return;
    // Exactly one item is shown here, so the search cannot come back empty.
    const Item& item = **std::ranges::find_if(items, isShown);
    textName->text = item.Name();
    bool ranked = item.textSubRank->object->ActiveSelf();
    burst->color = ranked ? item.textSubRank->color : Color::Rgb(0xFFD979);
    burst->Play();
}

void RewardBoard::Place(Vec2 size, bool small) {
    object->rect->SetSizeDelta(size);
    banner->rect->SetSizeDelta(small ? Vec2{360, 62} : Vec2{480, 76});
    float above = small ? -20 : 46, below = small ? 18 : 28;
    float bannerHeight = banner->rect->Size().y, buttonHeight = button->rect->Size().y;
    // Half the height of the whole stack, which centres it on 0. With a banner of 76, a board of
    // 290, a button of 80 and gaps of 46 and 28, `top` is 260: the banner lies at 222, the board
    // at -7 and the button at -220. On a small board `above` is negative, so the banner overlaps
    // the board by 20.
    float top = (bannerHeight + above + size.y + below + buttonHeight) / 2;
    auto place = [](SceneObject& part, float y) { part.rect->SetAnchoredPosition({0, y}); };
    place(*banner, top - bannerHeight / 2);
    place(*subtitle, top - bannerHeight - above / 2);
    place(*object, top - bannerHeight - above - size.y / 2);
    place(*button, buttonHeight / 2 - top);
    place(*rays, object->rect->AnchoredPosition().y);
}

void RewardBoard::ArrangeCells(const std::vector<Ref<Item>>& items, int shown, bool small) {
    bool many = shown > mostInOneRow;
    float side = many ? cellSide : SideFor(shown, small), scale = side / cellSide;
    for (Item* item : items)
        item->object->SetLocalScale({scale, scale, 1});
    // With up to five items the fitter is off, so that it does not undo the grid values set below.
    cells->enabled = many;
    auto& grid = *cells->GetComponent<GridLayoutGroup>();
    grid.padding.bottom = shown == 1 && !small ? 56 : 0;  // for the name
    grid.padding.top = small ? 18 : 0;                    // the banner hangs over the edge
    if (many)
        return cells->OnLateFrame();
    grid.constraintCount = mostInOneRow;
    grid.cellSize = {cellSide, cellSide};
    // The grid still counts cells as 108 wide, as scaling does not change their layout size. A
    // side of 140 needs steps of 168, so the spacing is 60.
    grid.spacing = Vec2{1, 1} * (side * (1 + gapShare) - cellSide);
}
