/*
 * Builds one tile per row of the equipment table in OnCreated and afterwards just shows or hides
 * them. A filter click sets currentSlot, refreshes the tiles and drops the selection. A click on a
 * tile moves the highlight and sends its row out through eventSelectLibraryEquipment, and
 * eventUnselect tells the listeners that nothing is chosen any more.
 */
#include "ui/heroes/library/LibraryEquipmentFrame.h"

#include "data/tables/EquipmentCsvData.h"
#include "ui/framework/ListEntries.h"
#include "ui/items/Item.h"

REGISTER_COMPONENT(LibraryEquipmentFrame)

void LibraryEquipmentFrame::OnCreated() {
    // Button 0 gives slot -1, which shows all; button 1 gives slot 0, compared with the number of
    // the row's slot.
    for (int i = 0; i < int(buttonSlots.size()); ++i)
        buttonSlots[size_t(i)]->eventClick.Add(this, [this, i] { OnClickFilter(i - 1); });
    for (const auto& [id, row] : EquipmentCsvData::dict) {
        auto& item = ListEntries::At<Item>(*baseItem->object->Parent(), int(items.size()));
        item.eventSelectItem.Add(this, &LibraryEquipmentFrame::OnSelectItem);
        item.object->SetActive(true);
        item.SetEquipmentCsvData(row, 0, 1);
        items.emplace_back(&item);
    }
}

void LibraryEquipmentFrame::OnClickFilter(int slot) {
    // A second click on the current filter leaves list and selection as they are.
    if (std::exchange(currentSlot, slot) == slot)
        return;
    RefreshLibraryEquipments();
    UnselectItem();
}

// What nobody can wear has no slot, though its row says weapon for want of another word.
void LibraryEquipmentFrame::RefreshLibraryEquipments() {
    for (Item* item : items) {
        const EquipmentCsvData& row = *item->equipmentCsvData;
        item->object->SetActive(currentSlot == -1 ||
                                (row.IsEquipable() && int(row.slot) == currentSlot));
    }
}

void LibraryEquipmentFrame::OnSelectItem(Item& item) {
    if (item.type != Item::Type::Equipment)
        return;
    if (selectedItem)
        selectedItem->imageSelected->SetActive(false);
    selectedItem = &item;
    item.imageSelected->SetActive(true);
    eventSelectLibraryEquipment(*item.equipmentCsvData);
}

void LibraryEquipmentFrame::UnselectItem() {
    // Without a selection no eventUnselect goes out.
    if (!selectedItem)
        return;
    selectedItem->imageSelected->SetActive(false);
    selectedItem = nullptr;
    eventUnselect();
}
