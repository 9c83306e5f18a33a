/*
 * Checks what the player earns without fighting: adventures that pay by the minute and the reward
 * for time away. In both cases the client only notices that something is due and asks; the payment
 * is computed from the elapsedTime in the server's reply. The tests therefore let time pass, check
 * that a single question is open, answer it and compare the money, the saved fields and the
 * events.
 */
#include <gmock/gmock.h>

#include "data/tables/CharacterCsvData.h"
#include "engine/loop/Loop.h"
#include "grounds/PlayerGround.h"
#include "player/AdBuff.h"
#include "player/AttributeContainer.h"
#include "player/GuidePort.h"

using testing::ElementsAre;
using testing::IsEmpty;

using Income = PlayerGround;

TEST_F(Income, AHeroIsOnOneAdventureAtATime) {
    Play();
    Me().SetAdventure(3, {"ArcherR", "PriestR"});
    EXPECT_EQ(saved["adventureRewardTime"], "1");
    Me().SetAdventure(2, {"", "WarriorR"});
    // Both heroes are taken from their earlier adventures. The third keeps the priest in her
    // second place, while the second is left without heroes and disappears from the record. Teams
    // are filled up to five places, with empty ones saved as null.
    Me().SetAdventure(1, {"ArcherR", "WarriorR"});
    EXPECT_EQ(saved["adventures"], R"({"3":[null,"PriestR",null,null,null],)"
                                   R"("1":["ArcherR","WarriorR",null,null,null]})");
    Me().SetAdventure(1, {});
    // The chapter's team also takes its heroes from adventures, so the last one ends here.
    Me().SetTeamCharacters("chapter", {"PriestR", "", ""});
    EXPECT_EQ(saved["adventures"], "{}");
    EXPECT_EQ(saved["teamCharacters"], R"({"chapter":["PriestR",null,null,null,null]})");
}

TEST_F(Income, AdventuresPayOnceForTheTimeThatTheServerNames) {
    Play();
    Me().SetAdventure(0, {"ArcherR", "", "PriestR"});
    double power = Me().GetAdventurePower(0);
    // The rate per minute from the party's power, times the 60 minutes that the reply below names.
    // The bonus on gold is not in it yet.
    auto gold = int64_t((132 * std::pow(power, 0.15) - 2400 / std::pow(power, 0.52)) * 60 * 1.1);
    // A party that is out gets this much even for zero seconds; the next line shows that an
    // adventure without heroes pays nothing at all.
    EXPECT_EQ(Me().GetAdventureRewardPair(0, 0), std::pair(int64_t(11), int64_t(2))) << "the least";
    EXPECT_EQ(Me().GetAdventureRewardPair(1, 60), std::pair(int64_t(0), int64_t(0)));
    Loop::Run(59);
    EXPECT_THAT(Asked(), IsEmpty());
    // 259 seconds have passed, enough for four questions, but an open one holds back the next. A
    // second question could pay the same time twice.
    Loop::Run(200);
    ASSERT_THAT(Asked(), ElementsAre("/getAdventureTime")) << "however long the answer takes";
    // Starting the adventure has saved the reward time already. Clearing it here makes the check
    // at the end prove that the payment saved it again.
    saved.clear();
    // Set after the question, so the bonus in force at the answer is what counts. It raises gold
    // only: a base of 1000 would give 1500 gold and 240 ingots.
    Me().goldBonus = 50;
    Answer("/getAdventureTime", R"({"success": true, "elapsedTime": 3600})");
    EXPECT_EQ(Player().gold, gold * 3 / 2);
    EXPECT_NEAR(Player().ingot, gold * 0.24, 1);
    EXPECT_EQ(saved["gold"], std::to_string(Player().gold));
    EXPECT_EQ(saved["adventureRewardTime"], "1");
}

TEST_F(Income, AdventuresWaitAFullMinuteAfterTheirStartAndAfterALateAnswer) {
    auto record = TodaysRecord();
    // The record was last paid five hours ago, with nobody out. Sending a hero must start the time
    // anew, or those hours would fall due at once.
    record->adventureRewardTime = record->adventureRewardTime - TimeSpan::FromHours(5);
    Play(record);
    Me().SetAdventure(0, {"ArcherR"});
    Loop::Run(59);
    EXPECT_THAT(Asked(), IsEmpty()) << "there is nothing to pay yet";
    Loop::Run(200);
    Answer("/getAdventureTime", R"({"success": true, "elapsedTime": 259})");
    // The minute runs from the answer and not from the question: nothing at 59 seconds, a question
    // by 61.
    Loop::Run(59);
    EXPECT_THAT(Asked(), IsEmpty()) << "it was just paid";
    Loop::Run(2);
    EXPECT_THAT(Asked(), ElementsAre("/getAdventureTime"));
}

TEST_F(Income, TimeAwayPaysKillsOfTheLastClearedStageByThePartysPowerNotItsBuffs) {
    Play();
    // An active reward buff lasts through the whole test. The expected gold is computed without
    // it, so the test fails if the buff is paid for time away.
    Player().myDateTimes[AdBuff::reward.name] = Me().modServerTime + TimeSpan::FromDays(1);
    const ChapterCsvData& cleared = *ChapterCsvData::chapterNumDict.at(10200);
    const ChapterCsvData* shown = nullptr;
    Me().EventOffLineReward.Add(&Me(),
                                [&](const auto& stage, float, double, auto&) { shown = &stage; });
    struct Case {
        double ratio;
        int commonKills, rareKills;
    };
    // The kills are for one hour and for each kind of monster. There is one rare kill to six
    // common ones, rounded down: 648 / 6 = 108, and 16 / 6 gives 2.
    for (auto [ratio, commonKills, rareKills] : {Case{2, 648, 108}, {0.1, 16, 2}}) {
        // Keeps the power set on the next line from being replaced by one calculated from the
        // heroes.
        Me().needCalcPower = false;
        Player().power5 = cleared.recommendPower * ratio;
        Player().gold = 0;
        Later(3600);
        Loop::Run(1);
        ASSERT_THAT(Asked(), ElementsAre("/getOffLineCombatTime"));
        Answer("/getOffLineCombatTime", R"({"success": true, "elapsedTime": 3600})");
        int64_t gold = 0;
        for (const CharacterCsvData* monster : cleared.monsterDatas)
            if (monster->rank == Rank::common || monster->rank == Rank::rare)
                gold += StageSystem::GetMonsterKillGold(
                    {*monster, cleared.mobLevel, cleared,
                     monster->rank == Rank::rare ? rareKills : commonKills});
        EXPECT_GT(gold, 0);
        EXPECT_EQ(Player().gold, gold) << ratio;
        ASSERT_FALSE(log.empty());
        EXPECT_EQ(log.back().resourceDelta, gold);
        EXPECT_EQ(shown, &cleared);
    }
}

TEST_F(Income, ADeviceThatSleepsAgainBeforeTheAnswerAsksForTheRestAfterIt) {
    Play();
    int shown = 0;
    Me().EventOffLineReward.Add(&Me(), [&](auto&, float, double, auto&) { ++shown; });
    Later(3600);
    // The second sleep falls while the first question is open, so it is not asked about
    // separately. The answer covers both hours, and a further question then fetches what may be
    // left.
    Later(3600);
    EXPECT_THAT(Asked(), ElementsAre("/getOffLineCombatTime"));
    Answer("/getOffLineCombatTime", R"({"success": true, "elapsedTime": 7200})");
    EXPECT_THAT(Asked(), ElementsAre("/getOffLineCombatTime"));
    // Zero seconds end the chain: no summary is shown and no other question follows, but a later
    // sleep can start a new one.
    Answer("/getOffLineCombatTime", R"({"success": true, "elapsedTime": 0})");
    EXPECT_THAT(Asked(), IsEmpty());
    EXPECT_EQ(shown, 1) << "no empty summary takes the place of the true one";
    Later(3600);
    EXPECT_THAT(Asked(), ElementsAre("/getOffLineCombatTime"));
}

TEST_F(Income, WhoLeavesTheGuideWaitingRestsUntilTheFightGoesOn) {
    Play();
    bool held = false;
    GuidePort::holdsFight = [&] { return held; };
    struct Case {
        int cleared;
        double seconds;
        int questions;
    };
    // 50 seconds of waiting are too short to count as rest and 600 are enough. With no cleared
    // stage there is nothing to pay by, so even 600 bring no question.
    for (auto [cleared, seconds, questions] :
         {Case{10200, 50, 0}, Case{10200, 600, 1}, Case{0, 600, 0}}) {
        Player().clearedChapterNum = cleared;
        held = true;
        Loop::Run(seconds);
        EXPECT_THAT(Asked(), IsEmpty());
        // The player's answer has been saved before the fight goes on.
        Player().savedCombatDateTime = Me().modServerTime;
        held = false;
        Loop::Run(1);
        EXPECT_EQ(std::ranges::count(Asked(), "/getOffLineCombatTime"), questions) << seconds;
        requests.clear();
    }
    // About 1250 seconds have run in the three cases, yet only 2 are counted, so long waits are
    // not taken for play.
    EXPECT_EQ(Me().GetQuestCount("daily_playTime"), 2) << "he was there for three minutes";
}

TEST_F(Income, TimeAwayPaysAlsoWhenItBeginsBeforeTheWorldBoss) {
    Play();
    // The boss fight needs a team of its own before the player can go there.
    Player().teamCharacters["boss"] = Player().teamCharacters["chapter"];
    Go("boss");
    Later(3600);
    Loop::Run(1);
    int64_t before = Player().gold;
    Answer("/getOffLineCombatTime", R"({"success": true, "elapsedTime": 3600})");
    EXPECT_GT(Player().gold, before);
}
