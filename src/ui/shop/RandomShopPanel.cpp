/*
 * Shows the random shop's slots, sells what they offer and draws new offers. The draw is a list of
 * indices in the player's record, one for each pool of RandomShopPools, and the slots are filled
 * from it. ResetItems asks the server, draws, saves and then refreshes; it runs on attendance,
 * after a rewarded advertisement, or when the stored draw is unusable. A purchase goes from
 * OnClickBuy, through a question if it costs gems, to PurchaseProduct, which grants the goods once
 * the purchase has been counted.
 */
#include "ui/shop/RandomShopPanel.h"

#include <algorithm>

#include "data/rules/PurchaseRules.h"
#include "data/tables/SkillCsvData.h"
#include "engine/base/Random.h"
#include "net/GameSaveDataManager.h"
#include "player/Pledge.h"
#include "player/User.h"
#include "ui/framework/AlertUI.h"
#include "ui/framework/ListEntries.h"
#include "ui/framework/LocalizeString.h"
#include "ui/framework/PopupConfirm.h"
#include "ui/framework/ServerRequest.h"
#include "ui/framework/UiSound.h"
#include "ui/items/PopupReward.h"
#include "ui/shop/ShopItem.h"
#include "ui/shop/ShopWidgets.h"

REGISTER_COMPONENT(RandomShopItem)
REGISTER_COMPONENT(RandomShopPanel)

using namespace ShopWidgets;

namespace {

const std::string resetProductId(PurchaseRules::randomShopId);

// This is a reference into the record itself, so drawing into it changes the player's data at
// once.
std::vector<int>& StoredDraw() { return User::instance->userInfo->randomShopIdxs; }

// Needs a draw that has passed IsValidDraw, since neither index is checked here. The offer lives
// in the static pools, so the reference outlasts a new draw.
const RandomShopInfo& OfferIn(size_t slot) {
    return RandomShopPools::All()[slot][StoredDraw()[slot]];
}

int DayLimit(const std::string& productId) { return ShopCsvData::dict.at(productId)->dayLimit; }

// Nothing grants a skill yet. Nor does anything take a drone, so nobody pays for its cubes.
bool IsEverSold(const RandomShopInfo& offer) {
    // A drone box at price 0 is therefore still given out, while one at 300 gems is not sold.
    constexpr RewardType drones[] = {RewardType::summonBox11Drone, RewardType::summonBox34Drone};
    return offer.reward.type != RewardType::skill &&
           (offer.price == 0 || std::ranges::count(drones, offer.reward.type) == 0);
}

// A limit below 1 means no limit. Offers that are never sold count as sold out too, so callers
// that need to tell the two apart must ask IsEverSold first.
bool IsSoldOut(const RandomShopInfo& offer) {
    int limit = DayLimit(offer.productId);
    return !IsEverSold(offer) ||
           (limit >= 1 && User::instance->GetPeriodProduct(offer.productId) >= limit);
}

void DrawAndSave() {
    RandomShopPools::Draw(StoredDraw(), Random::rules);
    std::string text;
    // Indices 2, 0 and 5 would become [2,0,5]. The opening bracket comes with the first index,
    // which is there because Draw leaves at least one entry for each pool.
    for (int idx : StoredDraw())
        text += (text.empty() ? "[" : ",") + std::to_string(idx);
    GameSaveDataManager::instance->SetString("randomShopIdxs", text + "]");
    GameSaveDataManager::instance->SaveToServerNow(false);
}

}  // namespace

void RandomShopPanel::OnCreated() {
    randomShopItems = ListEntries::For<RandomShopItem>(*object, RandomShopPools::All().size());
    for (int i = 0; auto& slot : randomShopItems) {
        noticeObject->noticeChildren.push_back(slot->iconNotice);
        // The index is captured by value and raised in the same step, so each button keeps the
        // number of its own slot. That number also selects the pool.
        slot->buttonBuy->eventClick.Add(this, [this, idx = i++] { OnClickBuy(idx); });
        SetShown(slot->item, false);
    }
    noticeObject->noticeChildren.push_back(noticeAdReset);
    noticeObject->Init();
    buttonReset->eventClick.Add(this, &RandomShopPanel::OnClickReset);
    // A record without a draw, or with one that no longer fits the pools, gets a new draw instead
    // of being shown.
    if (RandomShopPools::IsValidDraw(StoredDraw()))
        RefreshItems();
    else
        ResetItems();
    User::instance->eventAttendance.Add(this, &RandomShopPanel::OnAttendance);
}

void RandomShopPanel::ResetItems() {
    ServerRequest{.action = "/checkUpdate",
                  .allow = [this](bool value) { SetButtonInteractables(value); },
                  .show = [](const Json&) { DrawAndSave(); },
                  .refused = ServerRequest::SayNothing,
                  .failed = ServerRequest::Logs("랜덤상점 인터넷 연결 실패.")}
        .Send(this)
        .Then(this, [this](const Json&) { RefreshItems(); });
}

void RandomShopPanel::RefreshItems() {
    // Comes before the check of the draw, so the reset button and its count are right even when
    // there are no offers to show.
    RefreshCountAndNotice();
    if (!RandomShopPools::IsValidDraw(StoredDraw()))
        return;
    for (size_t i = 0; i < randomShopItems.size(); ++i) {
        RandomShopItem& slot = *randomShopItems[i];
        const RandomShopInfo& offer = OfferIn(i);
        slot.item->SetReward(offer.reward);
        slot.textName->text = slot.item->skillCsvData
                                  ? slot.item->skillCsvData->skillName
                                  : VEKReward::GetShopRewardName(offer.reward.type);
        slot.textPrice->text = offer.price != 0 ? Amount(offer.price) : LC("무료");
        slot.objectBuyed->SetActive(IsSoldOut(offer));
        // A tick or "Sold Out" would say that the player has had it.
        const bool isEverSold = IsEverSold(offer);
        for (const char* sign : {"Shade/Mark", "Sign/Label"})
            slot.objectBuyed->Find(sign)->SetActive(isEverSold);
        slot.objectBuyed->Find("Sign/NeverSold")->SetActive(!isEverSold);
        // The notice marks a free offer that can still be taken today. A free offer without a day
        // limit gets none, or the notice would never go out.
        slot.iconNotice->SetNotice(offer.price == 0 && DayLimit(offer.productId) >= 1 &&
                                   !IsSoldOut(offer));
    }
}

void RandomShopPanel::RefreshCountAndNotice() {
    int count = std::max(0, User::instance->GetPeriodProduct(resetProductId));
    int limit = DayLimit(resetProductId);
    textResetTime->text = Format(LC("일일 {0}/{1}회"), count, limit);
    buttonReset->interactable = count < limit;
    noticeAdReset->SetNotice(count < limit);
}

void RandomShopPanel::OnClickBuy(int idx) {
    if (!RandomShopPools::IsValidDraw(StoredDraw()))
        return;
    const RandomShopInfo& offer = OfferIn(idx);
    // Must come before the sold-out test, which is also true for these offers and would give the
    // wrong message.
    if (!IsEverSold(offer))
        return AlertUI::Show("비매품");
    if (IsSoldOut(offer))
        return AlertUI::Show("더 이상 구입할 수 없습니다.");
    if (offer.price > 0 && Pledge::Spare("allDia") < offer.price)
        return AlertUI::Show("보석이 부족합니다.");
    std::string name = VEKReward::GetShopRewardName(offer.reward.type);
    if (offer.price == 0)
        return PurchaseProduct(offer.productId, offer.reward, 0, name);
    // The offer is copied into the callback, so the player buys what the question showed even if a
    // new draw is made meanwhile.
    PopupConfirm::instance->SetTitleItemAndDescAndPrice(
        LC("상품 구입"), Format(LC("{0}\n구입 하시겠습니까?"), name), offer.reward,
        Amount(offer.price), PriceIcon(ShopCsvData::PriceType::dia), false,
        [this, offer, name] { PurchaseProduct(offer.productId, offer.reward, offer.price, name); });
}

void RandomShopPanel::PurchaseProduct(const std::string& productId, const VEKReward& reward,
                                      int price, const std::string& productName) {
    // The gems are set aside until the purchase has been counted, so that they cannot be pledged
    // twice. The balance may have changed since the click, hence the second check for a shortage.
    auto pledge = Pledge::Take("allDia", price);
    if (!pledge)
        return AlertUI::Show("보석이 부족합니다.");
    if (price > 0)
        ShowWait();
    // The callback may outlive the panel: it works on copies and touches the panel through self
    // alone, so the goods are granted even if the panel has gone.
    ShopItem::PurchaseProduct(productId, {}, {}, 1, [=, self = Ref(this)] {
        pledge->Release();
        User& user = *User::instance;
        UserLogRow log{.eventName = "상점", .type = "랜덤", .cause = "구입", .detail = productName};
        UserLogRow paid = log;
        paid.resourceType = "보석";
        // Read before the gems are subtracted: with 1000 gems and a price of 300, the row is
        // filled with 1000 and -300.
        paid.resource = user.userInfo->AllDia();
        paid.resourceDelta = -price;
        user.userInfo->SubtractDia(price, paid);
        VEKReward granted = reward;
        user.GetReward(granted, log);
        PopupReward::instance->SetRewards({granted}, "", LC("상품 구입"));
        user.AddQuestCount(QuestMission::buyRandom, 1);
        if (self)
            self->RefreshItems();
    });
}

void RandomShopPanel::OnClickReset() {
    WatchAdFor(this, resetProductId, [this](bool result) { RewardAdResultCallback(result); });
    UiSound::Play(&AudioClips::costumeSelectSound);
}

void RandomShopPanel::RewardAdResultCallback(bool result) {
    // The new draw waits until the reset has been counted under its own product id, which is what
    // RefreshCountAndNotice compares with the day limit.
    if (AcceptAdResult(result))
        ShopItem::PurchaseProduct(resetProductId, {}, {}, 0, [self = Ref(this)] {
            User::instance->ResetRandomShopItems();
            if (self)
                self->ResetItems();
        });
}

void RandomShopPanel::SetButtonInteractables(bool value) {
    buttonReset->interactable = value;
    for (RandomShopItem* slot : randomShopItems)
        slot->buttonBuy->interactable = value;
}
