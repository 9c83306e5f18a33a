/*
 * Works out the shop's prices, counts, bonuses and remaining times from its arguments and fixed
 * tables, without touching the player. Callers pass in the current time and the purchases made so
 * far.
 */
#include "ui/shop/ShopRules.h"

#include <algorithm>
#include <cmath>

#include "data/rules/PurchaseRules.h"

namespace ShopRules {

// The pointer leads into a static table and stays valid. Null means that the price is not in
// coins, which PurseOf and the purchase code rely on.
const Coin* CoinOf(ShopCsvData::PriceType priceType) {
    using enum ShopCsvData::PriceType;
    static const std::pair<ShopCsvData::PriceType, Coin> coins[] = {
        {mileage, {"mileage", "마일리지", "마일리지가 부족합니다."}},
        {guildCoin, {"guildCoin", "길드코인", "길드 코인이 부족합니다."}},
        {darkMatter, {"darkMatter", "암흑물질", "암흑물질이 부족합니다."}},
        {extraction, {"extraction", "돌파석", "돌파석이 부족합니다."}}};
    for (const auto& [type, coin] : coins)
        if (type == priceType)
            return &coin;
    return nullptr;
}

const Coin* PurseOf(ShopCsvData::PriceType priceType) {
    static const Coin gems{"allDia", "보석", "보석이 부족합니다."};
    return priceType == ShopCsvData::PriceType::dia ? &gems : CoinOf(priceType);
}

int PriceStep(const ShopCsvData& row, int inPeriod) {
    if (row.intPrices.empty())
        return 0;
    // With steps 100, 200 and 300, one purchase gives 200 and five give 300. A negative number
    // gives the first step.
    return row.intPrices[std::clamp(inPeriod, 0, int(row.intPrices.size()) - 1)];
}

int CountAt(float share, int64_t max) {
    // The fraction is cut off: half of a maximum of 10 gives 1 + 4.5, so 5.
    return max <= 1 ? 1 : int(1 + double(max - 1) * std::clamp(share, 0.f, 1.f));
}

VEKReward WithBonus(const VEKReward& reward, double goldBonus, double ingotBonus) {
    VEKReward copy = reward.Draw();
    if (copy.type == RewardType::gold || copy.type == RewardType::ingot) {
        double bonus = copy.type == RewardType::gold ? goldBonus : ingotBonus;
        // An amount of 101 with a bonus of 25 becomes 126.25, cut to 126.
        copy.doubleAmount = std::trunc(copy.amount * (1 + bonus * 0.01));
        copy.amount = 0;
    }
    return copy;
}

double SecondsToNextPackage(ShopCsvData::Category category, DateTimeOffset now) {
    double intoDay = now.TimeOfDay().TotalSeconds();
    // Skill packages change at noon and midnight: at 09:00 10800 seconds are left.
    if (category == ShopCsvData::Category::package_skill)
        return (now.Hour() < 12 ? 43200 : 86400) - intoDay;
    return category == ShopCsvData::Category::mileage ? DaysToNextWeek(now) * 86400 - intoDay : 0;
}

// Day 1 gives 7 and day 0 gives 1, so the week turns as day 1 begins.
int DaysToNextWeek(DateTimeOffset now) { return 7 - (now.DayOfWeek() + 6) % 7; }

int DaysToNextMonth(const ShopCsvData& row, DateTimeOffset now) {
    // A day that has begun counts as whole: 2.3 days left become 3.
    if (auto end = PurchaseRules::SaleEnd(row))
        return int(std::nearbyint((*end - now).TotalDays() + .5));
    return (DateTimeOffset(now.Year(), now.Month(), 1).AddMonths(1) - now.Date()).Days();
}

}  // namespace ShopRules
