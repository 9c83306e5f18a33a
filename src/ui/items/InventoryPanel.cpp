/*
 * Runs the inventory screen: the grid of spare pieces, the current hero's slots and the pane about
 * the selected piece. Changes come in through User's events, the alchemy and the buttons.
 * Refreshes of grid and slots can be put off by flags that OnLateFrame works off, grid first. A
 * refresh carries the selection along with its piece, then renews arrows, promise text and red
 * dots. The names with a leading underscore act at once.
 */
#include "ui/items/InventoryPanel.h"

#include <algorithm>

#include "data/GameConst.h"
#include "data/tables/CharacterCsvData.h"
#include "player/AttributeContainer.h"
#include "player/User.h"
#include "player/Wardrobe.h"
#include "ui/framework/AlertUI.h"
#include "ui/framework/BackButtonManager.h"
#include "ui/framework/LocalizeString.h"
#include "ui/framework/TabMenu.h"
#include "ui/framework/UiSound.h"
#include "ui/framework/widgets/NoticeChild.h"
#include "ui/items/AlchemistInfoPanel.h"
#include "ui/items/EquipmentGrowth.h"
#include "ui/items/ItemInfoComponent.h"
#include "ui/items/PopupUpgradeEquipment.h"

REGISTER_COMPONENT(InventoryPanel)

namespace {
constexpr int heroNotOwned = -3;  // what User::EquipEquipment answers then
}

void InventoryPanel::OnCreated() {
    User& user = *User::instance;
    user.eventChangeEquipment.Add(this, &InventoryPanel::OnChangeEquipment);
    // Ingots and extraction decide whether a worn piece can be grown, so the red dots follow their
    // amounts.
    user.EventUpdateUserInfoLong.Add(this, [this](const std::string& key, int64_t) {
        if (key == "gold" || key == "ingot")
            RefreshEquippedEquipmentNotice();
    });
    user.EventUpdateUserInfoInt.Add(this, [this](const std::string& key, int) {
        if (key == "extraction")
            RefreshEquippedEquipmentNotice();
    });
    if (alchemistInfoPanel)
        alchemistInfoPanel->eventCompleteAlchemize.Add(this, &InventoryPanel::RefreshItems);
    Bind(buttonEquip, [this] { OnClickEquip(); });
    Bind(buttonUnequip, [this] { OnClickUnequip(); });
    Bind(buttonUpgrade, [this] { OnClickUpgrade(); });
    Bind(buttonSell, [this] { OnClickSell(); });
    Bind(buttonCloseInfoPanel, [this] { UnselectItem(); });
    // The grid has no template cell before this, so it must come ahead of the first fill.
    SetUp();
    // The cells for all that the player owns are made now, not when the screen opens.
    _RefreshItems();
}

void InventoryPanel::OnEnabled() {
    RefreshItems();
    RefreshEquippedItems();
}

void InventoryPanel::OnLateFrame() {
    // The flag is cleared before the refresh runs, so a request made during it lasts until the
    // next frame.
    if (std::exchange(_reserveRefreshItems, false))
        _RefreshItems();
    if (std::exchange(_reserveRefreshEquippedItems, false))
        _RefreshEquippedItems();
    if (paneRoom)
        PlacePane();
}

void InventoryPanel::PlacePane() {
    RectTransform& pane = *itemInfoPanel->object->Parent()->rect;
    float shift = (pane.Size().x - paneRoom->Size().x) / 2;
    // Only the difference to the last shift is added. A pane of 600 in a room of 500 moves 50 to
    // the right once; the next frame finds no difference and leaves it.
    if (float way = shift - std::exchange(paneShift, shift); way != 0)
        pane.SetAnchoredPosition(pane.AnchoredPosition() + Vec2{way, 0});
}

bool InventoryPanel::IsWornByHero(const EquipmentInfo& piece) const {
    return currentAttr && currentAttr->characterInfo && piece.characterIdx > 0 &&
           piece.characterIdx == currentAttr->characterInfo->characterIdx;
}

void InventoryPanel::SetCurrentAttr(AttributeContainer* attr) {
    // The replaced piece belongs to the former hero's last change, so the promise must not outlive
    // a switch.
    if (currentAttr.Get() != attr)
        replaced = nullptr;
    currentAttr = attr;
    // A spare piece stays selected when the hero changes. One that somebody else wears is let go,
    // because its slot is about to show the new hero's gear.
    if (EquipmentInfo* piece = SelectedPiece(); piece && piece->characterIdx != 0)
        if (!IsWornByHero(*piece))
            UnselectItem();
    RefreshEquippedItems();
}

void InventoryPanel::_RefreshItems() {
    UserInfo& player = *User::instance->userInfo;
    // Read before the fill: afterwards the selected cell may already hold another piece.
    EquipmentInfo* selected = SelectedPiece();
    grid.Fill(SpareEquipments(player));
    // The selection follows its piece to its new cell; a worn piece keeps its slot.
    if (Item* cell = grid.CellOf(selected))
        _OnSelectItem(*cell);
    else if (!selected ||
             std::ranges::count(equippedItems, selectedItem.Get(), &Ref<Item>::Get) == 0)
        UnselectItem();
    MarkBetterPieces();
    int count = player.GetUnequippedEquipmentCount(), max = GameConst::MaxEquipmentCount;
    textCount->text = Format(count < max ? "{0}/{1}" : "<color=red>{0}</color>/{1}", count, max);
}

void InventoryPanel::RefreshEquippedItems() {
    if (object->ActiveInHierarchy())
        return _RefreshEquippedItems();
    _reserveRefreshEquippedItems = true;
    // The slots can wait until the panel is seen, but the notice is brought up to date even while
    // it is hidden.
    RefreshEquippedEquipmentNotice();
}

void InventoryPanel::_RefreshEquippedItems() {
    for (size_t slot = 0; slot < equippedItems.size(); ++slot) {
        EquipmentInfo* piece = currentAttr ? currentAttr->equippedEquipments[slot].get() : nullptr;
        equippedItems[slot]->SetEquipmentInfo(piece);
    }
    // The selected slot may just have been emptied, and the pane must not stay open for it.
    if (!SelectedPiece())
        UnselectItem();
    MarkBetterPieces();
    RefreshAutoEquipOrUnequipAll();
    RefreshEquippedEquipmentNotice();
}

// While a slot is empty, the key that fills it says enough.
void InventoryPanel::MarkBetterPieces() {
    // Stays all null without a hero or while a slot is empty, and Mark then switches every arrow
    // off.
    std::array<EquipmentInfo*, GameConst::CharacterMaxEquipmentSlot> better{};
    auto isWorn = [](const auto& piece) { return piece != nullptr; };
    if (currentAttr && std::ranges::all_of(currentAttr->equippedEquipments, isWorn))
        for (size_t slot = 0; slot < better.size(); ++slot)
            better[slot] = Wardrobe::BetterPiece(*currentAttr, EquipmentCsvData::Slot(slot));
    grid.Mark(better);
    ShowPromise();
}

void InventoryPanel::ShowPromise() {
    // The order matters: IsPromising uses the hero, and for a spare piece the selected cell,
    // without a check.
    bool shown = SelectedPiece() && currentAttr && IsPromising(*SelectedPiece());
    textPromise->object->SetActive(shown);
    itemInfoPanel->textSlot->object->SetActive(!shown);
}

// The arrow counts on the old piece's sale. Until then the new one, at level 1, is a loss.
bool InventoryPanel::IsPromising(EquipmentInfo& piece) const {
    double power = currentAttr->GetPower();
    // For a spare piece: it bears the arrow, yet wearing it now would lower the power, say from
    // 1000 to 900.
    if (piece.characterIdx <= 0)
        return selectedItem->imageBetter && selectedItem->imageBetter->ActiveSelf() &&
               currentAttr->GetPowerWith(piece) < power;
    // For a worn piece: the one it replaced still lies in the bag, fits the same slot and would
    // give more power. Once that one is melted its count is 0 and the promise ends.
    return replaced && replaced->count > 0 && replaced->characterIdx <= 0 &&
           replaced->csvData->slot == piece.csvData->slot &&
           currentAttr->GetPowerWith(*replaced) > power;
}

void InventoryPanel::RefreshAutoEquipOrUnequipAll() {
    bool anyEmpty =
        std::ranges::any_of(equippedItems, [](Item* slot) { return !slot->equipmentInfo; });
    // The parent of the auto equip button gives way to the buttons of a selected piece. Within it
    // one empty slot is enough to offer filling instead of taking all off.
    buttonAutoEquip->object->Parent()->SetActive(!selectedItem);
    buttonAutoEquip->object->SetActive(anyEmpty);
    buttonUnequipAll->object->SetActive(!anyEmpty);
}

void InventoryPanel::RefreshEquippedEquipmentNotice() {
    using namespace EquipmentGrowth;
    bool any = false;
    for (size_t slot = 0; slot < equippedItems.size(); ++slot) {
        EquipmentInfo* piece = currentAttr ? currentAttr->equippedEquipments[slot].get() : nullptr;
        // Either step counts, provided that it is the next one and can be paid. One such slot is
        // enough to set the notice for the whole panel.
        bool canGrow = piece && (CanEnchant(*piece) || CanBreakThrough(*piece));
        equippedItems[slot]->imageNotice->object->SetActive(canGrow);
        any |= canGrow;
    }
    if (noticeChild)
        noticeChild->SetNotice(any);
}

void InventoryPanel::OnSelectItem(Item& item) {
    // A second tap on the selected cell, or a tap on an empty one, ends the selection. From here
    // on the cell is sure to hold a piece.
    if (selectedItem.Get() == &item || !item.equipmentInfo)
        return UnselectItem();
    if (!HandToAlchemist(item))
        _OnSelectItem(item);
    UiSound::Play(&AudioClips::tabButtonSound);
}

void InventoryPanel::_OnSelectItem(Item& item) {
    if (tabMenu && !tabMenu->tabItems[0]->IsActivated())
        tabMenu->tabItems[0]->Activate(false);
    Select(item);
    itemInfoPanel->SetEquipment(*item.equipmentInfo);
    // Closing the pane this way goes through UnselectItem, so highlight and buttons go with it.
    BackButtonManager::PartOpened(*itemInfoPanel->object->Parent(), [this] { UnselectItem(); });
    RefreshAutoEquipOrUnequipAll();
    ShowPromise();
}

void InventoryPanel::UnselectItem() {
    if (!selectedItem || !itemInfoPanel)
        return;
    InventoryBase::UnselectItem();
    itemInfoPanel->object->Parent()->SetActive(false);
    RefreshAutoEquipOrUnequipAll();
}

void InventoryPanel::OnClickEquip() {
    if (!SelectedPiece() || !currentAttr)
        return;
    // A copy, because equipping overwrites the slot and the old piece is needed below.
    const auto before = currentAttr->equippedEquipments;
    int slot = User::instance->EquipEquipment(*currentAttr, *SelectedPiece());
    if (slot == heroNotOwned)
        AlertUI::instance->ShowAlert(
            Format(LC("먼저 {0}를(을) 획득해야 합니다."), currentAttr->csvData->name));
    // Every negative answer ends here, but only heroNotOwned is explained to the player.
    if (slot < 0)
        return;
    // Must be read before the refreshes and the new selection, which set textPromise anew. The old
    // piece is remembered only if the promise was shown for the new one.
    replaced = textPromise->object->ActiveSelf() ? before.at(size_t(slot)) : nullptr;
    RefreshItems();
    RefreshEquippedItems();
    Item& cell = *equippedItems.at(size_t(slot));
    // The selection moves from the grid to the slot, so the pane stays with the piece just put on.
    _OnSelectItem(cell);
    cell.ShowAppearAni(0);
    User::instance->AddQuestCount(QuestMission::equipEquipment, 1);
    UiSound::Play(&AudioClips::equipSound);
}

void InventoryPanel::OnClickUnequip() {
    if (!SelectedPiece() || !currentAttr)
        return;
    if (User::instance->UnequipEquipment(*currentAttr, *SelectedPiece()) < 0)
        return AlertUI::Show("보관함에 빈칸이 없어서 해제할 수 없습니다.");
    // Must run at once and before the slots are refreshed. The selected slot still holds the
    // piece, so its new cell in the grid can be found and selected; an emptied slot would lose the
    // selection.
    _RefreshItems();
    RefreshEquippedItems();
    UiSound::Play(&AudioClips::unequipSound);
}

void InventoryPanel::OnClickAutoEquip() {
    if (!currentAttr)
        return;
    const auto before = currentAttr->equippedEquipments;
    if (!User::instance->AutoEquipEquipment(*currentAttr))
        return;
    // AutoEquipEquipment can answer true without changing a slot; the comparison with the copy
    // tells the two cases apart.
    if (currentAttr->equippedEquipments == before)
        AlertUI::Show("빈칸에 어울리는 장비가 없습니다.");
    RefreshItems();
    RefreshEquippedItems();
    for (Item* slot : equippedItems)
        if (slot->equipmentInfo)
            slot->ShowAppearAni(0);
    UiSound::Play(&AudioClips::equipSound);
}

void InventoryPanel::OnClickUnequipAll() {
    if (!currentAttr || !User::instance->UnequipEquipmentAll(*currentAttr))
        return;
    RefreshItems();
    RefreshEquippedItems();
    UiSound::Play(&AudioClips::unequipSound);
}

void InventoryPanel::OnClickUpgrade() {
    if (EquipmentInfo* piece = SelectedPiece())
        popupUpgradeEquipment->SetEquipment(*piece);
}

void InventoryPanel::OnClickSell() { alchemistInfoPanel->Open(); }

void InventoryPanel::OnChangeEquipment(EquipmentInfo& equipmentInfo) {
    // Records without a table row, or of things that cannot be worn, do not concern this screen.
    if (!equipmentInfo.csvData || !equipmentInfo.csvData->IsEquipable())
        return;
    RefreshItems();
    // Cells are made as the pieces come, not all at once when the screen opens.
    if (!object->ActiveInHierarchy())
        grid.Reserve(SpareEquipments(*User::instance->userInfo).size());
    // A melted piece is dropped now, before its record can stand for another one.
    if (SelectedPiece() == &equipmentInfo && equipmentInfo.count <= 0)
        UnselectItem();
    // Filled anew whichever piece changed, so level and values in the pane stay current.
    if (EquipmentInfo* piece = SelectedPiece())
        itemInfoPanel->SetEquipment(*piece);
    // A change to a piece worn by this hero can alter power, arrows and red dots, which the slot
    // refresh works out again.
    if (IsWornByHero(equipmentInfo))
        RefreshEquippedItems();
}
