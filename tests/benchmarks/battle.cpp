// A physics step in the thick of a fight: five heroes and a hundred monsters, all at it.
// Promised: under 100 microseconds at the median, under 300 for 99 of 100 steps.

#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>

#include "../battle/BattleGround.cpp"
#include "data/DataTables.h"

static void StepOfAHundredAndFive(benchmark::State& state) {
    BattleGround ground(3, 17);
    DataTables::LoadAll();
    std::vector<std::string> monsters;
    for (const auto& [id, row] : CharacterCsvData::dict)
        if (row->isMonster && int(row->rank) < 2)
            monsters.push_back(id);
    int blows = 0;
    auto toughen = [&](AttributeContainer& unit) {
        unit.SetStatValue(ValueType::Multiply1Buff, AttributeType::life, 1e9);
        unit.skillUser->eventDamagedSkill.Add(&unit, [&](auto, auto, auto&) { ++blows; });
    };
    float z = -4;
    for (const char* id : {"ArcherR", "WarriorR", "PriestR", "MageR", "DragoonR"}) {
        AttributeContainer& hero = ground.AddHero(id, 30, {-3, 0, z += 1.5f});
        hero.SetGrade(6);
        toughen(hero);
    }
    for (int i = 0; i < 100; ++i)
        toughen(ground.AddMonster(monsters[i % monsters.size()], 30,
                                  {float(i % 10) * 1.5f, 0, float(i / 10) * 1.5f - 7}));
    Loop::Run(20);
    blows = 0;
    std::vector<double> microseconds;
    for (auto _ : state) {
        auto begin = std::chrono::steady_clock::now();
        Loop::Frame();
        std::chrono::duration<double, std::micro> taken = std::chrono::steady_clock::now() - begin;
        microseconds.push_back(taken.count());
    }
    std::sort(microseconds.begin(), microseconds.end());
    state.counters["median_us"] = microseconds[microseconds.size() / 2];
    state.counters["blows_a_step"] = double(blows) / double(microseconds.size());
    state.counters["p99_us"] = microseconds[microseconds.size() * 99 / 100];
}
BENCHMARK(StepOfAHundredAndFive)->Iterations(20000)->Unit(benchmark::kMicrosecond);

BENCHMARK_MAIN();
