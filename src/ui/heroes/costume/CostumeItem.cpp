/*
 * Shows one costume row, or the entry for none, and passes taps on to eventOnClick. SetData draws
 * everything; the two Refresh methods redo just the ownership or the equipped state from the
 * user's data.
 */
#include "ui/heroes/costume/CostumeItem.h"

#include "battle/units/CharacterIconSystem.h"
#include "data/tables/CostumeCsvData.h"
#include "player/User.h"
#include "ui/framework/LocalizeString.h"
#include "ui/framework/TextReward.h"

REGISTER_COMPONENT(CostumeItem)

void CostumeItem::OnCreated() {
    if (button)
        button->eventClick.Add(this, [this] { eventOnClick(*this); });
}

void CostumeItem::SetData(const CostumeCsvData* row, int slotType) {
    csvData = row;
    type = slotType;
    // A price icon needs a row with a price above 0 that is not sold for tickets.
    imagePriceIcon->object->SetActive(
        row && row->saleType != CostumeCsvData::SaleType::costumeTicket && row->price > 0);
    if (row)
        imagePriceIcon->sprite = TextReward::Icon(TextReward::Type::dia);
    RefreshCostume();
    RefreshEquippedCostume();
    // New data clears the selection mark, so whoever tracks the selection must set it again
    // afterwards.
    imageSelected->SetActive(false);
    imageIcon->sprite = CharacterIconSystem::GetCostumeIcon(row ? row->uniqueId : "none");
}

void CostumeItem::RefreshCostume() {
    // The entry without a costume is never locked.
    objectLocked->SetActive(csvData && User::instance->GetMyCostume(*csvData) < 1);
}

void CostumeItem::RefreshEquippedCostume() {
    if (objectEquipped)
        objectEquipped->SetActive(User::instance->IsEquippedCostume(csvData, type));
    textEquip->text = LC(csvData ? "장착중" : "미장착");
}
