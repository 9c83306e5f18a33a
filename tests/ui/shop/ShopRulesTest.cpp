/*
 * Checks the arithmetic of the shop: price steps, purchase limits, bonuses, renewal times, the
 * random shop's draws and the contents of treasure boxes. The rules for prices and dates are tried
 * on rows filled by hand with fixed dates. Draws are compared with their weights over many
 * repetitions, and the box texts from the tables are compared with what the boxes really give.
 */
#include <gtest/gtest.h>

#include <map>
#include <set>

#include "data/DataTables.h"
#include "data/rules/PurchaseRules.h"
#include "data/tables/EquipmentCsvData.h"
#include "data/tables/TreasureBoxCsvData.h"
#include "engine/base/Random.h"
#include "ui/shop/BoxDraw.h"
#include "ui/shop/RandomShopPools.h"
#include "ui/shop/ShopRules.h"

using namespace ShopRules;
using PurchaseRules::IsWithinDates, PurchaseRules::UnitsLeft;

TEST(ShopRules, PricesRiseByStepsAndLimitsLeaveTheLeast) {
    ShopCsvData row;
    row.intPrices = {100, 200, 400};
    // The number bought picks the step and is clamped at both ends: -1 still gets the first price,
    // 5 the last of the three.
    for (auto [bought, price] : {std::pair{-1, 100}, {1, 200}, {5, 400}})
        EXPECT_EQ(PriceStep(row, bought), price);
    // A weekly index leaves a single unit, while -1 means there is none and the ceiling of 999
    // stands.
    row.weeklyIntIdx = 6;
    EXPECT_EQ(UnitsLeft(row, -1, 999), 1);
    row.weeklyIntIdx = -1;
    EXPECT_EQ(UnitsLeft(row, -1, 999), 999);
    row.dayLimit = 3;
    row.weeklyLimit = 10;
    // With 2 bought, the day leaves 3 - 2 = 1 and the week 8, and the smallest counts.
    EXPECT_EQ(UnitsLeft(row, 2, 999), 1);
}

TEST(ShopRules, TheSliderNeverGivesLessThanOne) {
    // The share is held between 0 and 1, and the result never drops below 1, even where the
    // maximum is 0 or negative.
    for (auto [share, max, count] : {std::tuple{0.f, 10, 1},
                                     {.5f, 10, 5},
                                     {2.f, 10, 10},
                                     {1.f, 1, 1},
                                     {1.f, 0, 1},
                                     {1.f, -3, 1}})
        EXPECT_EQ(CountAt(share, max), count) << share << " of " << max;
}

TEST(ShopRules, GoldAndIngotsGetTheirOwnBonusInWholeNumbers) {
    // The first percentage is for gold, the second for ingots: 33 plus 10 percent is 36.3 and
    // becomes 36. Both kinds are carried in doubleAmount with amount left at 0, and gems get
    // neither bonus.
    EXPECT_EQ(WithBonus({RewardType::gold, 33}, 10, 50).doubleAmount, 36);
    EXPECT_EQ(WithBonus({RewardType::gold, 33}, 10, 50).amount, 0);
    EXPECT_EQ(WithBonus({RewardType::ingot, 100}, 10, 50).doubleAmount, 150);
    EXPECT_EQ(WithBonus({RewardType::dia, 100}, 10, 50).amount, 100);
}

TEST(ShopRules, SalesAndRenewalsFollowTheCalendar) {
    ShopCsvData row;
    // Ten days of April remain, and one more leads to the first of May.
    EXPECT_EQ(DaysToNextMonth(row, {2026, 4, 20, 15}), 11);
    // This is a Monday, on which a full week lies ahead. The 11th is a Sunday, one day before the
    // renewal.
    EXPECT_EQ(DaysToNextWeek({2026, 1, 5}), 7);
    EXPECT_EQ(DaysToNextWeek({2026, 1, 11}), 1);
    // Skill packages change at noon and at midnight: three hours from 9, nine hours from 15.
    EXPECT_EQ(SecondsToNextPackage(ShopCsvData::Category::package_skill, {2026, 1, 5, 9}),
              3 * 3600);
    EXPECT_EQ(SecondsToNextPackage(ShopCsvData::Category::package_skill, {2026, 1, 5, 15}),
              9 * 3600);
    // Both dates belong to the sale, and the last day counts until its end.
    row.fromDate = "2026-05-01";
    row.untilDate = "2026-05-31";
    EXPECT_FALSE(IsWithinDates(row, {2026, 4, 30, 23, 59}));
    EXPECT_TRUE(IsWithinDates(row, {2026, 5, 31, 23, 59}));
    EXPECT_FALSE(IsWithinDates(row, {2026, 6, 1, 0, 1}));
}

TEST(RandomShop, ADamagedDrawIsReplaced) {
    Random random(3);
    for (std::vector<int> idxs :
         {std::vector<int>{}, {1, 2}, {0, 0, 0, 0, 0, 32}, {-1, 0, 0, 0, 0, 0}}) {
        EXPECT_FALSE(RandomShopPools::IsValidDraw(idxs));
        // Whatever the list held before, it comes out with nine indices that pass the same check.
        RandomShopPools::Draw(idxs, random);
        EXPECT_EQ(idxs.size(), 9u);
        EXPECT_TRUE(RandomShopPools::IsValidDraw(idxs));
    }
}

TEST(RandomShop, AMillionDrawsFollowTheWeights) {
    Random random(7);
    for (const RandomShopPools::Pool& pool : RandomShopPools::All()) {
        std::vector<int> hits(pool.size());
        for (int i = 0; i < 1'000'000; ++i)
            ++hits[RandomShopPools::Pick(pool, random.Value(), 0)];
        double left = 1;  // weights beyond a sum of 1 are never reached
        // The header lowers what is left by the current rate and only then moves on. With rates of
        // .6 and .5 the second can be hit only .4 of the time.
        for (size_t i = 0; i < pool.size(); left -= pool[i++].rate)
            EXPECT_NEAR(hits[i] / 1e6, std::min<double>(pool[i].rate, left), .002)
                << pool[i].productId;
    }
}

TEST(TreasureBoxes, GoldAndIngotsAreRaisedAndAddedUp) {
    TreasureBoxCsvData box;
    box.count = 3;
    box.rewards = {{RewardType::gold, 100},
                   {RewardType::ingot, std::vector{500}, std::vector{101.f}},
                   {RewardType::dia, 0}};
    // Two openings with a bonus of 20 percent: gold 100 * 2 * 1.2 = 240, ingots 500 * 2 * 1.2 =
    // 1200. The gem entry of 0 leaves no line.
    std::vector<VEKReward> lines = BoxDraw::Open(box, 0, 2, 20);
    ASSERT_EQ(lines.size(), 2u);
    for (const VEKReward& line : lines) {
        EXPECT_EQ(line.amount, 0);
        EXPECT_EQ(line.doubleAmount, line.type == RewardType::gold ? 240 : 1200);
    }
}

TEST(TreasureBoxes, TheGemBoxDrawsOneSlotByItsRates) {
    TreasureBoxCsvData box;
    // The ids are the slot numbers, so that a merged line can be traced back to its rate below.
    for (int slot = 0; slot < 10; ++slot)
        box.rewards.emplace_back(RewardType::skill, 1, std::to_string(slot));
    // Open takes no generator of its own, so the shared one is seeded to make the result
    // repeatable.
    Random::rules.Seed(5);
    std::vector<VEKReward> lines = BoxDraw::Open(box, BoxDraw::diaBoxIdx, 100'000, 0);
    ASSERT_EQ(lines.size(), 10u);
    // Out of 100,000 openings 1,000 are one percent, so dividing by 1e3 gives the unit of the
    // rates.
    for (const VEKReward& line : lines)
        EXPECT_NEAR(line.amount / 1e3, BoxDraw::DiaBoxRates[std::stoi(line.id)], .5) << line.id;
}

// What the text of each box that a player can own says of one opening.
TEST(TreasureBoxes, HoldWhatTheirTextsSay) {
    DataTables::LoadAll();
    using enum RewardType;
    struct Content {
        size_t kinds;
        std::set<RewardType> among;  // empty: anything
    };
    // The texts are the keys, so rewording a box in the table means changing it here too; the
    // check below fails for an unknown text.
    const std::map<std::string, Content> told{
        {"장비, 강화석, 돌파석 중 두 가지가 들어 있습니다.", {2, {equipment, ingot, extraction}}},
        {"몬스터 인형 두 가지가 들어 있습니다.", {2, {equipment}}},
        {"뜻밖의 물건 세 가지가 들어 있습니다.", {3, {}}},
        {"보석이 들어 있습니다. 많게는 10,000개까지!", {1, {dia}}},
        {"소환 큐브나 영입권이 들어 있습니다.",
         {1, {summonBox34Equipment, summonBox34Character, summonBox11Character}}}};
    for (const EquipmentCsvData* item :
         EquipmentCsvData::typeListDict.at(EquipmentCsvData::Type::treasureBox)) {
        const TreasureBoxCsvData& box = *TreasureBoxCsvData::list.at(size_t(item->tempIdx));
        ASSERT_TRUE(told.contains(box.desc)) << item->uniqueId << ": " << box.desc;
        const Content& content = told.at(box.desc);
        int most = 0;
        for (int opening = 0; opening < 3000; ++opening) {
            std::vector<VEKReward> lines = BoxDraw::Open(box, item->tempIdx, 1, 0);
            // Every single opening has to give the promised number of lines, not just the average.
            ASSERT_EQ(lines.size(), content.kinds) << item->uniqueId;
            for (const VEKReward& line : lines) {
                ASSERT_TRUE(content.among.empty() || content.among.contains(line.type));
                most = std::max(most, line.amount);
            }
        }
        // The highest amount has to turn up within the 3000 openings, not merely stay within the
        // promise.
        if (content.among.contains(dia))
            EXPECT_EQ(most, 10'000);
    }
}
