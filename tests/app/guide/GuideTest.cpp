/*
 * Checks when the guide opens a lesson, what it waits for, which input moves it on and when a
 * lesson is skipped. Most tests write a lesson number into the player's record, offer the guide an
 * event through RefreshGuideQuest, let time run and then read whether a lesson is in progress and
 * which item it shows. Others restart the stage or raise the stage level and let the game itself
 * call on the guide.
 */
#include "battle/stage/SkillPick.h"
#include "battle/stage/StageSystem.h"
#include "data/tables/ChapterCsvData.h"
#include "engine/input/Input.h"
#include "engine/ui/InputField.h"
#include "grounds/GameGround.h"
#include "player/User.h"
#include "ui/framework/BaseFrame.h"
#include "ui/guide/GuideManager.h"
#include "ui/navigation/GotoUtil.h"
#include "ui/power/PowerSaving.h"

namespace {
using Occasion = GuideCsvData::OpenEvent;
using Only = GuideCsvData::OpenCondition;

class Guide : public GameGround {
protected:
    // The settings must be open before the event is offered, or the lesson would show at once. The
    // refresh returns true all the same: the lesson is accepted and only held back.
    void LetALessonWaitBehindTheSettings() {
        Open();
        Run(3);
        GotoUtil::Instance->settingFrame->SetOn();
        Run(0.5);
        Player().userInfo->guideQuestIdx = 4;
        ASSERT_TRUE(GuideManager::instance->RefreshGuideQuest(Occasion::startChapter));
        Run(0.5);
    }
};
}  // namespace

TEST_F(Guide, ALessonOpensOnItsEventOnceItsConditionHolds) {
    Open();  // in 1-3, with 1-2 cleared
    Run(1);
    UserInfo& record = *Player().userInfo;
    // The amounts lie on either side of the 100 asked for below: 500 gold is enough, 50 ingots are
    // not.
    record.gold = 500;
    record.ingot = 50;
    record.dia = 0;
    // The first four fields make up the guide's row; offered is the event the game reports, and
    // opens is the answer expected.
    struct Case {
        Occasion event;
        int stage;
        Only condition;
        int value;
        Occasion offered;
        bool opens;
    };
    int line = 0;
    // A start row needs the stage being played, a clear row one that is already cleared. So
    // clearing 10200 still opens on a later start event, but not on next, while startChapterOrNext
    // accepts next and refuses clearChapter. A failure names its row counted from 0.
    for (const Case& c : std::initializer_list<Case>{
             {Occasion::startChapter, 10300, Only::none, 0, Occasion::startChapter, true},
             {Occasion::startChapter, 10400, Only::none, 0, Occasion::startChapter, false},
             {Occasion::clearChapter, 10200, Only::none, 0, Occasion::startChapter, true},
             {Occasion::clearChapter, 10300, Only::none, 0, Occasion::clearChapter, false},
             {Occasion::clearChapter, 10200, Only::none, 0, Occasion::next, false},
             {Occasion::startChapterOrNext, 0, Only::none, 0, Occasion::next, true},
             {Occasion::startChapterOrNext, 0, Only::none, 0, Occasion::clearChapter, false},
             {Occasion::next, 0, Only::gold, 100, Occasion::next, true},
             {Occasion::next, 0, Only::ingot, 100, Occasion::next, false},
             {Occasion::next, 0, Only::ingot, 9999, Occasion::next, true},  // nothing is worn
             {Occasion::next, 0, Only::clearArcade, 1, Occasion::next, false},
             {Occasion::next, 0, Only::priceSummonEquipment11, 0, Occasion::next, false}}) {
        GuideCsvData row;
        row.openEvent = c.event;
        row.eventValue = c.stage;
        row.openCondition = c.condition;
        row.conditionValue = c.value;
        EXPECT_EQ(GuideManager::instance->Opens(row, c.offered), c.opens) << "case " << line;
        ++line;
    }
}

TEST_F(Guide, ALessonWaitsBehindAScreenThatIsNotItsOwnAndThenStopsTheFight) {
    LetALessonWaitBehindTheSettings();
    GuideManager& guide = *GuideManager::instance;
    EXPECT_FALSE(guide.IsIng());

    GotoUtil::Instance->settingFrame->SetOff();
    Run(1);
    EXPECT_TRUE(IsOpen("Guide/Dark/Highlight"));
    // The stage clock must not move at all in the second that follows, which shows that the lesson
    // holds up the fight.
    auto elapsed = Stage().elapsedTime;
    Run(1);
    EXPECT_EQ(Stage().elapsedTime, elapsed);
}

TEST_F(Guide, ALessonThatWaitsIsForgottenInADungeon) {
    LetALessonWaitBehindTheSettings();
    GuideManager& guide = *GuideManager::instance;
    Stage().TeleportByUI(*ChapterCsvData::dict.at("arcade"), 1);
    GotoUtil::Instance->settingFrame->SetOff();
    // Looks every tenth of a second for four seconds, since a lesson that opened only briefly
    // would be missed by one check at the end.
    for (int i = 0; i < 40; ++i) {
        Run(0.1);
        ASSERT_FALSE(guide.IsIng()) << i;
    }
    auto elapsed = Stage().elapsedTime;
    Run(1);
    EXPECT_GT(Stage().elapsedTime, elapsed);

    // The test has left the lesson number in the record alone, so back in the field the same
    // lesson is due again.
    Stage().TeleportByUI(*ChapterCsvData::dict.at("chapter1_3"), 1);
    Run(4);
    EXPECT_TRUE(guide.IsIng());
}

TEST_F(Guide, ASpeechGoesOnByAnyKeyOrClickOnceItCouldBeRead) {
    Open();
    Run(3);
    GuideManager& guide = *GuideManager::instance;
    Player().userInfo->guideQuestIdx = 6;
    ASSERT_TRUE(guide.RefreshGuideQuest(Occasion::startChapter));
    Run(0.2);
    // This tap comes 0.2 seconds after the lesson was called up and must be ignored. The next one,
    // about 0.7 seconds later, turns the page.
    TapAt({640, 600});
    Run(0.2);
    EXPECT_EQ(guide.currentShowGuideItemIdx, 0);
    Run(0.5);
    TapAt({640, 600});
    Run(1);
    EXPECT_EQ(guide.currentShowGuideItemIdx, 1);
    Press(Key::Space);
    Run(1);
    EXPECT_EQ(guide.currentShowGuideItemIdx, 2);
    // Here something is asked for.
    TapAt({640, 600});
    Run(1);
    EXPECT_EQ(guide.currentShowGuideItemIdx, 2);
}

TEST_F(Guide, KeysForAMessageOrInTheDarkAnswerNothing) {
    Open();
    Run(3);
    Tap("SafeArea/Battle/Chat/Toggle");
    Run(0.5);
    auto& message = Get<InputField>("SafeArea/Battle/Chat/Frame/Input");
    // The text matters here: with a message begun, Space belongs to the chat and must not turn the
    // page as well.
    message.OnText("hello");
    Player().userInfo->guideQuestIdx = 6;
    ASSERT_TRUE(GuideManager::instance->RefreshGuideQuest(Occasion::startChapter));
    Run(1.5);
    ASSERT_TRUE(GuideManager::instance->IsIng());
    ASSERT_TRUE(Input::textActive);
    Press(Key::Space);
    Run(1);
    EXPECT_EQ(GuideManager::instance->currentShowGuideItemIdx, 0);

    // Closing the input first leaves power saving as the only thing that can hold back the next
    // key. Once that has ended too, the same key must work, which shows that the guide was ready
    // all along.
    message.Deactivate();
    PowerSaving::Instance->StartPowerSaving();
    Press(Key::Space);
    Run(1);
    EXPECT_EQ(GuideManager::instance->currentShowGuideItemIdx, 0);
    PowerSaving::Instance->EndPowerSaving();
    Press(Key::Space);
    Run(1);
    EXPECT_EQ(GuideManager::instance->currentShowGuideItemIdx, 1);
}

TEST_F(Guide, KeysAnswerOverAnOpenChatInWhichNothingIsWritten) {
    Open();
    Run(3);
    Tap("SafeArea/Battle/Chat/Toggle");
    Run(0.5);
    ASSERT_TRUE(Input::textActive);
    // Differs from the test before in that nothing has been typed: the input is still active, yet
    // Space now goes to the guide.
    Player().userInfo->guideQuestIdx = 6;
    ASSERT_TRUE(GuideManager::instance->RefreshGuideQuest(Occasion::startChapter));
    Run(1.5);
    Press(Key::Space);
    Run(1);
    EXPECT_EQ(GuideManager::instance->currentShowGuideItemIdx, 1);
}

TEST_F(Guide, WhatCannotBeSeenIsWaitedForAndAnotherPageIsTurnedTo) {
    Open();
    Run(3);
    GuideManager& guide = *GuideManager::instance;
    Tap("SafeArea/Battle/Main/Row/Heroes");
    Run(0.5);
    Tap("FrameGroup/HunterFrame/Content/Pages/TabButtons/Ability");
    Run(0.5);
    Player().userInfo->guideQuestIdx = 10;
    // Only the stage's chapter data is swapped, without a teleport, so the open page stays as it
    // was.
    Stage().currentChapterData = *ChapterCsvData::dict.Find("chapter1_9");
    ASSERT_TRUE(guide.RefreshGuideQuest(Occasion::startChapter));
    Run(2);
    // The test opened the Ability tab and did not touch another, so it is the guide that has
    // turned to this page.
    EXPECT_TRUE(IsOpen("FrameGroup/HunterFrame/Content/Pages/Equipment"));
    EXPECT_TRUE(guide.IsIng());
}

// The cards lie open for a moment before the guide's panel covers them.
TEST_F(Guide, ACardTakenBeforeItsLessonShowsCountsForIt) {
    // Each pass opens a new player's save, so the first choice can't affect the second.
    for (bool comesFirst : {true, false}) {
        Open("new-player");
        Run(3);
        UserInfo& record = *Player().userInfo;
        record.guideQuestIdx = 1;
        Stage().AddStageLevel(1);
        if (comesFirst)
            SkillPick::instance->Choose(0);
        Run(0.5);
        // If the card was chosen first, the lesson is already counted and the guide stays away.
        // Otherwise the tap meets the guide's panel: the cards stay open, the number stays at 1
        // and the lesson goes on.
        TapAt(At("PopupRandomSkill/Frame/Items").rect->WorldBox().Center());
        Run(1);
        EXPECT_EQ(SkillPick::instance->IsOpen(), !comesFirst);
        EXPECT_EQ(record.guideQuestIdx, comesFirst ? 2 : 1);
        EXPECT_EQ(GuideManager::instance->IsIng(), !comesFirst);
    }
}

TEST_F(Guide, WhoMissedTheFirstClearsLessonIsLedOn) {
    Open("new-player");
    Run(3);
    EXPECT_EQ(Player().userInfo->guideQuestIdx, 2);
    // The clear is written straight into the record, so the guide gets no clear event for it. It
    // has to find out at the restart and go from lesson 2 to 3.
    Player().userInfo->clearedChapterNum = 10100;
    Stage().RestartStage();
    Run(4);
    EXPECT_EQ(Player().userInfo->guideQuestIdx, 3);
    EXPECT_TRUE(GuideManager::instance->IsIng());
}

TEST_F(Guide, NobodyHasToPayForAPullThatWasAGift) {
    Open();
    Run(3);
    GuideManager& guide = *GuideManager::instance;
    UserInfo& record = *Player().userInfo;
    record.clearedChapterNum = 10300;
    record.guideQuestIdx = 8;
    Stage().currentChapterData = *ChapterCsvData::dict.Find("chapter1_9");
    for (bool hasCube : {true, false}) {
        // The assignment inside the call stores the value first, so listeners find the record and
        // the value they are handed in agreement.
        Player().InvokeEventUpdateUserInfoInt("summonBox11Equipment",
                                              record.summonBox11Equipment = hasCube, true);
        // Sets the guide's own number apart from the record's 8, so that the second pass takes up
        // the same lesson afresh.
        guide.guideQuestIdx = -1;
        ASSERT_TRUE(guide.RefreshGuideQuest(Occasion::startChapter));
        Run(0.5);
        Tap("Guide/Dark/Highlight");
        Run(2);
        EXPECT_TRUE(guide.IsIng());
        // With the box in hand the tap leads to item 1; without it that item is passed over and
        // item 2 shows.
        EXPECT_EQ(guide.currentShowGuideItemIdx, hasCube ? 1 : 2);
        GotoUtil::Instance->CloseAllframes();
        Run(1);
    }
}

TEST_F(Guide, WhoHasANameIsNotAskedForOneAgain) {
    Open();
    Run(3);
    Player().userInfo->guideQuestIdx = 9;
    // One name change in the record is enough for lesson 9 to be skipped at the restart, which
    // leaves 10 as the next.
    Player().userInfo->nickChangeCount = 1;
    Stage().RestartStage();
    Run(4);
    EXPECT_EQ(Player().userInfo->guideQuestIdx, 10);
}
