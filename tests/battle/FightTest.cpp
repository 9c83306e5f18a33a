/*
 * Plays one small fight of a hero against two monsters, then checks who is left, the damage
 * counted and the clearing of the enemy list.
 */
#include <gtest/gtest.h>

#include "battle/units/BattleContext.h"
#include "battle/units/Life.h"
#include "engine/base/Log.h"
#include "engine/loop/Loop.h"
#include "grounds/BattleGround.h"
#include "player/AttributeContainer.h"

TEST(Fight, AHeroWalksToMonstersAndKillsThemAlone) {
    BattleGround ground;
    AttributeContainer& hero = ground.Add(0, {-8, 0, 0});
    hero.SetStatValue(ValueType::Base, AttributeType::life, 500);
    ground.Add(1, {6, 0, 2});
    ground.Add(1, {10, 0, -5});
    int errors = Log::ErrorCount();
    double time = ground.Fight(60);
    EXPECT_EQ(ground.Living(1), 0) << "after " << time << " s";
    EXPECT_EQ(ground.Living(0), 1);
    // He starts at x = -8 with both monsters to his right, so a larger x shows that he went
    // towards them.
    EXPECT_GT(hero.Position().x, -8);
    EXPECT_EQ(Log::ErrorCount(), errors);
    EXPECT_GT(BattleContext::Get().dealedDamageForDPSMeters[0], 199);
    // The dead are taken away after a while.
    Loop::Run(11);
    EXPECT_TRUE(BattleContext::Get().battleCharacters[1].empty());
}
