/*
 * Drives single skills through their whole course and checks what they report and when. Make
 * builds a caster from a piece of XML and lets the skill's events write into a journal; Use starts
 * the skill, and Loop::Run lets time pass in steps of 0.02 seconds. Tests about reach and movement
 * add an enemy and set by hand what the caster sees. The remaining ones read the skill's fields
 * directly, after level-ups, resets or changed stats.
 */
#include <gmock/gmock.h>

#include "battle/effects/SkillEffectSkill.h"
#include "battle/skills/Skill.h"
#include "battle/skills/SkillMover.h"
#include "battle/skills/SkillStateCasting.h"
#include "battle/units/BattleContext.h"
#include "battle/units/Eyer.h"
#include "battle/units/Life.h"
#include "battle/units/Mover.h"
#include "battle/units/ProjectileCreator.h"
#include "battle/units/SkillUser.h"
#include "engine/base/Log.h"
#include "engine/loop/Clock.h"
#include "engine/loop/Loop.h"
#include "engine/scene/SceneFile.h"
#include "grounds/BattleGround.h"
#include "player/AttributeContainer.h"
#include "player/CharacterInfo.h"

using testing::ElementsAre;
using testing::FloatNear;

namespace {
class Skills : public testing::Test {
protected:
    BattleGround ground;
    // Taken before the test begins and compared in the destructor, so a test that logs an error
    // fails even if its own expectations held. The destructor's body runs before the members go,
    // so what ground does while it is torn down is not counted.
    int errors = Log::ErrorCount();
    std::vector<std::string> journal;  // what the skill says, with the seconds since its start
    double begin = 0;

    ~Skills() override { EXPECT_EQ(Log::ErrorCount(), errors); }

    // A fighter that does nothing by itself, with this as its first skill.
    Skill& Make(const std::string& xml, Vec3 position = {}) {
        // The XML lands inside the object "Basic", the only skill the SkillUser lists. As the
        // closing tags are added afterwards, the XML may close "Basic" itself and open a sibling,
        // as the combo test does. Each call defines the template again under the same name and
        // adds another unit to the ground.
        Templates::Define("test/caster", R"(<object name="Caster" template="units/unit">
            <SkillUser skillContainer.skills="Basic"/><object name="Basic">)" +
                                             xml + "</object></object>");
        AttributeContainer& unit = ground.Add(0, position, "test/caster");
        unit.skillUser->enabled = false;
        Skill& skill = *unit.skillUser->skillContainer.At(0);
        // At level 0 a skill counts as not learnt and cannot be chosen.
        skill.randomLevel = 1;
        skill.eventUse.Add(&skill, [&](Skill&) { Note("use"); });
        skill.eventEndRecover.Add(&skill, [&](Skill&) { Note("recovered"); });
        skill.eventEndSkill.Add(&skill, [&](Skill&) { Note("end"); });
        skill.eventCancelSkill.Add(&skill, [&](Skill&, bool) { Note("cancel"); });
        return skill;
    }
    // Its own skills are off, and 10000 life lets it survive the blows of a test. The radius
    // matters to reach, which is measured to the edge of the body.
    AttributeContainer& Enemy(Vec3 position, float radius = 0.5f) {
        AttributeContainer& enemy = ground.Add(1, position);
        enemy.skillUser->enabled = false;
        enemy.SetStatValue(ValueType::Base, AttributeType::life, 10000);
        enemy.attrCollider->radius = radius;
        return enemy;
    }
    // Two decimals are enough to tell steps of 0.02 apart. Time counts from begin, which Use sets.
    void Note(const std::string& what) {
        char text[60];
        std::snprintf(text, sizeof text, "%s %.2f", what.c_str(), Clock::StepTime() - begin);
        journal.push_back(text);
    }
    // With the eyer switched off the list stays as it is written here; otherwise the caster's own
    // looking around could replace it.
    void See(Skill& skill, const AttributeContainer& enemy) {
        skill.ownerAttr->eyer->enabled = false;
        skill.ownerAttr->eyer->seeingEntities = {enemy.life->sectorEntity};
    }
    // The start itself takes one step, and begin is set after it. What is noted during that step
    // therefore still carries a time counted from the previous begin.
    void Use(Skill& skill) {
        skill.SelectSkill(true);
        Loop::Run(0.02);
        begin = Clock::StepTime();
    }
};
const std::string blow = R"(<SkillEffectCreator damageRates="1"/>)";
}  // namespace

// Haste 2 halves the lengths to 0.25, 0.1, 0.1, 0.5 and 0.25, which puts the events at 0.35, 0.45,
// 0.95 and 1.20. The journal shows the first step at or after each of these. If each phase began
// on a whole step instead, the cast would end at 0.26 and the skill at 1.22, so the last entry is
// the one that tells the difference.
TEST_F(Skills, APhaseHandsItsOvershootToTheNext) {
    Skill& skill = Make(R"(<Skill objectCreators.creators="."/>
        <SkillStateCasting castTime="0.5" channelingTime="0.2, 0.2" recoverTime="1"
                           postDelayTime="0.5"/>)" +
                        blow);
    skill.ownerAttr->SetStatValue(ValueType::Base, AttributeType::haste, 2);
    skill.maxStack = skill.remainStack = 9;
    Use(skill);
    Loop::Run(2);
    EXPECT_THAT(journal, ElementsAre("use 0.36", "use 0.46", "recovered 0.96", "end 1.20"));
}

// Phases of length zero must not cost a step each: both uses, the recovery and the end fall into
// the same one.
TEST_F(Skills, WithoutLengthTheWholeUseIsOneStep) {
    Skill& skill = Make(R"(<Skill objectCreators.creators="."/>
        <SkillStateCasting channelingTime="0, 0"/>)" +
                        blow);
    skill.maxStack = skill.remainStack = 9;
    Use(skill);
    Loop::Run(0.02);
    EXPECT_THAT(journal, ElementsAre("use 0.02", "use 0.02", "recovered 0.02", "end 0.02"));
}

// The second use would be due at 0.20 and must not come after the cancel at 0.12. The 0.2 of
// recovery still has to pass, during which the skill cannot start, and no "end" is reported.
TEST_F(Skills, ACancelledUseStillRecovers) {
    Skill& skill = Make(R"(<Skill objectCreators.creators="."/>
        <SkillStateCasting channelingTime="0.1, 0.1" recoverTime="0.2"/>)" +
                        blow);
    Use(skill);
    Loop::Run(0.12);
    skill.CancelSkill(false);
    EXPECT_FALSE(skill.CanStart());
    Loop::Run(1);
    EXPECT_THAT(journal, ElementsAre("use 0.10", "cancel 0.12", "recovered 0.34"));
    EXPECT_TRUE(skill.CanStart());
}

TEST_F(Skills, ChargesComeBackOneByOneAndNeverTooMany) {
    Skill& skill =
        Make(R"(<Skill coolTime="1" maxStack="3"/><SkillStateCasting channelingTime="0"/>)");
    // One call takes two steps, 0.04 seconds in all.
    auto use = [&] { Use(skill), Loop::Run(0.02); };
    use(), use(), use();
    EXPECT_EQ(skill.remainStack, 0);
    // The three uses took 0.12 seconds and the cooldown began with the first, so about 0.9 of its
    // 1 second is left. The later uses did not start it anew.
    EXPECT_NEAR(skill.remainCoolTime, 0.9f, 0.03f);
    Loop::Run(0.95);
    EXPECT_EQ(skill.remainStack, 1);
    // Two more charges at 1 second each fit into 2.1 seconds. With the stack full, no cooldown is
    // left running.
    Loop::Run(2.1);
    EXPECT_EQ(skill.remainStack, 3);
    EXPECT_EQ(skill.remainCoolTime, 0);
    // A reset cooldown gives its charge back, and the next one follows in its own time.
    use(), use();
    // Two uses leave one of three charges. The reset adds one, which makes 2, and the cooldown for
    // the third starts at its full length of 1.
    skill.ResetCool(5);
    Loop::Run(0.02);
    EXPECT_EQ(skill.remainStack, 2);
    EXPECT_NEAR(skill.remainCoolTime, 1, 0.01f);
    skill.Reset(true);
    // This short cooldown runs out within the 0.2 seconds that follow, and the count still has to
    // end at maxStack.
    skill.AddCool(0.1f);
    Loop::Run(0.2);
    EXPECT_EQ(skill.remainStack, 3);
    // Without any length the charge is back at once.
    skill.coolTime = 0;
    use();
    Loop::Run(0.02);
    EXPECT_EQ(skill.remainStack, 3);
}

TEST_F(Skills, CooldownsFollowTheStats) {
    Skill& skill = Make(R"(<Skill coolTime="10"/><SkillStateCasting channelingTime="0"/>)");
    struct Case {
        float bonus, rate, hasteCool, haste, expected;
    };
    // The bonus is subtracted before the rate multiplies: (10 - 2) * 0.5 is 4, whereas the other
    // order would give 3. A bonus of 12 on 10 seconds stops at 0. Haste 2 changes nothing while
    // hasteCoolBonus is 0, as in the first case; with 1 it halves the 4 to 2.
    for (auto [bonus, rate, hasteCool, haste, expected] : std::initializer_list<Case>{
             {0, 1, 0, 2, 10}, {2, 0.5f, 0, 2, 4}, {12, 1, 0, 1, 0}, {2, 0.5f, 1, 2, 2}}) {
        skill.Reset(true);
        AttributeContainer& unit = *skill.ownerAttr;
        unit.SetStatValue(ValueType::Base, AttributeType::coolBonus, bonus);
        unit.SetStatValue(ValueType::Base, AttributeType::coolBonusRate, rate);
        unit.SetStatValue(ValueType::Base, AttributeType::hasteCoolBonus, hasteCool);
        unit.SetStatValue(ValueType::Base, AttributeType::haste, haste);
        // Starts the cooldown without selecting the skill, so no casting time gets into the
        // number.
        skill.Create(0, 0, nullptr);
        EXPECT_FLOAT_EQ(skill.remainCoolTime, expected);
    }
}

TEST_F(Skills, AUnitWalksIntoReachAndFaces) {
    Skill& skill = Make(R"(<Skill rangeType="Melee" targetSearcher.radius="3"/>
        <SkillStateCasting channelingTime="0"/>)");
    AttributeContainer& enemy = Enemy({5, 0, 0});
    See(skill, enemy);
    // The edge of the enemy is 4.5 away and the reach is 3, so the skill may be chosen but the
    // unit has to walk first; the answer for that is 1. RefuseToBeChosen shows the other two, 2
    // and 0.
    ASSERT_EQ(skill.CanSelectSkill(skill.ownerAttr->eyer->seeingEntities, true), 1);
    skill.SelectSkill(false);
    Loop::Run(0.02);
    EXPECT_TRUE(skill.movingForStart);
    Loop::Run(1);
    // It stops as soon as the edge of the body is 3 away.
    EXPECT_NEAR(skill.owner->Position().x, 1.5f, 0.1f);
    EXPECT_NEAR(skill.owner->object->Forward().x, 1, 1e-3f);
    EXPECT_THAT(journal, testing::Contains(testing::StartsWith("end")));
    // A target that dies ends the selection.
    enemy.life->SetLife(0);
    skill.SelectSkill(false);
    Loop::Run(0.04);
    EXPECT_FALSE(skill.selected);
}

TEST_F(Skills, RefuseToBeChosen) {
    Skill& skill = Make(R"(<Skill type="Special"/><SkillStateCasting channelingTime="0"/>)");
    See(skill, Enemy({3, 0, 0}));
    // A copy, so that the question stays the same while the skill's state is changed below. Each
    // refusal is caused by one change on top of a state that was just accepted.
    const EntityList seen = skill.ownerAttr->eyer->seeingEntities;
    auto answer = [&] { return skill.CanSelectSkill(seen, true); };
    EXPECT_EQ(answer(), 2);
    skill.randomLevel = 0;
    EXPECT_EQ(answer(), 0) << "not learnt yet";
    skill.randomLevel = 1;
    skill.ownerAttr->skillUser->isSilenced = true;
    EXPECT_EQ(answer(), 0);
    // Stays set for the rest of the test, since the unit remains silenced and the later refusals
    // must have their own cause.
    skill.disregardSilence = true;
    EXPECT_EQ(answer(), 2);
    skill.skillSelectConditions = {{.needAmount = 2}};
    EXPECT_EQ(answer(), 0) << "one target is too few";
    skill.skillSelectConditions.clear();
    skill.type = SkillType::Passive;
    EXPECT_EQ(answer(), 0);
}

// No enemy is ever added, so a mover has nothing to go to. Each type must still come to an end or
// be cancelled within half a second and give back the normal speed, or the next use would begin
// with the wrong one. ToTarget has an endless endTime, so time running out cannot be what ends it.
TEST_F(Skills, AreUsableWithoutAnEnemy) {
    for (const char* move : {"ToTarget", "ToTargetTime", "ToTargetPosition", "ToTargetDirection",
                             "ToTargetBackTime", "RotateToTarget"}) {
        Skill& skill = Make(R"(<Skill createType="One" objectCreators.creators="."/>
            <SkillStateWithSkillMover/><SkillMover type=")" +
                            std::string(move) + R"(" endTime=")" +
                            (std::string(move) == "ToTarget" ? "inf" : "0.2") + "\"/>" + blow);
        journal.clear();
        Use(skill);
        Loop::Run(0.5);
        EXPECT_THAT(journal, testing::Contains(testing::AnyOf(testing::StartsWith("end"),
                                                              testing::StartsWith("cancel"))))
            << move;
        EXPECT_TRUE(skill.CanStart()) << move;
        EXPECT_FLOAT_EQ(skill.mover->currentSpeed, skill.mover->oriSpeed) << move;
    }
}

// The caster stands at (9, 0, 9), 1 away from the first enemy and almost 13 from the second, which
// stands at the origin. With a splash radius of 2, a missing target taken for the position zero
// would hit the wrong one.
TEST_F(Skills, WithoutAnEnemyInSightTheyStrikeWhereTheCasterStands) {
    Skill& skill = Make(R"(<Skill objectCreators.creators="."/>
        <SkillStateCasting castTime="0.1" channelingTime="0"/>
        <SkillEffectCreator damageRates="1" targetType="TargetSplash" targetSearcher.radius="2"/>)",
                        {9, 0, 9});
    AttributeContainer &near = Enemy({10, 0, 9}), &middle = Enemy({});
    skill.ownerAttr->eyer->enabled = false;
    Use(skill);
    Loop::Run(0.2);
    EXPECT_LT(near.life->lifeRate, 1);
    EXPECT_EQ(middle.life->lifeRate, 1);
}

// The last leap may lead into another cell of the grid, in which everybody is searched for.
TEST_F(Skills, WhoEndsUpBehindATargetIsFoundThere) {
    Skill& skill = Make(R"(<Skill objectCreators.creators="."/><SkillStateWithSkillMover/>
        <SkillMover type="ToTargetBackTime" speedMod="20" endTime="0.1"/>)" +
                        blow);
    const SectorEntity& place = *skill.owner->GetComponent<SectorEntity>();
    // Four starting places half a unit apart make the leap end at different spots relative to the
    // borders of the cells.
    for (float x = 3; x < 5; x += 0.5f) {
        skill.mover->SetPosition({}, true);
        AttributeContainer& enemy = Enemy({x, 0, 0});
        See(skill, enemy);
        enemy.mover->MultiplySpeed(5);
        // The enemy runs off quickly while the leap is under way, so the place behind it keeps
        // moving until the last step.
        enemy.mover->SetDestination({30, 0, 0});
        enemy.mover->SetEnable(true, false);
        Use(skill);
        Loop::Run(0.2);
        // The cell stored in the entity must belong to the position reached. If it lagged behind,
        // a search through the new cell would miss the caster.
        EXPECT_EQ(place.x, SectorEntity::GetFogUnitX(skill.owner->Position().x)) << x;
        enemy.object->Destroy();
    }
}

TEST_F(Skills, ADashArrivesBesideItsTarget) {
    Skill& skill = Make(R"(<Skill objectCreators.creators="."/><SkillStateWithSkillMover/>
        <SkillMover type="ToTarget" speedMod="4"/>)" +
                        blow);
    AttributeContainer& enemy = Enemy({8, 0, 0});
    See(skill, enemy);
    Use(skill);
    EXPECT_FLOAT_EQ(skill.mover->currentSpeed, skill.mover->oriSpeed * 4);
    Loop::Run(0.5);
    // The dash stops 2 short of the centre of its target: at 6 for one at 8, and below at -13 for
    // one at -15.
    EXPECT_NEAR(skill.owner->Position().x, 6, 0.02f);
    EXPECT_LT(enemy.life->lifeRate, 1);
    // From there it strikes again without moving.
    journal.clear();
    Use(skill);
    // The three entries are written within the one step of Use, with times counted from the
    // earlier begin, so only their beginnings are compared.
    EXPECT_THAT(journal, ElementsAre(testing::StartsWith("recovered"), testing::StartsWith("end"),
                                     testing::StartsWith("use")));
    // A target that is taken away leaves the last place to run to.
    AttributeContainer& other = Enemy({-15, 0, 0});
    See(skill, other);
    Use(skill);
    // The target goes one step after the start, so the rest of the way has to work without it.
    other.object->Destroy();
    Loop::Run(2);
    EXPECT_NEAR(skill.owner->Position().x, -13, 0.02f);
    EXPECT_TRUE(skill.CanStart());
}

TEST_F(Skills, AStampedeHitsEachOnce) {
    Skill& skill = Make(R"(<Skill objectCreators.creators="."/><SkillStateWithSkillMover/>
        <SkillMover type="ToFront" createType="Collision" endTime="1" speedMod="3"/>
        <SkillEffectCreator damageRates="1" targetType="SelfSplash" targetSearcher.radius="2"/>)");
    // The mover runs to the front, so the caster is turned towards the x axis, along which both
    // enemies stand.
    skill.owner->object->SetRotation(Quat::Yaw(90));
    // One counter serves both enemies; two bodies hit once each make 2.
    int hits = 0;
    for (float x : {3.f, 6.f}) {
        AttributeContainer& enemy = Enemy({x, 0, 0.5f});
        enemy.skillUser->eventHittedSkill.Add(
            &enemy, [&](SceneObject*, SceneObject*, SkillUseInfo&) { ++hits; });
    }
    Use(skill);
    Loop::Run(1.2);
    EXPECT_EQ(hits, 2);
}

// The XML closes "Basic" and opens "Next" beside it. Because a combo follows, recoverComboTime of
// 0.3 counts instead of the full second: 0.1 + 0.3 is 0.4, and the hand-over shows in the step at
// 0.42. The first skill is cancelled before the next one starts, and so reports neither recovery
// nor end.
TEST_F(Skills, AComboPassesTheUseOn) {
    Skill& first = Make(R"(<Skill nextComboSkill="../Next" rangeType="Range"/>
        <SkillStateCasting channelingTime="0.1" recoverTime="1" recoverComboTime="0.3"/>
        </object><object name="Next"><Skill rangeType="Range"/>
        <SkillStateCasting channelingTime="0.1" recoverTime="0.1"/>)");
    See(first, Enemy({3, 0, 0}));
    Skill& next = *first.nextComboSkill;
    std::string started;
    next.eventStartSkill.Add(&next, [&](Skill&) { Note("next"); });
    Use(first);
    Loop::Run(1);
    EXPECT_THAT(journal, ElementsAre("use 0.10", "cancel 0.42", "next 0.42"));
    EXPECT_EQ(first.ownerAttr->skillUser->currentActiveSkill, nullptr) << "the next one ended too";
}

TEST_F(Skills, GrowAndAreRevertedExactly) {
    Skill& skill = Make(R"(<Skill coolTime="6" targetSearcher.radius="4" objectCreators.creators="."
               randomUpgradeTypes="haste, radius, valueMultiply2, shootCountRotation"/>
        <SkillStateCasting channelingTime="0" recoverTime="1"/>
        <ProjectileCreator targetSearcher.radius="2"/>)");
    auto& creator = *skill.GetComponent<ProjectileCreator>();
    int told = 0;
    BattleContext::Get().eventChangeSkillRandomLevel.Add(&skill, [&](Skill&) { ++told; });
    // The fans hold 2, 3, 4, 5 and 8 shots and span 20, 30, 40, 50 and 70 degrees in equal gaps.
    // The vectors are compared exactly, so the order of the angles counts as well as their values.
    const std::vector<std::vector<float>> fans{{-10, 10},
                                               {0, -15, 15},
                                               {-6.6666f, 6.6666f, 20, -20},
                                               {0, -12.5f, 12.5f, -25, 25},
                                               {-5, 5, -15, 15, -25, 25, -35, 35}};
    for (const auto& fan : fans) {
        skill.AddRandomLevel(1);
        EXPECT_EQ(creator.shotRotations, fan);
        EXPECT_EQ(skill.skillStateCasting->channelingTime.size(), fan.size());
    }
    EXPECT_EQ(told, 5);
    EXPECT_NEAR(skill.valueMultiply, 6.21f, 0.01f);
    // The radius grows by a tenth of the current value per level, which makes about 6.44 out of 4
    // after five levels.
    EXPECT_NEAR(skill.targetSearcher.radius, 4 * std::pow(1.1f, 5), 1e-3f);
    // Stars decide where it begins again: a hero without one has not learnt it.
    skill.ResetAndRevertRandomLevelIncludeCombo();
    // The second round reverts a skill that is already at its base. Nothing may be undone twice,
    // or the values would drop below those in the XML.
    for (int round = 0; round < 2; ++round) {
        EXPECT_EQ(skill.randomLevel, skill.GetBaseRandomLevel());
        EXPECT_FLOAT_EQ(skill.coolTime, 6);
        EXPECT_FLOAT_EQ(skill.targetSearcher.radius, 4);
        EXPECT_FLOAT_EQ(creator.targetSearcher.radius, 2);
        EXPECT_FLOAT_EQ(skill.valueMultiply, 1);
        EXPECT_EQ(skill.skillStateCasting->channelingTime.size(), 1u);
        EXPECT_TRUE(creator.shotRotations.empty());
        skill.randomLevel = 0;
        skill.ResetAndRevertRandomLevelIncludeCombo();
    }
    // A hero of four stars begins at the second level, however often it is set up.
    skill.ownerAttr->characterInfo->grade = 4;
    // If the second set-up were added to the first, the multiplier would be 1.35 * 1.35, about
    // 1.82, and there would be a third channel.
    for (int round = 0; round < 2; ++round) {
        skill.ownerAttr->skillUser->SetSkillIdx();
        EXPECT_FLOAT_EQ(skill.valueMultiply, 1.35f);
        EXPECT_EQ(skill.skillStateCasting->channelingTime.size(), 2u);
    }
}

TEST_F(Skills, MoreShotsShortenTheRecovery) {
    Skill& skill = Make(R"(<Skill randomUpgradeTypes="shootCountChanneling, targetCount"
               objectCreators.creators="."/>
        <SkillStateCasting channelingTime="0.3" recoverTime="1"/>)" +
                        blow);
    auto& creator = *skill.GetComponent<TargetTypeCreator>();
    struct Case {
        size_t shots;
        float recovery;
        int targets;
    };
    // Each added shot takes 0.3, the length of one channel, from the recovery: 1, 0.7, 0.4, 0.1.
    // The fifth shot would make it negative, so it stops at 0. The last level goes from 5 shots
    // straight to 8, and the number of targets keeps up with the shots.
    for (auto [shots, recovery, targets] : std::initializer_list<Case>{
             {2, 0.7f, 2}, {3, 0.4f, 3}, {4, 0.1f, 4}, {5, 0, 5}, {8, 0, 8}}) {
        skill.AddRandomLevel(1);
        EXPECT_EQ(skill.skillStateCasting->channelingTime.size(), shots);
        EXPECT_NEAR(skill.skillStateCasting->recoverTime, recovery, 1e-5f);
        EXPECT_EQ(creator.targetSearcher.targetLimitCount, targets);
        EXPECT_EQ(creator.targetType, TargetType::SelfSplash);
    }
}
