/*
 * Plays whole fights between random parties and random monsters, to see that they end, log no
 * errors and can be repeated. One seed decides the line-up as well as the fight, and the outcome
 * keeps the survivors, the time and the exact state of each unit. One test plays many seeds and
 * counts wins, losses and draws; the other plays a few seeds three times and compares.
 */
#include <gtest/gtest.h>

#include <iostream>
#include <set>

#include "battle/BattleView.h"
#include "battle/units/BattleContext.h"
#include "battle/units/Life.h"
#include "data/DataTables.h"
#include "data/tables/CharacterCsvData.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/loop/Clock.h"
#include "grounds/BattleGround.h"
#include "player/AttributeContainer.h"

namespace {
// Returns copies of the ids, which do not depend on the tables staying loaded. Heroes of subRank
// "N" are left out, monsters are all taken.
std::vector<std::string> Ids(bool monsters) {
    if (CharacterCsvData::dict.empty())
        DataTables::LoadAll();
    std::vector<std::string> ids;
    for (const auto& [id, row] : CharacterCsvData::dict)
        if (row->isMonster == monsters && (monsters || row->subRank != "N"))
            ids.push_back(id);
    return ids;
}

struct Outcome {
    std::string names;
    int heroes = 0, monsters = 0;  // still alive
    double seconds = 0;
    // Written with %a, which loses no bits, so equal strings mean equal numbers.
    std::string places;  // of everybody, to the last digit
};

// Five heroes of any kind against up to ten monsters of any kind.
Outcome RandomFight(int seed, double limit, bool seen = false) {
    static const auto heroIds = Ids(false), monsterIds = Ids(true);
    // Draws only the line-up. A draw added or moved changes all that follow it for the same seed.
    Random draw(seed);
    BattleGround ground(seed);
    // These are static, so each fight sets them anew or it would inherit them from the last one.
    BattleView::fxOn = BattleView::numbersOn = seen;
    Outcome outcome;
    int level = draw.Range(1, 40);
    std::set<std::string> party;
    // The set drops duplicates, so this draws until five different heroes are found; there must be
    // at least five ids.
    while (party.size() < 5)
        party.insert(heroIds[draw.Range(0, int(heroIds.size()))]);
    float z = -4;
    for (const std::string& id : party) {
        AttributeContainer& hero = ground.AddHero(id, level, {-8, 0, z += 1.5f});
        hero.SetGrade(draw.Range(1, 10));
        outcome.names += id + " ";
    }
    outcome.names += "- ";
    int tougher = draw.Range(0, 40);  // levels
    // The upper bound is left out, so this is one to ten monsters, drawn once.
    for (int i = draw.Range(1, 11); i > 0; --i) {
        const std::string& id = monsterIds[draw.Range(0, int(monsterIds.size()))];
        // Inside braces the draws run from left to right, so x and z get the same draws with any
        // compiler.
        ground.AddMonster(id, level + tougher, {draw.Range(2.f, 12.f), 0, draw.Range(-8.f, 8.f)});
        outcome.names += id + " ";
    }
    outcome.seconds = ground.Fight(limit);
    outcome.heroes = ground.Living(0);
    outcome.monsters = ground.Living(1);
    for (const auto& team : BattleContext::Get().battleCharacters)
        for (const auto& unit : team) {
            if (!unit)
                continue;
            char text[100];
            Vec3 at = unit->Position();
            std::snprintf(text, sizeof text, "%a %a %a;", at.x, at.z, unit->life->life);
            outcome.places += text;
            EXPECT_TRUE(std::isfinite(unit->life->life) && std::isfinite(at.x)) << outcome.names;
        }
    return outcome;
}
}  // namespace

TEST(Pairings, AnyPartyEndsItsFightWithAnyMonsters) {
    int won = 0, lost = 0, draws = 0;
    double seconds = 0;
    for (int seed = 1; seed <= 500; ++seed) {
        int errors = Log::ErrorCount();
        Outcome outcome = RandomFight(seed, 600);
        ASSERT_EQ(Log::ErrorCount(), errors) << "seed " << seed << ": " << outcome.names;
        seconds += outcome.seconds;
        // Both sides still stand when the time is up. If both have fallen, it counts as lost.
        if (outcome.heroes && outcome.monsters)
            std::cout << "draw, seed " << seed << ": " << outcome.names << "\n", ++draws;
        else
            ++(outcome.heroes ? won : lost);
    }
    std::cout << won << " won, " << lost << " lost, " << draws << " draws after 10 minutes; "
              << seconds / 500 << " s each\n";
    EXPECT_EQ(draws, 0);
    EXPECT_GT(won, 50);
    EXPECT_GT(lost, 5);
}

TEST(Pairings, TheSameSeedGivesTheSameFight) {
    for (int seed = 1; seed <= 10; ++seed) {
        Outcome first = RandomFight(seed, 60);
        // The third fight shows effects and numbers, which must not touch the course of the fight.
        for (bool seen : {false, true}) {
            Outcome again = RandomFight(seed, 60, seen);
            EXPECT_EQ(first.places, again.places) << first.names << (seen ? "with effects" : "");
            EXPECT_EQ(first.seconds, again.seconds);
        }
    }
}
