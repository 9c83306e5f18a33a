/*
 * Shows the spare equipment in a grid, lets the player mark pieces, and melts the marked ones for
 * ingots and extraction. Marks are kept by the pieces' myIdx rather than by cell, so they outlast
 * a refill; Fill turns them back into highlighted cells and totals. OnClickStart pays, removes the
 * pieces and saves at once, and a timer then calls AfterMelting to fill the grid again. While
 * melting is set, taps on pieces are ignored and changes of the bag wait.
 */
#include "ui/items/AlchemistInfoPanel.h"

#include <algorithm>
#include <climits>
#include <cmath>
#include <utility>

#include "core/async/DelayCall.h"
#include "core/objects/Bounds.h"
#include "core/present/ScrollRectEnsureVisible.h"
#include "core/present/TweenShortcuts.h"
#include "core/present/VnWidgetExtension.h"
#include "data/tables/CraftCsvData.h"
#include "net/GameSaveDataManager.h"
#include "player/User.h"
#include "ui/framework/AlertUI.h"
#include "ui/framework/LocalizeString.h"
#include "ui/framework/UiSound.h"
#include "ui/framework/effects/FxUiEnchant.h"
#include "ui/items/making/PopupAlchemize.h"

REGISTER_COMPONENT(AlchemistInfoPanel)

void AlchemistInfoPanel::OnCreated() {
    using Panel = AlchemistInfoPanel;
    grid.Init(*baseItem, minItemChunk, itemChunk, this, [this](Item& item) { OnSelectItem(item); });
    for (auto [button, handler] : {std::pair(buttonStart, &Panel::OnClickStart),
                                   {buttonSelectFD, &Panel::OnClickSelectFD},
                                   {buttonSelectCB, &Panel::OnClickSelectCB},
                                   {buttonSelectA, &Panel::OnClickSelectA}})
        if (button)
            button->eventClick.Add(this, handler);
    if (buttonAutoSellOption && PopupAutoSell)
        buttonAutoSellOption->eventClick.Add(this, [this] { PopupAutoSell->SetOn(false); });
    // Only a flag is set here. OnLateFrame does the refill, so many changes in one frame cost a
    // single pass.
    User::instance->eventChangeEquipment.Add(this, [this](EquipmentInfo&) { bagChanged = true; });
    if (popupAlchemize)
        popupAlchemize->eventConfirmCount.Add(this, &Panel::OnCompleteAlchemize);
}

void AlchemistInfoPanel::Open() { object->GetComponentInParent<BaseFrame>()->SetOn(false); }

void AlchemistInfoPanel::OnEnabled() {
    selectedMyIdxs.clear();
    RefreshInfo();
}

std::vector<Item*> AlchemistInfoPanel::MarkedCells() const {
    std::vector<Item*> marked;
    for (Item* cell : grid.items)
        if (cell->equipmentInfo && selectedMyIdxs.contains(cell->equipmentInfo->myIdx))
            marked.push_back(cell);
    return marked;
}

void AlchemistInfoPanel::RefreshInfo() {
    // Fill names the cell to scroll to, or null when no cell is marked, and then the list stays
    // where it is.
    if (Item* first = Fill())
        scrolling = TweenVnExtension::DOScrollToItem(scrollRect, first->object, true, .25f);
}

// What was found or sold meanwhile moves the pieces behind it to other cells.
void AlchemistInfoPanel::FillAnew() {
    // Remembers which piece each cell showed, to compare after the refill. If A, B and C become B
    // and C, the first cell goes from A to B and moved begins; until it is over OnSelectItem
    // ignores taps, so one meant for A can't mark B.
    std::vector<const EquipmentInfo*> before;
    for (const Item* cell : grid.items)
        before.push_back(cell->equipmentInfo);
    Fill();
    for (size_t i = 0; i < before.size(); ++i)
        if (const EquipmentInfo* now = grid.items[i]->equipmentInfo)
            if (before[i] && before[i] != now)
                moved.Begin();
}

// The list stays where the player is looking.
void AlchemistInfoPanel::OnLateFrame() {
    // A change during melting keeps its flag and waits, because a refill would put other pieces
    // into cells that are still fading. AfterMelting refills in any case.
    if (bagChanged && !melting)
        FillAnew();
    constexpr float still = .0005f;
    float place = scrollRect->NormalizedPosition().y;
    // The exchange stores the new place and gives the one of the last frame. Only movement while
    // the panel's own scrolling plays holds taps back; when the player drags the list, they stay
    // allowed.
    if (std::abs(place - std::exchange(listPlace, place)) > still && scrolling.IsPlaying())
        moved.Begin();
}

Item* AlchemistInfoPanel::Fill() {
    // This pass covers all changes up to now, so the request is cleared before the pieces are
    // gathered.
    bagChanged = false;
    std::vector<EquipmentInfo*> pieces = SpareEquipments(*User::instance->userInfo);
    grid.Fill(pieces);
    if (objectEmpty)
        objectEmpty->SetActive(pieces.empty());
    totalGold = 0;
    // Summed in 64 bits and cut to INT_MAX below, since the total that is paid out is an int.
    int64_t stones = 0;
    Item* first = nullptr;
    for (Item* cell : MarkedCells()) {
        cell->imageSelected->SetActive(true);
        auto [ingots, extraction] = cell->equipmentInfo->GetSellPrice();
        totalGold += ingots;
        stones += extraction;
        // The first marked cell in grid order is the one to scroll to. After SelectRanks has added
        // marks, only pieces of the ranks just chosen count, so an older mark further up doesn't
        // draw the list away.
        if (!first &&
            (newSelectedMyIdxs.empty() || newSelectedMyIdxs.contains(cell->equipmentInfo->myIdx)))
            first = cell;
    }
    totalExtraction = int(std::min<int64_t>(stones, INT_MAX));
    newSelectedMyIdxs.clear();
    ShowTotals();
    return first;
}

void AlchemistInfoPanel::ShowTotals() {
    textGold->text = Format("+{0:N0}", totalGold);
    textGold->object->SetActive(totalGold > 0);
    textExtraction->text = Format("+{0:N0}", totalExtraction);
    textExtraction->object->SetActive(totalExtraction > 0);
    if (objectHint)
        objectHint->SetActive(totalGold <= 0 && totalExtraction <= 0);
}

void AlchemistInfoPanel::OnSelectItem(Item& item) {
    // Empty cells can't be marked. Taps also do nothing while pieces melt or shortly after the
    // cells have moved under the player's finger.
    if (!item.equipmentInfo || melting || !moved.IsOver())
        return;
    // Erasing tells whether the piece was marked: 0 means it wasn't, so it is added. A second tap
    // thus takes the mark away.
    if (int place = item.equipmentInfo->myIdx; selectedMyIdxs.erase(place) == 0) {
        selectedMyIdxs.insert(place);
    }
    RefreshInfo();
    UiSound::Play(&AudioClips::tabButtonSound);
}

// Works as a switch for all shown pieces whose rank lies within both bounds. If 3 and 5 are
// covered and only 3 is marked, the first press marks both and the next one clears both; marks on
// other ranks stay.
void AlchemistInfoPanel::SelectRanks(int lowest, int highest) {
    std::set<int> covered;
    for (Item* cell : grid.items)
        if (const EquipmentInfo* piece = cell->equipmentInfo)
            if (piece->csvData->subRankIdx >= lowest && piece->csvData->subRankIdx <= highest)
                covered.insert(piece->myIdx);
    // This test needs both ranges in ascending order, which std::set gives. With no piece in the
    // ranks it holds too, and then nothing is erased.
    if (std::ranges::includes(selectedMyIdxs, covered)) {
        std::erase_if(selectedMyIdxs, [&](int place) { return covered.contains(place); });
    } else {
        // Copied before the merge, because merging moves the new entries out of covered and would
        // leave only those that were marked already.
        newSelectedMyIdxs = covered;
        selectedMyIdxs.merge(covered);
    }
    RefreshInfo();
    UiSound::Play(&AudioClips::tabButtonSound);
}

void AlchemistInfoPanel::OnClickStart() {
    // Only what is melted is paid for: a marked piece may have been put on meanwhile.
    RefreshInfo();
    if (totalGold == 0)
        return AlertUI::Show("선택한 장비가 없습니다.");
    // The totals come from the refill just above and belong to the same cells that are melted
    // next.
    User::instance->AddLong("ingot", totalGold);
    User::instance->AddInt("extraction", totalExtraction);
    for (Item* cell : MarkedCells())
        Melt(*cell);
    // The emptied records will stand for the next pieces that are picked up.
    selectedMyIdxs.clear();
    // Payment and removal both come before the save, so it is asked for only when the exchange is
    // whole.
    GameSaveDataManager::instance->SaveToServerNow();
    melting = true;
    SetButtonInteractable(false);
    // The wait of .3 seconds outlasts the fade of .25 in Melt. The panel may be gone by then, so
    // the reference is tested before use.
    vn::delayCallIgnoreTimeScale(.3f, [self = Ref(this)] {
        if (self)
            self->AfterMelting();
    });
    eventCompleteAlchemize();
    UiSound::Play(&AudioClips::battleSweepSound);
}

// Takes a cell that holds a piece, as MarkedCells gives them. The payment is made by the caller;
// here the piece fades and leaves the player's equipment, while the cell stays in place until
// AfterMelting.
void AlchemistInfoPanel::Melt(Item& cell) {
    cell.imageFrame->sprite = cell.plainFrame;
    TweenVnExtension::DOFade(cell.imgInnerGroup.Get(), 0, .25f, ClockKind::real);
    Vec3 middle = vn::GetWorldBounds(*cell.object).center;
    if (SceneObject* puff = FxUi3::Instance ? FxUi3::Instance->GenEffect(.8f, 1, middle) : nullptr)
        puff->SetParent(cell.object);
    User::instance->RemoveEquipableEquipment(*cell.equipmentInfo);
}

void AlchemistInfoPanel::AfterMelting() {
    for (Item* cell : grid.items) {
        // Cells are used again for other pieces. The fade is stopped before alpha goes back to 1,
        // so that it can't carry on and hide the next piece.
        Tweens::Kill(cell->imgInnerGroup);
        cell->imgInnerGroup->alpha = 1;
    }
    melting = false;
    FillAnew();
    SetButtonInteractable(true);
}

void AlchemistInfoPanel::SetButtonInteractable(bool value) {
    for (Button* button :
         {buttonStart, buttonSelectFD, buttonSelectCB, buttonSelectA, buttonAutoSellOption})
        if (button)
            VnWidgetExtension::SetInteractableExt(button, value);
}

bool AlchemistInfoPanel::IsSelecting() const {
    return object->ActiveInHierarchy() && animator && animator->GetBool("On");
}

void AlchemistInfoPanel::OnSelectItemForAlchemist(Item& item) {
    // An item that was chosen before is removed by this call and goes straight to the refresh.
    // Otherwise a stack of more than one that isn't equipment goes to the popup, and is added only
    // when a count is confirmed there; anything else is added at once.
    if (std::erase_if(targetItems, [&](Item* target) { return target == &item; }) == 0) {
        if (item.type != Item::Type::Equipment && item.craftInfo && item.craftInfo->count > 1) {
            currentPopupItem = &item;
            return popupAlchemize->SetCraft(*item.craftInfo);
        }
        targetItems.emplace_back(&item);
    }
    RefreshInfo();
}

void AlchemistInfoPanel::OnCompleteAlchemize(int) {
    // OnSelectItemForAlchemist has remembered this item before it handed the stack to the popup.
    targetItems.push_back(currentPopupItem);
    RefreshInfo();
}
