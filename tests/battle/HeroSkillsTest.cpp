#include <gmock/gmock.h>

#include <map>

#include "battle/BattleView.h"
#include "battle/skills/Skill.h"
#include "battle/units/BattleContext.h"
#include "battle/units/Effect.h"
#include "battle/units/Life.h"
#include "battle/units/SkillUser.h"
#include "data/DataTables.h"
#include "data/tables/CharacterCsvData.h"
#include "engine/base/Log.h"
#include "engine/loop/Loop.h"
#include "engine/scene/SceneFile.h"
#include "engine/world/EffectPlayer.h"
#include "grounds/BattleGround.h"
#include "player/AttributeContainer.h"

// Each hero fights beside a friend who takes many blows, long enough to need everything it can.
TEST(Heroes, UseEverySkillOfTheirs) {
    for (const std::string& path : Templates::All()) {
        if (!path.starts_with("units/heroes/") || path.find('/', 13) != path.npos)
            continue;
        std::string id = path.substr(13);
        BattleGround ground(7);
        if (CharacterCsvData::dict.empty())
            DataTables::LoadAll();
        int errors = Log::ErrorCount();
        AttributeContainer& hero = ground.AddHero(id, 20, {-4, 0, 0});
        AttributeContainer& friendly = ground.AddHero("WarriorR", 20, {-3, 0, 2});
        for (AttributeContainer* unit : {&hero, &friendly}) {
            unit->SetGrade(6);
            unit->SetStatValue(ValueType::Multiply1Buff, AttributeType::life, 6);
        }
        for (int i = 0; i < 6; ++i) {
            AttributeContainer& enemy = ground.Add(1, {4, 0, float(i * 2 - 5)});
            enemy.SetStatValue(ValueType::Base, AttributeType::life, 4000000);
            enemy.SetStatValue(ValueType::Base, AttributeType::physicalAttack, 3500);
        }
        std::map<std::string, int> uses;
        hero.skillUser->eventStartSkill.Add(&hero, [&](Skill& skill) { ++uses[skill.Name()]; });
        Loop::Run(90);
        EXPECT_EQ(Log::ErrorCount(), errors) << id;
        for (const auto& skill : hero.skillUser->skillContainer.skills)
            if (skill->Name() != Skill::rollName)
                EXPECT_GT(uses[skill->Name()], 0)
                    << id << " never uses " << skill->Name() << ", life " << hero.life->lifeRate;
    }
}

namespace {
// One hero against one enemy who outlasts the test, with the effects shown.
class HeroSights : public testing::Test {
protected:
    HeroSights() {
        if (CharacterCsvData::dict.empty())
            DataTables::LoadAll();
        BattleView::fxOn = true;
    }
    ~HeroSights() override { BattleView::fxOn = false; }

    AttributeContainer& Duel(const std::string& id, float enemyX) {
        AttributeContainer& hero = ground.AddHero(id, 20, {});
        hero.SetGrade(3);
        ground.Add(1, {enemyX, 0, 0}).SetStatValue(ValueType::Base, AttributeType::life, 1e9);
        return hero;
    }
    static bool RunUntil(const std::function<bool()>& happened) {
        for (int step = 0; step < 1500 && !happened(); ++step)
            Loop::Run(0.02);
        return happened();
    }
    // Whether the first whirl of a lancer is its mirror image.
    std::optional<bool> WhirlIsMirrored(float enemyX) {
        Duel("LancerR", enemyX);
        std::optional<bool> mirrored;
        RunUntil([&] {
            for (const auto& effect : Effect::spawnedObjects)
                if (auto* player = effect->GetComponent<EffectPlayer>(); player->effect == "whirl")
                    mirrored = player->flipX;
            return mirrored.has_value();
        });
        return mirrored;
    }

    BattleGround ground;
};
}  // namespace

// Nobody stands behind an enemy whose back is to the edge of the field.
TEST_F(HeroSights, WhoStrikesFromBehindAlsoDoesAtTheEdge) {
    for (auto [id, slot] : {std::pair("RogueR", 1), {"MinerR", 1}}) {
        AttributeContainer& hero = ground.AddHero(id, 20, {17, 0, 0});
        hero.SetGrade(6);
        AttributeContainer& enemy = ground.Add(1, {19.9f, 0, 0});
        enemy.SetStatValue(ValueType::Base, AttributeType::life, 1e9);
        enemy.skillUser->enabled = false;
        enemy.object->SetRotation(Quat::Yaw(270));
        int strikes = 0;
        hero.skillUser->skillContainer.At(slot)->eventApplyInstantEffect.Add(
            &hero, [&](Skill&, SkillEffectCharacterInstant&) { ++strikes; });
        EXPECT_TRUE(RunUntil([&] { return strikes > 0; })) << id;
        hero.life->SetLife(0);
        enemy.life->SetLife(0);
    }
}

TEST_F(HeroSights, AWhirlToTheLeftIsMirrored) { EXPECT_EQ(WhirlIsMirrored(-2), true); }
TEST_F(HeroSights, AWhirlToTheRightIsNot) { EXPECT_EQ(WhirlIsMirrored(2), false); }

TEST_F(HeroSights, AFuseBurnsWithEachShotAndKeepsUpWithItsSkill) {
    Skill& shot = *Duel("GunnerR", 6).skillUser->skillContainer.At(0);
    auto& fuse = *shot.linkedStartParticles.at(0)->GetComponent<EffectPlayer>();
    float slow = fuse.Seconds();
    ASSERT_TRUE(RunUntil([&] { return fuse.object->ActiveSelf(); }));
    shot.CancelSkill(false);
    EXPECT_FALSE(fuse.object->ActiveSelf());

    shot.AddRandomLevel(1);
    EXPECT_FLOAT_EQ(fuse.Seconds(), slow / 1.15f);
    shot.ResetAndRevertRandomLevelIncludeCombo();
    EXPECT_FLOAT_EQ(fuse.Seconds(), slow);
}
