/*
 * Runs the mission pass screen: its levels, its season and price, the gauge of mission coins and
 * the purchase of the pass or of a single level. OnCreated builds one row for each level in the
 * table and subscribes to the user's events; OnEnabled and those events bring the header and the
 * rows up to date. Claiming is left to the rows, which this panel can bracket into a batch. The
 * free track's record tells how many levels are open.
 */
#include "ui/quests/QuestMissionPassPanel.h"

#include <algorithm>

#include "core/async/DelayCall.h"
#include "core/collections/DictionaryExtensions.h"
#include "core/present/ScrollRectEnsureVisible.h"
#include "core/present/VnWidgetExtension.h"
#include "data/GameConst.h"
#include "data/tables/ShopCsvData.h"
#include "player/Pledge.h"
#include "player/User.h"
#include "ui/framework/AlertUI.h"
#include "ui/framework/ListEntries.h"
#include "ui/framework/LocalizeString.h"
#include "ui/framework/PopupSimpleConfirm.h"
#include "ui/framework/PopupWaitPanel.h"
#include "ui/framework/ProgressText.h"
#include "ui/framework/TextReward.h"
#include "ui/quests/QuestRules.h"
#include "ui/quests/QuestWidgets.h"
#include "ui/shop/ShopItem.h"
#include "ui/store/StorePurchaseManager.h"

REGISTER_COMPONENT(QuestMissionPassPanel)

namespace {
const std::string passId(GameConst::BattlePassId);
const std::string missionCoinName(GameConst::MissionCoins[0]);

// Read afresh at each call; OnConfirmOpen relies on that to compare the count before and after.
QuestInfo FreeTrack() { return QuestWidgets::Record(QuestMissionPassItem::missionPassFreeName); }
}  // namespace

void QuestMissionPassPanel::OnCreated() {
    User& user = *User::instance;
    MakeLevels();
    buttonBuyPass->eventClick.Add(this, &QuestMissionPassPanel::OnClickBuyPass);
    buttonDetail->eventClick.Add(this, &QuestMissionPassPanel::OnClickDetail);
    buttonGetAll->eventClick.Add(this, &QuestMissionPassPanel::OnClickGetAll);
    user.EventChangeMyQuest.Add(this, [this](QuestType type, int) {
        if (type == QuestType::missionPass)
            RefrshItemsInfo();
    });
    user.EventPurchaseProduct.Add(this, [this](const std::string& productId, int) {
        if (productId == passId)
            OnChangePassSeason();
    });
    user.EventUpdateUserInfoInt.Add(this, &QuestMissionPassPanel::OnUpdateUserInfoInt);
    user.eventChangePassSeason.Add(this, &QuestMissionPassPanel::OnChangePassSeason);
    // The handler is called once by hand, so that the gauge starts from the present coins without
    // waiting for an event.
    OnUpdateUserInfoInt(missionCoinName, user.userInfo->missionCoin);
}

void QuestMissionPassPanel::MakeLevels() {
    const auto& missionList = DictionaryExtensions::FindOrEmpty(MissionPassCsvData::dictList,
                                                                ServerEventType::battlePass);
    for (int i = 0; i < int(missionList.size()); ++i)
        missionPassItems.emplace_back(
            &ListEntries::At<QuestMissionPassItem>(*missionPassParent, i));
    QuestWidgets::WatchDots(*noticeObjectChild, *missionPassParent);
    // Filling comes after WatchDots, since SetMissionPass already sets the dots of a row.
    for (size_t i = 0; i < missionList.size(); ++i) {
        missionPassItems[i]->buttonOpen->eventClick.Add(this, &QuestMissionPassPanel::OnClickOpen);
        missionPassItems[i]->SetMissionPass(*missionList[i]);
    }
    // A pass without levels is not for sale.
    missionPassParent->SetActive(!missionList.empty());
    VnWidgetExtension::SetInteractableExt(buttonBuyPass, !missionList.empty());
}

void QuestMissionPassPanel::OnEnabled() {
    OnChangePassSeason();  // the store's price and the language may have changed meanwhile
    vn::delayCallIgnoreTimeScale(0, [panel = Ref<QuestMissionPassPanel>(this)] {
        if (panel && panel->object->ActiveInHierarchy())
            panel->ScrollToCurrent();
    });
}

void QuestMissionPassPanel::OnFirstRun() {
    if (StorePurchaseManager::instance)
        StorePurchaseManager::instance->ProcessReservedPending();
}

void QuestMissionPassPanel::ScrollToCurrent() {
    // The track that lags behind decides. With 7 free and 4 paid levels claimed, an owner is taken
    // to index 3, the fourth row; with none claimed, to the first. The size test covers a table
    // without levels.
    int claimed = FreeTrack().level;
    if (User::instance->IsPurchasedCurrentSeasonPass())
        claimed = std::min(claimed,
                           QuestWidgets::Record(QuestMissionPassItem::missionPassCashName).level);
    if (size_t row = size_t(std::max(0, claimed - 1)); row < missionPassItems.size())
        TweenVnExtension::DOScrollToItem(missionScrollRect, missionPassItems[row]->object, true,
                                         .15f);
}

void QuestMissionPassPanel::OnChangePassSeason() {
    const User& user = *User::instance;
    const ServerEventInfo& season = user.userInfo->passSeason;
    // Without a season the header keeps what it shows, but the rows are refreshed all the same.
    if (season.season >= 1) {
        textDate->text = QuestRules::DateRange(season);
        textSeason->text = Format(LC("시즌 {0}"), season.season);
        buttonBuyPass->object->SetActive(!user.IsPurchasedCurrentSeasonPass());
        ShopCsvData** product = ShopCsvData::dict.Find(passId);
        if (product && StorePurchaseManager::instance)
            textMissionPassPrice->text = StorePurchaseManager::instance->GetLocalizedPriceString(
                passId, ToStringLC((*product)->intPrices.front(), "N0"));
    }
    RefrshItemsInfo();
}

void QuestMissionPassPanel::RefrshItemsInfo() {
    // The rows go first, because noticeObjectChild is asked at the end and depends on their dots.
    for (QuestMissionPassItem* item : missionPassItems)
        item->RefreshInfo();
    int opened = FreeTrack().count;
    textMissionLevel->text = ToStringLC(opened, "N0");
    // With 30 rows the pass is complete at a count of 30. The gauge is pinned full then, and
    // OnUpdateUserInfoInt looks at textComplete to leave it so.
    bool isComplete = opened >= int(missionPassItems.size());
    textMissionCoin->object->SetActive(!isComplete);
    textComplete->object->SetActive(isComplete);
    if (isComplete)
        imageGauge->fillAmount = 1;
    if (noticeGetAll)
        noticeGetAll->SetActive(noticeObjectChild->IsNotice());
}

void QuestMissionPassPanel::OnUpdateUserInfoInt(const std::string& key, int value) {
    if (key != missionCoinName)
        return;
    textMissionCoin->text = ProgressText(value, GameConst::MissionLevelUpExp);
    if (!textComplete->object->ActiveSelf())
        imageGauge->fillAmount = float(value) / GameConst::MissionLevelUpExp;
}

void QuestMissionPassPanel::OnClickGetAll() {
    if (!noticeObjectChild->IsNotice())
        return AlertUI::Show("받을 수 있는 보상이 없습니다.");
    // Start and End must enclose the claims, as rows in a batch hold their popup back for the End.
    // Every row is tried, and each decides for itself whether it pays.
    User::instance->GetQuestRewardStart();
    for (QuestMissionPassItem* item : missionPassItems) {
        item->OnClickGetFree(true);
        item->OnClickGetCash(true);
    }
    User::instance->GetMissionAndAttendanceRewardEnd();
}

void QuestMissionPassPanel::OnClickOpen() {
    popupConfirmOpen->SetTitleAndDescAndPrice(
        LC("안내"), LC("보석을 소모하여\n다음 단계를 여시겠습니까?"),
        ToStringLC(GameConst::BattlePassItemOpenPrice, "N0"),
        TextReward::Icon(VEKReward::Type::dia), false, [panel = Ref(this)] {
            if (panel)
                panel->OnConfirmOpen();
        });
}

void QuestMissionPassPanel::OnConfirmOpen() {
    // The conditions are tested on confirmation and not on the first click, since the day, the
    // level and the diamonds may change while the popup is open.
    if (!object->ActiveInHierarchy() || !QuestWidgets::CheckDay())
        return;
    User& user = *User::instance;
    const int opened = FreeTrack().count;
    if (opened >= int(missionPassItems.size()))
        return AlertUI::Show("더 이상 열 수 없습니다.");
    if (Pledge::Spare("allDia") < GameConst::BattlePassItemOpenPrice)
        return AlertUI::Show("보석이 부족합니다.");
    user.AddQuestCount(QuestMission::completeBattlePass, 1);
    // Diamonds are taken only if the count really rose: going from 5 to 6 is charged, staying at 5
    // is not. So AddQuestCount has to come first, and `opened` has to be read before it.
    if (const QuestInfo track = FreeTrack(); track.count > opened)
        user.userInfo->SubtractDia(GameConst::BattlePassItemOpenPrice,
                                   {.eventName = "이벤트",
                                    .type = "배틀 패스",
                                    .cause = "열기",
                                    .detail = std::to_string(track.count),
                                    .resourceType = "보석",
                                    .level = track.level,
                                    .count = track.count});
}

void QuestMissionPassPanel::OnClickBuyPass() {
    // These tests come before the wait panel goes up; nothing in this method takes it down again,
    // so a refused click must not raise it.
    if (!ShopCsvData::dict.contains(passId) || User::instance->IsPurchasedCurrentSeasonPass() ||
        !QuestWidgets::CheckDay())
        return;
    PopupWaitPanel::instance->SetOn();
    StorePurchaseManager::instance->BuyProduct(passId, ShopItem::PurchaseProduct,
                                               ShopItem::OnFailPurchase);
}

void QuestMissionPassPanel::OnClickDetail() {
    // The 100 coins are part of the translated text and not taken from
    // GameConst::MissionLevelUpExp, so a change of that constant needs a new text here.
    PopupSimpleConfirm::instance->SetTitleAndDesc(
        LC("배틀 패스 정보"), LC("패스 미션을 완료하여\n미션 코인을 획득할 수 있습니다.\n미션 "
                                 "코인을 100모을때마다\n보상을 획득할 수 있습니다."));
}
