#pragma once

#include "ui/items/InventoryBase.h"

// An inventory without a pane, beside the alchemy. Whoever shows it fills its grid and gives it a
// hero; no door of the game leads here.
class InventoryFrame : public InventoryBase {
    COMPONENT(InventoryFrame, InventoryBase, buttonAlchemist)

    Ref<Button> buttonAlchemist;

    void OnChangeAttr(AttributeContainer* attr);
    void OnSelectItem(Item& item) override;
    void UnselectItem() override;  // not while the alchemy selects
    void OnClickAutoEquip() override;
    void OnClickUnequipAll() override;
    void OnClickAlchemist();

    void OnCreated() override;
    void OnEnabled() override;
};
