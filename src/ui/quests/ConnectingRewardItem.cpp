/*
 * Counts a quest down in minutes and claims it once the count reaches what level 1 asks for.
 * SetQuest comes first, as the other methods read its row. After that OnChangeMyQuest takes the
 * changes in and either renews the text, claims, or checks again whether the item is to be seen.
 */
#include "ui/quests/ConnectingRewardItem.h"

#include "net/GameSaveDataManager.h"
#include "player/User.h"
#include "ui/framework/LocalizeString.h"
#include "ui/quests/QuestRules.h"
#include "ui/quests/QuestWidgets.h"

REGISTER_COMPONENT(ConnectingRewardItem)

using QuestWidgets::Record;

void ConnectingRewardItem::SetQuest(const QuestCsvData& row) {
    csvData = &row;
    rewardItem->SetReward(row.reward);
    rewardItem->textRewardTime->object->SetActive(true);
    RefreshText();
}

void ConnectingRewardItem::RefreshText() {
    // With 30 minutes asked for and 12 counted, it shows 18.
    rewardItem->textRewardTime->text =
        Format(LC("{0}분"), csvData->GetCount(1) - Record(csvData->uniqueIdStr).count);
}

void ConnectingRewardItem::OnChangeMyQuest(QuestType type, int typeIdx) {
    auto changed = [&](const QuestCsvData* row) {
        return row && row->type == type && row->typeIdx == typeIdx;
    };
    if (changed(csvData)) {
        if (Record(csvData->uniqueIdStr).count < csvData->GetCount(1))
            RefreshText();
        else
            GetReward();
    }
    // A claim of the needed quest can bring this item into view.
    if (csvData && changed(needQuestCsvData))
        RefreshInfo();
}

void ConnectingRewardItem::GetReward() {
    std::optional<QuestInfo> quest = User::instance->GetQuestInfo(csvData->uniqueIdStr);
    if (!quest)
        return;
    const int next = QuestRules::NextLevel(*csvData, quest->level);
    // The method can also be called from outside, so level and count are checked again before the
    // claim.
    if (quest->level < next && quest->count >= csvData->GetCount(next))
        User::instance->GetQuestReward(csvData->uniqueIdStr);
    QuestWidgets::Shine(*rewardItem, false);
    GameSaveDataManager::instance->SaveToClient();
    GameSaveDataManager::instance->SaveToServer(false);
    RefreshInfo();
}

void ConnectingRewardItem::RefreshInfo() {
    // A level above 0 means claimed, which hides the item for good.
    object->SetActive(Record(csvData->uniqueIdStr).level == 0 &&
                      (!needQuestCsvData || Record(needQuestCsvData->uniqueIdStr).level > 0));
}
