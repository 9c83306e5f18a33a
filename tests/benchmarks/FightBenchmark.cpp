// What a physics step costs while 5 heroes and 100 monsters fight. Promised: below 100 us at the
// median, 300 us at the 99th percentile.
#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>

#include "battle/units/Eyer.h"
#include "data/DataTables.h"
#include "data/tables/CharacterCsvData.h"
#include "engine/loop/Loop.h"
#include "grounds/BattleGround.h"
#include "player/AttributeContainer.h"

// UseManualTime makes the library rely on the time handed over in each turn. The sorted list of
// the same times gives the percentiles, which the library's mean would hide.
static void PhysicsStep(benchmark::State& state) {
    if (CharacterCsvData::dict.empty())
        DataTables::LoadAll();
    BattleGround ground(5);
    const char* heroes[] = {"WarriorR", "PriestR", "ArcherR", "MageR", "DruidR"};
    const char* monsters[] = {"Goblin", "SproutSlime", "Snapper",
                              "Wolf",   "Jellyfish",   "TinSoldier"};
    auto strengthen = [](AttributeContainer& unit) {
        // The huge life buff keeps units from falling early. Otherwise the crowd would thin out
        // over the 15,000 steps and later steps would cost less; the counter "alive" shows how
        // many are left.
        unit.SetStatValue(ValueType::Multiply1Buff, AttributeType::life, 1e6);
        unit.Reset(true, true);
    };
    for (int i = 0; i < 5; ++i) {
        // The heroes stand in a row two apart, at -4, -2, 0, 2 and 4.
        AttributeContainer& hero = ground.AddHero(heroes[i], 20, {0, 0, float(i * 2 - 4)});
        hero.SetGrade(6);
        strengthen(hero);
    }
    // A grid of ten by ten, three apart, from -14 to 13 both ways. Monster 37 is a SproutSlime (37
    // % 6 = 1) at 7 and -5.
    for (int i = 0; i < 100; ++i)
        strengthen(ground.AddMonster(monsters[i % 6], 20,
                                     {float(i % 10 * 3 - 14), 0, float(i / 10 * 3 - 14)}));
    // Runs untimed first, so that the measured steps don't include the start of the fight.
    Loop::Run(10);
    std::vector<double> times;
    for (auto _ : state) {
        auto begin = std::chrono::steady_clock::now();
        Loop::Frame();
        std::chrono::duration<double, std::micro> time = std::chrono::steady_clock::now() - begin;
        times.push_back(time.count());
        // The library expects seconds, the list holds microseconds.
        state.SetIterationTime(time.count() / 1e6);
    }
    std::sort(times.begin(), times.end());
    state.counters["median_us"] = times[times.size() / 2];
    // For 15,000 times this is index 14,850, and the median above is index 7,500.
    state.counters["p99_us"] = times[times.size() * 99 / 100];
    state.counters["alive"] = ground.Living(0) + ground.Living(1);
}
BENCHMARK(PhysicsStep)->UseManualTime()->Iterations(15000);

BENCHMARK_MAIN();
