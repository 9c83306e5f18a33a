#include "ui/summon/SummonRules.h"

#include <gtest/gtest.h>

#include <map>

#include "data/DataTables.h"
#include "data/tables/CharacterCsvData.h"
#include "data/tables/EquipmentCsvData.h"
#include "data/text/LocalizeManager.h"

class SummonDraw : public testing::Test {
protected:
    SummonDraw() {
        LocalizeManager::Start("ko_KR");
        DataTables::LoadAll();
    }

    // Each letter comes as often as the published chances of its rows say together.
    template <class Row, class Rate>
    static void ExpectPublished(const std::vector<const Row*>& drawn, Rate rate) {
        std::map<const Row*, int> counts;
        for (const Row* row : drawn)
            ++counts[row];
        std::map<std::string, double> surplus;
        for (auto [row, count] : counts)
            surplus[row->subRank] += 100. * count / double(drawn.size()) - rate(*row);
        for (auto& [letter, percent] : surplus)
            EXPECT_NEAR(percent, 0, .15) << letter;
    }

    Random random{7};
};

TEST_F(SummonDraw, AMillionComeAtThePublishedRates) {
    const auto& best = CharacterCsvData::subRankDictList.at("A");
    PickUpInfo banner{best[0]->uniqueId, best[1]->uniqueId, {}};
    int ceiling = 0;
    auto heroes = DrawHeroes({1'000'000, 12, false, &banner}, ceiling, random);
    ExpectPublished(heroes, [&](auto& hero) { return PublishedRate(hero, 12, &banner); });
    // The fifth that isn't favoured comes from the whole list, the banner's heroes included.
    EXPECT_NEAR(double(std::count(heroes.begin(), heroes.end(), best[0])) / 1e4,
                14 * (.4 + .2 / double(best.size())), .1);
    ExpectPublished(DrawEquipment(1'000'000, 10, random),
                    [](auto& piece) { return PublishedRate(piece, 10); });
}

TEST_F(SummonDraw, TheFirstPullAndEveryTwoHundredthHaveAnA) {
    int ceiling = 0, longest = 0, misses = 0;
    EXPECT_EQ(DrawHeroes({.first = true}, ceiling, random)[0]->subRank, "A");
    for (const CharacterCsvData* hero : DrawHeroes({.count = 200'000}, ceiling, random))
        longest = std::max(longest, misses = hero->subRank == "A" ? 0 : misses + 1);
    EXPECT_EQ(longest, 199);
    EXPECT_EQ(ceiling, misses);
}
