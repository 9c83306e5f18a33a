/*
 * Checks what blows and heals do to a unit's life: how stats, flags and critical hits change the
 * damage, which hooks run and when, and how units die and come back. The fixture puts one hero
 * against one monster and sends each blow through ApplyDamage with one shared description of the
 * use. A test changes stats or that description, strikes, and compares the damage returned, the
 * life left or the events heard. Changes last until the test ends, so later expectations rest on
 * earlier steps.
 */
#include <gtest/gtest.h>

#include <limits>

#include "battle/skills/SkillUseInfo.h"
#include "battle/units/BattleContext.h"
#include "battle/units/Life.h"
#include "battle/units/SkillUser.h"
#include "engine/loop/Loop.h"
#include "grounds/BattleGround.h"
#include "player/AttributeContainer.h"

using enum AttributeType;

namespace {
class Blows : public testing::Test {
protected:
    BattleGround ground;
    AttributeContainer& hero = ground.Add(0, {});
    AttributeContainer& monster = ground.Add(1, {15, 0, 0});
    SkillUseInfo info;
    bool killed = false;

    void SetUp() override {
        // Full life and current life are both set, so that the blows of the whole table, about
        // 11,000 together, never come near to killing.
        monster.SetStatValue(ValueType::Base, AttributeType::life, 1e6);
        monster.life->SetLife(1e6);
        info.attackType = AttackType::physical;
    }
    // The return value is the damage dealt. A deadly blow sets killed, which goes in by reference.
    double Hit(double amount) {
        return monster.life->ApplyDamage(*hero.object, amount, info, killed, false, false);
    }
};
}  // namespace

TEST_F(Blows, ArmourStatsAndLuckInTheirOrder) {
    struct Case {
        const char* what;
        std::function<void()> prepare;
        double damage;
    };
    auto hero_ = [&](AttributeType kind, double value) {
        hero.SetStatValue(ValueType::Base, kind, value);
    };
    auto monster_ = [&](AttributeType kind, double value) {
        monster.SetStatValue(ValueType::Base, kind, value);
    };
    // Each case stands on the ones before it.
    const Case cases[] = {
        {"no armour", [&] {}, 100},
        {"little armour is taken off", [&] { monster_(physicalArmor, 40); }, 60},
        {"much armour bends the blow", [&] { monster_(physicalArmor, 60); }, 40},
        {"more of it", [&] { monster_(physicalArmor, 240); }, 10},
        {"the other armour", [&] { info.attackType = AttackType::magical; }, 100},
        {"armour left out",
         [&] {
             // Armour is still 240, so a physical blow would be back at 10 without ignoreArmor.
             info.attackType = AttackType::physical;
             info.ignoreArmor = true;
         },
         100},
        {"strength of the use", [&] { info.valueRate = 1.5; }, 150},
        {"given and taken",
         [&] {
             // 2 x 0.5 cancel out and 150 stays. The melee factor below has to wait for the next
             // case, where the use becomes melee and 300 comes out.
             hero_(damage, 2);
             monster_(receivedDamage, 0.5);
             monster_(receivedMeleeDamage, 2);
         },
         150},
        {"melee", [&] { info.rangeType = RangeType::Melee; }, 300},
        {"any reach counts both",
         [&] {
             // Any takes the melee factor and the range factor: 150 x 2 x 1.5 = 450.
             info.rangeType = RangeType::Any;
             hero_(rangeDamage, 1.5);
         },
         450},
        {"element",
         [&] {
             info.element = Element::water;
             hero_(waterDamage, 2);
             // The blow is water, so this 9 must not show: 450 x 2 = 900.
             monster_(receivedFireDamage, 9);
         },
         900},
        {"over time",
         [&] {
             info.isPeriodic = true;
             // The bonus is added to one: 900 x 1.5 = 1350.
             hero_(dotBonus, 0.5);
         },
         1350},
        {"critical",
         [&] {
             info.isCritical = true;
             // The factor is 2 here. Resistance then brings it to 1.8 (2430) and at last to its
             // floor of 1.5 (2025).
             hero_(criticalValue, 50);
         },
         2700},
        {"critical against resistance", [&] { monster_(criticalResist, 4); }, 2430},
        {"never below one and a half", [&] { monster_(criticalResist, 400); }, 2025},
        {"invincible", [&] { monster_(invincible, 1); }, 0},
    };
    for (const Case& blow : cases) {
        blow.prepare();
        EXPECT_NEAR(Hit(100), blow.damage, 1e-6) << blow.what;
    }
}

// 5 x 0.01 is 0.05 even before the armour, yet 1 comes out: that is the floor, and a blow of 0
// reaches it too.
TEST_F(Blows, WeakBlowsStillHurt) {
    monster.SetStatValue(ValueType::Base, physicalArmor, 1e9);
    info.valueRate = 0.01;
    EXPECT_EQ(Hit(5), 1);
    monster.SetStatValue(ValueType::Base, physicalArmor, 0);
    EXPECT_EQ(Hit(0), 1) << "nothing against nothing";
}

TEST_F(Blows, HooksShareTheDamageAndTheLastAnswerCounts) {
    monster.life->eventBeforeApplyDamageReduce.Add(
        hero.life, [](SceneObject*, Life&, double& damage, SkillUseInfo&) {
            // The hooks get the same damage by reference. The second one sees the halved 50 and
            // returns it, which replaces the -1 returned here.
            damage /= 2;
            return -1.0;
        });
    monster.life->eventBeforeApplyDamageReduce.Add(
        hero.life, [](SceneObject*, Life&, double& damage, SkillUseInfo&) { return damage; });
    EXPECT_EQ(Hit(100), 50);
    // A shield that takes everything: no blow, but the meter has counted it.
    monster.life->eventBeforeApplyDamage.Add(
        hero.life, [](SceneObject*, Life&, double&, SkillUseInfo&) { return 0.0; });
    // Set beforehand, so that a write by the swallowed blow would show.
    killed = true;
    double life = monster.life->life;
    EXPECT_EQ(Hit(100), 0);
    EXPECT_EQ(monster.life->life, life);
    EXPECT_TRUE(killed) << "left alone";
    // Both hits add up here: 50 from the first and 50 from the second, which the halving hook
    // still cuts before the shield takes it.
    EXPECT_EQ(BattleContext::Get().dealedDamageForDPSMeters[0], 100);
}

TEST_F(Blows, AKillTellsEverybodyInOrder) {
    std::string order;
    auto note = [&](const char* what) { order += std::string(what) + " "; };
    monster.life->eventChangeLife.Add(hero.life, [&](Life&) { note("life"); });
    monster.life->eventBeforeApplyDead.Add(hero.life, [&](Life&) {
        note("before");
        // 0 lets the death go on; the next test returns 1 to stop it.
        return 0.0;
    });
    monster.life->eventDie.Add(hero.life, [&](Life&) { note("die"); });
    hero.skillUser->eventDamageSkill.Add(
        hero.life, [&](SceneObject*, SceneObject*, SkillUseInfo&) { note("damage"); });
    monster.skillUser->eventDamagedSkill.Add(
        hero.life, [&](SceneObject*, SceneObject*, SkillUseInfo&) { note("damaged"); });
    hero.life->eventKill.Add(hero.life, [&](Life&) { note("kill"); });
    monster.life->eventKilled.Add(hero.life, [&](Life&, SceneObject*) { note("killed"); });
    Hit(2e6);
    EXPECT_EQ(order, "life before die damage damaged kill killed ");
    EXPECT_TRUE(killed);
    EXPECT_EQ(monster.object->layer, Life::deadLayer);
    EXPECT_EQ(Hit(5), 0);
}

TEST_F(Blows, SomebodyMaySurvive) {
    monster.life->eventBeforeApplyDead.Add(hero.life, [](Life& life) {
        // The hook has to give life back itself, and exactly these 5 are left afterwards.
        life.AddLife(5, false);
        return 1.0;
    });
    Hit(2e6);
    EXPECT_FALSE(monster.life->IsDead());
    EXPECT_EQ(monster.life->life, 5);
}

TEST_F(Blows, HealingObeysItsBan) {
    monster.life->SetLife(100);
    monster.life->ApplyHeal(*hero.object, 50, info);
    EXPECT_EQ(monster.life->life, 150);
    monster.SetStatValue(ValueType::Base, healBan, 0.5);
    monster.life->ApplyHeal(*hero.object, 50, info);
    EXPECT_EQ(monster.life->life, 175);
    // The last flag passes over the ban: the full 50 arrive instead of 25.
    monster.life->ApplyHeal(*hero.object, 50, info, false, true);
    EXPECT_EQ(monster.life->life, 225);
    monster.life->SetLife(0);
    monster.life->ApplyHeal(*hero.object, 50, info);
    EXPECT_TRUE(monster.life->IsDead());
}

TEST_F(Blows, HeroesComeBackAndOnlyWhileTheStageRuns) {
    hero.life->SetLife(0);
    EXPECT_TRUE(hero.life->IsDead());
    BattleContext::Get().stageState = StageState::End;
    Loop::Run(30);
    EXPECT_TRUE(hero.life->IsDead());
    BattleContext::Get().stageState = StageState::Going;
    // The 30 seconds after the end of the stage count for nothing. The wait runs out between 19.9
    // and 20.1 seconds of a going stage.
    Loop::Run(19.9);
    EXPECT_TRUE(hero.life->IsDead());
    Loop::Run(0.2);
    EXPECT_FALSE(hero.life->IsDead());
    EXPECT_EQ(hero.life->life, hero.life->maxLife);
}
