/*
 * Plays one long battle, a game second at a time, and watches for anything that piles up or
 * breaks. Before each second the monsters are topped up to the size of the current wave; after it
 * the objects are counted and the error count is compared with its starting value. The peaks of
 * the two halves of the run are compared at the end.
 */
#include <gtest/gtest.h>

#include <cstdlib>
#include <iostream>

#include "battle/BattleView.h"
#include "battle/effects/SkillEffectSystem.h"
#include "battle/units/BattleContext.h"
#include "battle/units/Life.h"
#include "battle/units/Mover.h"
#include "data/DataTables.h"
#include "data/tables/CharacterCsvData.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/loop/Clock.h"
#include "engine/loop/Loop.h"
#include "engine/scene/Scene.h"
#include "grounds/BattleGround.h"
#include "player/AttributeContainer.h"

namespace {
// ASSERT leaves this helper, not the test, so the fight goes on after a bad unit. A speed that is
// not a number also fails, since it is not greater than 0.
void ExpectNumbers(const AttributeContainer& unit) {
    for (const auto& row : unit.stats)
        for (double value : row)
            ASSERT_TRUE(std::isfinite(value)) << unit.UniqueId();
    ASSERT_TRUE(std::isfinite(unit.life->life) && std::isfinite(unit.Position().x) &&
                unit.mover->currentSpeed > 0)
        << unit.UniqueId() << ' ' << unit.mover->currentSpeed;
}
}  // namespace

// Five heroes against waves without end. BRANNIC_FIGHT_MINUTES=60 for the long run.
TEST(Endless, NothingGrowsAndEverythingStaysANumber) {
    const char* wanted = std::getenv("BRANNIC_FIGHT_MINUTES");
    // Text that atoi cannot read gives 0: no second is played, and the last check then fails on 0
    // < 0.
    int minutes = wanted ? std::atoi(wanted) : 10;
    if (CharacterCsvData::dict.empty())
        DataTables::LoadAll();
    BattleGround ground(3);
    BattleView::fxOn = true;
    std::vector<std::string> heroes, monsters;
    for (const auto& [id, row] : CharacterCsvData::dict)
        if (row->isMonster && row->rank < Rank::epic)
            monsters.push_back(id);
        else if (!row->isMonster && row->subRank != "N")
            heroes.push_back(id);
    // Those who summon, transform and shoot most are all in it.
    for (int i = 0; i < 5; ++i)
        ground.AddHero(heroes[(i * 7 + 15) % heroes.size()], 25, {-6, 0, i * 2.f - 4}).SetGrade(9);
    int errors = Log::ErrorCount();
    int mostEarly = 0, mostLate = 0, killed = 0, mostLiving = 0;
    auto& enemies = BattleContext::Get().battleCharacters[1];
    for (int second = 0; second < minutes * 60; ++second) {
        // Waves of up to a hundred, and a pause now and then.
        int wave = second % 60 < 45 ? 20 + (second / 60 * 20) % 81 : 0;
        // Minute 0 wants 20 monsters, minute 1 wants 40, minute 4 wants 100, and minute 5 falls
        // back to 39. From second 45 of a minute the wave is 0 and nobody is added. killed counts
        // the monsters sent in.
        for (int i = ground.Living(1); i < wave; ++i, ++killed)
            ground.AddMonster(
                monsters[Random::rules.Range(0, int(monsters.size()))], 15,
                {Random::rules.Range(-18.f, 18.f), 0, Random::rules.Range(-18.f, 18.f)});
        Loop::Run(1);
        mostLiving = std::max(mostLiving, ground.Living(1));
        // Ten objects are taken off for each entry in the enemy list, so that a bigger wave does
        // not look like growth: 30 enemies take off 300.
        int objects = Scenes::CountObjects() - int(enemies.size()) * 10;
        // In a run of ten minutes, seconds 0 to 299 go to mostEarly and the rest to mostLate.
        int& most = second < minutes * 30 ? mostEarly : mostLate;
        most = std::max(most, objects);
        if (second % 10 == 0)
            for (const auto& team : BattleContext::Get().battleCharacters)
                for (const auto& unit : team)
                    ExpectNumbers(*unit);
        ASSERT_EQ(Log::ErrorCount(), errors) << "after " << second << " s";
    }
    std::cout << killed << " monsters, up to " << mostLiving
              << " at once; objects besides them: " << mostEarly << " at most, later " << mostLate
              << "; " << SkillEffectSystem::instance->Count() << " effects run\n";
    EXPECT_LT(mostLate, mostEarly * 2);
}
