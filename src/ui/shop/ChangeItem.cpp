/*
 * Exchanges particles for an item in two steps. A click checks the player's stack and opens the
 * confirm popup with the price and the stack's size; the popup then calls back with the chosen
 * count, and only there are particles taken, the item given and the result saved.
 */
#include "ui/shop/ChangeItem.h"

#include "core/present/VnWidgetExtension.h"
#include "data/GameConst.h"
#include "net/GameSaveDataManager.h"
#include "player/User.h"
#include "ui/framework/AlertUI.h"
#include "ui/framework/LocalizeString.h"
#include "ui/items/PopupReward.h"
#include "ui/shop/PopupShopConfirm.h"

REGISTER_COMPONENT(ChangeItem)

namespace {

// The player's stack of particles; none when there is none, or the table has no such material.
EquipmentInfo* Particles() {
    // Its row has no rank, and so stands in none of the lists by type.
    for (const auto& [id, row] : EquipmentCsvData::dict)
        if (row->type == EquipmentCsvData::Type::material && row->idx == GameConst::NanoAIdx)
            return User::instance->GetEquipmentInfo(*row);
    return nullptr;
}

}  // namespace

void ChangeItem::OnClickButton() {
    const EquipmentInfo* particles = Particles();
    // No stack counts as too few, so the pointer can be used below.
    if (!particles || particles->count < price)
        return AlertUI::Show("나노 입자A가 부족합니다.");
    // The stack's id goes along because the popup reads the balance again by it when its slider
    // moves.
    PopupShopConfirm::instance->SetItemAndPrice(VEKReward(targetType, 1, targetId), price,
                                                particles->count, particles->uniqueId, false,
                                                [this](int count) { _Change(count); });
}

void ChangeItem::_Change(int count) {
    // Looked up anew, since this runs after the popup and not within the click.
    const EquipmentInfo& particles = *Particles();
    // Spending is a negative change: 3 items at 10 particles each give -30.
    User::instance->PickEquipment(*particles.csvData, -count * price);
    VEKReward reward(targetType, count, targetId);
    User::instance->GetReward(reward, {.eventName = "장비",
                                       .type = "나노머신",
                                       .cause = "교환",
                                       .detail = EquipmentCsvData::dict.at(targetId)->name,
                                       .resourceType = "나노 입자A",
                                       .resource = double(particles.count),
                                       .resourceDelta = double(-count * price),
                                       .count = count});
    PopupReward::instance->SetRewards(
        {reward}, "", count == 1 ? LC("아이템 교환") : Format(LC("아이템 교환 {0}회"), count));
    // Last, so that the save holds both the payment and the item.
    GameSaveDataManager::instance->SaveToServerNow(false);
}

void ChangeItem::SetButtonInteractables(bool interactable) {
    VnWidgetExtension::SetInteractableExt(button, interactable);
}
