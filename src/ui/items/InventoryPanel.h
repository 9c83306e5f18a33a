#pragma once

#include "ui/items/InventoryBase.h"

class ItemInfoComponent;
class NoticeChild;
class PopupUpgradeEquipment;
class TabMenu;

// The equipment tab of the hero screen: what the chosen hero wears, what nobody wears, and a pane
// about the selected piece from which it is put on, taken off or upgraded.
class InventoryPanel : public InventoryBase {
    COMPONENT(InventoryPanel, InventoryBase, buttonSell, tabMenu, popupUpgradeEquipment,
              itemInfoPanel, buttonCloseInfoPanel, noticeChild, paneRoom, textPromise)
    REQUIRED(buttonAutoEquip, buttonUnequipAll, itemInfoPanel, textPromise)

    Ref<Button> buttonSell, buttonCloseInfoPanel;
    Ref<TabMenu> tabMenu;  // of the pane, if it has tabs
    Ref<PopupUpgradeEquipment> popupUpgradeEquipment;
    Ref<ItemInfoComponent> itemInfoPanel;  // its parent is shown and hidden
    Ref<NoticeChild> noticeChild;          // lit while a worn piece can grow
    // What lies to the left of the panel. The pane stands in its middle, however wide that is.
    Ref<RectTransform> paneRoom;
    // In place of the slot's name: how a piece with an arrow becomes better than the old one.
    Ref<Label> textPromise;

    void SetCurrentAttr(AttributeContainer* attr);  // null: no hero
    // At once while the panel shows, else when it is next seen.
    void RefreshEquippedItems();
    void RefreshItems() { _reserveRefreshItems = true; }

    void OnSelectItem(Item& item) override;
    void UnselectItem() override;
    void OnClickEquip();
    void OnClickUnequip();
    void OnClickAutoEquip() override;
    void OnClickUnequipAll() override;
    void OnClickUpgrade();
    void OnClickSell();
    void OnChangeEquipment(EquipmentInfo& equipmentInfo);

    void OnCreated() override;
    void OnEnabled() override;
    void OnLateFrame() override;

private:
    void _OnSelectItem(Item& item);
    void PlacePane();
    void _RefreshItems();
    void _RefreshEquippedItems();
    void RefreshEquippedEquipmentNotice();
    void RefreshAutoEquipOrUnequipAll();
    void MarkBetterPieces();
    void ShowPromise();
    bool IsPromising(EquipmentInfo& piece) const;
    bool IsWornByHero(const EquipmentInfo& piece) const;

    bool _reserveRefreshEquippedItems = false, _reserveRefreshItems = false;
    float paneShift = 0;
    std::shared_ptr<EquipmentInfo> replaced;  // what this hero wore before it trusted an arrow
};
