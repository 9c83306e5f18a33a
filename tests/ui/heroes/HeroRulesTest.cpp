/*
 * Tests the prices, locks, texts and random draws behind the hero screens. The first three tests
 * feed fixed values to static functions. The ability tests share a fixture that loads the real
 * tables, seeds the random generator and builds heroes from short strings of signs, which are then
 * handed to a roll together with the rows it may draw from.
 */
#include <gtest/gtest.h>

#include <climits>

#include "data/DataTables.h"
#include "data/tables/CharacterUpgradeCsvData.h"
#include "data/text/LocalizeManager.h"
#include "engine/base/Random.h"
#include "ui/heroes/AbilityRoll.h"
#include "ui/heroes/CharacterPanel.h"
#include "ui/heroes/HeroGrowth.h"
#include "ui/heroes/research/SpecialPrices.h"

TEST(SpecialPrices, GrowWithTheTotalAndNeverWrap) {
    // Up to a total of 9 the price is 100 plus 50 for each one before, so 9 gives 550. The same
    // line would give 600 at 10, but from there on the price climbs faster.
    for (auto [total, price] : {std::pair{0, 100},
                                {1, 150},
                                {9, 550},
                                {10, 677},
                                {11, 734},
                                {19, 1196},
                                {20, 1431},
                                {50, 5216},
                                {100, 21042}})
        EXPECT_EQ(SpecialPrices::Next(total), price) << total;
    // The result has to be wider than int, since the price for 770 no longer fits into one.
    EXPECT_LT(SpecialPrices::Next(769), INT_MAX);
    EXPECT_GT(SpecialPrices::Next(770), INT_MAX);

    // The ten prices from 100 to 550 add up to 3250; the 7 already held is not part of the result.
    EXPECT_EQ(SpecialPrices::Refund(7, 10), 3250);
    EXPECT_TRUE(SpecialPrices::Refund(0, 510));
    EXPECT_FALSE(SpecialPrices::Refund(0, 511));
    // One step gives back 100, which fills the purse to exactly INT_MAX. With one more already
    // held the sum would overflow, and the refund is refused.
    EXPECT_TRUE(SpecialPrices::Refund(INT_MAX - 100, 1));
    EXPECT_FALSE(SpecialPrices::Refund(INT_MAX - 99, 1));
}

TEST(HeroGrowth, StarsOpenWhenTheirLessonHasBegun) {
    struct Case {
        int player, guide, speech;
        bool locked;
    };
    // Player level 7 opens the stars whatever the guide says. At level 6 the guide must have
    // reached 6 and its speech at least 1.
    for (Case c : {Case{5, 6, 3, true},
                   {6, 5, 3, true},
                   {6, 6, 0, true},
                   {6, 6, 1, false},
                   {7, 0, 0, false}})
        EXPECT_EQ(HeroGrowth::IsStarLocked(c.player, c.guide, c.speech), c.locked)
            << c.player << " " << c.guide << " " << c.speech;
}

TEST(FactorTexts, SmallerValuesGetMoreDecimals) {
    LocalizeManager::Start("ko_KR");
    struct Case {
        double value;
        const char *plain, *small, *rate;
    };
    // The plain and rate forms stop at three decimals, so 0.0004 becomes 0.000. The small form
    // goes on until the value shows.
    for (Case c : {Case{12345.25, "1만2345", "1만2345", "12,345.25"},
                   {100, "100.0", "100.0", "100.00"},
                   {0.1, "0.10", "0.10", "0.100"},
                   {0.05, "0.050", "0.050", "0.050"},
                   {0.0004, "0.000", "0.00040", "0.000"},
                   {2e-9, "0.000", "0.000000002", "0.000"}}) {
        EXPECT_EQ(CharacterPanel::ToStringForMultiply(c.value), c.plain);
        EXPECT_EQ(CharacterPanel::ToStringForMultiplySmall(c.value), c.small);
        EXPECT_EQ(CharacterPanel::ToStringForMultiplyForSummonInfo(c.value), c.rate);
    }
}

namespace {
using Row = CharacterUpgradeCsvData;

class Abilities : public testing::Test {
protected:
    // The order matters: the row lists are read only after the tables are loaded. The fixed seed
    // makes the counts in the tests below repeatable.
    Abilities() {
        LocalizeManager::Start("ko_KR");
        DataTables::LoadAll();
        Random::SeedAll(5);
        rows = Row::typeListDict.at(Row::Type::ability);
    }

    // A line for each sign, the first rows of the table with the value 7; "L" is locked.
    CharacterInfo Hero(std::string_view lines) const {
        CharacterInfo hero;
        for (size_t i = 0; i < lines.size(); ++i) {
            hero.abilities[rows[i]->uniqueId] = 7;
            // Locks go by place, abilities by id, so the string must not be longer than the row
            // list.
            hero.abilityLockedInfos[i] = lines[i] == 'L';
        }
        return hero;
    }

    std::vector<Row*> rows;
};
}  // namespace

TEST_F(Abilities, LocksMultiplyThePrice) {
    // A hero without lines pays as much as one with a single open line. With all six locked
    // nothing is left to draw, and the price is 0.
    for (auto [lines, price] : {std::pair{"", 100},
                                {"-", 100},
                                {"-L", 200},
                                {"L-L-", 3600},
                                {"LLLLL-", 307200},
                                {"LLLLLL", 0}})
        EXPECT_EQ(AbilityRoll::PriceOf(Hero(lines)), price) << lines;

    // Locks on places without an ability must count neither in the price nor in the draw.
    CharacterInfo stale = Hero("");
    stale.abilityLockedInfos.fill(1);
    EXPECT_EQ(AbilityRoll(stale, rows).price, 100);
    EXPECT_EQ(AbilityRoll(stale, rows).Draw().lines.size(), 2u);
}

TEST_F(Abilities, LockedLinesKeepTheirPlacesAndTheOthersStayWithinTheirBounds) {
    int rises = 0, beyondPlainBounds = 0;
    AbilityRoll roll(Hero("-L-"), rows);
    for (int i = 0; i < 5000; ++i) {
        AbilityRoll::Result result = roll.Draw();
        rises += result.gradeRose;
        // A risen grade brings one additional line, so three lines become four.
        ASSERT_EQ(result.lines.size(), 3u + result.gradeRose);
        int position = 0;
        for (const auto& [id, value] : result.lines) {
            const Row& row = *Row::dict.at(id);
            bool plain = value >= row.minValue - 1e-6 && value <= row.maxValue + 1e-6;
            // The first line has bounds of its own, which may reach past the plain ones.
            if (position == 0) {
                ASSERT_GE(value, row.GetFirstLineMinValue() - 1e-6);
                ASSERT_LE(value, row.GetFirstLineMaxValue() + 1e-6);
                beyondPlainBounds += !plain;
            } else if (position == 1) {
                ASSERT_EQ(id, rows[1]->uniqueId);
                // Exact equality is right here, because a locked value is carried over and not
                // drawn again.
                ASSERT_EQ(value, 7);
            } else {
                ASSERT_TRUE(plain) << id << " " << value;
            }
            ++position;
        }
    }
    // About one draw in a hundred raises the grade: 50 of 5000, with room for chance.
    EXPECT_NEAR(rises, 50, 25);
    EXPECT_GT(beyondPlainBounds, 500);
}

TEST_F(Abilities, ElevenRowsSufficeForEveryRoll) {
    // This shortens only the fixture's copy of the list; the table keeps its rows.
    rows.resize(11);
    AbilityRoll roll(Hero("LLLLL-"), rows);
    ASSERT_TRUE(roll.HasEnoughRows());
    EXPECT_EQ(roll.Draw().lines.size(), 6u);
    rows.resize(10);
    EXPECT_FALSE(AbilityRoll(Hero("LLLLL-"), rows).HasEnoughRows());
    EXPECT_FALSE(AbilityRoll(Hero("LLLLL"), rows).HasEnoughRows());
}

TEST_F(Abilities, TextsTellLinesAndTheirBestValues) {
    const Row& taken = *Row::dict.at("ability_receivedDamage");
    const Row& critical = *Row::dict.at("ability_criticalValue");
    // The last argument is the line's place: 0 takes the wider bounds of the first line. Received
    // damage is best when smallest, hence 최소 instead of 최대.
    EXPECT_EQ(AbilityRoll::BestText(taken, .95, 1), "최소 x0.90");
    EXPECT_EQ(AbilityRoll::BestText(taken, .95, 0), "최소 x0.86");
    EXPECT_EQ(AbilityRoll::BestText(*Row::dict.at("ability_life"), 1.1, 0), "최대 x1.30");
    EXPECT_EQ(AbilityRoll::BestText(critical, 9, 0), "최대 44%");  // 44.5 is never drawn

    AbilityRoll::Lines lines;
    lines[critical.uniqueId] = 12;
    lines[taken.uniqueId] = 7;
    // The drawn lines come first in the order they were added. The second list goes by place, with
    // a dash for an open one.
    EXPECT_EQ(AbilityRoll(Hero("-L"), rows).Describe(lines),
              "[치명타 효과 +12%, 받는 피해 x7.00], 잠금:[-, 받는 피해 x7.00]");
}
