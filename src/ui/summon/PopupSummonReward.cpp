/*
 * Shows the rewards for the levels of one summon kind and hands them out one claim at a time. What
 * may be claimed follows from two numbers kept on User, the summon level and the count of claims
 * made, so the popup itself stores only which kind it shows. A claim adds the reward first and
 * raises the count after. Changes of level, experience or count reach the popup through the user's
 * event and redraw it.
 */
#include "ui/summon/PopupSummonReward.h"

#include <algorithm>

#include "data/GameConst.h"
#include "net/GameSaveDataManager.h"
#include "net/HttpNetworkManager.h"
#include "player/User.h"
#include "ui/framework/AlertUI.h"
#include "ui/framework/ListEntries.h"
#include "ui/framework/LocalizeString.h"
#include "ui/framework/RankHelper.h"
#include "ui/framework/UiSound.h"
#include "ui/items/PopupReward.h"
#include "ui/summon/SummonGauge.h"
#include "ui/summon/SummonRules.h"

REGISTER_COMPONENT(PopupSummonReward)

namespace {
// Index of the repeating reward, and so also the number of one-time rewards before it: 0 to 8
// stand for levels 2 to 10.
constexpr int repeatIdx = 9;
}

// The claim count is also the index of the next reward, which needs level count + 2. With 3 claims
// made, level 5 passes since 4 < 5, and level 4 does not.
bool PopupSummonReward::CanClaim(SummonType summon) {
    return User::instance->GetSummonRewardedIdx(summon) + 1 <
           User::instance->GetSummonLevel(summon);
}

// at() throws for an index outside the table, so callers keep idx within 0 to repeatIdx.
VEKReward PopupSummonReward::RewardAt(int idx) const {
    if (type == SummonType::character)
        return {RewardType::dia, GameConst::SummonCharacterDiaRewards.at(size_t(idx))};
    return {RewardType::extraction, GameConst::SummonEquipmentExtractionRewards.at(size_t(idx))};
}

void PopupSummonReward::OnCreated() {
    rewardItems = ListEntries::For<Item>(*itemParent, repeatIdx + 1);
    for (int i = 0; i <= repeatIdx; ++i) {
        Label& label =
            *rewardItems[size_t(i)]->object->Find("TextSummonRewardLevel")->GetComponent<Label>();
        label.text = i < repeatIdx ? Format(LC("{0}레벨"), i + 2) : LC("반복");
        label.color = RankHelper::GetColor(Rank::common);
    }
    buttonGetReward->eventClick.Add(this, &PopupSummonReward::OnClickGetReward);
    // The kind is looked up when the event comes, so one subscription serves whatever type is set
    // later.
    User::instance->EventUpdateUserInfoInt.Add(this, [this](const std::string& key, int) {
        const SummonKind& kind = SummonKind::Of(type);
        if (key == kind.LevelKey() || key == kind.ExpKey() || key == kind.RewardedKey())
            RefreshInfo();
    });
}

void PopupSummonReward::OnEnabled() {
    BaseFrame::OnEnabled();
    RefreshInfo();
}

void PopupSummonReward::SetType(SummonType newType) {
    type = newType;
    SetOn(false);
    RefreshInfo();
}

void PopupSummonReward::RefreshInfo() {
    const User& user = *User::instance;
    const SummonKind& kind = SummonKind::Of(type);
    int level = user.GetSummonLevel(type), shown = kind.ShownLevel(level);
    int rewardedIdx = user.GetSummonRewardedIdx(type);
    std::string title = LC(kind.title);
    textTitle->text = title;
    textLevel->text = level > shown
                          ? Format("{0} Lv.{1}<size=80%>(+{2})</size>", title, shown, level - shown)
                          : Format("{0} Lv.{1}", title, shown);
    ShowSummonGauge(*imageGauge, *textExp, user.GetSummonExp(type), kind.NeedExp(level), 0);
    textGetReward->text = rewardedIdx >= repeatIdx
                              ? LC("반복 보상 획득")
                              : Format(LC("{0}레벨 보상 획득"), rewardedIdx + 2);
    for (int i = 0; i <= repeatIdx; ++i) {
        Item& item = *rewardItems[size_t(i)];
        item.SetReward(RewardAt(i));
        // The repeating entry is never marked as claimed, because it can be claimed again.
        item.imageLock->object->SetActive(i < repeatIdx && i < rewardedIdx);
    }
    iconNotice->SetActive(CanClaim(type));
}

void PopupSummonReward::OnClickGetReward() {
    if (!CanClaim(type))
        return AlertUI::Show("보상을 획득하기 위해서는 소환을 더 해야합니다.");
    User& user = *User::instance;
    const SummonKind& kind = SummonKind::Of(type);
    // The count runs on past the table: after 12 claims the reward is number 9, while the log's
    // level still gets 12.
    int rewardedIdx = user.GetSummonRewardedIdx(type), idx = std::clamp(rewardedIdx, 0, repeatIdx);
    VEKReward reward = RewardAt(idx);
    PopupReward::instance->SetRewards({reward});

    std::string key = EnumName(reward.type), event = kind.IsHeroes() ? "영입보상" : "소환보상";
    // Added before the log entry, which reads the field again and so reports the balance with the
    // reward in it.
    user.AddInt(key, reward.amount);
    HttpNetworkManager::instance->ReqInfoUserLog(
        {.eventName = event,
         .type = kind.logName,
         .cause = event,
         .detail = std::to_string(idx),
         .resourceType = kind.IsHeroes() ? "무료보석" : "돌파석",
         .resource = double(user.userInfo->IntField(key)),
         .resourceDelta = double(reward.amount),
         .level = rewardedIdx});
    user.AddInt(kind.RewardedKey(), 1);
    UiSound::Play(&AudioClips::summonSound);
    GameSaveDataManager::instance->SetRemainSaveTime(1);
}
