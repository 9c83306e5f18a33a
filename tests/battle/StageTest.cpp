/*
 * Plays through stages and dungeons and checks rewards, transitions and what is carried from one
 * run to the next. The tests named StageRules are plain calculations; the others open a stage on
 * StageGround, let waves or the party die and run the loop until the change of place is over.
 * Progress is read from Player() and the running fight from Stage(). Switches such as AutoSwitch
 * and Preferences decide whether the game goes on by itself, so tests set them where the outcome
 * depends on it.
 */
#include <gmock/gmock.h>

#include "battle/stage/AutoSwitch.h"
#include "battle/stage/SkillPick.h"
#include "battle/stage/SpreadSystem.h"
#include "battle/units/Life.h"
#include "battle/units/Mover.h"
#include "battle/units/SkillUser.h"
#include "core/objects/VnObjectPool.h"
#include "data/tables/LevelCsvData.h"
#include "engine/loop/Loop.h"
#include "engine/res/Preferences.h"
#include "engine/scene/Scene.h"
#include "engine/world/Camera.h"
#include "grounds/StageGround.h"
#include "player/AttributeContainer.h"

using testing::ElementsAre;

TEST(StageRules, WavesGoOnInCyclesBehindTheNeededOnes) {
    struct Case {
        int monsterWaveNum, needed;
        StageRules::Wave wave;
        std::array<int, 3> monsters;
    };
    // A wave holds its number and the length of its cycle. Past the needed waves the count starts
    // over: the fourth of three is wave 1 again, and the eleventh of ten is wave 6. What may
    // appear follows the place in the cycle: waves 1 and 6 of a cycle of five both give {0, 0, 0},
    // while its last ones, 5 and 10, give {4, 4, 4}.
    for (const auto& [number, needed, wave, monsters] :
         std::initializer_list<Case>{{1, 10, {1, 5}, {0, 0, 0}},
                                     {5, 10, {5, 5}, {4, 4, 4}},
                                     {10, 10, {10, 5}, {4, 4, 4}},
                                     {11, 10, {6, 5}, {0, 0, 0}},
                                     {15, 10, {5, 5}, {4, 4, 4}},
                                     {3, 3, {3, 3}, {4, 4, 4}},
                                     {4, 3, {1, 3}, {0, 0, 0}},
                                     {2, 5, {2, 5}, {1, 1, 2}},
                                     {4, 5, {4, 5}, {0, 2, 3}}}) {
        EXPECT_EQ(StageRules::GetWave(number, needed), wave) << number << " of " << needed;
        EXPECT_EQ(StageRules::GetCandidates(wave), monsters) << number << " of " << needed;
    }
    EXPECT_FALSE(StageRules::IsBossLimit(Rank::rare, {10, 5}, 1));  // the second lap brings two
    // With a count of 2 the limit for rare is reached, for epic already with 1. For uncommon, in
    // wave 5, even 9 is below it.
    EXPECT_TRUE(StageRules::IsBossLimit(Rank::rare, {10, 5}, 2));
    EXPECT_TRUE(StageRules::IsBossLimit(Rank::epic, {10, 5}, 1));
    EXPECT_FALSE(StageRules::IsBossLimit(Rank::uncommon, {5, 5}, 9));
}

TEST(StageRules, ExperienceFillsLevelsAndStopsAtTheTop) {
    using Progress = StageRules::Progress;
    // Level 1 needs 10 points, so 9 and 1 give level 2 with nothing left. Level 2 needs 30: of 45
    // points, 10 and 30 are used up and 5 remain at level 3. The last argument is the top level,
    // where points stop at 625 instead of running over.
    EXPECT_EQ(StageRules::AddExp({1, 9}, 1, 12), (Progress{2, 0}));
    EXPECT_EQ(StageRules::AddExp({1, 0}, 45, 12), (Progress{3, 5}));
    EXPECT_EQ(StageRules::AddExp({12, 620}, 30, 12), (Progress{12, 625}));
    EXPECT_EQ(StageRules::GetNeedExp(40), 1575);
}

TEST(StageRules, FeverIsAFactorFromOneToTwo) {
    // The rate is the team's power divided by the reference, held between 1 and 2: 150 of 100
    // gives 1.5, 300 of 100 stops at 2. A reference of 0 is not divided by; it gives 1 for a team
    // without power and 2 for one with some.
    for (auto [team, reference, rate] : std::initializer_list<std::array<double, 3>>{
             {50, 100, 1}, {150, 100, 1.5}, {300, 100, 2}, {0, 0, 1}, {5, 0, 2}})
        EXPECT_FLOAT_EQ(StageRules::GetFeverRate(team, reference), float(rate)) << team;
}

// Adds nothing to StageGround but a suite name of its own.
class StageTest : public StageGround {};

TEST_F(StageTest, DungeonRunsPayByTheirLevel) {
    // The chapter is a copy and may be changed freely. The level row is the shared one, so its
    // gold is put back at the end; EXPECT_EQ does not leave the test on failure, so that line is
    // reached either way.
    ChapterCsvData arcade = Chapter("arcade");
    arcade.mobLevel = 29;
    double& gold = const_cast<LevelCsvData&>(LevelCsvData::At(30)).monsterGold;
    double before = std::exchange(gold, 1000);
    EXPECT_EQ(StageRules::GetDungeonPay(arcade, 2, 1, 0, 0),
              (StageRules::DungeonPay{60000, 14400, 390, 78}));
    gold = before;
}

TEST_F(StageTest, AClearedStagePaysAndLeadsToTheNext) {
    Open();
    EXPECT_EQ(Stage().currentChapterData, &Chapter("chapter1_3"));
    EXPECT_EQ(Stage().battleCharacters[0].size(), 3u);
    EXPECT_TRUE(Stage().IsLeader(*User::instance->GetAttrByUniqueId("WarriorR")));
    int dia = Player().dia;
    EndWaves();
    // Chapter numbers follow the names: 10300 is chapter1_3 and 10400 is chapter1_4. The reward is
    // booked as soon as the waves are over, while moving on to the next stage takes some time in
    // the loop.
    EXPECT_EQ(Player().clearedChapterNum, 10300);
    EXPECT_EQ(Player().dia, dia + 30);
    EXPECT_GT(Player().gold, 300);
    EXPECT_EQ(Stage().stageState, StageState::PreEnd);
    Loop::Run(2);
    EXPECT_EQ(Stage().currentChapterData, &Chapter("chapter1_4"));
    EXPECT_EQ(Player().currentChapterNum, 10400);
    EXPECT_EQ(Stage().stageState, StageState::Going);
}

TEST_F(StageTest, WithoutAutoNextTheStageGoesOn) {
    Open();
    // With the switch turned over, the stage is not left once its needed waves are done: the state
    // stays Going, the count runs on to 6 and new monsters stand there.
    AutoSwitch::next.Toggle();
    EndWaves();
    EXPECT_EQ(Stage().stageState, StageState::Going);
    EXPECT_EQ(Stage().monsterWaveNum, 6);
    EXPECT_GT(Stage().currentTeamMemberCount[1], 0);
    KillParty();  // it can still be lost
    EXPECT_EQ(Stage().stageState, StageState::PreEnd);
}

TEST_F(StageTest, TheFirstStagesBringFriends) {
    auto record = NewRecord();
    record->guideQuestIdx = 2;
    record->clearedChapterNum = 0;
    record->currentChapterNum = 10100;
    // The player begins with one hero and nothing cleared, and the team names only the archer.
    record->myCharacters.resize(1);
    record->teamCharacters["chapter"] = {"ArcherR", "", "", "", ""};
    Open(record);
    EndWaves();
    // The new hero takes the first place and the archer moves to the second, so the order of the
    // list is part of the check.
    EXPECT_THAT(Player().GetTeamCharacters("chapter"),
                ElementsAre("WarriorR", "ArcherR", "", "", ""));
    EXPECT_TRUE(User::instance->GetAttrByUniqueId("WarriorR"));
    Loop::Run(5);  // the guide has to show something first
    EXPECT_EQ(Stage().currentChapterData, &Chapter("chapter1_1"));
    // The stage does not move on by itself here, so the test goes to the next one.
    Go("chapter1_2");
    EndWaves();
    EXPECT_EQ(Player().GetTeamCharacters("chapter")[2], "PriestR");
}

TEST_F(StageTest, TheNextHeroTakesOverFromAFallenLeader) {
    Open();
    const auto& party = Stage().battleCharacters[0];
    // No loop step follows, so the lead has to pass on at the moment of death.
    party[0]->life->SetLife(0);
    EXPECT_TRUE(Stage().IsLeader(*party[1]));
}

TEST_F(StageTest, ADefeatSendsThePartyBackAndStopsItThere) {
    Open();
    KillParty();
    EXPECT_EQ(Stage().stageState, StageState::PreEnd);
    // If the switch stayed on, the party would run straight back into the stage that has just
    // beaten it.
    EXPECT_FALSE(AutoSwitch::IsAutoNextOn());
    Loop::Run(3);
    EXPECT_EQ(Stage().currentChapterData, &Chapter("chapter1_2"));
    EXPECT_EQ(Stage().currentTeamMemberCount[0], 3);
    // There is none before the first, where it tries again.
    for (int defeats = 0; defeats < 2; ++defeats) {
        KillParty();
        Loop::Run(3);
        EXPECT_EQ(Stage().currentChapterData, &Chapter("chapter1_1"));
    }
}

TEST_F(StageTest, ABeatenPartyIsAdvisedToGoOnOnceItHasGrownByATenth) {
    Open();
    User& user = *User::instance;
    // Raises one hero level by level until the team has the given multiple of its power at the
    // time of the call. The last level may overshoot a little, and calls in a row multiply.
    auto growBeyond = [&](double times) {
        double before = user.GetTeamPower("chapter");
        while (user.GetTeamPower("chapter") < times * before)
            user.GetAttrByUniqueId("ArcherR")->AddLevel(1);
    };
    auto lose = [&] {
        KillParty();
        Loop::Run(3);
    };
    // The switch is already off when the party loses, so the defeat did not stop anything and no
    // growth leads to advice.
    AutoSwitch::ToggleAutoNext();
    lose();
    growBeyond(1.2);
    EXPECT_FALSE(AutoSwitch::HasOutgrownDefeat()) << "the player has stopped it himself";

    AutoSwitch::ToggleAutoNext();
    Loop::Run(3);
    lose();
    growBeyond(1.02);
    EXPECT_FALSE(AutoSwitch::HasOutgrownDefeat());
    // Builds on the growth before it: 1.02 times 1.1 is at least 1.12, beyond the tenth that is
    // needed.
    growBeyond(1.1);
    EXPECT_TRUE(AutoSwitch::HasOutgrownDefeat());
    // The remembered defeat belongs to one account and must not advise another.
    Player().userId = "another account on this device";
    EXPECT_FALSE(AutoSwitch::HasOutgrownDefeat());
}

TEST_F(StageTest, AnOldDefeatDoesNotReachTheNextRun) {
    Open();
    int results = 0;
    User::instance->eventBattleResult.Add(
        &Stage(),
        [&](const ChapterCsvData&, const std::vector<VEKReward>&, int, int, int) { ++results; });
    Go("arcade");
    KillParty();
    // One second is not enough for the result of the lost dungeon to appear, so it is still
    // pending when the party leaves. If it came later, it would be reported in the wrong place and
    // could stop the clock of the new stage.
    Loop::Run(1);
    Go("chapter1_5");
    Loop::Run(3);
    EXPECT_EQ(results, 0);
    EXPECT_GT(Clock::Scale(), 0);
    EXPECT_EQ(Stage().currentChapterData, &Chapter("chapter1_5"));
}

TEST_F(StageTest, ADungeonRunEndsOnceWithTheClockStopped) {
    auto record = NewRecord();
    record->arcadeTicket = 3;
    Open(record);
    std::vector<int> results;
    std::vector<VEKReward> gained;
    User::instance->eventBattleResult.Add(
        &Stage(),
        [&](const ChapterCsvData&, const std::vector<VEKReward>& rewards, int result, int, int) {
            // The clock must already stand when the listeners are told, not just some time
            // afterwards.
            EXPECT_EQ(Clock::Scale(), 0);
            results.push_back(result);
            gained = rewards;
        });
    Go("arcade");
    EndWaves();
    KillParty();  // too late to lose
    Loop::Run(4);
    // The kill after the win adds no second result. A win is reported as 1 and a defeat as 0.
    EXPECT_THAT(results, ElementsAre(1));
    EXPECT_EQ(Player().arcadeTicket, 2);
    EXPECT_EQ(Player().arcadeNum, 1);
    // The stored choice moves to the next level of the dungeon, 2, after the first has been won.
    EXPECT_EQ(Preferences::GetInt("currentarcadeNum"), 2);
    EXPECT_GT(gained.size(), 3u);

    Go("arcade", 2);
    // Entering a new run has to start the clock again that the last result stopped.
    EXPECT_GT(Clock::Scale(), 0);
    KillParty();
    Loop::Run(4);
    EXPECT_THAT(results, ElementsAre(1, 0));
    // Only the win cost a ticket, 3 to 2; the defeat changes neither the tickets nor the level
    // reached.
    EXPECT_EQ(Player().arcadeTicket, 2);
    EXPECT_EQ(Player().arcadeNum, 1);
}

TEST_F(StageTest, BackFromADungeonTheChapterGoesOnWhereItWas) {
    Open();
    Stage().feverRate = 1;
    KillMonsters();
    KillMonsters();
    ASSERT_EQ(Stage().monsterWaveNum, 3);
    Stage().battleCharacters[0][1]->skillUser->skillContainer.At(1)->AddRandomLevel(1);
    Stage().SetStageLevel(3, false);
    KillMonsters();  // the fourth wave writes it down
    // Read after the last kill, as this is the level that is compared after the return.
    int level = Player().chapterStageLevel;
    Go("arcade");
    std::vector<std::pair<int, bool>> levels;
    Stage().eventChangeStageLevel.Add(
        &Stage(), [&](int to, bool skillEvent) { levels.push_back({to, skillEvent}); });
    Go("chapter1_3");
    EXPECT_EQ(Stage().monsterWaveNum, 4);
    EXPECT_EQ(Stage().stageLevel, level);
    EXPECT_EQ(levels.back(), std::pair(level, level > 2));
    Skill* skill = Stage().battleCharacters[0][1]->skillUser->skillContainer.At(1);
    // The level picked before the dungeon comes back on top of the skill's base level.
    EXPECT_EQ(skill->randomLevel, skill->randomBaseLevel + 1);
}

TEST_F(StageTest, AnotherStageEnteredFromADungeonBeginsAndIsWon) {
    auto record = NewRecord();
    record->clearedChapterNum = 10300;
    Open(record);
    AutoSwitch::next.Toggle();  // farms on
    // Eleven waves bring the saved count above 10. If the other stage took it over, it would begin
    // behind its own needed waves and could not be won in the normal way.
    for (int wave = 0; wave < 11; ++wave)
        KillMonsters();
    ASSERT_GT(Player().chapterMonsterWaveNum, 10);
    Go("arcade");
    Go("chapter1_4");
    EXPECT_EQ(Stage().monsterWaveNum, 1);
    EXPECT_EQ(Stage().stageLevel, 1);
    // Killing exactly the needed number of waves proves that the count really began at 1.
    for (int wave = 0; wave < Chapter("chapter1_4").GetNeedClearWave(); ++wave)
        KillMonsters();
    EXPECT_EQ(Player().clearedChapterNum, 10400);
}

TEST_F(StageTest, AStarGainedInAStageLeavesWhatWasPickedThere) {
    Open();
    AttributeContainer& hero = *Stage().battleCharacters[0][0];
    Skill& skill = *hero.skillUser->skillContainer.At(1);
    while (skill.randomLevel < 3)
        skill.AddRandomLevel(1);
    // The star raises the base level to 1. The level reached in the stage must neither fall back
    // to it nor rise by one.
    hero.AddGrade(1);
    ASSERT_EQ(skill.randomBaseLevel, 1);
    EXPECT_EQ(skill.randomLevel, 3);
}

TEST_F(StageTest, AStarGainedInADungeonLiftsNoSkillAboveTheTop) {
    Open();
    AttributeContainer& hero = *Stage().battleCharacters[0][0];
    Skill& skill = *hero.skillUser->skillContainer.At(1);
    while (skill.randomLevel < 6)
        skill.AddRandomLevel(1);
    KillMonsters();  // the next wave writes it down
    Go("arcade");
    hero.AddGrade(1);
    ASSERT_EQ(skill.randomBaseLevel, 1);
    Go("chapter1_3");
    // Added to the new base of 1, six levels would make 7; the skill has to stop at 6.
    EXPECT_EQ(skill.randomLevel, 6);
}

TEST_F(StageTest, TeleportsInARowLeaveNothingBehind) {
    Open();
    Go("chapter1_3");
    Loop::Run(1);
    int objects = Scenes::CountObjects();
    int starts = Stage().totals.starts;
    // In seven of the twenty rounds, those with i divisible by 3, only 0.3 seconds pass, so the
    // next request meets a party still on its way and merely changes the destination. That leaves
    // 13 real starts. The last request, with i = 19, names chapter1_3, where the party has to end
    // up.
    for (int i = 0; i < 20; ++i) {
        const char* places[] = {"chapter1_3", "arcade", "chapter2_1", "chapter1_3"};
        Stage().TeleportByUI(Chapter(places[i % 4]), 1);
        Loop::Run(i % 3 == 0 ? 0.3 : 1.5);
    }
    Loop::Run(2);
    EXPECT_EQ(Stage().totals.starts, starts + 13) << "seven times only the way was changed";
    EXPECT_FALSE(Stage().teleporting);
    EXPECT_EQ(Stage().currentChapterData, &Chapter("chapter1_3"));
    EXPECT_EQ(Stage().battleCharacters[0].size(), 3u);
    // A fight makes effects that are kept for the next one.
    Stage().RestartStage();
    Loop::Run(0.62);
    // The number may differ by a few kept effects. Twenty teleports that each left several objects
    // behind would go past this margin.
    EXPECT_NEAR(Scenes::CountObjects(), objects, 20);
}

TEST_F(StageTest, ColoursPulledApartOnTheWayReturnAlsoBehindAPage) {
    Open();
    Loop::Run(2);
    Camera& fight = SceneObject::Create("Fight").AddComponent<Camera>();
    Camera& page = SceneObject::Create("Page").AddComponent<Camera>();
    // Enables exactly one camera, or none for a null pointer.
    auto show = [&](Camera* shown) {
        fight.enabled = shown == &fight;
        page.enabled = shown == &page;
    };
    // Power saving leaves no camera at all.
    for (Camera* shownAtArrival : std::initializer_list<Camera*>{&page, nullptr}) {
        show(&fight);
        Stage().RestartStage();
        Loop::Run(0.3);
        EXPECT_GT(fight.colorShift, 0);
        // Changes the camera during the way, so the one whose colours were shifted is no longer
        // shown on arrival. It has to get back to 0 all the same, or the fight would look wrong
        // once the page is closed.
        show(shownAtArrival);
        Loop::Run(2);
        EXPECT_EQ(fight.colorShift, 0);
    }

    // A second way begins behind the page before the light of the first arrival returns.
    show(&fight);
    int starts = Stage().totals.starts;
    Stage().RestartStage();
    Loop::Run(0.3);
    show(&page);
    // Waits in single steps for the arrival, so the next way begins before the colours have
    // settled. At that time both cameras carry a shift, and both have to lose it.
    while (Stage().totals.starts == starts)
        Loop::Run(0.02);
    Stage().RestartStage();
    Loop::Run(0.3);
    EXPECT_GT(fight.colorShift, 0);
    EXPECT_GT(page.colorShift, 0);
    Loop::Run(2);
    EXPECT_EQ(fight.colorShift, 0);
    EXPECT_EQ(page.colorShift, 0);
}

TEST_F(StageTest, AStandingClockStopsTheFightAndNothingElse) {
    Open();
    double elapsed = Stage().elapsedTime;
    Clock::Pause("town");
    // The loop itself keeps running here; only the fight's elapsed time has to stand.
    Loop::Run(2);
    EXPECT_EQ(Stage().elapsedTime, elapsed);
    Clock::Resume("town");
    Clock::SetFactor("cheat", 100);
    Loop::Run(0.3);
    // With a factor of 100, 0.3 seconds are worth about 30, so more than 3 is a generous lower
    // bound. The factor is set back afterwards because it belongs to the clock and not to this
    // stage.
    EXPECT_GT(Stage().elapsedTime, elapsed + 3);
    Clock::SetFactor("cheat", 1);
}

TEST_F(StageTest, ATeamSpreadsOutFromOneSpot) {
    Open();
    auto party = Stage().battleCharacters[0];
    KillMonsters(1);
    // All heroes get the same place and the same destination and no skills, so only the spreading
    // can part them.
    for (const auto& hero : party) {
        hero->skillUser->enabled = false;
        hero->mover->SetPosition({0, 0, 0}, true);
        hero->mover->SetDestination({0, 0, 0});
    }
    Loop::Run(2);
    // Compared exactly: the leader may not be pushed at all, while the others have to end up more
    // than 1 away from the spot.
    EXPECT_EQ(party[0]->Position(), Vec3());  // the leader stands
    for (size_t i = 1; i < party.size(); ++i)
        EXPECT_GT(party[i]->Position().Length(), 1) << i;
}

TEST_F(StageTest, APartyThatNobodyTouchesFinishesTheFirstChapter) {
    // Skill picks are made automatically; otherwise they would wait for a choice that nobody makes
    // in half an hour of game time.
    Preferences::SetInt("_autoSkill_", 1);
    Open();
    Loop::Run(1800);
    EXPECT_GE(Player().clearedChapterNum, 11100);
}

// Bosses call monsters from the same pools, for a while only.
TEST_F(StageTest, WhatWasCalledOnceFightsOnAsAnyOther) {
    Open();
    // Gives the copies resting in the pools a lifetime, as if they had been called for a while and
    // put back. The next wave is drawn from the pools and has to clear it, or its monsters would
    // vanish after a second.
    for (VnObjectPool* pool : Scenes::FindComponents<VnObjectPool>(true))
        for (const auto& copy : pool->Objects())
            if (copy && !copy->ActiveSelf())
                copy->GetComponent<Life>()->SetLifeTime(1);
    KillMonsters();
    // With an empty list the loop below would check nothing.
    ASSERT_FALSE(Stage().battleCharacters[1].empty());
    for (const auto& monster : Stage().battleCharacters[1])
        EXPECT_EQ(monster->life->lifeTime, 0);
}

TEST_F(StageTest, ARepeatedDungeonStopsAtTheLastTicket) {
    Preferences::SetInt("_autoNextDungeon_", 1);
    auto record = NewRecord();
    record->arcadeTicket = 2;
    Open(record);
    // With two tickets the repetition stays on. After one is used a single ticket is left, and the
    // same call turns it off.
    AutoSwitch::StopWithoutTickets("arcade");
    EXPECT_TRUE(AutoSwitch::IsAutoNextDungeonOn());
    StageSystem::ConsumeTicket("arcade", 1);
    AutoSwitch::StopWithoutTickets("arcade");
    EXPECT_FALSE(AutoSwitch::IsAutoNextDungeonOn());
}

TEST_F(StageTest, StageLevelsLetSkillsGrow) {
    Preferences::SetInt("_autoSkill_", 0);
    Open();
    SkillPick& pick = *SkillPick::instance;
    Stage().AddStageLevel(1);
    ASSERT_EQ(pick.cards.size(), 3u);
    auto cards = pick.cards;
    Stage().AddStageLevel(1);  // waits
    // A level gained while cards are open must not replace them; its pick is put aside until the
    // choice is made.
    EXPECT_EQ(pick.cards, cards);
    Skill& skill = pick.SkillOf(cards[1]);
    int before = skill.randomLevel;
    pick.Choose(1);
    // A second choice right after the first must neither raise the chosen skill again nor use up
    // the waiting pick, which opens shortly afterwards.
    pick.Choose(2);
    EXPECT_EQ(skill.randomLevel, before + 1);
    Loop::Run(0.2);
    EXPECT_TRUE(pick.IsOpen());
    EXPECT_TRUE(pick.randomSkillStacks.empty());

    // Switched on while cards lie open, the automatic choice settles them within 1.5 seconds. From
    // then on a new level shows a single card.
    AutoSwitch::ToggleAutoSkill();
    Loop::Run(1.5);
    EXPECT_FALSE(pick.IsOpen());
    Stage().AddStageLevel(1);
    EXPECT_EQ(pick.cards.size(), 1u);
    Stage().AddStageLevel(1);  // waits
    Stage().Reset();
    EXPECT_FALSE(pick.IsOpen());
    EXPECT_TRUE(pick.randomSkillStacks.empty()) << "the next stage has picks of its own";
}

TEST(SkillPick, OffersTheSameForTheSameQuestion) {
    // Skill 4 stands at level 6 and skill 5 at -1; both are missing from the first answer, which
    // holds the other seven of 0 to 8.
    auto levelOf = [](int idx) { return idx == 4 ? 6 : idx == 5 ? -1 : 1; };
    SkillPick::Question question{3, 3, 8, true, 4711};
    auto first = SkillPick::GetCandidates(question, levelOf);
    EXPECT_EQ(SkillPick::GetCandidates(question, levelOf), first);
    EXPECT_THAT(first, testing::UnorderedElementsAre(0, 1, 2, 3, 6, 7, 8));
    // At this point of the guide the answer is fixed to 3, 4 and 5 in that order, even though the
    // levels of 4 and 5 ruled them out before.
    question.level = question.guideQuestIdx = 2;
    EXPECT_THAT(SkillPick::GetCandidates(question, levelOf), ElementsAre(3, 4, 5));
}

TEST_F(StageGround, TheWorldBossTimerLapsesWithItsRun) {
    Open();
    // Each kind of stage has a team list of its own, so the chapter's team is copied before going
    // there.
    Player().teamCharacters["boss"] = Player().teamCharacters["chapter"];
    Go("boss");
    EndWaves();
    // The timer must be running at this point, or the 0 after leaving would prove nothing.
    ASSERT_GT(Stage().remainSpawnTimeForBoss, 0);
    Go("chapter1_1");
    EXPECT_EQ(Stage().remainSpawnTimeForBoss, 0);
}

TEST_F(StageGround, TheVillageStartsWithoutMonstersAndADefeatStaysThere) {
    Open();
    Player().teamCharacters["Village"] = Player().teamCharacters["chapter"];
    Go("Village");
    EXPECT_FALSE(Stage().teleporting);
    EXPECT_EQ(Stage().stageState, StageState::Going);
    EXPECT_EQ(Stage().battleCharacters[1].size(), 0u);
    KillParty();
    // The wait is longer than the 3 seconds after which a beaten party is back in an earlier stage
    // in the chapter tests. Here the state has to stay PreEnd in the same place.
    Loop::Run(4);
    EXPECT_EQ(Stage().stageState, StageState::PreEnd);
    EXPECT_EQ(Stage().currentChapterData->uniqueId, "Village");
}

TEST_F(StageGround, TheFightsClockStillCountsAfterAWeek) {
    Open();
    // A week is 604800 seconds, where neighbouring float values are 0.0625 apart. Adding a step of
    // 0.02 to a float of that size would round back to the same number and the clock would stand
    // still.
    Stage().elapsedTime = 7 * 86400;
    Loop::Run(1);
    EXPECT_NEAR(Stage().elapsedTime, 7 * 86400 + 1, 0.03);
}
