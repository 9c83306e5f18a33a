/*
 * Checks a purchase against the player's record, and counts it there. `WhyNotSold` changes
 * nothing, and `IsAdDue` builds on it; `CountPurchase` does no checking, so the question has to be
 * asked before. There is one count for all time and one for the current period, and each has a
 * second copy for a day that has been answered but not yet taken over.
 */
#include "server/rules/Purchases.h"

#include <algorithm>
#include <climits>
#include <utility>

#include "data/rules/AdRules.h"
#include "data/rules/PurchaseRules.h"
#include "server/base/Refusal.h"

namespace server {
namespace {
using PriceType = ShopCsvData::PriceType;

int CountOf(const Player::Counts& counts, const std::string& id, int absent) {
    const int* count = counts.Find(id);
    return count ? *count : absent;
}

bool IsInSeason(const ShopCsvData& product, const Player& player, Time now) {
    const Time* own = player.myDateTimes.Find(product.productId);
    // With `saleDay` the player has a sale of their own, which may be over while the general dates
    // still run. Both have to hold.
    if (product.saleDay > 0 &&
        DateOf(now) >= PurchaseRules::OwnSaleEnd(product, DateOf(player.createdDate),
                                                 own ? std::optional(DateOf(*own)) : std::nullopt))
        return false;
    return PurchaseRules::IsWithinDates(product, DateOf(now));
}

bool IsOnSale(const ShopCsvData& product, const Player& player) {
    return player.Counter("clearedChapterNum") >= product.needChapterNum &&
           (product.priceType != PriceType::cash || product.sale >= 1);
}

// A second game without advertisements is no more than the first.
bool HasGoods(const ShopCsvData& product) {
    return std::ranges::any_of(product.rewards, [](const VEKReward& reward) {
        return reward.type != RewardType::adRemove;
    });
}
}  // namespace

std::string_view WhyNotSold(const ShopCsvData& product, const Player& player, int count, Time now,
                            bool isPaid) {
    int ever = CountOf(player.purchasedProducts, product.productId, 0);
    if (!IsOnSale(product, player) || (!isPaid && !IsInSeason(product, player, now)))
        return reasons::sold;
    // Payment does not help a product that `IsOnSale` refuses, and one that holds nothing but
    // `adRemove` goes on to the limits below.
    if (isPaid && HasGoods(product))
        return "";
    // A limit of 3 with 2 bought leaves 1, so a `count` of 2 is refused.
    if (product.limitCount > 0 && count > product.limitCount - ever)
        return reasons::sold;
    // Here -1 tells a product without an entry in this period from one that is counted as 0.
    int inPeriod = CountOf(player.periodProducts, product.productId, -1);
    return count <= PurchaseRules::UnitsLeft(product, inPeriod, INT_MAX) ? "" : reasons::soldToday;
}

bool IsTimedAd(const ShopCsvData& product) {
    return product.priceType == PriceType::ad && product.productId != PurchaseRules::randomShopId;
}

bool IsAdDue(const ShopCsvData& product, const Player& player, Time now) {
    return product.priceType == PriceType::ad && WhyNotSold(product, player, 1, now).empty() &&
           (!IsTimedAd(product) ||
            DateOf(now) >= AdRules::NextOffer(DateOf(player.lastRewardAdTime)));
}

void CountPurchase(const ShopCsvData& product, Player& player, int count, int attendanceStep,
                   Time now) {
    int cashAhead = 0;  // money is counted once, whatever the day
    // Both books are counted, or a purchase made between the answer and the takeover would vanish
    // when the copies replace the counts.
    for (PurchaseRules::Book book :
         {PurchaseRules::Book{player.purchasedProducts, player.periodProducts,
                              player.totalPurchasedCash},
          {player.purchasedAhead, player.periodAhead, cashAhead}}) {
        PurchaseRules::Count(book, product.productId, count, attendanceStep);
        if (product.productId == PurchaseRules::randomShopId)
            PurchaseRules::ForgetRandomOffers(book.inPeriod);
    }
    // It takes the offer of the quarter in which it began.
    if (IsTimedAd(product)) {
        // The permission is used up here, so it can't date a second advertisement. Without one the
        // present time counts.
        Time began = std::exchange(player.rewardAdAllowed, never);
        player.lastRewardAdTime = began == never ? now : began;
    }
}

}  // namespace server
