#include "data/rules/PurchaseRules.h"
#include "engine/text/Utf.h"
#include "server/actions/Action.h"
#include "server/base/Input.h"
#include "server/rules/Access.h"
#include "server/rules/Purchases.h"
#include "server/store/Receipts.h"

// The server counts purchases and keeps their limits. The game takes the price and gives the goods,
// except those for real money, which come by mail.
namespace server {
namespace {
using PriceType = ShopCsvData::PriceType;

constexpr int mostAtOnce = 1000;

const ShopCsvData& ProductOf(const Call& call) {
    auto row = ShopCsvData::dict.Find(call.Text("productId"));
    Require(row, reasons::bad);
    return **row;
}

// The game does the same to its quests, but its next save may never come. `before` is the product's
// count in its period until now.
void NoteInQuests(Call& call, const ShopCsvData& product, int before) {
    Possessions owned = call.PossessionsOf(call.player);
    const std::string& id = product.productId;
    Quest quest = owned.FindQuest(id).value_or(Quest());
    if (product.category == ShopCsvData::Category::dia)
        quest.count = std::max(quest.count, 1);
    else if (id == GameConst::BattlePassId)
        quest.level = call.player.passSeason.number;
    else if (id == GameConst::ShopMembershipId && product.period < 1)
        quest.level =
            PurchaseRules::MembershipLevel(quest.level, before, call.player.periodProducts[id]);
    else
        return;
    owned.Put(id, quest);
}

// A pass or a membership for a time that the player has already paid for. Its receipt stays good,
// and the game brings it again at each start until it is worth its money.
bool IsPaidAlready(Call& call, const ShopCsvData& product) {
    Possessions owned = call.PossessionsOf(call.player);
    auto levelOf = [&](std::string_view id) { return owned.FindQuest(id).value_or(Quest()).level; };
    if (product.productId == GameConst::BattlePassId)
        return levelOf(product.productId) >= call.player.passSeason.number;
    const int* boughtAt = call.player.periodProducts.Find(product.productId);
    return product.productId == GameConst::ShopMembershipId && boughtAt &&
           PurchaseRules::MembershipRound(*boughtAt) >=
               PurchaseRules::MembershipRound(levelOf("attendance"));
}

void DeliverByMail(Call& call, const ShopCsvData& product) {
    bool isFirstPack =
        !product.rewardsOnePlusOneForDia.empty() &&
        call.PossessionsOf(call.player).FindQuest(product.productId).value_or(Quest()).count == 0;
    if (!product.rewards.empty())
        call.MailboxOf(call.player)
            .SendPaid("상품 구입", "구입해 주셔서 감사합니다.",
                      isFirstPack ? product.rewardsOnePlusOneForDia : product.rewards);
}

void Sell(Call& call, const ShopCsvData& product) {
    bool isCash = product.priceType == PriceType::cash;
    int count = GetFieldInt(call.body, "count", 1);
    // One receipt pays for one piece.
    Require(count >= 1 && count <= (isCash ? 1 : mostAtOnce), reasons::bad);
    bool isPaid = isCash && !call.Text("rawreceipt").empty();
    if (isPaid)
        Require(receipts::Use(call.db, call.Text("rawreceipt")), reasons::alreadyUsed);
    std::string_view whyNot = WhyNotSold(product, call.player, count, call.now, isPaid);
    Require(whyNot.empty(), whyNot);
    Require(!isPaid || !IsPaidAlready(call, product), reasons::sold);

    const int* inPeriod = call.player.periodProducts.Find(product.productId);
    int before = inPeriod ? *inPeriod : -1;
    auto attendance = call.PossessionsOf(call.player).FindQuest("attendance");
    CountPurchase(product, call.player, count, attendance ? attendance->level : 1, call.now);
    if (isCash) {
        DeliverByMail(call, product);
        NoteInQuests(call, product, before);
    }
}

void BuyProduct(Call& call) {
    const ShopCsvData& product = ProductOf(call);
    if (!call.repeated)
        Sell(call, product);
    if (IsTimedAd(product))
        call.reply.Set("lastRewardAdTime", DateText(call.player.lastRewardAdTime));
}

void CheckRewardAd(Call& call) {
    const ShopCsvData& product = ProductOf(call);
    Require(IsAdDue(product, call.player, call.now), reasons::tooEarly);
    if (IsTimedAd(product))
        call.player.rewardAdAllowed = call.now;
}

void RewardCouponCode(Call& call) {
    // Nobody has to care for capitals, or for a blank that was copied too.
    auto isMeant = [code = ToLower(Trimmed(call.Text("couponCode")))](std::string_view other) {
        return ToLower(other) == code;
    };
    for (const auto& [code, used] : call.player.coupons) {
        if (!isMeant(code))
            continue;
        // Of a game that numbers nothing, so soon after, it may be the same request.
        bool mayBeRepeated = !call.IsNumbered() && call.now >= used && call.now <= used + minute;
        Require(call.repeated || mayBeRepeated, reasons::couponUsed);
        return;
    }
    auto coupon = std::ranges::find_if(call.settings.coupon, isMeant, &Settings::Coupon::code);
    Require(coupon != call.settings.coupon.end() && call.now < coupon->until, reasons::coupon);
    call.player.coupons[coupon->code] = call.now;
    call.MailboxOf(call.player)
        .Send(call.settings, "쿠폰 보상", "쿠폰을 사용해 주셔서 감사합니다.", coupon->rewards);
}

void ResetProducts(Call& call) {
    Require(IsDeveloper(call.settings, call.player), reasons::noRight);
    call.player.purchasedProducts.clear();
    call.player.periodProducts.clear();
    call.player.purchasedAhead.clear();
    call.player.periodAhead.clear();
    call.player.lastRewardAdTime = never;
    call.reply.Set("lastRewardAdTime", DateText(never));
}

// Sends plenty of the kind that the body names, or gems.
void CheatResources(Call& call) {
    Require(IsDeveloper(call.settings, call.player), reasons::noRight);
    auto type = ParseEnum<RewardType>(call.Text("type")).value_or(RewardType::dia);
    bool isPlentiful = type == RewardType::gold || type == RewardType::ingot;
    VEKReward reward = RewardOf(type, isPlentiful ? 1'000'000'000 : 10'000);
    Require(IsPayable(reward), reasons::bad);
    call.MailboxOf(call.player).Send(call.settings, "테스트 자원", "", {reward});
}

void MakeCraft(Call&) { throw Refusal{reasons::notYet}; }

constexpr Action actions[] = {{"/buyProduct", BuyProduct, Action::Kind::counting},
                              {"/checkRewardAd", CheckRewardAd},
                              {"/rewardCouponCode", RewardCouponCode, Action::Kind::counting},
                              {"/resetProducts", ResetProducts},
                              {"/cheatResources", CheatResources},
                              {"/makeCraft", MakeCraft}};
}  // namespace

Actions ShopActions() { return actions; }

}  // namespace server
