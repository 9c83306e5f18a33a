/*
 * Lets heroes fight in staged battles and checks that their skills do what they are meant to. One
 * test goes through every hero and counts the skills started. HeroPromises sets a wounded pair
 * among enemies who hardly die, and samples the lasting effects on all fighters. HeroSights sets
 * up duels with effects shown, and runs in small steps until something is seen. Most tests listen
 * to skill events, which have to be hooked up before the loop runs.
 */
#include <gmock/gmock.h>

#include <map>
#include <optional>
#include <set>

#include "battle/BattleView.h"
#include "battle/effects/SkillEffectAttribute.h"
#include "battle/skills/Skill.h"
#include "battle/units/BattleContext.h"
#include "battle/units/Effect.h"
#include "battle/units/Life.h"
#include "battle/units/Mover.h"
#include "battle/units/SkillUser.h"
#include "data/DataTables.h"
#include "data/tables/CharacterCsvData.h"
#include "engine/base/Log.h"
#include "engine/loop/Loop.h"
#include "engine/scene/SceneFile.h"
#include "engine/world/EffectPlayer.h"
#include "grounds/BattleGround.h"
#include "player/AttributeContainer.h"

namespace {
// Loads the tables if nobody has yet, which some callers rely on. The prefix is 13 characters
// long: units/heroes/RogueR gives RogueR, while a path with a further slash after it is left out.
std::vector<std::string> HeroIds() {
    if (CharacterCsvData::dict.empty())
        DataTables::LoadAll();
    std::vector<std::string> ids;
    for (const std::string& path : Templates::All())
        if (path.starts_with("units/heroes/") && path.find('/', 13) == path.npos)
            ids.push_back(path.substr(13));
    return ids;
}
}  // namespace

// Each hero fights beside a friend who takes many blows, long enough to need everything it can.
TEST(Heroes, UseEverySkillOfTheirs) {
    for (const std::string& id : HeroIds()) {
        BattleGround ground(7);
        int errors = Log::ErrorCount();
        AttributeContainer& hero = ground.AddHero(id, 20, {-4, 0, 0});
        AttributeContainer& friendly = ground.AddHero("WarriorR", 20, {-3, 0, 2});
        for (AttributeContainer* unit : {&hero, &friendly}) {
            unit->SetGrade(6);
            unit->SetStatValue(ValueType::Multiply1Buff, AttributeType::life, 6);
        }
        for (int i = 0; i < 6; ++i) {
            AttributeContainer& enemy = ground.Add(1, {4, 0, float(i * 2 - 5)});
            // Enemies with this much life are meant to last the 90 seconds, and their blows give
            // guarding and healing skills a cause.
            enemy.SetStatValue(ValueType::Base, AttributeType::life, 4000000);
            enemy.SetStatValue(ValueType::Base, AttributeType::physicalAttack, 3500);
        }
        std::map<std::string, int> uses;
        hero.skillUser->eventStartSkill.Add(&hero, [&](Skill& skill) { ++uses[skill.Name()]; });
        Loop::Run(90);
        EXPECT_EQ(Log::ErrorCount(), errors) << id;
        // A skill that never started is not in the map yet; looking it up adds it with 0, and the
        // check fails with its name. The roll is left out.
        for (const auto& skill : hero.skillUser->skillContainer.skills)
            if (skill->Name() != Skill::rollName)
                EXPECT_GT(uses[skill->Name()], 0)
                    << id << " never uses " << skill->Name() << ", life " << hero.life->lifeRate;
    }
}

namespace {
// A hero and a friend, both badly hurt and never in danger, among enemies who stand all around.
class HeroPromises : public testing::Test {
protected:
    // Called for the loading of the tables; the list is thrown away. Tests that name their heroes
    // themselves depend on it.
    HeroPromises() { HeroIds(); }

    // Ends the battle before and starts a fresh one, so a hero returned by an earlier call must
    // not be used any more. The friend is added second, and one test finds him by that place.
    AttributeContainer& Begin(const std::string& id) {
        ground.reset();
        ground.emplace(7);
        AttributeContainer& hero = ground->AddHero(id, 20, {-1, 0, 0});
        ground->AddHero("WarriorR", 20, {1, 0, 1});
        for (const auto& unit : BattleContext::Get().battleCharacters[0]) {
            unit->SetGrade(3);
            unit->SetStatValue(ValueType::Multiply1Buff, AttributeType::life, 1e6);
        }
        // Even numbers stand on the left and odd ones on the right: (-3, -3), (3, -2), (-3, -1)
        // and so on, as x and z.
        for (int i = 0; i < 6; ++i) {
            AttributeContainer& enemy = ground->Add(1, {i % 2 ? 3.f : -3.f, 0, float(i - 3)});
            enemy.SetStatValue(ValueType::Base, AttributeType::life, 1e12);
        }
        return hero;
    }
    // Its skills at the last level, the free buff for their recharge, and full fever.
    static void Grow(AttributeContainer& hero) {
        // Each skill but the roll climbs one level at a time until randomLevel is 6.
        for (const auto& skill : hero.skillUser->skillContainer.skills)
            while (skill->Name() != Skill::rollName && skill->randomLevel < 6)
                skill->AddRandomLevel(1);
        hero.SetStatValue(ValueType::Multiply1Fix, AttributeType::coolBonusRate, 0.5);
        hero.SetFeverMode(2);
    }

    struct Presence {
        double share = 0;  // of the time, on anybody
        size_t most = 0;   // so many had it at once
    };
    using Presences = std::map<std::string, Presence>;
    // Everything lasting that stands on fighters.
    static Presences Watch(int seconds) {
        Presences seen;
        for (int second = 0; second < seconds * 10; ++second) {
            // Life is set back to 35 % before each tenth of a second, so healing stays wanted and
            // blows cannot add up.
            for (const auto& unit : BattleContext::Get().battleCharacters[0])
                unit->life->SetLife(unit->life->maxLife * 0.35);
            Loop::Run(0.1);
            // Built anew for each step. A set holds a fighter once, even if he bears two effects
            // of the same kind.
            std::map<std::string, std::set<SceneObject*>> bearers;
            for (const auto& team : BattleContext::Get().battleCharacters)
                for (const auto& unit : team)
                    for (SceneObject* child : unit->object->Children())
                        for (auto* effect : child->GetComponents<SkillEffectDuration>())
                            if (effect->IsRunning())
                                bearers[KindOf(effect)].insert(unit->object);
            for (const auto& [kind, units] : bearers) {
                // Each step in which somebody bears the kind adds its part of the whole: 300 of
                // the 600 steps in a minute make a share of 0.5.
                seen[kind].share += 0.1 / seconds;
                seen[kind].most = std::max(seen[kind].most, units.size());
            }
        }
        return seen;
    }

    std::optional<BattleGround> ground;

private:
    // Cuts the name at the first bracket, or keeps it whole if there is none. Effects on a stat
    // get the stat's name as well, so one skill that raises two stats gives two kinds, such as
    // DrummerMarch armor and DrummerMarch damage.
    static std::string KindOf(SkillEffectDuration* effect) {
        std::string name = effect->object->name.substr(0, effect->object->name.find('('));
        auto* stat = SceneObject::As<SkillEffectAttribute>(effect);
        return stat ? name + " " + EnumName(stat->attributeType) : name;
    }
};
}  // namespace

// Skills come round ever faster, so that what they leave is renewed before it ends.
TEST_F(HeroPromises, WhatLastsIsGivenAgainAndAgain) {
    // Three battles for each hero: plain, with a recharge bonus, and fully grown after a minute
    // that is not watched. Only kinds seen in the plain battle are compared. One that lasted half
    // the time there must last more than 0.4 of it in both others; one that is missing counts as 0
    // and fails.
    for (const std::string& id : HeroIds()) {
        Begin(id);
        Presences young = Watch(60);
        Begin(id).SetStatValue(ValueType::Multiply1Fix, AttributeType::coolBonusRate, 0.3);
        Presences quick = Watch(60);
        Grow(Begin(id));
        Loop::Run(60);
        Presences grown = Watch(60);
        for (const auto& [kind, presence] : young)
            EXPECT_GT(std::min(quick[kind].share, grown[kind].share), presence.share * 0.8) << kind;
    }
}

TEST_F(HeroPromises, BoonsReachTheWholeTeam) {
    for (auto [id, kinds] : std::initializer_list<std::pair<const char*, std::vector<const char*>>>{
             {"DrummerR", {"DrummerMarch armor", "DrummerMarch damage"}},
             {"CarpenterR", {"CarpenterWall armor"}},
             {"HeraldR", {"HeraldMarch haste"}},
             {"DruidR", {"DruidVigour life", "DruidMend"}},
             {"ShieldR", {"ShieldTide"}},
             {"PaladinR", {"PaladinDome invincible"}},
             {"PriestR", {"PriestMend"}}}) {
        Begin(id);
        Presences seen = Watch(60);
        // Exactly two means hero and friend at the same moment. Enemies are watched too, so a boon
        // that also stood on one of them would give three.
        for (const char* kind : kinds)
            EXPECT_EQ(seen[kind].most, 2u) << kind;
    }
}

TEST_F(HeroPromises, TheLightOfTheMothHealsEverybody) {
    AttributeContainer& moth = Begin("LanternR");
    Life& friendly = *BattleContext::Get().battleCharacters[0][1]->life;
    // Both are brought down to half, so that there is room to heal.
    for (Life* life : {&*moth.life, &friendly})
        life->SetLife(life->maxLife / 2);
    double own = moth.life->life, other = friendly.life;
    // The starting values are taken again whenever Lure starts, so wounds received before it do
    // not hide the healing.
    moth.skillUser->eventStartSkill.Add(&moth, [&](Skill& skill) {
        if (skill.Name() == "Lure")
            own = moth.life->life, other = friendly.life;
    });
    // Waits at most 20 seconds of game time, and stops as soon as the friend has gained.
    for (int step = 0; step < 1000 && friendly.life <= other; ++step)
        Loop::Run(0.02);
    EXPECT_GT(friendly.life, other);
    EXPECT_GT(moth.life->life, own);
}

// Whoever stands under a dome still gains what his blows bring, and no cure takes it away.
TEST_F(HeroPromises, AGainIsNoHarm) {
    for (auto [id, gain] : {std::pair{"PaladinR", "PaladinGuard"},
                            {"BrawlerR", "BrawlerRage"},
                            {"FencerR", "FencerSure"},
                            {"DragoonR", "DragoonHunt"}}) {
        AttributeContainer& hero = Begin(id);
        hero.SetStatValue(ValueType::Base, AttributeType::invincible, 1);
        SceneObject* gained = nullptr;
        // Up to 30 seconds for the gain to appear as a child of the hero. Only the start of the
        // name is compared, so anything appended to it does not matter.
        for (int step = 0; step < 1500 && !gained; ++step) {
            Loop::Run(0.02);
            for (SceneObject* child : hero.object->Children())
                if (child->name.starts_with(gain))
                    gained = child;
        }
        // Has to stop the test here, because the pointer is used below.
        ASSERT_TRUE(gained) << gain;
        // One more step under invincibility comes before the cure, so the gain has to outlast
        // both.
        Loop::Run(0.02);
        hero.life->CureDebuff(99);
        EXPECT_TRUE(gained->GetComponent<SkillEffectDuration>()->IsRunning()) << gain;
    }
}

TEST_F(HeroPromises, NowAndThenTheWholeSackFollows) {
    AttributeContainer& hero = Begin("SlingerR");
    int sacks = 0;
    hero.skillUser->eventStartSkill.Add(&hero,
                                        [&](Skill& skill) { sacks += skill.Name() == "Sack"; });
    Loop::Run(300);
    // Cooling down alone would allow 300 / coolTime uses. With a coolTime of 20 that is 15, and
    // the limit is 17.25, so at least 18 sacks must come.
    EXPECT_GT(sacks, 300 / hero.skillUser->GetSkill("Sack")->coolTime * 1.15);
}

namespace {
// One hero against one enemy who outlasts the test, with the effects shown.
class HeroSights : public testing::Test {
protected:
    // The member ground is built before this body runs, so the tables may be loaded after it, but
    // still before a test adds its first hero.
    HeroSights() {
        if (CharacterCsvData::dict.empty())
            DataTables::LoadAll();
        BattleView::fxOn = true;
    }
    // fxOn is static and would otherwise stay on for the tests that follow.
    ~HeroSights() override { BattleView::fxOn = false; }

    // Adds to the one ground of the test and clears nothing. Whoever calls it again must first
    // kill the pair before, or four will fight.
    AttributeContainer& Duel(const std::string& id, float enemyX) {
        AttributeContainer& hero = ground.AddHero(id, 20, {});
        hero.SetGrade(3);
        ground.Add(1, {enemyX, 0, 0}).SetStatValue(ValueType::Base, AttributeType::life, 1e9);
        return hero;
    }
    // Gives up after 1500 steps, 30 seconds of game time. The condition is asked once more at the
    // end, even if it has just held, so it must bear being called again.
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
        // Counts the instant effects that this one skill applies, so blows from other skills do
        // not pass for a strike.
        hero.skillUser->skillContainer.At(slot)->eventApplyInstantEffect.Add(
            &hero, [&](Skill&, SkillEffectCharacterInstant&) { ++strikes; });
        EXPECT_TRUE(RunUntil([&] { return strikes > 0; })) << id;
        // The next hero fights on the same ground, so this pair must be out of the way.
        hero.life->SetLife(0);
        enemy.life->SetLife(0);
    }
}

TEST_F(HeroSights, WhoStrikesFromBehindAlsoDoesWhileTheEnemyWalks) {
    for (const char* id : {"RogueR", "MinerR"}) {
        AttributeContainer& hero = Duel(id, 4);
        // The newest enemy is the one Duel has just added; the dead of the round before may still
        // be in the list.
        AttributeContainer& enemy = *BattleContext::Get().battleCharacters[1].back();
        enemy.skillUser->enabled = false;
        int started = 0, struck = 0;
        Skill& skill = *hero.skillUser->skillContainer.At(1);
        skill.eventStartSkill.Add(&hero, [&](Skill&) { ++started; });
        skill.eventUse.Add(&hero, [&](Skill&) { ++struck; });
        for (int second = 0; second < 40; ++second) {
            // The enemy turns round every five seconds, heading for x = 15 in seconds 0 to 4 and
            // for x = -15 in seconds 5 to 9.
            enemy.mover->SetDestination({second % 10 < 5 ? 15.f : -15.f, 0, 5});
            enemy.mover->enabled = true;
            Loop::Run(1);
        }
        EXPECT_GT(struck, 2) << id;
        // Equal counts mean that no started skill was lost because its target walked on.
        EXPECT_EQ(struck, started) << id;
        hero.life->SetLife(0);
        enemy.life->SetLife(0);
    }
}

// The hero stands at x = 0. If no whirl shows up within 30 seconds the result is empty, which
// equals neither true nor false, so this test and the next both fail.
TEST_F(HeroSights, AWhirlToTheLeftIsMirrored) { EXPECT_EQ(WhirlIsMirrored(-2), true); }
TEST_F(HeroSights, AWhirlToTheRightIsNot) { EXPECT_EQ(WhirlIsMirrored(2), false); }

TEST_F(HeroSights, AFuseBurnsWithEachShotAndKeepsUpWithItsSkill) {
    Skill& shot = *Duel("GunnerR", 6).skillUser->skillContainer.At(0);
    auto& fuse = *shot.linkedStartParticles.at(0)->GetComponent<EffectPlayer>();
    // Taken before any level is added, as the measure for both comparisons below.
    float slow = fuse.Seconds();
    ASSERT_TRUE(RunUntil([&] { return fuse.object->ActiveSelf(); }));
    // The fuse must go out within the call itself, as the loop does not run before the check.
    shot.CancelSkill(false);
    EXPECT_FALSE(fuse.object->ActiveSelf());

    shot.AddRandomLevel(1);
    // One level makes the fuse 1.15 times as fast: 1.15 seconds would become 1. The reset must
    // bring back the full length.
    EXPECT_FLOAT_EQ(fuse.Seconds(), slow / 1.15f);
    shot.ResetAndRevertRandomLevelIncludeCombo();
    EXPECT_FLOAT_EQ(fuse.Seconds(), slow);
}
