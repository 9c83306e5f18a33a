/*
 * Keeps the selection and the buttons common to the inventories. SetUp wires grid, slots and
 * buttons to handlers of the derived class, whose OnSelectItem decides whether a tap goes to
 * HandToAlchemist or Select. Select and UnselectItem keep the highlight, the piece buttons and
 * selectedItem in step and tell listeners through events.
 */
#include "ui/items/InventoryBase.h"

#include <algorithm>

#include "player/AttributeContainer.h"
#include "player/EquipmentInfo.h"
#include "ui/framework/AlertUI.h"
#include "ui/items/AlchemistInfoPanel.h"

REGISTER_COMPONENT(InventoryBase)

namespace {
void Show(Button* button, bool shown) {
    if (button)
        button->object->SetActive(shown);
}
}  // namespace

void InventoryBase::SetUp() {
    grid.Init(*baseItem, minItemChunk, itemChunk, this, [this](Item& item) { OnSelectItem(item); });
    for (Item* slot : equippedItems) {
        slot->eventSelectItem.Add(this, &InventoryBase::OnSelectItem);
        slot->SetNull();
    }
    int next = 0;
    // The order must be that of Filter, since the counter supplies the value. It also advances for
    // a button that the layout leaves out, so the others keep their filters.
    for (Button* button : {buttonGearAll, buttonGearWeapon, buttonGearArmor, buttonGearAccessory,
                           buttonFragment, buttonEtc, buttonCraft})
        Bind(button, [this, value = Filter(next++)] { SetFilter(value); });
    Bind(buttonAutoEquip, [this] { OnClickAutoEquip(); });
    Bind(buttonUnequipAll, [this] { OnClickUnequipAll(); });
    HidePieceButtons();
    if (awakeOffForInit)
        object->SetActive(false);
}

void InventoryBase::Bind(Button* button, std::function<void()> handler) {
    if (button)
        button->eventClick.Add(this, std::move(handler));
}

void InventoryBase::SetFilter(Filter value) {
    if (std::exchange(filter, value) != value)
        UnselectItem();
}

void InventoryBase::SetCraftInfos(const std::vector<CraftInfo>& crafts, CraftCsvData::Type type) {
    auto rowOf = [](const CraftInfo& craft) { return CraftCsvData::dict.at(craft.uniqueId); };
    std::vector<CraftInfo> listed = crafts;
    // Copies are filtered, so the caller's list stays whole. An id without a row in the table
    // makes at() throw.
    std::erase_if(listed, [&](const CraftInfo& craft) {
        return craft.count == 0 || rowOf(craft)->type != type;
    });
    std::ranges::stable_sort(listed, std::greater(),
                             [&](const CraftInfo& craft) { return rowOf(craft)->rank; });
    UnselectItem();
    grid.FillWithCrafts(std::move(listed));
}

bool InventoryBase::IsAlchemistSelecting() const {
    return alchemistInfoPanel && alchemistInfoPanel->IsSelecting();
}

bool InventoryBase::HandToAlchemist(Item& item) {
    if (!IsAlchemistSelecting())
        return false;
    // The cell must hold a piece, so callers sort out empty cells first. A worn piece is refused
    // with a toast, yet the tap still counts as handled.
    if (item.equipmentInfo->characterIdx > 0)
        AlertUI::Show("먼저 장착된 장비를 해제해야 합니다.");
    else
        eventSelectItemForAlchemist(item);
    return true;
}

EquipmentInfo* InventoryBase::SelectedPiece() const {
    return selectedItem ? selectedItem->equipmentInfo : nullptr;
}

void InventoryBase::Select(Item& item) {
    if (selectedItem)
        selectedItem->imageSelected->SetActive(false);
    selectedItem = &item;
    item.imageSelected->SetActive(true);
    // The cell must not be empty here: the piece is used without a check.
    EquipmentInfo& piece = *item.equipmentInfo;
    eventSelectEquipment(piece);
    bool worn = piece.characterIdx > 0;
    // Without a hero the button stays usable, as there is nobody to check the piece against.
    if (buttonEquip)
        buttonEquip->interactable = !currentAttr || currentAttr->CanEquipEquipment(piece);
    Show(buttonEquip, !worn);
    Show(buttonUnequip, worn);
    Show(buttonUpgrade, true);
}

void InventoryBase::HidePieceButtons() {
    for (Button* button : {buttonEquip, buttonUnequip, buttonUpgrade})
        Show(button, false);
}

void InventoryBase::UnselectItem() {
    // Without a selection nothing happens, so eventUnselect is heard once for each selection that
    // ends.
    if (!selectedItem)
        return;
    if (selectedItem->imageSelected)
        selectedItem->imageSelected->SetActive(false);
    selectedItem = nullptr;
    HidePieceButtons();
    eventUnselect();
}
