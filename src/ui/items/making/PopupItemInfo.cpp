/*
 * Explains a currency, a piece of equipment or a recipe in one popup. Each setter first fills the
 * item's picture and then hands its texts to Open, which shows the popup and writes the labels.
 */
#include "ui/items/making/PopupItemInfo.h"

#include "data/tables/MakeEquipmentCsvData.h"
#include "player/User.h"
#include "ui/framework/LocalizeString.h"
#include "ui/items/ItemInfoComponent.h"

REGISTER_COMPONENT(PopupItemInfo)

void PopupItemInfo::Open(const std::string& title, const std::string& desc,
                         const std::string& held) {
    SetOn(false);
    textTitle->text = title;
    textDesc->text = desc;
    textCount->text = held;
    // Only SetResource passes a held text, and does so even for an amount of 0; for equipment and
    // recipes the empty default hides this label.
    textCount->object->SetActive(!held.empty());
}

void PopupItemInfo::SetResource(VEKReward::Type rewardType) {
    const UserInfo& player = *User::instance->userInfo;
    auto held = [](int64_t amount) { return Format(LC("보유 : {0}"), ToStringLC(amount, "N0")); };
    item->SetResource(rewardType, 0);
    switch (rewardType) {
        case VEKReward::Type::ingot:
            return Open(LC("강화석"), LC("강화, 재련에 필요하다."), held(player.ingot));
        case VEKReward::Type::dia:
            return Open(LC("보석"), LC("상점에서 사용"), held(player.dia));
        case VEKReward::Type::gold:
            return Open(LC("돈"), LC("레벨업, 연구에 필요하다."), held(player.gold));
        default:
            // A type without a case of its own still opens the popup, with an empty title and
            // description and a held amount of 0.
            return Open("", "", held(0));
    }
}

void PopupItemInfo::SetEquipmentCsvData(const EquipmentCsvData& row, int count) {
    item->SetEquipmentCsvData(&row, count);
    Open(row.name, textDesc->text);
}

void PopupItemInfo::SetMakeEquipmentCsvData(const MakeEquipmentCsvData& row) {
    item->SetEquipmentCsvData(row.makeId, 0);
    Open(row.makeName, ItemInfoComponent::GetMakeEquipmentDesc(row));
}
