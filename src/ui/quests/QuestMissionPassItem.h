#pragma once

#include "data/tables/MissionPassCsvData.h"
#include "ui/framework/widgets/NoticeChild.h"
#include "ui/items/Item.h"

// One level of the mission pass: a reward for everybody, and one for those who bought the pass.
class QuestMissionPassItem : public Component {
    COMPONENT(QuestMissionPassItem, Component, buttonOpen, textOpenPrice, buttonGetFree,
              buttonGetCash, freeRewardItem, cashRewardItem, textNum, objectDarkNum, objectDarkFree,
              objectDarkCash, objectLockedCash, objectConfirmFree, objectConfirmCash,
              objectCanConfirmFree, objectCanConfirmCash, noticeChildFree, noticeChildCash)
    REQUIRED(buttonOpen, textOpenPrice, buttonGetFree, buttonGetCash, freeRewardItem,
             cashRewardItem, textNum, objectDarkNum, objectDarkFree, objectDarkCash,
             objectLockedCash, objectConfirmFree, objectConfirmCash, objectCanConfirmFree,
             objectCanConfirmCash, noticeChildFree, noticeChildCash)

    Ref<Button> buttonOpen, buttonGetFree, buttonGetCash;
    Ref<Item> freeRewardItem, cashRewardItem;
    Ref<Label> textNum, textOpenPrice;
    Ref<SceneObject> objectDarkNum, objectDarkFree, objectDarkCash, objectLockedCash;
    Ref<SceneObject> objectConfirmFree, objectConfirmCash;        // claimed
    Ref<SceneObject> objectCanConfirmFree, objectCanConfirmCash;  // can be claimed
    Ref<NoticeChild> noticeChildFree, noticeChildCash;
    const MissionPassCsvData* csvData = nullptr;

    // The quests that count the two tracks.
    static const std::string missionPassFreeName, missionPassCashName;

    void SetMissionPass(const MissionPassCsvData& row);
    void RefreshInfo();
    // Each only if it is its turn. In a batch the popup waits for the batch's end.
    void OnClickGetFree(bool inBatch = false);
    void OnClickGetCash(bool inBatch = false);

    void OnCreated() override;
    void OnEnabled() override { RefreshShine(); }

private:
    void Claim(const std::string& track, const VEKReward& reward, bool inBatch);
    void RefreshShine();
};
