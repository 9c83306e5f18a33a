/*
 * Checks battle effects one at a time, between a hero and an enemy who do nothing of their own
 * accord. An effect is written as XML, made into a template, copied onto its target and bound
 * there by Apply; it mostly begins to act when the loop next runs, which is what Step is for. Hit
 * goes past all this and strikes a unit's life directly, so that shields, spines and other
 * reactions can be measured by what gets through. Both units start with 1000 life and no critical
 * hits, which makes the expected numbers exact. At the end of each test the count of logged errors
 * must be what it was at the start.
 */
#include <gmock/gmock.h>

#include <cmath>

#include "battle/effects/HitRules.h"
#include "battle/effects/SkillEffectAttribute.h"
#include "battle/effects/SkillEffectCreator.h"
#include "battle/effects/SkillEffectDamage.h"
#include "battle/effects/SkillEffectForcer.h"
#include "battle/effects/SkillEffectSystem.h"
#include "battle/skills/Skill.h"
#include "battle/units/BattleContext.h"
#include "battle/units/Forcer.h"
#include "battle/units/Life.h"
#include "battle/units/Mover.h"
#include "battle/units/SkillUser.h"
#include "data/tables/CharacterCsvData.h"
#include "engine/base/Log.h"
#include "engine/loop/Loop.h"
#include "engine/scene/SceneFile.h"
#include "grounds/BattleGround.h"
#include "player/AttributeContainer.h"
#include "player/CharacterInfo.h"

using testing::ElementsAre;

namespace {
class Effects : public testing::Test {
protected:
    // Must stay ahead of the two units: members are initialised in the order of their declaration,
    // and Unit already needs the ground.
    BattleGround ground;
    // A test that provokes an error has to raise this number itself, or the destructor fails it.
    int errors = Log::ErrorCount();
    AttributeContainer& hero = Unit(0, {});
    AttributeContainer& enemy = Unit(1, {3, 0, 0});
    // Handed on by Apply as it stands. What a test sets here also holds for its later effects,
    // until it is changed again.
    SkillUseInfo info;

    ~Effects() override { EXPECT_EQ(Log::ErrorCount(), errors); }

    // Own skills are switched off, so that only what the test applies can change a unit's life.
    AttributeContainer& Unit(int teamIdx, Vec3 position) {
        AttributeContainer& unit = ground.Add(teamIdx, position);
        unit.skillUser->enabled = false;
        unit.SetStatValue(ValueType::Base, AttributeType::life, 1000);
        unit.SetStatValue(ValueType::Base, AttributeType::criticalRatePoint, 0);
        return unit;
    }
    // Puts an effect from one unit on another, as a skill would.
    SceneObject* Apply(const std::string& xml, AttributeContainer& from, AttributeContainer& to) {
        // Every call defines the same name anew and copies it at once, so one test can apply many
        // different effects in turn.
        Templates::Define("test/effect",
                          "<object name=\"Effect\"><CreatedStuff/>" + xml + "</object>");
        CreatedStuff& copy = Instantiate(
            Ref(Templates::Get("test/effect")->GetComponent<CreatedStuff>()), to.object);
        // Bind may refuse, for instance to heal the dead. The result is then null, and callers who
        // go straight on to a component rely on being accepted.
        CreatedStuff* bound =
            SkillEffectSystem::Bind(copy, *from.object, *to.object, from.object, info);
        return bound ? bound->object : nullptr;
    }
    // Returns the damage that got through. Armor is ignored, so 100 arrives as 100 unless an
    // effect steps in, and canReflex allows spines to answer.
    double Hit(AttributeContainer& from, AttributeContainer& to, double damage) {
        SkillUseInfo hit;
        hit.ignoreArmor = true;
        hit.canReflex = true;
        hit.rangeType = RangeType::Melee;
        bool killed = false;
        return to.life->ApplyDamage(*from.object, damage, hit, killed, false, false);
    }
    static void Step() { Loop::Run(0.02); }
};
}  // namespace

// --- the system

TEST_F(Effects, WhatAStepCreatesActsInTheSameStep) {
    // The periodic effect strikes at its start and thereby creates a second effect, the damage.
    // One single step has to be enough for both.
    Apply(R"(<SkillEffectPeriodic periodicTime="0.5" durationTime="5" startApply="true"
                                  periodicEffects.creators="Blow"/>
             <object name="Blow"><SkillEffectCreator damageRates="1"/></object>)",
          hero, enemy);
    double life = enemy.life->life;
    Step();
    EXPECT_LT(enemy.life->life, life);
    // The damage has acted and is gone; only the periodic effect is still counted.
    EXPECT_EQ(SkillEffectSystem::instance->Count(), 1);
    SkillEffectSystem::instance->RemoveAll();
    EXPECT_EQ(SkillEffectSystem::instance->Count(), 0);
    // Clearing an empty system has to work too.
    SkillEffectSystem::instance->RemoveAll();
}

TEST_F(Effects, AnObjectStaysUntilItsLastEffectEnds) {
    Ref<SceneObject> object =
        Apply(R"(<SkillEffectAttribute durationTime="0.5"/><SkillEffectDamage/>)", hero, enemy);
    Step();
    // The damage is over after one step and its component goes, but the object has to stay for the
    // attribute's half second. Once that has run out the object is destroyed, and the Ref to it
    // turns false.
    EXPECT_FALSE(object->GetComponent<SkillEffectDamage>());
    Loop::Run(0.6);
    EXPECT_FALSE(object);
}

// Two effects lose their creator before the step, and a third is intact. The third must still do
// its damage, and the two together may log just one error.
TEST_F(Effects, AnEffectThatFailsDoesNotStopTheOthers) {
    Apply(R"(<SkillEffectDamage/>)", hero, enemy)->GetComponent<SkillEffectDamage>()->creatorAttr =
        nullptr;
    auto* broken = Apply(R"(<SkillEffectCharacterInstant/>)", hero, enemy)
                       ->GetComponent<SkillEffectCharacterInstant>();
    broken->creatorAttr = nullptr;
    double life = enemy.life->life;
    Apply(R"(<SkillEffectDamage/>)", hero, enemy);
    Step();
    EXPECT_LT(enemy.life->life, life);
    // Raising the member along with the check keeps the destructor content as well.
    EXPECT_EQ(Log::ErrorCount(), ++errors);
}

// --- changes of stats

TEST_F(Effects, StacksCountAsTheirKindSays) {
    // Added values grow by their amount: 10 three times is 30, and a factor of 1.2 twice is 1 + 2
    // * 0.2 = 1.4. Multiplied ones take the power: 1000, and 1.44.
    struct Case {
        const char* row;
        float value;
        double rate;
        const char* stack;
        int count;
        double expected;
    };
    // A factor below 1 is weighed by its inverse. 0.8 at half rate: 1 / 0.8 = 1.25, half of the
    // excess is 0.125, so 1 / 1.125. Twice 0.8 is 0.64 even for \"Add\", and the rate is applied
    // after that.
    for (auto [row, value, rate, stack, count, expected] : std::initializer_list<Case>{
             {"AddBuff", 10, 1, "Add", 1, 10},
             {"AddBuff", 10, 1, "Add", 3, 30},
             {"AddBuff", 10, 1, "Multiply", 3, 1000},
             {"Multiply1Buff", 1.2f, 1, "Add", 2, 1.4},
             {"Multiply1Buff", 1.2f, 1, "Multiply", 2, 1.44},
             {"Multiply1Buff", 0.8f, 0.5, "Add", 1, 1 / 1.125},
             {"Multiply1Buff", 0.8f, 0.5, "Add", 2, 1 / (1 + (1 / 0.64 - 1) * 0.5)}}) {
        info.valueRate = rate;
        // Each row starts with a single stack; the count is raised only on the running effect,
        // which has to work out its value anew.
        info.duplicateCount = 1;
        std::string xml =
            "<SkillEffectAttribute durationTime=\"1\" attributeType=\"damage\" value=\"" +
            std::to_string(value) + "\" valueType=\"" + row + "\" duplicateType=\"" + stack +
            "\"/>";
        auto* effect = Apply(xml, hero, enemy)->GetComponent<SkillEffectAttribute>();
        // Read before the step, while the effect has not started, so it is the value that End must
        // bring back.
        double before = enemy.GetStatValue(AttributeType::damage);
        Step();
        effect->SetDuplicateCount(count);
        EXPECT_NEAR(effect->applyedValue, expected, 1e-5) << row << value;
        effect->End();
        EXPECT_NEAR(enemy.GetStatValue(AttributeType::damage), before, 1e-12);
        // Lets the ended effect leave before the next row puts its own on the same enemy.
        Step();
    }
}

// 5 seconds become 5 * 1.2 = 6 for a helpful effect and 5 * 1.5 = 7.5 for a harmful one. Resetting
// gives the helpful one 6 again, not 7.2, and the harmful one just its plain 5.
TEST_F(Effects, TimeBonusesOfTheCasterCountOnce) {
    hero.SetStatValue(ValueType::Base, AttributeType::buffTimeBonusRate, 0.2);
    hero.SetStatValue(ValueType::Base, AttributeType::debuffTimeBonusRate, 0.5);
    for (auto [harmful, first, refreshed] :
         std::initializer_list<std::tuple<bool, float, float>>{{false, 6, 6}, {true, 7.5f, 5}}) {
        info.isHarmful = harmful;
        auto* effect = Apply(R"(<SkillEffectAttribute durationTime="5"/>)", hero, enemy)
                           ->GetComponent<SkillEffectAttribute>();
        Step();
        EXPECT_FLOAT_EQ(effect->remainTime, first);
        effect->ResetRemainTime();
        EXPECT_FLOAT_EQ(effect->remainTime, refreshed);
    }
}

// The effect lasts one second and is created again every half second. Without a refresh it would
// run out on the way and start over with a stack of 1.
TEST_F(Effects, ACreatorRefreshesWhatIsThereAlready) {
    Templates::Define("test/weak", R"(<object name="Weak"><CreatedStuff/>
        <SkillEffectAttribute durationTime="1" attributeType="armor" valueType="AddBuff" value="1"/>
        <SkillEffectDamage/></object>)");
    auto& creator = hero.object->AddComponent<SkillEffectCreator>();
    creator.skillEffectPref = Templates::Get("test/weak")->GetComponent<CreatedStuff>();
    // Acts as the highest stack here: the count climbs to 3 and stays there, though the creator
    // goes on.
    creator.duplicateDuration = 3;
    std::vector<int> stacks;
    int blows = 0;
    enemy.skillUser->eventDamagedSkill.Add(&enemy, [&](auto, auto, SkillUseInfo&) { ++blows; });
    for (int i = 0; i < 5; ++i) {
        creator.Create(*hero.object, enemy.object, hero.object, {}, info);
        Loop::Run(0.5);
        auto running = enemy.object->GetComponentsInChildren<SkillEffectAttribute>();
        // There is one running effect at any time; a repeated creation must not add a second
        // beside it.
        ASSERT_EQ(running.size(), 1u);
        stacks.push_back(running[0]->duplicateCount);
    }
    EXPECT_THAT(stacks, ElementsAre(1, 2, 3, 3, 3));
    EXPECT_EQ(blows, 5) << "what acts at once acts each time";
}

// The creator is used three times: harmful, harmful against the invincible, then harmless against
// the invincible. Only the second is turned away.
TEST_F(Effects, NobodyHitsTheInvincible) {
    auto& creator = hero.object->AddComponent<SkillEffectCreator>();
    creator.damageRates = {1};
    std::string heard;
    enemy.skillUser->eventTryHarmfuledSkill.Add(&enemy,
                                                [&](auto, auto, auto&) { heard += "try "; });
    enemy.skillUser->eventUsefulHittedSkill.Add(&enemy,
                                                [&](auto, auto, auto&) { heard += "useful "; });
    enemy.skillUser->eventHittedSkill.Add(&enemy, [&](auto, auto, auto&) { heard += "hit "; });
    auto create = [&](bool harmful) {
        info.isHarmful = harmful;
        return creator.Create(*hero.object, enemy.object, hero.object, {}, info) != nullptr;
    };
    EXPECT_TRUE(create(true));
    enemy.SetStatValue(ValueType::Base, AttributeType::invincible, 1);
    EXPECT_FALSE(create(true));
    EXPECT_TRUE(create(false));
    // The first use is heard as \"try hit\", the refused one not at all, and the harmless one as
    // \"useful hit\".
    EXPECT_EQ(heard, "try hit useful hit ");
    // A use that comes by itself says nothing, and its creator stays silent.
    heard.clear();
    info.isPassive = true;
    create(false);
    info.isPassive = false;
    create(false);
    EXPECT_EQ(heard, "");
}

// --- blows

TEST(Elements, RunInACircleAndTwoStandOpposed) {
    using enum Element;
    // The last field is the attacker's: 1 when its element wins, -1 when it loses, 0 when neither
    // does.
    struct Case {
        Element attacker, defender;
        bool reversed;
        int advantage;  // 1, 0 or -1
    };
    // Fire beats nature, nature beats water, water beats fire, while dark and light each beat the
    // other. Reversing turns an advantage into a disadvantage, but nature against fire stays at -1
    // and gains nothing by it. Without an element on either side there is no effect.
    for (auto [attacker, defender, reversed, advantage] :
         std::initializer_list<Case>{{fire, nature, false, 1},
                                     {nature, water, false, 1},
                                     {water, fire, false, 1},
                                     {nature, fire, false, -1},
                                     {fire, water, false, -1},
                                     {fire, nature, true, -1},
                                     {nature, fire, true, -1},
                                     {dark, light, false, 1},
                                     {light, dark, false, 1},
                                     {dark, light, true, -1},
                                     {water, water, false, 0},
                                     {light, fire, false, 0},
                                     {none, fire, false, 0},
                                     {fire, none, true, 0}}) {
        auto result = HitRules::Compare(attacker, defender, reversed);
        // Subtracting the two flags gives 1, 0 or -1, so a single number covers both.
        EXPECT_EQ(result.isAdvantage - result.isDisadvantage, advantage)
            << EnumName(attacker) << " against " << EnumName(defender);
    }
}

// Damage is measured on the physical 100 and not on the magical 40: the value 2 takes 200. Against
// nature, fire does 150 and water 66, and an effect with its own element overrules that of the
// hero.
TEST_F(Effects, ABlowWeighsElementsKindAndDrain) {
    enemy.currentElement = Element::nature;
    hero.SetStatValue(ValueType::Base, AttributeType::physicalAttack, 100);
    hero.SetStatValue(ValueType::Base, AttributeType::magicalAttack, 40);
    enemy.SetStatValue(ValueType::Base, AttributeType::criticalResist, 1000);
    // Half of full life leaves room for what is drained; at 1000 no gain could be seen.
    hero.life->SetLife(500);
    struct Case {
        const char* xml;
        Element element;
        double lost, gained;
    };
    // A drain by rate returns a tenth of the 100 dealt, one by value its fixed 30. With LifeRate
    // the damage is a tenth of the enemy's 1000 life, whatever the attack.
    for (auto [xml, element, lost, gained] : std::initializer_list<Case>{
             {"<SkillEffectDamage value=\"2\"/>", Element::none, 200, 0},
             {"<SkillEffectDamage/>", Element::fire, 150, 0},
             {"<SkillEffectDamage/>", Element::water, 66, 0},
             {"<SkillEffectDamage applyElement=\"Fire\"/>", Element::water, 150, 0},
             {"<SkillEffectDamage drainType=\"DamageRate\" drainValue=\"0.1\"/>", Element::none,
              100, 10},
             {"<SkillEffectDamage drainType=\"Value\" drainValue=\"30\"/>", Element::none, 100, 30},
             {"<SkillEffectDamage applyType=\"LifeRate\" value=\"0.1\"/>", Element::none, 100,
              0}}) {
        hero.currentElement = element;
        enemy.life->SetLife(1000);
        hero.life->SetLife(500);
        Apply(xml, hero, enemy);
        Step();
        EXPECT_NEAR(1000 - enemy.life->life, lost, 0.01) << xml;
        EXPECT_NEAR(hero.life->life - 500, gained, 0.01) << xml;
    }
}

// --- protection

TEST_F(Effects, ShieldsTakeWhatTheirKindSays) {
    // For every hit there is the amount that must get through, and at the end whether the shield
    // is still there.
    struct Case {
        const char* fields;
        std::vector<double> hits, through;
        bool lasts;
    };
    // A total of 300 takes 100 and 150 whole and 50 of the next 120, so 70 pass. Without a count
    // the shield is spent by its first hit, although 200 would be left. Absorbing 40 per hit lets
    // 60 of 100 through and nothing of 30. The reverse kind lets at most a tenth of full life
    // pass, 100 of 250, and isn't used up by its total of 9.
    for (const auto& [fields, hits, through, lasts] : std::initializer_list<Case>{
             {"totalAmount=\"300\" count=\"5\"", {100, 150, 120}, {0, 0, 70}, false},
             {"totalAmount=\"300\"", {100, 50}, {0, 50}, false},
             {"type=\"Critical\" absorbAmount=\"40\" count=\"5\"", {100, 30}, {60, 0}, true},
             {"type=\"ReverseCritical\" subType=\"MaxLifeRate\" absorbAmount=\"0.1\" count=\"5\" "
              "totalAmount=\"9\"",
              {250, 80},
              {100, 80},
              true},
             {"totalAmount=\"300\" count=\"5\" innerCoolTime=\"1\"", {50, 50}, {0, 50}, true}}) {
        enemy.life->SetLife(1000);
        Ref<SceneObject> shield = Apply(
            "<SkillEffectShield durationTime=\"9\" " + std::string(fields) + "/>", hero, enemy);
        Step();
        // The hits follow each other without running the loop. In the row with an inner cool time
        // the second one therefore falls into the pause and passes whole.
        for (size_t i = 0; i < hits.size(); ++i)
            EXPECT_DOUBLE_EQ(Hit(hero, enemy, hits[i]), through[i]) << fields << " hit " << i;
        // A spent shield is taken away in the next step; only then does the Ref tell whether it
        // lasted.
        Step();
        EXPECT_EQ(bool(shield), lasts) << fields;
        // Shields that last would otherwise also protect the enemy in the next row.
        SkillEffectSystem::instance->RemoveAll();
    }
}

// Both sides wear spines, so the blow thrown back meets spines again and must not be answered
// there.
TEST_F(Effects, SpinesThrowBackAndNeverAnswerEachOther) {
    const char* spines = R"(<SkillEffectReflex subType="DamageRate" reflexAmount="0.5"
                                               totalAmount="120" count="9" durationTime="9"/>)";
    Apply(spines, enemy, enemy);
    Apply(spines, hero, hero);
    Step();
    double life = hero.life->life;
    EXPECT_DOUBLE_EQ(Hit(hero, enemy, 100), 100);
    EXPECT_DOUBLE_EQ(life - hero.life->life, 50);
    // Half of 200 would be 100, but of the total of 120 only 70 are left after the first 50. The
    // third blow gets nothing back.
    Hit(hero, enemy, 200);
    EXPECT_DOUBLE_EQ(life - hero.life->life, 120) << "no more than it can send back in all";
    Hit(hero, enemy, 100);
    EXPECT_DOUBLE_EQ(life - hero.life->life, 120);
}

// Full lives of 100, 200 and 700 make 1000 together, so a hit of 50 is split into 5, 10 and 35.
// Only the hero is given the link, yet the whole team bears its share.
TEST_F(Effects, ALinkSharesByFullLife) {
    AttributeContainer &second = Unit(0, {0, 0, 3}), &third = Unit(0, {0, 0, 6});
    hero.SetStatValue(ValueType::Base, AttributeType::life, 100);
    second.SetStatValue(ValueType::Base, AttributeType::life, 200);
    third.SetStatValue(ValueType::Base, AttributeType::life, 700);
    Apply(R"(<SkillEffectSoulLink durationTime="5"/>)", hero, hero);
    Step();
    // Nothing counts as having passed by the ordinary way, although the hero does lose its own
    // share.
    EXPECT_EQ(Hit(enemy, hero, 50), 0);
    EXPECT_DOUBLE_EQ(hero.life->life, 95);
    EXPECT_DOUBLE_EQ(second.life->life, 190);
    EXPECT_DOUBLE_EQ(third.life->life, 665);
}

// Blows of later chapters exceed every fixed total.
TEST_F(Effects, SpinesWithoutATotalThrowBackTheirShareOfAnyBlow) {
    // With so much life neither the blow of a million nor the 300,000 thrown back can kill anyone.
    for (AttributeContainer* unit : {&hero, &enemy})
        unit->SetStatValue(ValueType::Base, AttributeType::life, 1e7);
    Apply(R"(<SkillEffectReflex subType="DamageRate" reflexAmount="0.3" count="99"
                                durationTime="9"/>)",
          enemy, enemy);
    Step();
    // The second blow has to return as much as the first, which shows that no hidden total is
    // being used up.
    for (int blow = 1; blow <= 2; ++blow) {
        double before = hero.life->life;
        Hit(hero, enemy, 1e6);
        EXPECT_NEAR(before - hero.life->life, 3e5, 1);
    }
}

// Two protections with one use each are worn at once. A deadly blow may use up only one of them,
// in the order in which they were applied: first 0.3 of full life is left, then 0.5, and the third
// blow kills.
TEST_F(Effects, EachProtectionAgainstDeathSavesOnce) {
    for (const char* share : {"0.3", "0.5"})
        Apply(std::string(R"(<SkillEffectSurvive subType="Rate" count="1" durationTime="9"
                                                 surviveLife=")") +
                  share + "\"/>",
              enemy, enemy);
    Step();
    for (double left : {0.3, 0.5}) {
        Hit(hero, enemy, 1e9);
        ASSERT_FALSE(enemy.life->IsDead());
        EXPECT_NEAR(enemy.life->lifeRate, left, 1e-4);
    }
    Hit(hero, enemy, 1e9);
    EXPECT_TRUE(enemy.life->IsDead());
}

// The blow of 5000 leaves 0.3 of 1000 life and sets off the wave. With a radius of 5 it reaches
// the enemy, who stands 3 away, in the step that follows. The single use is then gone.
TEST_F(Effects, OneDeadlyBlowIsSurvived) {
    Apply(R"(<SkillEffectSurvive subType="Rate" surviveLife="0.3" count="1" durationTime="9"
                                 objectCreators.creators="Wave"/>
             <object name="Wave"><SkillEffectCreator damageRates="1" targetType="SelfSplash"
                 targetSearcher.radius="5"/></object>)",
          hero, hero);
    Step();
    Hit(enemy, hero, 5000);
    EXPECT_DOUBLE_EQ(hero.life->life, 300);
    Step();
    EXPECT_LT(enemy.life->life, 1000) << "the wave";
    Hit(enemy, hero, 5000);
    EXPECT_TRUE(hero.life->IsDead());
}

TEST_F(Effects, AHitBecomesDamageOverTime) {
    Templates::Define("test/share", R"(<object name="Share"><CreatedStuff/>
        <SkillEffectDamage applyType="DamagedValue"/></object>)");
    Templates::Define("test/late", R"(<object name="Late"><CreatedStuff/>
        <SkillEffectPeriodic durationTime="4.1" periodicTime="1" periodicEffects.creators="Tick"/>
        <object name="Tick"><SkillEffectCreator skillEffectPref="@test/share"/></object></object>)");
    Apply(R"(<SkillEffectMakeDot durationTime="1" skillEffectDotPref="@test/late"/>)", hero, hero);
    Step();
    EXPECT_EQ(Hit(enemy, hero, 400), 0);
    EXPECT_DOUBLE_EQ(hero.life->life, 1000);
    // Just past the first tick: one quarter has been paid.
    Loop::Run(1.1);
    EXPECT_DOUBLE_EQ(hero.life->life, 900);
    Loop::Run(4);
    EXPECT_DOUBLE_EQ(hero.life->life, 600);
}

// --- controls

TEST_F(Effects, AKnockBackPointsAwayFromItsSender) {
    // Normally the push leads from the sender to the target, and a pull the other way.
    struct Case {
        Vec3 sender;
        float yaw;
        const char* type;
        Vec3 force;
    };
    // In the second and third row both stand on the same spot, so there is no direction between
    // them and the sender's facing decides. Yaw 90 looks towards +x; yaw 200 looks slightly
    // towards -x, and the full force of 5 still goes along x.
    for (auto [sender, yaw, type, force] :
         std::initializer_list<Case>{{{0, 0, 0}, 0, "KnockBack", {5, 0, 0}},
                                     {{3, 0, 0}, 90, "KnockBack", {5, 0, 0}},
                                     {{3, 0, 0}, 200, "KnockBack", {-5, 0, 0}},
                                     {{0, 0, 0}, 0, "Pull", {-5, 0, 0}}}) {
        hero.object->SetPosition(sender);
        hero.object->SetRotation(Quat::Yaw(yaw));
        auto* effect = Apply("<SkillEffectForcer durationTime=\"1\" value=\"5\" forcerType=\"" +
                                 std::string(type) + "\"/>",
                             hero, enemy)
                           ->GetComponent<SkillEffectForcer>();
        // Started by hand, so the force can be read before the loop has moved anybody.
        effect->StartDuration();
        EXPECT_TRUE(Near(enemy.forcer->force, force)) << type << yaw;
        effect->End();
        Step();
        // The push may have shifted the enemy, and the next row counts on it standing at x = 3.
        enemy.mover->SetPosition({3, 0, 0}, false);
    }
}

// The immune enemy must not feel the stun even for a moment: it is not started although
// isInstantApply is set, and after a step no trace of it hangs on the enemy.
TEST_F(Effects, ARefusedControlLeavesNothingStarted) {
    Apply(R"(<SkillEffectImmune durationTime="9"/>)", enemy, enemy);
    Step();
    info.isInstantApply = true;
    auto* stun = Apply(R"(<SkillEffectForcer durationTime="1"/>)", hero, enemy)
                     ->GetComponent<SkillEffectForcer>();
    EXPECT_FALSE(stun->isStarted);
    EXPECT_FALSE(enemy.forcer->IsAppliedForce(ForcerType::Stun));
    Step();
    EXPECT_EQ(enemy.object->GetComponentsInChildren<SkillEffectForcer>().size(), 0u);
}

TEST_F(Effects, StrongMonstersAreStunnedForHalfTheTime) {
    info.isHarmful = true;
    CharacterCsvData& row = ground.NewRow("ogre");
    enemy.SetCsvData(row, true);
    // The enemy keeps using this row, so changing its rank here is enough. Rare still bears the
    // full 2 seconds, epic only 1.
    for (auto [rank, time] : {std::pair(Rank::rare, 2.f), {Rank::epic, 1.f}}) {
        row.rank = rank;
        auto* stun = Apply(R"(<SkillEffectForcer durationTime="2"/>)", hero, enemy)
                         ->GetComponent<SkillEffectForcer>();
        Step();
        // The step that starts an effect takes nothing off its time, which is why the exact value
        // can be compared.
        EXPECT_FLOAT_EQ(stun->remainTime, time) << EnumName(rank);
    }
}

// --- reactions

TEST_F(Effects, AReactionKeepsItsPaceAndCount) {
    // The second hit of each pair falls into the cool time of 0.5 and gets no answer; the pause of
    // 0.6 outlasts it. After three answers the count is used up.
    Apply(R"(<SkillEffectCharacterEvent characterEvent="Damaged" count="3" innerCoolTime="0.5"
                 durationTime="60" objectCreators.creators="Back"/>
             <object name="Back"><SkillEffectCreator damageRates="1" targetType="Sender"/></object>)",
          hero, hero);
    Step();
    int answers = 0;
    enemy.skillUser->eventHittedSkill.Add(&enemy, [&](auto, auto, auto&) { ++answers; });
    std::vector<int> after;
    for (int i = 0; i < 5; ++i) {
        Hit(enemy, hero, 1);
        Hit(enemy, hero, 1);
        Loop::Run(0.6);
        after.push_back(answers);
    }
    EXPECT_THAT(after, ElementsAre(1, 2, 3, 3, 3));
}

TEST_F(Effects, AReactionChoosesItsSkillsAndGrowsWithItsStack) {
    // The stack of 3 becomes the valueRate of the answer, because the effect asks for it with
    // applyValueRateFromDuplicateCount.
    info.duplicateCount = 3;
    Apply(R"(<SkillEffectCharacterEvent characterEvent="Healed" useSkillType="PassiveUnique"
                 applyValueRateFromDuplicateCount="true" durationTime="60"
                 objectCreators.creators="Back"/>
             <object name="Back"><SkillEffectCreator damageRates="1" targetType="Sender"/></object>)",
          hero, hero);
    Step();
    std::vector<double> rates;
    enemy.skillUser->eventHittedSkill.Add(
        &enemy, [&](auto, auto, SkillUseInfo& use) { rates.push_back(use.valueRate); });
    SkillUseInfo use;
    for (SkillType type : {SkillType::Basic, SkillType::Special, SkillType::Passive,
                           SkillType::Unique, SkillType::Equipment}) {
        use.skillType = type;
        // The event is raised directly, with the enemy as the one who healed, so the answer goes
        // to the enemy. Of the five skill types only three are answered.
        hero.skillUser->EventHealedSkill(hero.object, enemy.object, use);
    }
    EXPECT_THAT(rates, ElementsAre(3, 3, 3));
}

// The armor has to fall back with the first hit itself, for no step is run before the check. The
// second hit must not take the 50 off again.
TEST_F(Effects, AWardLastsUntilTheFirstHit) {
    double armor = hero.GetStatValue(AttributeType::armor);
    Apply(R"(<SkillEffectAttributeEvent characterEvent="Damaged" attributeType="armor"
                 valueType="AddBuff" value="50" durationTime="60"/>)",
          hero, hero);
    Step();
    EXPECT_EQ(hero.GetStatValue(AttributeType::armor), armor + 50);
    Hit(enemy, hero, 1);
    Hit(enemy, hero, 1);
    EXPECT_EQ(hero.GetStatValue(AttributeType::armor), armor);
}

// The factor grows by 0.5 per tick up to 2, so 1, 1.5, 2, 2, 2, and the stack of 2 doubles each.
// At 0, 0.5, 1, 1.5 and 2 seconds five ticks fit into the duration of 2.2.
TEST_F(Effects, TicksGrowAndStack) {
    std::vector<double> rates;
    enemy.skillUser->eventPeriodicDamagedSkill.Add(
        &enemy, [&](auto, auto, SkillUseInfo& use) { rates.push_back(use.valueRate); });
    info.duplicateCount = 2;
    Apply(R"(<SkillEffectPeriodic periodicTime="0.5" durationTime="2.2" startApply="true"
                 periodicMultiply="0.5" maxPeriodicMultiply="2" periodicEffects.creators="Tick"/>
             <object name="Tick"><SkillEffectCreator damageRates="1"/></object>)",
          hero, enemy);
    Loop::Run(3);
    EXPECT_THAT(rates, ElementsAre(2, 3, 4, 4, 4));
}

// Each use takes the next value of the list: 1 + 0.1, then 1 + 0.2. With two uses available the
// effect is then over, so the third value is not reached and the skill is back at 1.
TEST_F(Effects, ASkillIsStrongerForSomeUses) {
    Apply(R"(<SkillEffectSkill skillName="Basic" values="0.1, 0.2, 0.3" availableCount="2"
                               durationTime="60"/>)",
          hero, hero);
    Step();
    Skill& basic = *hero.skillUser->skillContainer.At(0);
    std::vector<double> rates;
    basic.eventStartSkill.Add(&basic, [&](Skill& s) { rates.push_back(s.skillUseInfo.valueRate); });
    for (int i = 0; i < 3; ++i) {
        // The hero's own choosing of skills is off, so each use is started by hand and given a
        // second to run.
        basic.SelectSkill(true);
        Loop::Run(1);
    }
    EXPECT_THAT(rates, ElementsAre(testing::DoubleNear(1.1, 1e-6), testing::DoubleNear(1.2, 1e-6),
                                   testing::DoubleNear(1, 1e-6)));
}

TEST_F(Effects, HealingIsMeasuredOnMagic) {
    hero.SetStatValue(ValueType::Base, AttributeType::magicalAttack, 400);
    enemy.life->SetLife(100);
    // The rows build on each other and can't be reordered. 100 life gains half of the magical 400,
    // then a tenth of the full 1000, then half of the missing 600.
    for (auto [xml, life] : std::initializer_list<std::pair<const char*, double>>{
             {R"(<SkillEffectCharacterInstant value="0.5"/>)", 300},
             {R"(<SkillEffectCharacterInstant value="0.1" applyType="LifeRate"/>)", 400},
             {R"(<SkillEffectCharacterInstant value="0.5" applyType="LifeRateByMissingLife"/>)",
              700}}) {
        Apply(xml, hero, enemy);
        Step();
        EXPECT_NEAR(enemy.life->life, life, 1e-3) << xml;
    }
    // The living can't be resurrected, and the dead can't be healed. In both cases Apply comes
    // back with nothing, and only a resurrection brings the enemy to a quarter of its life.
    EXPECT_EQ(Apply(R"(<SkillEffectCharacterInstant type="Resurrect"/>)", hero, enemy), nullptr);
    enemy.life->SetLife(0);
    EXPECT_EQ(Apply(R"(<SkillEffectCharacterInstant/>)", hero, enemy), nullptr);
    Apply(R"(<SkillEffectCharacterInstant type="Resurrect" value="0.25"/>)", hero, enemy);
    Step();
    EXPECT_DOUBLE_EQ(enemy.life->life, 250);
}

// The default value heals the whole 400; critical makes it 600, which on top of the 100 left gives
// 700.
TEST_F(Effects, ACriticalHealGivesHalfAsMuchAgain) {
    hero.SetStatValue(ValueType::Base, AttributeType::magicalAttack, 400);
    hero.SetStatValue(ValueType::Base, AttributeType::criticalRatePoint, 100);
    enemy.life->SetLife(100);
    Apply(R"(<SkillEffectCharacterInstant/>)", hero, enemy);
    Step();
    EXPECT_NEAR(enemy.life->life, 700, 1e-3);
}

// --- what a unit bears by itself

TEST_F(Effects, AHeroBearsTheEffectOfItsGradeAndABossItsProtection) {
    // Builds a template that multiplies damage by the given factor, with a child one unit above it
    // for the check of sizes at the end.
    auto ward = [](const std::string& name, const std::string& factor) {
        Templates::Define("test/" + name, "<object name=\"" + name + R"("><CreatedStuff/>
            <SkillEffectAttribute attributeType="damage" valueType="Multiply1Buff" value=")" +
                                              factor + R"(" durationTime="60"/>
            <object name="Sight" position="0 1 0"/></object>)");
        return Templates::Get("test/" + name);
    };
    // Without any effect the damage stat is 1, so what it returns is simply the product of the
    // factors borne.
    auto factorOf = [](AttributeContainer& unit) {
        unit.skillUser->ApplyUniqueSkills();
        Step();
        return unit.GetStatValue(AttributeType::damage);
    };
    // The first place belongs to grade 1 and is empty, the second to grade 2.
    hero.skillUser->uniqueSkills = {nullptr,
                                    ward("Gift", "3")->GetComponent<SkillEffectDuration>()};
    hero.characterInfo->grade = 1;
    EXPECT_DOUBLE_EQ(factorOf(hero), 1);
    hero.characterInfo->grade = 2;
    EXPECT_DOUBLE_EQ(factorOf(hero), 3);
    hero.skillUser->DeapplyUniqueSkills();
    Step();
    EXPECT_DOUBLE_EQ(hero.GetStatValue(AttributeType::damage), 1);

    BattleContext& battle = BattleContext::Get();
    // Different factors tell the two protections apart: 5 would mean the physical one, 2 the
    // magical one.
    battle.physicalProtectSkillEffectPref = ward("Physical", "5")->GetComponent<CreatedStuff>();
    battle.magicalProtectSkillEffectPref = ward("Magical", "2")->GetComponent<CreatedStuff>();
    EXPECT_DOUBLE_EQ(factorOf(enemy), 1) << "no boss";
    CharacterCsvData& boss = ground.NewRow("boss");
    boss.rank = Rank::epic;
    // The epic rank makes the enemy a boss, but the protection is given only outside dungeons.
    enemy.SetCsvData(boss, true);
    battle.currentDungeonNum = 1;
    EXPECT_DOUBLE_EQ(factorOf(enemy), 1) << "in a dungeon";
    battle.currentDungeonNum = 0;
    EXPECT_DOUBLE_EQ(factorOf(enemy), 2) << "without a player, the stage is number 0";
    SceneObject* sight = enemy.object->Find("Magical(Clone)/Sight");
    ASSERT_TRUE(sight);
    // The child is scaled to the height of its bearer, and its offset with it. A height of 1.6
    // gives 0.5 + 0.5 = 1, the template's own size.
    float scale = .5f + enemy.attrCollider->height / 3.2f;
    EXPECT_FLOAT_EQ(sight->LocalScale().x, scale);
    EXPECT_FLOAT_EQ(sight->LocalPosition().y, scale);
}

// The number of decimals is chosen before rounding: 9.999 lies below ten and becomes \"10.00\",
// while 10 itself is shown without decimals. Thousands are set apart by a comma.
TEST(EffectTexts, ShowTwoDecimalsBelowTen) {
    for (auto [value, text] : std::initializer_list<std::pair<float, const char*>>{
             {3.5f, "3.50"}, {9.999f, "10.00"}, {10, "10"}, {1234.4f, "1,234"}})
        EXPECT_EQ(SkillEffect::GetDescStr(value), text);
}
