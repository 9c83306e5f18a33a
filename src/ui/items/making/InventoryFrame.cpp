/*
 * Decides what a click on an inventory cell does: the alchemist's panel is offered the piece
 * first, and only one it does not take is selected. It also keeps the selection in step with the
 * character in `currentAttr`.
 */
#include "ui/items/making/InventoryFrame.h"

#include "player/AttributeContainer.h"
#include "player/User.h"
#include "ui/items/AlchemistInfoPanel.h"

REGISTER_COMPONENT(InventoryFrame)

void InventoryFrame::OnCreated() {
    Bind(buttonAlchemist, [this] { OnClickAlchemist(); });
    if (alchemistInfoPanel)
        Bind(alchemistInfoPanel->buttonBack, [this] { OnClickAlchemist(); });
    SetUp();
}

void InventoryFrame::OnEnabled() {
    if (alchemistInfoPanel)
        alchemistInfoPanel->object->SetActive(false);
}

void InventoryFrame::OnSelectItem(Item& item) {
    if (!item.equipmentInfo)
        HidePieceButtons();
    else if (!HandToAlchemist(item))
        Select(item);
}

void InventoryFrame::UnselectItem() {
    // The selection is left alone while the alchemist is choosing.
    if (!IsAlchemistSelecting())
        InventoryBase::UnselectItem();
}

void InventoryFrame::OnClickAlchemist() {
    if (IsAlchemistSelecting())
        alchemistInfoPanel->ResetTargetItems();
    UnselectItem();
}

void InventoryFrame::OnChangeAttr(AttributeContainer* attr) {
    // Stores the new character and compares the old one in one step; the same one again changes
    // nothing.
    if (std::exchange(currentAttr, attr).Get() == attr)
        return;
    EquipmentInfo* piece = SelectedPiece();
    // A worn piece loses its selection when the character changes; a free one keeps it and is only
    // tested anew.
    if (!piece || piece->characterIdx > 0)
        UnselectItem();
    else if (attr && buttonEquip)
        buttonEquip->interactable = attr->CanEquipEquipment(*piece);
}

void InventoryFrame::OnClickAutoEquip() {
    if (currentAttr)
        User::instance->AutoEquipEquipment(*currentAttr);
}

void InventoryFrame::OnClickUnequipAll() {
    EquipmentInfo* piece = SelectedPiece();
    // Read before UnequipEquipmentAll, which can clear it.
    bool wasWorn = piece && piece->characterIdx > 0;
    if (!currentAttr || !User::instance->UnequipEquipmentAll(*currentAttr) || !wasWorn)
        return;
    if (Item* cell = grid.CellOf(piece))
        OnSelectItem(*cell);
}
