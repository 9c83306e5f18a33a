/*
 * Flies single shots and checks their path, when they end and whom they hit. The fixture builds a
 * shot from a piece of scene text with the wanted moves, spawns it and starts it with Init. Units
 * cannot act by themselves and report the strength of each hit into one list. Time only passes in
 * Loop::Run, so positions and hits follow from a speed of 10 and the time run.
 */
#include <gmock/gmock.h>

#include "battle/skills/Projectile.h"
#include "battle/skills/ProjectileMove.h"
#include "battle/skills/Skill.h"
#include "battle/units/Life.h"
#include "battle/units/Mover.h"
#include "battle/units/SkillUser.h"
#include "engine/base/Log.h"
#include "engine/loop/Loop.h"
#include "engine/scene/SceneFile.h"
#include "grounds/BattleGround.h"
#include "player/AttributeContainer.h"

using testing::ElementsAre;

namespace {
class Projectiles : public testing::Test {
protected:
    BattleGround ground;
    int errors = Log::ErrorCount();
    // Unit runs before hits is constructed. It only hands out a callback that refers to hits, so
    // nothing may be struck until the fixture is complete.
    AttributeContainer& hero = Unit(0, {});
    SkillUseInfo info;
    std::vector<double> hits;  // the strength of each

    // Each test also fails if anything was logged as an error since its ground was made.
    ~Projectiles() override { EXPECT_EQ(Log::ErrorCount(), errors); }

    AttributeContainer& Unit(int teamIdx, Vec3 position) {
        AttributeContainer& unit = ground.Add(teamIdx, position);
        unit.skillUser->enabled = false;
        unit.SetStatValue(ValueType::Base, AttributeType::life, 1000);
        unit.skillUser->eventHittedSkill.Add(
            &unit, [&](auto, auto, SkillUseInfo& use) { hits.push_back(use.valueRate); });
        return unit;
    }
    Projectile& Shoot(const std::string& moves, AttributeContainer* target) {
        // The same name is defined again for each shot, so a shot has to be spawned right after
        // its own moves are set.
        Templates::Define("test/shot", R"(<object name="Shot"><CreatedStuff/><Projectile/>
            <Mover currentSpeed="10"/>)" + moves +
                                           R"(<SkillEffectCreator damageRates="1"
                targetType="TargetSplash" targetSearcher.radius="1"/></object>)");
        Projectile& shot =
            Projectile::Spawn(*Templates::Get("test/shot")->GetComponent<Projectile>(), {0, 1, 0});
        shot.Init(hero.object, target ? target->object : nullptr, info);
        return shot;
    }
};
}  // namespace

TEST_F(Projectiles, ThereAndBackAgain) {
    AttributeContainer& enemy = Unit(1, {6, 0, 0});
    const char* moves = R"(<ProjectileMove type="ToTarget" arriveCreators.creators="."/>
                           <ProjectileMove type="ToCreator"/>)";
    Projectile& shot = Shoot(moves, &enemy);
    // 6.5 units of flight: the enemy at 6 is reached and the way back has begun, so x is still
    // above 4. Another 6.5 units bring it home.
    Loop::Run(0.65);
    EXPECT_EQ(hits.size(), 1u);
    EXPECT_EQ(shot.currentMoveIdx, 1);
    EXPECT_GT(shot.Position().x, 4) << "it has to fly back as well";
    Loop::Run(0.65);
    EXPECT_FALSE(shot.object->ActiveSelf());
    // The same one flies again as if it were new.
    shot.Init(hero.object, nullptr, info);
    // Without a target the flight must already be over when Init returns; no time runs in between.
    EXPECT_FALSE(shot.object->ActiveSelf());
}

TEST_F(Projectiles, WithoutATargetItFliesAhead) {
    hero.object->SetRotation(Quat::Yaw(90));
    // The hero's 90 degrees and these 90 make 180, so the shot flies towards negative z: 3 units
    // in 0.3 seconds.
    info.shotRotation = 90;
    Projectile& shot = Shoot(R"(<ProjectileMove type="ToDirection" moveTime="0.5"/>)", nullptr);
    Loop::Run(0.3);
    EXPECT_NEAR(shot.Position().x, 0, 1e-3f);
    EXPECT_NEAR(shot.Position().z, -3, 0.25f);
    EXPECT_NEAR(shot.Position().y, 1, 1e-3f);
    Loop::Run(0.3);
    EXPECT_FALSE(shot.object->ActiveSelf());
}

TEST_F(Projectiles, ServeEachOnceOnTheirWayOrOnceAPeriod) {
    Unit(1, {2, 0, 0});
    AttributeContainer& last = Unit(1, {5, 0, 0});
    // 8 units of flight pass both enemies, and each is struck once although the shot is near them
    // for several steps.
    Shoot(R"(<ProjectileMove type="ToDirection" moveTime="0.8" moveCreators.creators="."/>)",
          &last);
    Loop::Run(1);
    EXPECT_THAT(hits, ElementsAre(1, 1));
    hits.clear();
    // The shot stands still beside the last enemy. Two periods of 0.5 fit into 1.1 seconds, and
    // each adds half: 1 + 0.5, then 1 + 2 x 0.5.
    Shoot(R"(<ProjectileMove type="Wait" moveTime="1.1" moveCreators.creators="." speedRate="0"
                 targetResetPeriod="0.5" valueApplyType="Increase" valueApplyTypeRate="0.5"/>)",
          &last)
        .object->SetPosition({5, 0, 0});
    Loop::Run(1.5);
    EXPECT_THAT(hits, ElementsAre(1.5, 2));
}

TEST_F(Projectiles, EndWithTheTargetTheyFollow) {
    AttributeContainer& enemy = Unit(1, {15, 0, 0});
    Projectile& shot = Shoot(R"(<ProjectileMove arriveCreators.creators="."/>)", &enemy);
    Loop::Run(0.1);
    // The shot has flown only 1 of 15 units, so it must vanish without having struck.
    enemy.object->Destroy();
    Loop::Run(0.1);
    EXPECT_FALSE(shot.object->ActiveSelf());
    EXPECT_TRUE(hits.empty());
}

TEST_F(Projectiles, SpeedsUpFromItsOwnSpeed) {
    AttributeContainer& enemy = Unit(1, {15, 0, 0});
    Projectile& shot = Shoot(R"(<ProjectileMove speedRate="0.5" accel="1"/>)", &enemy);
    Mover& mover = *shot.GetComponent<Mover>();
    EXPECT_FLOAT_EQ(mover.currentSpeed, 5);
    // An acceleration of 1 in plain units could add only 0.1 here; the speed doubles, so the gain
    // is scaled by the shot's own speed.
    Loop::Run(0.1);
    EXPECT_FLOAT_EQ(mover.currentSpeed, 10);
    Projectile& instant =
        Shoot(R"(<ProjectileMove speedRate="inf" arriveCreators.creators="."/>)", &enemy);
    EXPECT_FALSE(instant.object->ActiveSelf()) << "endless speed arrives at once";
    // The first shot has no creators, so this one hit belongs to the instant shot, which lands
    // inside Init before any time runs.
    EXPECT_EQ(hits.size(), 1u);
}
