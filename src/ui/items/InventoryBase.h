#pragma once

#include "ui/items/EquipmentGrid.h"

class AlchemistInfoPanel;
class AttributeContainer;

// What the two inventories share: a grid, a hero's three slots, filter buttons and one selected
// cell with the buttons that act on it. A layout may leave any button out.
class InventoryBase : public Component {
    COMPONENT(InventoryBase, Component, baseItem, textCount, equippedItems, buttonUnequipAll,
              buttonAutoEquip, buttonGearAll, buttonGearWeapon, buttonGearArmor,
              buttonGearAccessory, buttonFragment, buttonEtc, buttonCraft, buttonEquip,
              buttonUnequip, buttonUpgrade, alchemistInfoPanel, awakeOffForInit)
    REQUIRED(baseItem, textCount, equippedItems)
    ENUM_MEMBER(Filter, GearAll, GearWeapon, GearArmor, GearAccessory, Fragment, Etc, Craft)
    static constexpr size_t minItemChunk = 30, itemChunk = 10;

    Ref<Item> baseItem;
    Ref<Label> textCount;
    std::vector<Ref<Item>> equippedItems;  // by slot
    Ref<Button> buttonUnequipAll, buttonAutoEquip;
    Ref<Button> buttonGearAll, buttonGearWeapon, buttonGearArmor, buttonGearAccessory,
        buttonFragment, buttonEtc, buttonCraft;
    Ref<Button> buttonEquip, buttonUnequip, buttonUpgrade;
    Ref<AlchemistInfoPanel> alchemistInfoPanel;
    bool awakeOffForInit = false;

    Filter filter = Filter::GearAll;  // only remembered: the grid lists the same for each
    EquipmentGrid grid;
    Ref<Item> selectedItem;
    Ref<AttributeContainer> currentAttr;
    Event<EquipmentInfo&> eventSelectEquipment;
    Event<Item&> eventSelectItemForAlchemist;
    Event<> eventUnselect;

    virtual void OnSelectItem(Item& item) = 0;
    virtual void UnselectItem();
    virtual void OnClickAutoEquip() = 0;
    virtual void OnClickUnequipAll() = 0;
    void SetFilter(Filter value);

    void OnDisabled() override { UnselectItem(); }

    // --- no caller in the game yet
    // Empties the grid and gives its cells the crafted items of one type, the best rank first.
    // Those of which none is left are not listed.
    void SetCraftInfos(const std::vector<CraftInfo>& crafts, CraftCsvData::Type type);

protected:
    void SetUp();  // last in OnCreated
    void Bind(Button* button, std::function<void()> handler);

    bool IsAlchemistSelecting() const;
    // While the alchemy selects, a tapped piece goes there instead; true then.
    bool HandToAlchemist(Item& item);
    void Select(Item& item);
    void HidePieceButtons();
    EquipmentInfo* SelectedPiece() const;
};
