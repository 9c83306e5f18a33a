// Items that come into the bag, grow there and leave it.

#include <algorithm>

#include "battle/BattleView.h"
#include "battle/stage/StageView.h"
#include "core/io/FJson.h"
#include "core/math/Saturating.h"
#include "data/rules/BagRules.h"
#include "player/AttributeContainer.h"
#include "player/SoldPiece.h"
#include "player/User.h"

// Keeps the bag's records and writes each change under a prefix and the record's myIdx: "ei_" for
// an appended record, "er_" for one used again, "eu_" for other changes. Materials grow on one
// stack, found through nonEquipableEquipments, while equipable pieces have a record each. A
// removed piece leaves its record in the bag, emptied, and PickEquipment fills it before appending
// another. Growth that alters stats goes through ChangeItemStats, so that a wearer's totals follow
// the item.
void User::SaveItem(const char* key, const EquipmentInfo& item) {
    SavePort::setString(key + std::to_string(item.myIdx), FJson::Serialize(item));
}

void User::PickEquipment(const EquipmentCsvData& row, int count) {
    if (!staticUserInfo)
        return;
    // Materials lie on one stack.
    if (EquipmentInfo* stack = GetNonEquipableEquipmentInfo(row.uniqueId)) {
        stack->count = SaturatedSum(stack->count, count);
        eventChangeEquipment(*stack);
        // If the entry from appending this stack is still held, the new count is written over it
        // under the same key; otherwise the change goes out as an update.
        bool isNew = SavePort::hasString("ei_" + std::to_string(stack->myIdx));
        SaveItem(isNew ? "ei_" : "eu_", *stack);
        return;
    }
    // Each piece looks for room by itself. With three picked, no free record and one place left
    // below mostPieces, the first is appended and the other two are sold.
    if (row.IsEquipable() && count > 1) {
        // Every piece has a record of its own.
        for (int i = 0; i < count; ++i)
            PickEquipment(row, 1);
        return;
    }
    auto& items = userInfo->equipments;
    if (row.IsEquipable()) {
        userInfo->unequippedCount = -1;
        // Looks for what RemoveEquipableEquipment leaves behind: count 0 and no wearer. A used-up
        // material also has count 0, hence the test for IsEquipable.
        auto free = std::find_if(items.begin(), items.end(), [](const auto& item) {
            return item->csvData && item->csvData->IsEquipable() && item->count == 0 &&
                   item->characterIdx == 0;
        });
        if (free != items.end()) {
            // The record keeps its place in the bag and its number on the server.
            EquipmentInfo& item = **free;
            item.uniqueId = row.uniqueId;
            item.count = count;
            // Growth has to be reset here, since removal leaves the old level and modifies in the
            // record.
            item.level = 1;
            item.breakthrough = 0;
            item.modifies.clear();
            item.SetValues();
            eventChangeEquipment(item);
            SaveItem("er_", item);
            return;
        }
        // Reached when no record is free. The size includes materials and emptied records, but a
        // new material is not held to this limit. The piece is sold without any display.
        if (items.size() >= size_t(BagRules::mostPieces)) {
            GetIngotAndExtractionByEquipment(row, nullptr, nullptr);
            return;
        }
    }
    auto item = std::make_shared<EquipmentInfo>(row.uniqueId, count);
    AppendItem(item);
    SaveItem("ei_", *item);
}

// Init gets the size before the push, which is the place the item is about to take. The bag and
// nonEquipableEquipments share one object, so a change to the stack shows in both.
void User::AppendItem(std::shared_ptr<EquipmentInfo> item) {
    item->Init(int(userInfo->equipments.size()));
    userInfo->equipments.push_back(item);
    userInfo->unequippedCount = -1;
    // A second record of a material keeps its place, but the first one stays the stack.
    if (!item->csvData->IsEquipable() && !nonEquipableEquipments.contains(item->uniqueId))
        nonEquipableEquipments.Add(item->uniqueId, item);
    eventChangeEquipment(*item);
}

// Adds a record that arrives as Json. It is not merged into an existing stack, not measured
// against mostPieces, and not saved here.
void User::AddEquipmentsFromCS(const Json& item) {
    EquipmentInfo pushed;
    FJson::Read(item, pushed);
    AppendItem(std::make_shared<EquipmentInfo>(EquipmentInfo::CopyOf(pushed)));
}

// Gives null when there is no such stack. The bag still owns the item, so the pointer is for use,
// not for keeping.
EquipmentInfo* User::GetNonEquipableEquipmentInfo(const std::string& uniqueId) const {
    const auto* item = nonEquipableEquipments.Find(uniqueId);
    return item ? item->get() : nullptr;
}

int User::GetNonEquipableEquipmentCount(const std::string& uniqueId) const {
    const EquipmentInfo* item = GetNonEquipableEquipmentInfo(uniqueId);
    return item ? item->count : 0;
}

// Pays the sell price of a row and touches no record; emptying one is up to the caller. Without
// textAnchor nothing is displayed, and gained may be null.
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
        gained->push_back(SoldPiece::Of(row.uniqueId));
}

EquipmentInfo* User::GetEquipmentInfo(const EquipmentCsvData& row) const {
    return GetNonEquipableEquipmentInfo(row.uniqueId);
}

// Counts records, not the sum of their counts, leaving out source itself, worn pieces and emptied
// records. Of three others with the same id, one worn and one emptied, it gives 1.
int User::GetNonEquippedEquipmentCount(const EquipmentInfo& source) const {
    return int(std::ranges::count_if(userInfo->equipments, [&](const auto& item) {
        return item.get() != &source && item->uniqueId == source.uniqueId && item->count != 0 &&
               item->characterIdx == 0;
    }));
}

// For callers that have already changed the stack's count: it saves and announces the change, and
// does nothing if there is no stack.
void User::EventChangeEquipment(const EquipmentCsvData& row) {
    EquipmentInfo* stack = GetEquipmentInfo(row);
    if (!stack)
        return;
    SaveItem("eu_", *stack);
    eventChangeEquipment(*stack);
    SavePort::setRemainSaveTime(1);
}

// Whoever wears the item loses its old stats, gains the new ones, and is told the difference.
void User::ChangeItemStats(EquipmentInfo& item, const std::function<void()>& change) {
    AttributeContainer* wearer = GetAttrByCharacterIdx(item.characterIdx);
    if (wearer) {
        SetPrevStats(nullptr, &item, true);
        // Has to run before change(): afterwards the item holds its new values, and the old ones
        // could no longer be taken off the wearer.
        wearer->SetEquipmentStats(item, false, true);
    }
    change();
    if (wearer)
        wearer->SetEquipmentStats(item, true, true);
    eventChangeEquipment(item);
    SaveItem("eu_", item);
    if (wearer) {
        wearer->EventChangeEquipment();
        SetNextStats(*wearer, &item);
    }
}

// The price is not compared with the ingots held, so the caller has to do that first.
void User::UpgradeEquipment(EquipmentInfo& item, int64_t price) {
    AddLong("ingot", -price);
    ChangeItemStats(item, [&] { ++item.level; });
    AddQuestCount(QuestMission::upgradeEquipment, 1);
    SavePort::setRemainSaveTime(1);
}

// Changes the record alone; a wearer's stats are not reworked as they are in ChangeItemStats.
void User::BreakthroughEquipment(EquipmentInfo& item, int price) {
    AddInt("extraction", -price);
    ++item.breakthrough;
    eventChangeEquipment(item);
    SaveItem("eu_", item);
    SavePort::setRemainSaveTime(1);
}

void User::ModifyEquipment(EquipmentInfo& item, std::vector<double> resultValues) {
    // The values are moved out inside the callback, so ChangeItemStats may run it just once.
    ChangeItemStats(item, [&] { item.modifies = std::move(resultValues); });
    AddQuestCount(QuestMission::modifyEquipment, 1);
    SavePort::saveNow();
}

void User::RemoveEquipableEquipment(EquipmentInfo& item) {
    if (!staticUserInfo)
        return;
    // Else its hero would go on wearing whatever comes to lie in this record next.
    if (AttributeContainer* wearer = GetAttrByCharacterIdx(item.characterIdx))
        TakeOff(*wearer, item);
    // Comes after TakeOff, as characterIdx is what finds the wearer. The record is emptied rather
    // than erased, so the others keep their places in the bag.
    item.characterIdx = item.count = item.breakthrough = 0;
    userInfo->unequippedCount = -1;
    eventChangeEquipment(item);
    SaveItem("eu_", item);
}
