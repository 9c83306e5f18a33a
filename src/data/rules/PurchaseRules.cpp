/*
 * Keeps the counts behind the shop's limits. `Count` enters a purchase, `UnitsLeft` reads the
 * product's count in the period, and `BeginDay` and the two `Forget` functions remove what no
 * longer holds. What a count in `inPeriod` means depends on the product's row, so these functions
 * must agree on how they tell the kinds apart.
 */
#include "data/rules/PurchaseRules.h"

#include <algorithm>

#include "core/math/Saturating.h"
#include "data/GameConst.h"

namespace PurchaseRules {
namespace {
const ShopCsvData* Find(const std::string& productId) {
    ShopCsvData** row = ShopCsvData::dict.Find(productId);
    return row ? *row : nullptr;
}

void Raise(int& count, int by) { count = SaturatedSum(count, by); }

void Keep(Counts& counts, auto stays) {
    for (const std::string& id : counts.Keys())
        if (!stays(id))
            counts.erase(id);
}

bool HasPeriodLimit(const ShopCsvData& product) {
    return product.monthlyLimit > 0 || product.weeklyLimit > 0 || product.dayLimit > 0;
}

// The longest limit decides: with a monthly one, a new week changes nothing. Counts under a daily
// limit or rising prices alone end with each day.
bool OutlastsTheDay(const ShopCsvData& product, int count, bool isNewWeek, bool isNewMonth) {
    if (product.monthlyLimit > 0)
        return !isNewMonth;
    if (product.weeklyLimit > 0)
        return !isNewWeek;
    return product.weeklyIntIdx < 0 && product.priceType != ShopCsvData::PriceType::dia &&
           product.period > 0 && count >= 0;
}
}  // namespace

void Count(Book book, const std::string& productId, int count, int attendanceStep) {
    Raise(book.ever[productId], count);
    const ShopCsvData* product = Find(productId);
    if (!product)
        return;
    if (product->priceType == ShopCsvData::PriceType::cash && !product->intPrices.empty())
        Raise(book.cash, product->intPrices[0]);

    // The day of purchase is the first of the period: 3 days are stored as 2, become 1 and 0 on
    // the next two days, and run out at -1.
    if (product->period >= 1)
        book.inPeriod[productId] = product->period - 1;
    else if (product->weeklyIntIdx >= 0)
        book.inPeriod[productId] = product->weeklyIntIdx;
    // Several prices rise from purchase to purchase.
    else if (HasPeriodLimit(*product) || product->intPrices.size() > 1)
        Raise(book.inPeriod[productId], count);
    else if (productId == GameConst::ShopMembershipId)
        book.inPeriod[productId] = attendanceStep;
}

int UnitsLeft(const ShopCsvData& product, int inPeriod, int room) {
    if (product.weeklyIntIdx >= 0 || product.period >= 1)
        return inPeriod < 0 ? 1 : 0;
    // -1 means no purchases here, not one unit more: a limit of 3 leaves 3. With 2 bought under a
    // weekly limit of 5 and no other, the result is 3, or `room` if that is less.
    auto left = [&](int limit) { return limit > 0 ? limit - std::max(0, inPeriod) : room; };
    return std::min(
        {left(product.dayLimit), left(product.weeklyLimit), left(product.monthlyLimit)});
}

std::optional<DateTimeOffset> SaleEnd(const ShopCsvData& product) {
    // The last day belongs to the sale, so the end is a day after its date. An empty date sets no
    // end, nor does one that can't be parsed.
    auto lastDay =
        product.untilDate.empty() ? std::nullopt : DateTimeOffset::Parse(product.untilDate);
    return lastDay ? std::optional(*lastDay + TimeSpan::FromDays(1)) : std::nullopt;
}

DateTimeOffset OwnSaleEnd(const ShopCsvData& product, DateTimeOffset accountMade,
                          std::optional<DateTimeOffset> ownDate) {
    // The player's own date is the end itself; `saleDay` isn't added to it.
    return ownDate.value_or(accountMade + TimeSpan::FromDays(product.saleDay));
}

bool IsWithinDates(const ShopCsvData& product, DateTimeOffset now) {
    auto from = product.fromDate.empty() ? std::nullopt : DateTimeOffset::Parse(product.fromDate);
    auto end = SaleEnd(product);
    return (!from || now >= *from) && (!end || now <= *end);
}

void BeginDay(Counts& inPeriod, bool isNewWeek, bool isNewMonth) {
    // This must come before the sweep, which judges a period by the days left after today's loss.
    for (auto& [id, count] : inPeriod)
        if (const ShopCsvData* product = Find(id); product && product->period > 0)
            --count;
    Keep(inPeriod, [&](const std::string& id) {
        const ShopCsvData* product = Find(id);
        // A membership's entry is a step of attendance, which no new day ends. Other products
        // without a row in the shop table are dropped here, while the two functions below keep
        // them.
        return id == GameConst::ShopMembershipId ||
               (product && OutlastsTheDay(*product, inPeriod.at(id), isNewWeek, isNewMonth));
    });
}

void ForgetRandomOffers(Counts& inPeriod) {
    Keep(inPeriod, [](const std::string& id) {
        // A digit from 0 to 5 must follow "random", so the count of `randomShopId` itself stays.
        return !Find(id) || std::ranges::none_of(std::string_view("012345"), [&](char slot) {
            return id.find(std::string("random") + slot) != id.npos;
        });
    });
}

void ForgetExchanges(Counts& ever) {
    Keep(ever, [](const std::string& id) {
        const ShopCsvData* product = Find(id);
        return !product || product->priceType != ShopCsvData::PriceType::eventCoin;
    });
}

}  // namespace PurchaseRules
