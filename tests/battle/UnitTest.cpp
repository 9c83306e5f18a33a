/*
 * Runs single units on a small battle ground and checks how they move, suffer controls, see,
 * choose skills, summon and obey the player. The fixture puts one unit at the origin, and the
 * tests add others, change their state directly and let Loop::Run pass game time between the
 * checks. Listeners are mostly registered on the unit's mover and write into locals of the test.
 * Several tests also set static state, such as the battle context, the character dict or the test
 * scene switch, and put it back at their end so that the next test starts from the usual state.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <set>

#include "battle/effects/SkillEffectForcer.h"
#include "battle/effects/SkillEffectImmune.h"
#include "battle/skills/SectorEntity.h"
#include "battle/skills/Skill.h"
#include "battle/stage/AutoSwitch.h"
#include "battle/units/ActionState.h"
#include "battle/units/BattleContext.h"
#include "battle/units/CharacterCreator.h"
#include "battle/units/DeadState.h"
#include "battle/units/Effect.h"
#include "battle/units/Eyer.h"
#include "battle/units/Forcer.h"
#include "battle/units/InputSystem.h"
#include "battle/units/Life.h"
#include "battle/units/Mover.h"
#include "battle/units/NormalState.h"
#include "battle/units/SkillUser.h"
#include "data/DataTables.h"
#include "data/GameConst.h"
#include "data/tables/ChapterCsvData.h"
#include "data/tables/CharacterCsvData.h"
#include "engine/input/Input.h"
#include "engine/loop/Loop.h"
#include "engine/res/Preferences.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneFile.h"
#include "grounds/BattleGround.h"
#include "player/AttributeContainer.h"
#include "player/CharacterInfo.h"

namespace {
// Compares by component, so the tolerance bounds the error on each axis and not the distance.
void ExpectNear(Vec3 a, Vec3 b, float tolerance = 1e-3f) {
    EXPECT_NEAR(a.x, b.x, tolerance);
    EXPECT_NEAR(a.y, b.y, tolerance);
    EXPECT_NEAR(a.z, b.z, tolerance);
}

// The members are initialised in the order they are declared: ground has to come first because
// unit refers into it, and mover is reached through unit. The unit's skills are off from the start
// so that it does not act by itself while a test watches something else; tests about skills or
// stuns turn them on again.
class Units : public testing::Test {
protected:
    BattleGround ground;
    AttributeContainer& unit = ground.Add(0, {});
    Mover& mover = *unit.mover;
    Units() { unit.skillUser->enabled = false; }

    // A control or immunity on the unit that nobody created.
    template <class T>
    T& Effect(ForcerType type) {
        // The effect sits on a child object of the unit and names the unit as its own creator.
        // Inside the fixture this method hides the class of the same name, which is why the pool
        // test writes ::Effect.
        T& effect = SceneObject::Create("Control", unit.object).AddComponent<T>();
        effect.forcerType = type;
        effect.creator = unit.object;
        return effect;
    }
    void Step() { Loop::Run(0.02); }
};
}  // namespace

// --- movement

TEST_F(Units, ArrivalIsExactAndTellsInOrder) {
    // The order of the words is the order of the events. The arrival listener writes "early" if
    // the mover is still enabled, so the mover has to switch itself off before it tells anybody. A
    // listener may then give it a new destination without having it switched off afterwards.
    std::string heard;
    mover.eventMove.Add(&mover, [&](Mover&) { heard += "move "; });
    mover.eventArrive.Add(&mover, [&](Mover& m) { heard += m.enabled ? "early " : "arrive "; });
    mover.eventArriveBound.Add(&mover, [&](Mover&) { heard += "bound "; });
    mover.enabled = true;
    // A step lasts 0.02 s, so any speed above 2.5 would overshoot 0.05. The exact position shows
    // that the last step is cut to what is left.
    mover.SetDestination({0.05f, 0, 0});
    Step();
    EXPECT_EQ(heard, "move arrive bound ");
    ExpectNear(unit.Position(), {0.05f, 0, 0});
}

TEST_F(Units, TheStageHoldsThemIn) {
    mover.enabled = true;
    // The stage ends at x = 20. A destination of 30 lies beyond it, so the unit is held at the
    // edge while its mover keeps trying.
    mover.SetDestination({30, 0, 0});
    Loop::Run(10);
    ExpectNear(unit.Position(), {20, 0, 0});
    EXPECT_TRUE(mover.enabled) << "it never arrives outside";
    // A direction has no end point: one second of it covers currentSpeed, counted from the edge.
    // The zero direction is what stops the walk.
    mover.SetTargetDirection({-1, 0, 0});
    Loop::Run(1);
    ExpectNear(unit.Position(), {20 - mover.currentSpeed, 0, 0}, 0.01f);
    mover.SetTargetDirection({});
    Vec3 stop = unit.Position();
    Loop::Run(1);
    ExpectNear(unit.Position(), stop);
}

TEST_F(Units, AProjectileRisesAndArrivesOutsideToo) {
    SceneObject& arrow = SceneObject::Create("Arrow");
    Mover& flight = arrow.AddComponent<Mover>();
    // ResetSpeed has to follow the change of oriSpeed, as the flight is expected to use the new
    // value. One step covers 10 * 0.02 = 0.2, and the height gained is 0.2 * 0.5 = 0.1, so
    // shotAngle works as rise per distance and not as an angle in degrees.
    flight.oriSpeed = 10;
    flight.ResetSpeed();
    flight.shotAngle = 0.5f;
    flight.SetDestination({40, 0, 0});
    Step();
    ExpectNear(arrow.Position(), {0.2f, 0.1f, 0});
    flight.shotAngle = 0;
    // Five seconds at speed 10 are enough for 50, more than the 40 needed. The arrow passes the
    // edge at 20 that holds units, and comes down to the height of its destination.
    Loop::Run(5);
    ExpectNear(arrow.Position(), {40, 0, 0});
    // With infinite speed the arrow is there as soon as the destination is set; no step runs
    // before the check.
    flight.ResetSpeed(std::numeric_limits<float>::infinity());
    flight.SetDestination({1, 2, 3});
    ExpectNear(arrow.Position(), {1, 2, 3});
}

// --- controls

TEST_F(Units, TwoStunsAreOne) {
    int started = 0, ended = 0;
    unit.forcer->eventStartStun.Add(&mover, [&](Forcer&) { ++started; });
    unit.forcer->eventEndStun.Add(&mover, [&](Forcer&) { ++ended; });
    unit.skillUser->enabled = true;
    // Both stuns have the same type but are separate effects, and the unit stays stunned until the
    // last of them has left. The events mark the change of the unit's state, not the single
    // effects, hence one start and one end for two stuns.
    auto& first = Effect<SkillEffectForcer>(ForcerType::Stun);
    auto& second = Effect<SkillEffectForcer>(ForcerType::Stun);
    unit.forcer->AddForce(ForcerType::Stun, first, {});
    unit.forcer->AddForce(ForcerType::Stun, second, {});
    EXPECT_FALSE(unit.skillUser->enabled);
    unit.forcer->RemoveForce(ForcerType::Stun, first);
    // Removing the first stun twice must not count against the second. A plain counter would reach
    // zero here and free the unit too soon.
    unit.forcer->RemoveForce(ForcerType::Stun, first);
    EXPECT_TRUE(unit.forcer->IsAppliedCantMoveForce()) << "one that has left ends nobody else's";
    unit.forcer->RemoveForce(ForcerType::Stun, second);
    EXPECT_TRUE(unit.skillUser->enabled);
    EXPECT_EQ(std::pair(started, ended), std::pair(1, 1));
}

TEST_F(Units, AStunWaitsBehindAKnockBack) {
    auto& blow = Effect<SkillEffectForcer>(ForcerType::KnockBack);
    auto& stun = Effect<SkillEffectForcer>(ForcerType::Stun);
    unit.skillUser->enabled = true;
    unit.forcer->AddForce(ForcerType::KnockBack, blow, {5, 0, 0});
    unit.forcer->AddForce(ForcerType::Stun, stun, {});
    // While the knock-back lasts, its force decides the way: the unit ends 5 to the right although
    // it was told to walk to -10.
    mover.SetDestination({-10, 0, 0});
    Loop::Run(1);
    ExpectNear(unit.Position(), {5, 0, 0});
    int stunned = 0;
    // The listener is added after both controls, so it hears a start only if the stun was held
    // back until now. Had the stun begun together with the knock-back, the count would stay 0.
    unit.forcer->eventStartStun.Add(&mover, [&](Forcer&) { ++stunned; });
    unit.forcer->RemoveForce(ForcerType::KnockBack, blow);
    EXPECT_EQ(stunned, 1);
    EXPECT_FALSE(unit.skillUser->enabled);
    EXPECT_FALSE(mover.enabled);
}

TEST_F(Units, AnImmunityRefusesWithoutATrace) {
    auto& immune = Effect<SkillEffectImmune>(ForcerType::KnockBack);
    auto& blow = Effect<SkillEffectForcer>(ForcerType::KnockBack);
    unit.forcer->AddImmune(ForcerType::KnockBack, &immune);
    // The refusal shows in the return value and leaves force at zero, so nothing lingers that
    // could push the unit once the immunity is gone. The same blow takes hold after the immunity
    // has been removed.
    EXPECT_FALSE(unit.forcer->AddForce(ForcerType::KnockBack, blow, {5, 0, 0}));
    EXPECT_EQ(unit.forcer->force, Vec3());
    unit.forcer->RemoveImmune(ForcerType::KnockBack, &immune);
    EXPECT_TRUE(unit.forcer->AddForce(ForcerType::KnockBack, blow, {5, 0, 0}));
}

TEST_F(Units, BigMonstersStandFirm) {
    for (auto [rank, kinds] : {std::pair{Rank::common, 0}, {Rank::rare, 3}, {Rank::epic, 6}}) {
        // The row is copied so that changing the rank leaves the unit's own table row as it was.
        // addBaseImmune is cleared before SetCsvData, which then has to bring the immunities by
        // rank alone.
        CharacterCsvData row = *unit.csvData;
        row.rank = rank;
        AttributeContainer& monster = ground.Add(1, {5, 0, 0});
        monster.addBaseImmune = false;
        monster.SetCsvData(row, true);
        auto& immunes = monster.forcer->immuneTypes;
        // Each kind of control has its own list of immunities, and a kind counts once its list is
        // not empty: none for common, three for rare, six for epic.
        EXPECT_EQ(
            std::count_if(immunes.begin(), immunes.end(), [](auto& list) { return !list.empty(); }),
            kinds);
        monster.object->Destroy();
    }
}

// --- sight

TEST_F(Units, ThePartySeesWhatItsLeaderSees) {
    // Distances decide this test. The near monster is 3 from the unit but 18 from the follower,
    // and the far one is about 24 from the unit (19 and 15 along the axes). The follower knows the
    // near monster because the leader has seen it.
    AttributeContainer& follower = ground.Add(0, {-15, 0, 0});
    AttributeContainer& near = ground.Add(1, {3, 0, 0});
    AttributeContainer& far = ground.Add(1, {19, 0, 15});
    for (auto* quiet : {&follower, &near, &far})
        quiet->skillUser->enabled = false;
    auto sees = [](AttributeContainer& who, AttributeContainer& whom) {
        auto& seen = who.eyer->seeingEntities;
        return std::find_if(seen.begin(), seen.end(), [&](auto& entity) {
                   return entity.Get() == whom.life->sectorEntity.Get();
               }) != seen.end();
    };
    Loop::Run(0.2);
    EXPECT_TRUE(sees(unit, near));
    EXPECT_FALSE(sees(unit, far));
    EXPECT_TRUE(sees(follower, near));
    // The near monster sees the two members of the party, and nothing of its own side.
    EXPECT_EQ(near.eyer->seeingEntities.size(), 2u);
    // Death has to work both ways: the dead monster forgets whom it saw, and its place as the
    // nearest goes to the far one, which was left out before. The longer run gives the eyes time
    // to look again.
    near.life->SetLife(0);
    Loop::Run(1.2);
    EXPECT_TRUE(sees(unit, far)) << "nobody nearer is left";
    EXPECT_TRUE(near.eyer->seeingEntities.empty());
}

// --- choosing skills

TEST_F(Units, ChoosesTheHighestSlotButNeverTheRoll) {
    // The repeat builds Cut and Heal from one pattern, with {i} standing for the name. The second
    // object called Heal does not add another child but changes the one already built, so that
    // Heal looks for friends while Cut keeps looking for enemies.
    Templates::Define("test/many", R"(<object name="Many" template="test/hero">
        <SkillUser><skillContainer skills="Basic, Cut, Heal, RollFront"/></SkillUser>
        <repeat over="Cut, Heal"><object name="{i}">
            <Skill skillName="{i}" type="Special" coolTime="5"><targetSearcher radius="4"/></Skill>
            <SkillStateCasting channelingTime="0.1" recoverTime="0.1"/>
        </object></repeat>
        <object name="Heal"><Skill><targetSearcher><targetCondition applyAlliance="Friend"/>
            </targetSearcher></Skill></object>
    </object>)");
    AttributeContainer& hero = ground.Add(0, {5, 0, 0}, "test/many");
    hero.SetGrade(3);  // without stars it knows one skill
    AttributeContainer& monster = ground.Add(1, {7, 0, 0});
    monster.skillUser->enabled = false;
    std::vector<std::string> used;
    hero.skillUser->eventStartSkill.Add(&mover, [&](Skill& s) { used.push_back(s.Name()); });
    Loop::Run(2);
    // The assert comes before resize, which would otherwise fill a short list with empty names and
    // hide how many skills were really used.
    ASSERT_GE(used.size(), 3u);
    used.resize(3);
    // The container lists Basic, Cut, Heal, RollFront, and the choice runs from the back: Heal,
    // then Cut, then Basic while the other two cool down for 5 s. RollFront has the highest slot
    // yet waits for the player's input.
    EXPECT_EQ(used, (std::vector<std::string>{"Heal", "Cut", "Basic"}));
    EXPECT_EQ(hero.skillUser->GetCoolSkillCount(), 2);
    used.clear();
    hero.skillUser->UseSkillByInput(1, true, false);
    Loop::Run(0.1);
    EXPECT_EQ(std::count(used.begin(), used.end(), "Cut"), 0) << "still cooling down";
    hero.skillUser->RollFrontByInput(nullptr);
    Loop::Run(0.1);
    EXPECT_EQ(std::count(used.begin(), used.end(), "RollFront"), 1);
    std::vector<std::string> names;
    hero.characterInfo->grade = 8;
    hero.skillUser->GetUpgradeSkills(names);
    EXPECT_EQ(names, (std::vector<std::string>{"Heal", "Basic"}));
}

TEST_F(Units, AProvokedUnitTurnsToTheNewestLivingProvoker) {
    AttributeContainer& first = ground.Add(1, {3, 0, 0});
    AttributeContainer& second = ground.Add(1, {-3, 0, 0});
    // The provokers are kept in the order they came, and the newest one still alive is the answer.
    // A dead one is passed over, so the unit falls back to the first; once that is removed as
    // well, the result is null.
    unit.skillUser->AddProvocateur(first.object);
    unit.skillUser->AddProvocateur(second.object);
    EXPECT_EQ(unit.skillUser->GetProvocateur(), second.life->sectorEntity.Get());
    second.life->SetLife(0);
    EXPECT_EQ(unit.skillUser->GetProvocateur(), first.life->sectorEntity.Get());
    unit.skillUser->RemoveProvocateur(first.object);
    EXPECT_EQ(unit.skillUser->GetProvocateur(), nullptr);
}

// --- pools and summons

TEST_F(Units, PoolsHandOutTheLastFreedCopyOnce) {
    ::Effect& pref = *Templates::Define("test/spark", R"(<object name="Spark">
        <Effect lifeTime="0.5"/></object>)")
                          ->GetComponent<::Effect>();
    ::Effect& a = ::Effect::Spawn(pref);
    ::Effect& b = ::Effect::Spawn(pref);
    // The pool works like a stack: b was freed last and comes back first, then a. Ending b twice
    // must not store it twice, or two owners would share one object. The third request finds the
    // pool empty and builds a new copy, whose index is 2 after 0 and 1.
    a.End();
    b.End();
    b.End();
    EXPECT_EQ(&::Effect::Spawn(pref), &b);
    EXPECT_EQ(&::Effect::Spawn(pref), &a);
    EXPECT_EQ(::Effect::Spawn(pref).poolObjectIdx, 2);
    // Nobody ends these three by hand; their lifeTime of 0.5 s does it, and they leave the list of
    // spawned objects.
    Loop::Run(0.6);
    EXPECT_TRUE(::Effect::spawnedObjects.empty());
    EXPECT_FALSE(a.object->ActiveSelf());
}

TEST_F(Units, SummonsAreUsedAgain) {
    Templates::Define("test/pet", R"(<object name="TestPet" template="test/fighter"/>)");
    CharacterCsvData& row = ground.NewRow("TestPet");
    row.summonedBonus = AttributeType::damage;
    CharacterCsvData::dict["TestPet"] = &row;
    CharacterCreator& creator = SceneObject::Create("Call").AddComponent<CharacterCreator>();
    creator.characterPref = Templates::Get("test/pet")->GetComponent<CreatedStuff>();
    creator.lifeTime = 2;
    SkillUseInfo info;
    info.valueRate = 1.5;
    // The caster stands half a unit from the edge, and the pet is expected at x = 20, the edge
    // itself, so a summon never starts outside the stage.
    unit.object->SetPosition({19.5f, 0, 0});
    unit.object->SetRotation(Quat::Yaw(90));
    int objects = 0;
    SceneObject* summoned = nullptr;
    for (int i = 0; i < 5; ++i) {
        CreatedStuff* stuff = creator.Create(*unit.object, nullptr, nullptr, {}, info);
        ASSERT_TRUE(stuff);
        auto& pet = *stuff->GetComponent<AttributeContainer>();
        ExpectNear(pet.Position(), {20, 0, 0});
        EXPECT_EQ(pet.teamIdx, 0);
        EXPECT_EQ(pet.summoner.Get(), &unit);
        // The valueRate of 1.5 reaches the pet's damage because the row names damage as its
        // summonedBonus.
        EXPECT_DOUBLE_EQ(pet.GetStatValue(AttributeType::damage), 1.5);
        // A reused pet died in the round before, so its life has to be full again each time.
        EXPECT_EQ(pet.life->life, pet.life->maxLife);
        if (i == 0) {
            // Counted after the first summon, since that one may build new objects. The four later
            // rounds have to get by with the same object and leave the count unchanged.
            objects = Scenes::CountObjects();
            summoned = stuff->object;
        }
        EXPECT_EQ(stuff->object, summoned);
        Loop::Run(2.1);
        EXPECT_TRUE(pet.life->IsDead());
        EXPECT_FALSE(pet.object->ActiveSelf());
    }
    EXPECT_EQ(Scenes::CountObjects(), objects);
    EXPECT_EQ(CharacterCreator::createdCharacters.size(), 1u);
    // The dict is static and outlives the test, so the entry for this row is taken out again.
    CharacterCsvData::dict = {};
}

TEST_F(Units, ACloneIsItsHeroOnceMore) {
    DataTables::LoadAll();
    AttributeContainer& archer = ground.AddHero("ArcherR", 9, {5, 0, 0});
    archer.SetGrade(4);
    // No characterPref is set, so the creator makes a copy of the caster itself, with its id,
    // level, grade and life.
    CharacterCreator& creator = SceneObject::Create("Call").AddComponent<CharacterCreator>();
    creator.lifeTime = 1;
    SkillUseInfo info;
    std::set<SceneObject*> clones;
    for (int i = 0; i < 4; ++i) {
        // Two clones are called in each round so that they live side by side and cannot share an
        // object. After 1.1 s both are past their lifeTime of 1 s, and the next round takes them
        // again: eight calls, two objects.
        for (int twice = 0; twice < 2; ++twice) {
            CreatedStuff* stuff = creator.Create(*archer.object, nullptr, nullptr, {}, info);
            auto& clone = *stuff->GetComponent<AttributeContainer>();
            EXPECT_EQ(clone.UniqueId(), "ArcherR");
            EXPECT_EQ(std::pair(clone.Level(), clone.Grade()), std::pair(9, 4));
            EXPECT_EQ(clone.life->maxLife, archer.life->maxLife);
            clones.insert(stuff->object);
        }
        Loop::Run(1.1);
    }
    EXPECT_EQ(clones.size(), 2u) << "dead ones fight again";
}

TEST_F(Units, ClonesThatCloneFightForTenMinutesAndCountForTheFirstCaster) {
    // Each clone knows the skill too, so a dead one is called again by its own offspring.
    Templates::Define("units/heroes/Twin", R"(<object name="Twin" template="test/fighter">
        <SkillUser><skillContainer skills="Basic, Call"/></SkillUser>
        <CreatedStuff/>
        <object name="Call">
            <Skill skillName="Call" coolTime="60">
                <targetSearcher radius="30"/>
                <objectCreators creators="."/>
            </Skill>
            <SkillStateCasting castTime="2" channelingTime="0.1" recoverTime="0.2"/>
            <CharacterCreator lifeTime="10"/>
        </object>
    </object>)");
    // The row is in the dict just while AddHero runs; the clones made later have to do without it.
    CharacterCsvData::dict["Twin"] = &ground.NewRow("Twin");
    AttributeContainer& twin = ground.AddHero("Twin", 1, {5, 0, 0});
    CharacterCsvData::dict.erase("Twin");
    AttributeContainer& target = ground.Add(1, {7, 0, 0});
    // The target needs enough life to last ten minutes of blows, and a known start value from
    // which the damage can be worked out below.
    target.SetStatValue(ValueType::Base, AttributeType::life, 1e9);
    target.skillUser->enabled = false;
    SkillUseInfo info;
    // The first clone is called by hand and the hero is then silenced, so whatever hits the target
    // from here on comes from the clones. One lives 10 s and its skill cools down for 60 s, so 600
    // s need a line of at least 60 clones.
    twin.object->GetComponentInChildren<CharacterCreator>()->Create(*twin.object, nullptr, nullptr,
                                                                    {}, info);
    twin.skillUser->enabled = false;
    Loop::Run(590);
    // The damage is compared over the last ten seconds, one lifetime, as the total would also look
    // good if the line had died out early.
    double before = target.life->life;
    Loop::Run(10);
    EXPECT_LT(target.life->life, before) << "the line of clones still fights";
    // The whole loss of life has to stand under the hero's own index, although clones of clones
    // dealt it.
    EXPECT_NEAR(BattleContext::Get().dealedDamageForDPSMeters[twin.battleCharacterIdx],
                1e9 - target.life->life, 0.01);
    // Far fewer objects than the 60 or more clones of the line, which shows that dead ones are
    // used again.
    EXPECT_LT(CharacterCreator::createdCharacters.size(), 10u);
}

TEST_F(Units, OnlyInTheTestSceneTheLeaderWaitsForTheAutoSwitch) {
    AttributeContainer& follower = ground.Add(0, {-3, 0, 0});
    BattleContext::Get().leaderCharacter = &unit;
    // The columns are test scene, switch, and whether the leader walks by itself. Outside the test
    // scene the switch has no say; inside it, the leader obeys it. The follower walks in all three
    // cases.
    for (auto [testScene, switchedOn, walks] :
         {std::array{false, false, true}, {true, false, false}, {true, true, true}}) {
        GameConst::cheatUseTestChar = testScene;
        Preferences::SetInt(AutoSwitch::battle.key, switchedOn);
        EXPECT_EQ(unit.CanAutoMoveForSkillTarget(), walks);
        EXPECT_TRUE(follower.CanAutoMoveForSkillTarget());
    }
    GameConst::cheatUseTestChar = false;
}

// --- the player's hand

TEST_F(Units, TheLeaderFollowsTheKeysAndThePartyTheLeader) {
    // The chapter is a local, and the context keeps just a pointer to it. The pointer has to be
    // cleared before the test returns.
    ChapterCsvData chapter;
    BattleContext::Get().currentChapterData = &chapter;
    AttributeContainer& follower = ground.Add(0, {-3, 0, 0});
    follower.skillUser->enabled = false;
    follower.offsetFromLeader = {2, 0, 0};
    SceneObject::Create("Input").AddComponent<InputSystem>();
    auto key = [](int code, bool down) {
        InputEvent event;
        event.kind = down ? InputEvent::Kind::keyDown : InputEvent::Kind::keyUp;
        event.key = code;
        // An event is fed first and then taken over by NextFrame; key states change for the game
        // with the new frame.
        Input::Feed(event);
        Input::NextFrame();
    };
    key(Key::W, true);
    Loop::Run(1);
    Vec3 way = unit.Position();
    // The unit starts at the origin, so its position is also its direction. W leads along (sin
    // 25°, cos 25°) = (0.423, 0.906), not straight along z: the keys are turned by 25 degrees
    // against the ground.
    ExpectNear(way.Normalized(), {0.423f, 0, 0.906f}, 0.01f);
    EXPECT_TRUE(follower.isMoveInput);
    key(Key::W, false);
    Loop::Run(0.1);
    EXPECT_FALSE(unit.isMoveInput);
    EXPECT_FALSE(follower.isMoveInput);
    EXPECT_FALSE(mover.enabled);
    // Opposite keys held together cancel out, so the unit stands still.
    key(Key::A, true);
    key(Key::D, true);
    Vec3 before = unit.Position();
    Loop::Run(0.5);
    ExpectNear(unit.Position(), before);
    BattleContext::Get().currentChapterData = nullptr;
}

// Who falls in a roll while the player leads the party stays where it fell.
TEST_F(Units, TheDeadDoNotFollow) {
    ChapterCsvData chapter;
    BattleContext::Get().currentChapterData = &chapter;
    AttributeContainer& follower = ground.Add(0, {-3, 0, 0}, "test/hero");
    follower.offsetFromLeader = {2, 0, 6};
    SceneObject::Create("Input").AddComponent<InputSystem>();
    InputEvent press;
    press.kind = InputEvent::Kind::keyDown;
    press.key = Key::W;
    Input::Feed(press);
    Input::NextFrame();
    Loop::Run(0.5);
    follower.skillUser->RollFrontByInput(&unit);
    Loop::Run(0.1);
    // Makes sure that the follower really dies in the middle of a roll; otherwise the rest would
    // prove nothing.
    ASSERT_TRUE(follower.mover->isSkillMoving);
    follower.life->SetLife(0);
    // W is still held, and the input is handled once by hand right after the death, before the
    // loop runs again. This is the moment at which the leader's order could still reach the dead
    // follower.
    InputSystem::instance->OnFrame();
    Vec3 fallen = follower.Position();
    Loop::Run(1);
    ExpectNear(follower.Position(), fallen);
    BattleContext::Get().currentChapterData = nullptr;
}

TEST_F(Units, StatesLetThemWalkThenActAndStopThemAltogether) {
    // ActionState is added but disabled, so that NormalState has a state to hand over to. Finding
    // a target starts the mover alone; skills wait until the target is in range, and NormalState
    // then switches itself off.
    unit.object->AddComponent<ActionState>().enabled = false;
    auto& normal = unit.object->AddComponent<NormalState>();
    unit.skillUser->enabled = false;
    mover.enabled = false;
    normal.OnFindTarget();
    EXPECT_TRUE(mover.enabled);
    EXPECT_FALSE(unit.skillUser->enabled);
    normal.OnTargetInActionRange();
    EXPECT_TRUE(unit.skillUser->enabled);
    EXPECT_FALSE(normal.enabled);

    mover.SetDestination({10, 0, 0});
    // Adding the state is enough to stop the unit: the destination set just before is not
    // followed, and skills and sight go off as well.
    unit.object->AddComponent<DeadState>();
    Loop::Run(0.5);
    ExpectNear(unit.Position(), {});
    EXPECT_FALSE(unit.skillUser->enabled);
    EXPECT_FALSE(unit.eyer->enabled);
}
