#include "server/rules/Purchases.h"

#include <climits>

#include "data/GameConst.h"
#include "data/tables/ShopCsvData.h"
#include "server/base/Refusal.h"

namespace server {
namespace {
using PriceType = ShopCsvData::PriceType;

constexpr std::string_view randomShopId = "random_shop";

int CountOf(const Player::Counts& counts, const std::string& id, int absent) {
    const int* count = counts.Find(id);
    return count ? *count : absent;
}

void Raise(int& count, int by) { count = int(std::min<int64_t>(int64_t(count) + by, INT_MAX)); }

bool IsOnSale(const ShopCsvData& product, const Player& player, Time now) {
    const Time* ownEnd = player.myDateTimes.Find(product.productId);
    if (product.saleDay > 0 &&
        now >= (ownEnd ? *ownEnd : player.createdDate + product.saleDay * day))
        return false;
    // The last day of a sale belongs to it.
    return now >= ParseDate(product.fromDate).value_or(never) &&
           now < ParseDate(product.untilDate).value_or(forever) + day &&
           player.Counter("clearedChapterNum") >= product.needChapterNum &&
           (product.priceType != PriceType::cash || product.sale >= 1);
}

bool HasRoomInPeriod(const ShopCsvData& product, const Player& player, int count) {
    int bought = CountOf(player.periodProducts, product.productId, -1);
    if (product.period >= 1 || product.weeklyIntIdx >= 0)
        return bought < 0 && count == 1;
    return std::ranges::all_of(
        std::array{product.dayLimit, product.weeklyLimit, product.monthlyLimit},
        [&](int limit) { return limit <= 0 || count <= limit - std::max(0, bought); });
}

bool IsRandomOffer(std::string_view id) {
    return id.size() > 6 && id.starts_with("random") && id[6] >= '0' && id[6] <= '5';
}

bool OutlastsTheDay(const std::string& id, int count, bool isNewWeek, bool isNewMonth) {
    if (id == GameConst::ShopMembershipId)
        return true;
    auto row = ShopCsvData::dict.Find(id);
    if (!row)
        return false;
    const ShopCsvData& product = **row;
    if (product.monthlyLimit > 0)
        return !isNewMonth;
    if (product.weeklyLimit > 0)
        return !isNewWeek;
    return product.weeklyIntIdx < 0 && product.priceType != PriceType::dia && product.period > 0 &&
           count >= 0;
}

void KeepCounts(Player::Counts& counts, auto stays) {
    Player::Counts kept;
    for (const auto& [id, count] : counts)
        if (stays(id, count))
            kept.Add(id, count);
    counts = std::move(kept);
}
}  // namespace

std::string_view WhyNotSold(const ShopCsvData& product, const Player& player, int count, Time now) {
    int ever = CountOf(player.purchasedProducts, product.productId, 0);
    if (!IsOnSale(product, player, now) ||
        (product.limitCount > 0 && count > product.limitCount - ever))
        return reasons::sold;
    return HasRoomInPeriod(product, player, count) ? "" : reasons::soldToday;
}

bool IsTimedAd(const ShopCsvData& product) {
    return product.priceType == PriceType::ad && product.productId != randomShopId;
}

bool IsAdDue(const ShopCsvData& product, const Player& player, Time now) {
    auto quarter = [](Time time) { return PeriodsSince(never, time, 6 * hour); };
    return product.priceType == PriceType::ad && WhyNotSold(product, player, 1, now).empty() &&
           (!IsTimedAd(product) || quarter(now) > quarter(player.lastRewardAdTime));
}

void CountPurchase(const ShopCsvData& product, Player& player, int count, int attendanceStep,
                   Time now) {
    const std::string& id = product.productId;
    Raise(player.purchasedProducts[id], count);
    if (product.priceType == PriceType::cash && !product.intPrices.empty())
        Raise(player.totalPurchasedCash, product.intPrices[0]);

    if (product.period >= 1)
        player.periodProducts[id] = product.period - 1;
    else if (product.weeklyIntIdx >= 0)
        player.periodProducts[id] = product.weeklyIntIdx;
    else if (product.monthlyLimit > 0 || product.weeklyLimit > 0 || product.dayLimit > 0 ||
             product.intPrices.size() > 1)
        Raise(player.periodProducts[id], count);
    else if (id == GameConst::ShopMembershipId)
        player.periodProducts[id] = attendanceStep;

    if (id == randomShopId)
        KeepCounts(player.periodProducts, [](auto& id, int) { return !IsRandomOffer(id); });
    if (IsTimedAd(product))
        player.lastRewardAdTime = now;
}

void ForgetExchanges(Player& player) {
    KeepCounts(player.purchasedProducts, [](const std::string& id, int) {
        auto row = ShopCsvData::dict.Find(id);
        return !row || (*row)->priceType != PriceType::eventCoin;
    });
}

void AgePeriodProducts(Player& player, bool isNewWeek, bool isNewMonth) {
    for (auto& [id, count] : player.periodProducts)
        if (auto row = ShopCsvData::dict.Find(id); row && (*row)->period > 0)
            count--;
    KeepCounts(player.periodProducts, [&](const std::string& id, int count) {
        return OutlastsTheDay(id, count, isNewWeek, isNewMonth);
    });
}

}  // namespace server
