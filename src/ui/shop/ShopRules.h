#pragma once

#include <optional>
#include <string>

#include "data/tables/ShopCsvData.h"
#include "engine/text/DateTime.h"

// Prices, limits and dates of the shop's products. `inPeriod` is how often one was bought in its
// day, week or month, and -1 for never; times are the server's, at the game's offset.
namespace ShopRules {

// A currency that is a plain number of the player's record.
struct Coin {
    const char *field, *logName, *shortage;
};
const Coin* CoinOf(ShopCsvData::PriceType priceType);  // none for gems, money and the like
// The same for gems too, as Pledge names them.
const Coin* PurseOf(ShopCsvData::PriceType priceType);

// Of one unit. Several units at once all cost this step.
int PriceStep(const ShopCsvData& row, int inPeriod);
// How many units the limits of day, week and month leave; `room` stands for one that is not set.
// What is sold for a weekday or for a span of days is sold singly.
int UnitsLeft(const ShopCsvData& row, int inPeriod, int room);
// From 1 to `max`, by the share of its way that a slider has gone.
int CountAt(float share, int64_t max);
// Gold and ingots raised by a bonus in percent, as a big amount.
VEKReward WithBonus(const VEKReward& reward, double goldBonus, double ingotBonus);

std::optional<DateTimeOffset> SaleEnd(const ShopCsvData& row);  // the end of its last day
bool IsWithinDates(const ShopCsvData& row, DateTimeOffset now);
// Until a random package gives way to the next; 0 in a category that has no such rhythm.
double SecondsToNextPackage(ShopCsvData::Category category, DateTimeOffset now);
int DaysToNextWeek(DateTimeOffset now);
int DaysToNextMonth(const ShopCsvData& row, DateTimeOffset now);  // or to the end of its sale

}  // namespace ShopRules
