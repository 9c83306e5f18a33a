#pragma once

#include "data/tables/QuestCsvData.h"
#include "ui/items/Item.h"

// A quest for minutes in the game: its reward and the minutes left. It claims itself when they are
// over. Whoever lists it tells it of changes.
class ConnectingRewardItem : public Component {
    COMPONENT(ConnectingRewardItem, Component, rewardItem)
    REQUIRED(rewardItem)

    Ref<Item> rewardItem;
    const QuestCsvData* csvData = nullptr;
    const QuestCsvData* needQuestCsvData = nullptr;  // has to be claimed before this one shows

    void SetQuest(const QuestCsvData& row);
    void RefreshText();
    void OnChangeMyQuest(QuestType type, int typeIdx);
    void GetReward();
    void RefreshInfo();
};
