#pragma once

#include <string_view>

#include "server/store/Player.h"

class ShopCsvData;

// Purchases and the player's record. The rules that the game follows too are in
// data/rules/PurchaseRules.h.
namespace server {

// Why the player may not buy so many of it now; empty when nothing stands in the way. Goods that
// have been paid with money are delivered whatever the date and the limits: the store may report
// them days later, or twice when a slow payment was tried again.
std::string_view WhyNotSold(const ShopCsvData& product, const Player& player, int count, Time now,
                            bool isPaid = false);

// Whether the product is an advertisement of which there is one in each quarter of a day. That of
// the random shop is none.
bool IsTimedAd(const ShopCsvData& product);
bool IsAdDue(const ShopCsvData& product, const Player& player, Time now);

// `attendanceStep` is the level of the attendance quest, at which a membership begins.
void CountPurchase(const ShopCsvData& product, Player& player, int count, int attendanceStep,
                   Time now);

}  // namespace server
