/*
 * Draws one level of the pass with its free and its paid reward, and claims either. SetMissionPass
 * must come first, because RefreshInfo and the claims read the row it stores. RefreshInfo derives
 * the marks and buttons from two records, one for each track, and from whether the pass is owned;
 * a claim tests its record once more.
 */
#include "ui/quests/QuestMissionPassItem.h"

#include "data/GameConst.h"
#include "player/User.h"
#include "ui/framework/LocalizeString.h"
#include "ui/quests/QuestRules.h"
#include "ui/quests/QuestWidgets.h"

REGISTER_COMPONENT(QuestMissionPassItem)

using enum QuestRules::PassStep;

const std::string QuestMissionPassItem::missionPassFreeName(GameConst::MissionPassFrees[0]);
const std::string QuestMissionPassItem::missionPassCashName(GameConst::MissionPassCashs[0]);

void QuestMissionPassItem::OnCreated() {
    buttonGetFree->eventClick.Add(this, [this] { OnClickGetFree(); });
    buttonGetCash->eventClick.Add(this, [this] { OnClickGetCash(); });
}

void QuestMissionPassItem::SetMissionPass(const MissionPassCsvData& row) {
    csvData = &row;
    freeRewardItem->SetReward(row.freeReward);
    cashRewardItem->SetReward(row.cashReward);
    textNum->text = ToStringLC(row.num, "N0");
    textOpenPrice->text = ToStringLC(GameConst::BattlePassItemOpenPrice, "N0");
    RefreshInfo();
}

void QuestMissionPassItem::RefreshInfo() {
    const User& user = *User::instance;
    const QuestInfo track = QuestWidgets::Record(missionPassFreeName);
    const auto free = QuestRules::StepOf(csvData->num, track);
    const auto cash = QuestRules::StepOf(csvData->num, QuestWidgets::Record(missionPassCashName));
    const bool owned = user.IsPurchasedCurrentSeasonPass();
    const bool freeWaits = free == claimable, cashWaits = cash == claimable && owned;
    objectDarkNum->SetActive(free == ahead && cash == ahead);
    objectDarkFree->SetActive(free == ahead);
    objectDarkCash->SetActive(cash == ahead || !owned);
    objectLockedCash->SetActive(!owned);
    objectConfirmFree->SetActive(free == claimed);
    objectConfirmCash->SetActive(cash == claimed);
    objectCanConfirmFree->SetActive(freeWaits);
    objectCanConfirmCash->SetActive(cashWaits);
    // A track's level is the last one claimed and its count the last one opened. With both at 5,
    // only level 6 offers to be opened for a price; a count of 6 takes the button away.
    buttonOpen->object->SetActive(csvData->num == track.level + 1 && track.level >= track.count);
    buttonGetFree->object->SetActive(freeWaits);
    buttonGetCash->object->SetActive(cashWaits);
    // The dots need a running season, the buttons do not.
    const bool runs = user.userInfo->passSeason.season >= 1;
    noticeChildFree->SetNotice(freeWaits && runs);
    noticeChildCash->SetNotice(cashWaits && runs);
    RefreshShine();
}

// Reads which marks RefreshInfo left on, so it must run after they are set.
void QuestMissionPassItem::RefreshShine() {
    QuestWidgets::Shine(*freeRewardItem, objectCanConfirmFree->ActiveSelf());
    QuestWidgets::Shine(*cashRewardItem, objectCanConfirmCash->ActiveSelf());
}

void QuestMissionPassItem::OnClickGetFree(bool inBatch) {
    Claim(missionPassFreeName, csvData->freeReward, inBatch);
}

void QuestMissionPassItem::OnClickGetCash(bool inBatch) {
    if (User::instance->IsPurchasedCurrentSeasonPass())
        Claim(missionPassCashName, csvData->cashReward, inBatch);
}

void QuestMissionPassItem::Claim(const std::string& track, const VEKReward& reward, bool inBatch) {
    // A batch calls this for each level, so the test picks out those whose turn has come.
    if (QuestRules::StepOf(csvData->num, QuestWidgets::Record(track)) == claimable)
        User::instance->GetMissionAndAttendanceReward(track, reward, inBatch);
}
