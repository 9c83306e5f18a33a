// The one way by which every product is bought: the server agrees, the device applies.
#include "data/GameConst.h"
#include "data/rules/PurchaseRules.h"
#include "net/GameSaveDataManager.h"
#include "net/HttpNetworkManager.h"
#include "player/Pledge.h"
#include "player/User.h"
#include "services/Analytics.h"
#include "ui/framework/AlertUI.h"
#include "ui/framework/LocalizeString.h"
#include "ui/framework/PopupSimpleConfirm.h"
#include "ui/framework/ServerRequest.h"
#include "ui/items/PopupReward.h"
#include "ui/shop/ShopItem.h"
#include "ui/shop/ShopRules.h"
#include "ui/shop/ShopWidgets.h"
#include "ui/store/StorePurchaseManager.h"

namespace {

using PriceType = ShopCsvData::PriceType;

// One purchase as the helpers below see it. It refers to its table row without owning it, so it is
// built anew for each step and must not be kept while a reply is awaited.
struct Purchase {
    const ShopCsvData& row;
    // Kept as the caller gave it, for the logs and the title, where 0 means that no number was
    // chosen. Amounts go by Units().
    int count;
    int unitPrice;  // the step that the player was shown
    std::string transactionID;
    ShopItem::Action onSuccess;

    int Units() const { return std::max(1, count); }
    bool IsCash() const { return row.priceType == PriceType::cash; }
    // Every unit costs the same step: 3 units at a step of 100 cost 300, even if the next step is
    // dearer.
    int Price() const { return unitPrice * Units(); }
    std::string Category() const { return ShopItem::GetCategoryKoStr(row.category); }
};

void Tell(const std::string& text) {
    PopupSimpleConfirm::instance->SetTitleAndDesc(LC("안내"), text);
}

void Refuse(const Purchase& purchase, const Json& reply) {
    // A receipt that was redeemed before only lacks its confirmation.
    bool redeemed = purchase.IsCash() && GetFieldString(reply, "failReason") == "alreadyUsed";
    // A cash purchase is reported to the store manager even when the server refuses it. An already
    // redeemed receipt is confirmed with true, as Apply does after a success, and the player is
    // told nothing.
    if (purchase.IsCash())
        StorePurchaseManager::instance->ConfirmPendingPurchase(purchase.row.productId, redeemed);
    if (!redeemed)
        ServerRequest::TellReason(reply);
}

// For a cash product without rewards whose caller gave no callback. Nothing is granted here; the
// player is told and the purchase is logged.
void AnnounceService(const Purchase& purchase) {
    const ShopCsvData& row = purchase.row;
    Tell(Format(LC("{0} 상품을 구입하였습니다."), row.name));
    HttpNetworkManager::instance->ReqInfoUserLog(
        {.eventName = "상점", .type = purchase.Category(), .cause = "인앱", .detail = row.name});
}

// Cash rewards do not pass through Grant: the player is sent to the mailbox for them. The log
// carries the index of the first mail in the list, if there is one.
void AnnounceMail(const Purchase& purchase) {
    const ShopCsvData& row = purchase.row;
    const User& user = *User::instance;
    Tell(Format(LC("{0} 상품을 구입하였습니다.\n우편함에서 상품을 받을 수 있습니다."), row.name));
    HttpNetworkManager::instance->ReqInfoUserLog(
        {.eventName = "상점",
         .type = purchase.Category(),
         .cause = "인앱",
         .detail = row.name,
         .result = user.mails.empty() ? "" : std::to_string(user.mails.front().mailIdx)});
    Analytics::LogEvent("in_app_purchase_custom",
                        Json::Object({{"productId", row.productId},
                                      {"clearedChatperNum", user.userInfo->clearedChapterNum},
                                      {"userId", user.userInfo->userId}}));
    // Only rows with a token are tracked. Price and currency come from the store, since the row's
    // own price steps are for other currencies.
    if (!row.adjustToken.empty()) {
        auto [price, currency] =
            StorePurchaseManager::instance->GetPriceAndCurrencyCode(row.productId);
        Attribution::TrackEvent(row.adjustToken, price, currency, purchase.transactionID);
    }
}

// Turns the row's rewards into those for all units, hands them to the user and returns the same
// list for the reward popup.
std::vector<VEKReward> Grant(const Purchase& purchase) {
    std::vector<VEKReward> granted;
    for (const VEKReward& reward : purchase.row.rewards) {
        if (reward.type == RewardType::equipment && ShopItem::IsEquipable(reward.id)) {
            // Equipment gets an entry for each unit, so 3 units of one piece make 3 rewards. Other
            // rewards stay one entry with a larger amount.
            granted.insert(granted.end(), purchase.Units(), reward);
            continue;
        }
        VEKReward& all = granted.emplace_back(ShopWidgets::WithPlayerBonus(reward));
        // Both fields are multiplied because the quantity may sit in either: ShopRules::WithBonus
        // moves gold and ingots into doubleAmount.
        all.amount *= purchase.Units();
        all.doubleAmount *= purchase.Units();
    }
    for (VEKReward& reward : granted)
        User::instance->GetReward(
            reward, {.eventName = "상점",
                     .type = purchase.Category(),
                     .cause = LC(purchase.row.priceType == PriceType::ad ? "광고" : "자원구입"),
                     .detail = purchase.row.name,
                     .count = purchase.count});
    return granted;
}

// Takes the price by its kind: gems through SubtractDia, coins by their field's name. An
// advertisement costs nothing and is at most tracked.
void Pay(const Purchase& purchase) {
    const ShopCsvData& row = purchase.row;
    User& user = *User::instance;
    int total = purchase.Price();
    if (row.priceType == PriceType::dia) {
        user.userInfo->SubtractDia(total, {.eventName = LC("상점"),
                                           .type = purchase.Category(),
                                           .cause = LC("자원구입"),
                                           .detail = row.name,
                                           .resourceType = LC("보석안씀"),
                                           .count = purchase.count});
    } else if (const ShopRules::Coin* coin = ShopRules::CoinOf(row.priceType)) {
        // Subtracted before logging, so the log shows the balance that is left: 500 coins less 120
        // are logged as 380 with a change of -120.
        user.AddInt(coin->field, -total);
        HttpNetworkManager::instance->ReqInfoUserLog(
            {.eventName = "상점",
             .type = purchase.Category(),
             .cause = "자원구입",
             .detail = row.name,
             .resourceType = coin->logName,
             .resource = double(user.userInfo->IntField(coin->field)),
             .resourceDelta = -double(total),
             .count = purchase.count});
        // The quest advances by 1 for a purchase, however many units it had.
        if (row.priceType == PriceType::guildCoin)
            user.AddQuestCount(QuestMission::useGuildCoin, 1);
    } else if (row.priceType == PriceType::ad && !row.adjustToken.empty()) {
        Attribution::TrackEvent(row.adjustToken);
    }
}

std::string RewardTitle(const Purchase& purchase) {
    if (purchase.row.priceType == PriceType::ad)
        return LC("광고 보상");
    return purchase.count != 0 ? Format(LC("상품 구입 {0}회"), purchase.count) : LC("상품 구입");
}

// Carries out what the server has agreed to. The purchase is recorded first, then rewards and
// price follow, the store is told, and the save comes last so that it includes all of it.
void Apply(const Purchase& purchase, const Json& reply) {
    const ShopCsvData& row = purchase.row;
    User& user = *User::instance;
    // A reply without a readable time leaves the user's own time as it was.
    if (auto time = DateTimeOffset::Parse(GetFieldString(reply, "lastRewardAdTime")))
        user.SetLastRewardAdTime(*time);
    if (auto time = DateTimeOffset::Parse(GetFieldString(reply, "lastGoldAdTime")))
        user.SetLastGoldAdTime(*time);
    // Read before PurchaseProduct, because the membership level is worked out from the period
    // value before and after the purchase.
    int before = user.GetPeriodProduct(row.productId);
    user.PurchaseProduct(row.productId, purchase.Units());
    if (row.productId == GameConst::ShopMembershipId)
        user.SetQuestLevel(row.productId,
                           PurchaseRules::MembershipLevel(user.GetQuestLevel(row.productId), before,
                                                          user.GetPeriodProduct(row.productId)));

    // Without rewards nothing is granted or charged here. The caller's callback does the rest, and
    // the announcement is only for cash products that have none.
    if (row.rewards.empty()) {
        if (purchase.onSuccess)
            purchase.onSuccess();
        else if (purchase.IsCash())
            AnnounceService(purchase);
    } else if (purchase.IsCash()) {
        AnnounceMail(purchase);
    } else {
        std::vector<VEKReward> granted = Grant(purchase);
        Pay(purchase);
        PopupReward::instance->SetRewards(granted, "", RewardTitle(purchase));
        if (purchase.onSuccess)
            purchase.onSuccess();
    }
    // Told only after the product is recorded, so a stop before this point leaves the store's
    // purchase unconfirmed.
    if (purchase.IsCash())
        StorePurchaseManager::instance->ConfirmPendingPurchase(row.productId, true);
    GameSaveDataManager::instance->SaveToServerNow(false);
}

// Holds the price back while the server is asked. Tells the player when there is too little.
std::shared_ptr<Pledge> PledgePrice(const Purchase& purchase) {
    // A null purse means cash or an advertisement. Those get a pledge of 0, which is not null and
    // lets the purchase go on; a null pledge means that the player has too little.
    const ShopRules::Coin* purse = ShopRules::PurseOf(purchase.row.priceType);
    // Without goods it is the caller's to pay.
    if (!purse || purchase.row.rewards.empty())
        return std::make_shared<Pledge>("allDia", 0);
    auto pledge = Pledge::Take(purse->field, purchase.Price());
    if (!pledge)
        AlertUI::Show(purse->shortage);
    return pledge;
}

// A pass is one for the season that the player is in, and after midnight that may have ended.
// Whoever waits by then waits for something else, such as an advertisement.
Routine BuyPassInNewDay(std::string rawreceipt, std::string transactionID) {
    // The strings are held by value, since this routine outlives the call that started it. By the
    // time it resumes the day is counted, so PurchaseProduct does not send it back here.
    co_await Until([] { return User::instance->IsDayCounted() && !ShopWidgets::IsWaiting(); });
    ShopItem::PurchaseProduct(std::string(GameConst::BattlePassId), rawreceipt, transactionID);
}

}  // namespace

void ShopItem::PurchaseProduct(const std::string& productId, const std::string& rawreceipt,
                               const std::string& transactionID, int count,
                               Action successCallbackForNonCash, Action finalCallback) {
    if (productId == GameConst::BattlePassId && !User::instance->IsDayCounted()) {
        // The routine waits until no wait panel is up, so the panel has to close first or it would
        // hold up its own purchase.
        ShopWidgets::CloseWait();
        User::instance->StartRoutine(BuyPassInNewDay(rawreceipt, transactionID));
        return;
    }
    Json body = Json::Object({{"productId", productId}});
    if (!rawreceipt.empty())
        body.Set("rawreceipt", rawreceipt);
    if (count >= 1)
        body.Set("count", count);
    // Runs once for every outcome, including a price that cannot be pledged. The caller's final
    // callback comes last, when the wait is already closed.
    auto finish = [finalCallback, closeWait = ShopWidgets::WaitCloser()] {
        rewardHttpWait = nullptr;
        closeWait();
        if (finalCallback)
            finalCallback();
    };
    // Taken before the request, because Apply raises it. The price then stays at the step that was
    // shown, such as the second one after a single purchase.
    int inPeriod = User::instance->GetPeriodProduct(productId);
    // The tables may have been read again until the reply comes.
    auto purchase = [=] {
        const ShopCsvData& row = *ShopCsvData::dict.at(productId);
        return Purchase{row, count, ShopRules::PriceStep(row, inPeriod), transactionID,
                        successCallbackForNonCash};
    };
    auto pledge = PledgePrice(purchase());
    if (!pledge)
        return finish();
    // The pledge travels with the request, so the price stays held back until the reply. Agreement
    // leads to Apply, refusal to Refuse, and a failed request to a fixed message.
    ServerRequest{.action = "/buyProduct",
                  .body = std::move(body),
                  .pledge = pledge,
                  .settle = [=](const Json& reply) { Apply(purchase(), reply); },
                  .refused = [=](const Json& reply) { Refuse(purchase(), reply); },
                  .failed = ServerRequest::Tells("구입 실패.")}
        .Send()
        .FinallyAlways(finish);
}

// The panel goes up before the store is asked. PurchaseProduct closes it when it finishes,
// OnFailPurchase when the store gives up.
void ShopItem::BuyFromStore(const std::string& productId) {
    ShopWidgets::ShowWait();
    StorePurchaseManager::instance->BuyProduct(productId, PurchaseProduct, OnFailPurchase);
}

void ShopItem::OnFailPurchase() {
    Tell(LC("상품 구입을 실패하였습니다."));
    ShopWidgets::CloseWait();
}

std::string ShopItem::GetCategoryKoStr(ShopCsvData::Category category) {
    // Indexed by the category's number, so the order must follow the enum. A number past the last
    // name gets a blank one, as does a negative one, which turns huge as size_t.
    constexpr std::array names{"핫앤뉴", "패키지",   "보석",  "꾸미기", "일반",
                               "기타",   "마일리지", "길드",  "",       "",
                               "",       "암흑물질", "마력석"};
    return size_t(category) < names.size() ? names[size_t(category)] : "";
}

bool ShopItem::IsEquipable(const std::string& uniqueId) {
    // Ranks are tested first, as a reward may name one instead of a piece. An id that is neither a
    // rank nor in the table is not equipable.
    if (std::ranges::count(GameConst::EquipmentRankStrs, uniqueId) > 0)
        return true;
    EquipmentCsvData** row = EquipmentCsvData::dict.Find(uniqueId);
    return row && (*row)->IsEquipable();
}
