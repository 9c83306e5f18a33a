/*
 * Shows a stack of a crafted item. Its id must have a row in the craft table, which gives the
 * icon; a count of 3 reads X3.
 */
#include "ui/items/making/InventoryItem.h"

#include "battle/units/CharacterIconSystem.h"
#include "data/tables/CraftCsvData.h"
#include "engine/text/Format.h"

REGISTER_COMPONENT(InventoryItem)
REGISTER_COMPONENT(ItemInfoFrame)

void InventoryItem::SetCraftInfo(const CraftInfo& craftInfo) {
    imageIcon->sprite =
        CharacterIconSystem::GetCraftIcon(CraftCsvData::dict.at(craftInfo.uniqueId)->icon);
    textCount->text = Format("X{0}", craftInfo.count);
}
