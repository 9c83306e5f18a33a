#pragma once

#include "ui/framework/BaseFrame.h"

class EquipmentCsvData;
class Item;

// The book of all items, owned or not. The pane on its right page listens to what is chosen.
class LibraryEquipmentFrame : public BaseFrame {
    COMPONENT(LibraryEquipmentFrame, BaseFrame, baseItem, buttonSlots)
    REQUIRED(baseItem, buttonSlots)

    Ref<Item> baseItem;                    // the pattern of the others
    std::vector<Ref<Button>> buttonSlots;  // all, weapon, armor, accessory
    int currentSlot = -1;                  // all
    Event<const EquipmentCsvData&> eventSelectLibraryEquipment;
    Event<> eventUnselect;
    Ref<Item> selectedItem;
    std::vector<Ref<Item>> items;

    void OnClickFilter(int slot);
    void RefreshLibraryEquipments();
    void OnSelectItem(Item& item);
    void UnselectItem();

    void OnCreated() override;
};
