#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "core/collections/OrderedMap.h"
#include "data/tables/ShopCsvData.h"
#include "engine/text/DateTime.h"

// What the shop's limits allow, what a purchase counts for, and what a new day does to the counts.
// Game and server keep the same counts, each for itself; only the server's are stored.
namespace PurchaseRules {

using Counts = OrderedMap<std::string, int>;  // by product

// A player's counts, wherever they are kept.
struct Book {
    Counts& ever;
    // Until a limit begins anew: days that the product still lasts, the weekday of a weekday's
    // offer, purchases so far, or the day of attendance on which a membership was bought.
    Counts& inPeriod;
    int& cash;  // all that was paid with money
};

constexpr std::string_view randomShopId = "random_shop";  // an advertisement that draws new offers

// `attendanceStep` is the level of the attendance quest, at which a membership begins.
void Count(Book book, const std::string& productId, int count, int attendanceStep);

// How many units the limits of day, week and month leave; `room` stands for one that is not set.
// What is sold for a weekday or for a span of days is sold singly. `inPeriod` is the product's
// count there, and -1 when it has none.
int UnitsLeft(const ShopCsvData& product, int inPeriod, int room);

std::optional<DateTimeOffset> SaleEnd(const ShopCsvData& product);  // the end of its last day
// The end of an offer that lasts some days for each player: from the account's beginning, unless
// the player's record has a date for it.
DateTimeOffset OwnSaleEnd(const ShopCsvData& product, DateTimeOffset accountMade,
                          std::optional<DateTimeOffset> ownDate);
bool IsWithinDates(const ShopCsvData& product, DateTimeOffset now);

// Products that last lose a day, and limits begin anew.
void BeginDay(Counts& inPeriod, bool isNewWeek, bool isNewMonth);
// The random shop has new offers, which nobody has bought.
void ForgetRandomOffers(Counts& inPeriod);
// The limits of what event coins buy begin anew with each season of events.
void ForgetExchanges(Counts& ever);

// A membership covers a round of thirty days of attendance: the step at which that one began.
constexpr int MembershipRound(int attendanceStep) { return attendanceStep / 30 * 30; }

// How many of a member's days count as claimed after a purchase. They begin with its round, unless
// it continues a membership that still has a day to claim. `before` is the step at which that one
// was bought, and negative when there was none.
constexpr int MembershipLevel(int claimed, int before, int attendanceStep) {
    bool owesDays = before >= 0 && MembershipRound(before) >= MembershipRound(claimed);
    bool follows = MembershipRound(attendanceStep) <= MembershipRound(before) + 30;
    return owesDays && follows ? claimed : MembershipRound(attendanceStep);
}

}  // namespace PurchaseRules
