#pragma once

#include "core/collections/OrderedMap.h"
#include "ui/items/Item.h"

class Json;

// How often each result came on one day, by the kind of summon.
struct SummonHistoryInfos {
    FIELDS(SummonHistoryInfos, equipmentSub1, equipmentSub2, equipmentSub3, equipmentSub4,
           equipmentSub5, equipmentSub6, drone, amplifier, skill)
    using Results = OrderedMap<std::string, int>;
    Results equipmentSub1, equipmentSub2, equipmentSub3, equipmentSub4, equipmentSub5,
        equipmentSub6, drone, amplifier, skill;
};

// The results of one kind of summon.
class SummonHistoryItem : public Component {
    COMPONENT(SummonHistoryItem, Component, type, baseItem)
    REQUIRED(baseItem)

    int type = 0;        // 0 heroes, 1 equipment; others show nothing
    Ref<Item> baseItem;  // the first of its siblings, and their pattern

    // Heroes by their id; swords by their number among the swords, other pieces by their id.
    void SetResults(const SummonHistoryInfos::Results& results);
};

// What was summoned today or yesterday, as the server has counted it. It asks once a day.
class SummonHistoryPanel : public Component {
    COMPONENT(SummonHistoryPanel, Component, type, historyItems, textEmptyMessage, textAsOf)
    REQUIRED(historyItems, textEmptyMessage)
    ENUM_MEMBER(Type, today, yesterday)

    Type type = Type::today;
    std::vector<Ref<SummonHistoryItem>> historyItems;  // in the order of the record's fields
    Ref<Label> textEmptyMessage;
    Ref<Label> textAsOf;  // up to when today is counted

    void OnCreated() override;
    void OnFrame() override;

private:
    void Request();
    void ShowReply(const Json& reply);
    void OnAttendance();
    void FillRows(const char* emptyMessage = "소환 내역이 없습니다.");

    SummonHistoryInfos summonHistoryInfos;
};
