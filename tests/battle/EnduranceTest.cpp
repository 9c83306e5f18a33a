/*
 * Keeps the field at a hundred monsters and measures whether objects or heap memory grow. Each
 * minute plays sixty seconds, refilling the crowd before each, and then checks the numbers of both
 * teams. The state at the end of the third minute is the baseline that the final limits are set
 * against.
 */
#include <malloc.h>

#include <cmath>
#include <cstdlib>
#include <iostream>

#include "BattleGround.h"
#include "battle/BattleView.h"
#include "battle/effects/SkillEffectSystem.h"
#include "battle/units/BattleContext.h"
#include "battle/units/Life.h"
#include "data/DataTables.h"
#include "data/tables/CharacterCsvData.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/loop/Loop.h"
#include "engine/scene/Scene.h"
#include "player/AttributeContainer.h"

namespace {
// Gathers all the values into one flag, so a broken unit gives a single failure and the run
// continues.
void ExpectNumbers(const AttributeContainer& unit) {
    bool finite = std::isfinite(unit.life->life) && std::isfinite(unit.life->lifeRate) &&
                  std::isfinite(unit.Position().x) && std::isfinite(unit.Position().z);
    for (const auto& row : unit.stats)
        for (double value : row)
            finite = finite && std::isfinite(value);
    EXPECT_TRUE(finite) << unit.UniqueId();
}
}  // namespace

// Five heroes against wave after wave, a hundred monsters at most. Ten minutes of game time, or as
// many as BRANNIC_MINUTES says.
TEST(Endurance, NothingGrowsAndEveryNumberStaysOne) {
    const char* asked = std::getenv("BRANNIC_MINUTES");
    // The baseline is taken at the end of the third minute, so at least a fourth is needed to
    // compare with it. Unreadable text counts as 0 and becomes 4.
    int minutes = asked ? std::max(4, std::atoi(asked)) : 10;
    BattleGround ground(11, 17);
    DataTables::LoadAll();
    BattleView::fxOn = BattleView::numbersOn = true;
    std::vector<std::string> monsters, heroes;
    for (const auto& [id, row] : CharacterCsvData::dict)
        if (row->isMonster)
            monsters.push_back(id);
        else if (row->subRank != "N")
            heroes.push_back(id);
    float z = -4;
    for (int i = 0; i < 5; ++i) {
        AttributeContainer& hero = ground.AddHero(heroes[i * 7 % heroes.size()], 60, {-5, 0, z});
        hero.SetGrade(7);
        z += 1.5f;
    }
    int errors = Log::ErrorCount();
    Random draw(5);
    int objects = 0, most = 0;
    size_t bytes = 0;
    for (int minute = 0; minute < minutes; ++minute) {
        for (int second = 0; second < 60; ++second) {
            // This ends only if AddMonster raises the number of living monsters.
            while (ground.Living(1) < 100)
                ground.AddMonster(monsters[draw.Range(0, int(monsters.size()))], 12,
                                  {draw.Range(-16.f, 16.f), 0, draw.Range(-16.f, 16.f)});
            Loop::Run(1);
        }
        for (const auto& team : BattleContext::Get().battleCharacters)
            for (const auto& unit : team)
                if (unit)
                    ExpectNumbers(*unit);
        // The first minutes fill the pools.
        if (minute == 2) {
            objects = Scenes::CountObjects();
            // mallinfo2 belongs to glibc; uordblks is the bytes in allocations still in use.
            bytes = mallinfo2().uordblks;
        }
        // The peak takes in the first three minutes too, while the heap is compared only as it
        // stands at the end.
        most = std::max(most, Scenes::CountObjects());
    }
    EXPECT_EQ(Log::ErrorCount(), errors);
    // With a baseline of 4000 objects, a peak of 5999 passes and 6000 fails.
    EXPECT_LT(most, objects * 1.5) << "objects after three minutes: " << objects;
    EXPECT_LE(mallinfo2().uordblks, bytes * 1.25) << "bytes after three minutes: " << bytes;
    std::cout << minutes << " minutes: " << Scenes::CountObjects() << " objects (" << objects
              << " after three), " << mallinfo2().uordblks / 1024 << " KB (" << bytes / 1024
              << "), " << SkillEffectSystem::instance->Count() << " effects\n";
}
