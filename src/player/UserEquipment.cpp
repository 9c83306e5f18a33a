// Items that come into the bag, or are sold before they get there.

#include <algorithm>

#include "battle/BattleView.h"
#include "battle/stage/StageView.h"
#include "core/io/FJson.h"
#include "data/tables/EquipmentCsvData.h"
#include "player/User.h"

void User::SaveItem(const char* key, const EquipmentInfo& item) {
    SavePort::setString(key + std::to_string(item.myIdx), FJson::Serialize(item));
}

void User::PickEquipment(const EquipmentCsvData& row, int count) {
    if (!staticUserInfo)
        return;
    // Materials lie on one stack.
    if (EquipmentInfo* stack = GetNonEquipableEquipmentInfo(row.uniqueId)) {
        stack->count += count;
        eventChangeEquipment(*stack);
        bool isNew = SavePort::hasString("ei_" + std::to_string(stack->myIdx));
        SaveItem(isNew ? "ei_" : "eu_", *stack);
        return;
    }
    auto& items = userInfo->equipments;
    if (row.IsEquipable()) {
        userInfo->unequippedCount = -1;
        auto free = std::find_if(items.begin(), items.end(), [](const auto& item) {
            return item->csvData && item->csvData->IsEquipable() && item->count == 0 &&
                   item->characterIdx == 0;
        });
        if (free != items.end()) {
            // The record keeps its place in the bag and its number on the server.
            EquipmentInfo& item = **free;
            item.uniqueId = row.uniqueId;
            item.count = count;
            item.level = 1;
            item.breakthrough = 0;
            item.modifies.clear();
            item.SetValues();
            eventChangeEquipment(item);
            SaveItem("er_", item);
            return;
        }
    }
    auto item = std::make_shared<EquipmentInfo>(row.uniqueId, count);
    item->Init(int(items.size()));
    items.push_back(item);
    if (!row.IsEquipable())
        nonEquipableEquipments[row.uniqueId] = item;
    eventChangeEquipment(*item);
    SaveItem("ei_", *item);
}

EquipmentInfo* User::GetNonEquipableEquipmentInfo(const std::string& uniqueId) const {
    const auto* item = nonEquipableEquipments.Find(uniqueId);
    return item ? item->get() : nullptr;
}

int User::GetNonEquipableEquipmentCount(const std::string& uniqueId) const {
    const EquipmentInfo* item = GetNonEquipableEquipmentInfo(uniqueId);
    return item ? item->count : 0;
}

void User::GetIngotAndExtractionByEquipment(const EquipmentCsvData& row, SceneObject* textAnchor,
                                            std::vector<VEKReward>* gained) {
    auto [ingots, stones] = row.GetSellPrice();
    AddLong("ingot", ingots);
    AddInt("extraction", stones);
    SavePort::setRemainSaveTime(0.1f);
    if (textAnchor) {
        StageView::eventLoot(VEKReward(RewardType::ingot, double(ingots)));
        StageView::eventLoot(VEKReward(RewardType::extraction, stones));
    }
    if (textAnchor && BattleView::numbersOn) {
        using enum BattleView::Number;
        BattleView::eventNumber(*textAnchor, {Gain, double(ingots), false, {}, RewardType::ingot});
        BattleView::eventNumber(*textAnchor,
                                {Gain, double(stones), false, {}, RewardType::extraction});
    }
    if (gained)
        gained->emplace_back(RewardType::equipment, 1, row.uniqueId);
}
