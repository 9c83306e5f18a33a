#pragma once

#include <string>

#include "data/tables/ShopCsvData.h"
#include "engine/text/DateTime.h"

// How the shop's screens show prices and dates. `inPeriod` is how often a product was bought in its
// day, week or month, and -1 for never; times are the server's, at the game's offset. What may be
// bought is in data/rules/PurchaseRules.h.
namespace ShopRules {

// A currency that is a plain number of the player's record.
struct Coin {
    const char *field, *logName, *shortage;
};
const Coin* CoinOf(ShopCsvData::PriceType priceType);  // none for gems, money and the like
// The currency that Pledge holds back, gems among them.
const Coin* PurseOf(ShopCsvData::PriceType priceType);

// The price of one unit. Several units at once all cost this step.
int PriceStep(const ShopCsvData& row, int inPeriod);
// How many units a slider stands for, from 1 to `max`, by the share of its way that it has gone.
int CountAt(float share, int64_t max);
// Gold and ingots raised by a bonus in percent, as a big amount.
VEKReward WithBonus(const VEKReward& reward, double goldBonus, double ingotBonus);

// The time until a random package gives way to the next; 0 in a category without such a rhythm.
double SecondsToNextPackage(ShopCsvData::Category category, DateTimeOffset now);
int DaysToNextWeek(DateTimeOffset now);
int DaysToNextMonth(const ShopCsvData& row, DateTimeOffset now);  // or to the end of its sale

}  // namespace ShopRules
