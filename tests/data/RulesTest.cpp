/*
 * Checks the rules for purchases, advertisements, research, attendance and guilds as plain
 * calculations, with tables of inputs and expected results. No loop, file or server takes part:
 * dates and counts are handed in. The purchase test is the exception in one point, as it enters
 * its product in the shared ShopCsvData::dict for the time of each case.
 */
#include <gmock/gmock.h>

#include "data/rules/AdRules.h"
#include "data/rules/AttendanceRules.h"
#include "data/rules/GuildRules.h"
#include "data/rules/PurchaseRules.h"
#include "data/rules/ResearchRules.h"

using testing::ElementsAreArray;

TEST(Rules, APurchaseCountsUntilItsLimitBeginsAnew) {
    struct Case {
        const char* id;
        // A pointer to a member lets one loop set a different kind of limit for each case.
        int ShopCsvData::* limit;
        int value;
        int left, leftLater;  // units before and after the purchase
        // Bought, on the next day, in the next week and in the next month; -1: no longer counted.
        std::vector<int> counts;
    };
    // What is stored depends on the limit. Day, week and month store the 2 units bought, "three
    // days" stores a number that falls by one each day, 2, 1, 0, and is then gone, "friday" stores
    // its own 5, and "membership" stores the 17 handed to Count.
    for (const Case& c : std::initializer_list<Case>{
             {"day", &ShopCsvData::dayLimit, 3, 3, 1, {2, -1, -1, -1}},
             {"week", &ShopCsvData::weeklyLimit, 3, 3, 1, {2, 2, -1, -1}},
             {"month", &ShopCsvData::monthlyLimit, 3, 3, 1, {2, 2, 2, -1}},
             {"three days", &ShopCsvData::period, 3, 1, 0, {2, 1, 0, -1}},
             {"friday", &ShopCsvData::weeklyIntIdx, 5, 1, 0, {5, -1, -1, -1}},
             {"membership", &ShopCsvData::sale, 1, 999, 999, {17, 17, 17, 17}},
             {"any time", &ShopCsvData::sale, 1, 999, 999, {-1, -1, -1, -1}}}) {
        ShopCsvData product;
        product.productId = c.id;
        product.priceType = ShopCsvData::PriceType::cash;
        product.intPrices = {1200};
        // Has to come before the next line, which sets this same member for "friday".
        product.weeklyIntIdx = -1;
        product.*c.limit = c.value;
        // The dictionary points at a local product, so the entry is erased before the product's
        // scope ends.
        ShopCsvData::dict[c.id] = &product;
        PurchaseRules::Counts ever, inPeriod;
        // Two units cost 2400 but only 1000 fit below INT_MAX, so the sum must stop there instead
        // of overflowing.
        int cash = INT_MAX - 1000;
        auto counted = [&] { return inPeriod.contains(c.id) ? inPeriod.at(c.id) : -1; };

        EXPECT_EQ(PurchaseRules::UnitsLeft(product, counted(), 999), c.left) << c.id;
        PurchaseRules::Count({ever, inPeriod, cash}, c.id, 2, 17);
        EXPECT_EQ(std::pair(ever.at(c.id), cash), std::pair(2, INT_MAX)) << c.id;
        EXPECT_EQ(PurchaseRules::UnitsLeft(product, counted(), 999), c.leftLater) << c.id;
        std::vector<int> counts{counted()};
        for (auto [isNewWeek, isNewMonth] :
             {std::pair{false, false}, {true, false}, {true, true}}) {
            PurchaseRules::BeginDay(inPeriod, isNewWeek, isNewMonth);
            counts.push_back(counted());
        }
        EXPECT_THAT(counts, ElementsAreArray(c.counts)) << c.id;
        ShopCsvData::dict.erase(c.id);
    }
}

TEST(Rules, ARenewedMembershipKeepsTheDaysThatItOwes) {
    struct Case {
        int claimed, before, step, level;
    };
    // No result is below the days already claimed: step 59 with 45 claimed stays at 45, while step
    // 60 with 29 claimed moves up to 60.
    for (auto [claimed, before, step, level] : std::initializer_list<Case>{
             {0, -1, 35, 30}, {29, 3, 30, 29}, {30, 3, 31, 30}, {45, 30, 59, 45}, {29, 3, 60, 60}})
        EXPECT_EQ(PurchaseRules::MembershipLevel(claimed, before, step), level) << step;
}

TEST(Rules, AdvertisementsComeBackAtEveryQuarterOfTheGamesDay) {
    for (auto [hour, minute, next] : {std::array{0, 0, 6}, {5, 59, 6}, {17, 59, 18}, {18, 0, 24}}) {
        // The moment is handed over in UTC, so the rule must turn it back to the game's offset
        // before it looks at the hour. A quarter belongs to its beginning: 18:00 sharp waits until
        // 24.
        DateTimeOffset watched = DateTimeOffset(2026, 1, 5, hour, minute).ToOffset({});
        EXPECT_EQ(AdRules::NextOffer(watched),
                  DateTimeOffset(2026, 1, 5) + TimeSpan::FromHours(next));
    }
}

TEST(Rules, AnOfferForNewPlayersEndsByTheirOwnDate) {
    DateTimeOffset made(2026, 1, 5), own(2026, 2, 1);
    ShopCsvData product;
    product.saleDay = 7;
    EXPECT_EQ(PurchaseRules::OwnSaleEnd(product, made, {}), DateTimeOffset(2026, 1, 12));
    // The player's own date wins although it is later than the seven days from 5 January.
    EXPECT_EQ(PurchaseRules::OwnSaleEnd(product, made, own), own);
}

TEST(Rules, AResearchTakesTwiceAsLongAtEachLevelUpToNearlyADay) {
    // 90 seconds doubled three times is 720, and nine times 46080. Ten times would be 92160, so
    // the cap of 82800, 23 hours, takes over. Level 2000 shows that the doubling must not overflow
    // on its way.
    for (auto [level, seconds] :
         {std::pair{0, 90}, {3, 720}, {9, 46080}, {10, 82800}, {2000, 82800}})
        EXPECT_EQ(ResearchRules::Seconds(level), seconds) << level;
}

TEST(Rules, TheWeekOfAttendanceHasSevenDays) {
    // Days 1 to 7 move on by one and 8 is the end. 0 stays, while -1 leads to day 1.
    for (auto [day, next] : {std::pair{-1, 1}, {0, 0}, {1, 2}, {7, 8}, {8, 8}})
        EXPECT_EQ(AttendanceRules::NextOfSevenDays(day), next) << day;
}

TEST(Rules, AGuildExpelsDownwardsOnly) {
    using enum GuildRank;
    // The digits are the numbers of the ranks that may be expelled. A vice gets "2" and not "12",
    // so equals are spared.
    for (auto [own, expelled] : {std::pair{none, ""}, {master, "12"}, {vice, "2"}, {member, ""}}) {
        std::string may;
        for (GuildRank other : {master, vice, member})
            if (GuildRules::MayExpel(own, other))
                may += std::to_string(int(other));
        EXPECT_EQ(may, expelled) << int(own);
    }
}

TEST(Rules, AGuildGrowsWithItsLevel) {
    // Every full ten levels bring 3 members, so level 25 counts as two steps: 30 + 6.
    for (auto [level, members] : {std::pair{1, 30}, {9, 30}, {10, 33}, {25, 36}})
        EXPECT_EQ(GuildRules::MaxMembers(level), members) << level;
    // Each bonus adds a fifth of 60000. For 16 the exact result would be 252000; the expected
    // 251999 pins the rounding down, so a change to whole-number arithmetic shows here.
    for (auto [bonus, votes] : {std::pair{0, 60000}, {1, 72000}, {16, 251'999}})
        EXPECT_EQ(GuildRules::PermanentVotes(bonus), votes) << bonus;
    int level = 1;
    int64_t exp = 900;
    GuildRules::AddExp(level, exp, 2600);
    // 900 + 2600 makes 3500. Two levels are gained in one call for 3000 together, and 500 stays.
    EXPECT_EQ(std::pair(level, exp), std::pair(3, int64_t(500)));
}
