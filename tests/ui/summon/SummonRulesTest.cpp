/*
 * Checks by simulation that heroes, equipment and wheel slots come up as often as their published
 * rates say. The fixture loads language and tables and holds a generator with a fixed seed, so
 * each test starts on the same sequence. Draws are counted per piece and passed to ExpectShare
 * with the rate in percent.
 */
#include "ui/summon/SummonRules.h"

#include <gtest/gtest.h>

#include <cmath>
#include <map>

#include "data/DataTables.h"
#include "data/tables/CharacterCsvData.h"
#include "data/tables/EquipmentCsvData.h"
#include "data/text/LocalizeManager.h"
#include "ui/luck/PopupVillageReward.h"
#include "ui/luck/RoulettePanel.h"

class SummonDraw : public testing::Test {
protected:
    SummonDraw() {
        LocalizeManager::Start("ko_KR");
        DataTables::LoadAll();
    }

    // Within four and a half standard deviations.
    static void ExpectShare(long times, float percent, const std::string& what) {
        // The deviation of such a count is at most the root of the expected number. One percent
        // means 10,000 hits, give or take 451; the added 1 leaves room when the rate is near zero.
        double expected = million * double(percent) / 100;
        EXPECT_NEAR(double(times), expected, 4.5 * std::sqrt(expected) + 1) << what;
    }

    static constexpr int million = 1'000'000;
    Random random{7};
};

TEST_F(SummonDraw, EveryHeroComesAtThePublishedRate) {
    const auto& best = CharacterCsvData::subRankDictList.at("A");
    const PickUpInfo pair{best[0]->uniqueId, best[1]->uniqueId, {}},
        single{best[2]->uniqueId, "", {}};
    // The levels are paired with no banner, one with a single hero and one with two.
    for (auto [level, banner] : std::initializer_list<std::pair<int, const PickUpInfo*>>{
             {1, nullptr}, {6, &single}, {12, &pair}}) {
        SCOPED_TRACE(level);
        int ceiling = 0;
        std::map<const CharacterCsvData*, long> counts;
        for (const auto* hero : DrawHeroes({million, level, false, banner}, ceiling, random))
            ++counts[hero];
        std::map<std::string, long> letters;
        for (const auto& [id, hero] : CharacterCsvData::dict)
            if (!hero->isMonster && hero->subRank != "N") {
                // Looking up a hero who never came gives 0, so one that is missing from the draws
                // fails too.
                ExpectShare(counts[hero], PublishedRate(*hero, level, banner), id);
                letters[hero->subRank] += counts[hero];
            }
        // The letter as a whole includes the heroes forced by the ceiling, so its rate differs
        // from the plain one.
        ExpectShare(letters["A"], RateOfAWithCeiling(level), "A");
        ExpectShare(letters["F"], HeroLetterRate("F", level), "F");
    }
}

TEST_F(SummonDraw, EveryPieceComesAtItsPublishedRate) {
    for (int level : {1, 25}) {
        std::map<const EquipmentCsvData*, long> counts;
        for (const EquipmentCsvData* piece : DrawEquipment(million, level, random))
            ++counts[piece];
        for (const EquipmentCsvData* piece : EquipmentCsvData::subRankEquipmentList)
            ExpectShare(counts[piece], PublishedRate(*piece, level), piece->uniqueId);
    }
}

TEST_F(SummonDraw, TheWheelsStopAtTheirRates) {
    for (const auto& slots : {RoulettePanel::Slots(), PopupVillageReward::Slots()}) {
        std::vector<long> counts(slots.size());
        for (int spin = 0; spin < million; ++spin)
            ++counts[DrawWheelSlot(slots, random)];
        // Wheel rates are fractions of 1 and are turned into percent here.
        for (size_t i = 0; i < slots.size(); ++i)
            ExpectShare(counts[i], slots[i].rate * 100, std::to_string(i));
    }
}

TEST_F(SummonDraw, TheFirstPullAndEveryTwoHundredthHaveAnA) {
    int ceiling = 0, longest = 0, misses = 0;
    EXPECT_EQ(DrawHeroes({.first = true}, ceiling, random)[0]->subRank, "A");
    // The run of misses is set back to 0 by each A. A longest run of exactly 199 shows that the
    // ceiling is both reached and kept, and the counter handed back must equal the run still open
    // at the end.
    for (const CharacterCsvData* hero : DrawHeroes({.count = 200'000}, ceiling, random))
        longest = std::max(longest, misses = hero->subRank == "A" ? 0 : misses + 1);
    EXPECT_EQ(longest, 199);
    EXPECT_EQ(ceiling, misses);
}
