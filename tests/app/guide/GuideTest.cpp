#include "battle/stage/StageSystem.h"
#include "grounds/GameGround.h"
#include "player/User.h"
#include "ui/framework/BaseFrame.h"
#include "ui/framework/GotoUtil.h"
#include "ui/guide/GuideManager.h"

namespace {
using Guide = GameGround;
using Occasion = GuideCsvData::OpenEvent;
using Only = GuideCsvData::OpenCondition;
}  // namespace

TEST_F(Guide, ALessonOpensOnItsEventOnceItsConditionHolds) {
    Open();  // in 1-3, with 1-2 cleared
    Run(1);
    UserInfo& record = *Player().userInfo;
    record.gold = 500;
    record.ingot = 50;
    record.dia = 0;
    struct Case {
        Occasion event;
        int stage;
        Only condition;
        int value;
        Occasion offered;
        bool opens;
    };
    int line = 0;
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
    Open();
    Run(3);
    GuideManager& guide = *GuideManager::instance;
    GotoUtil::Instance->settingFrame->SetOn();
    Run(0.5);
    Player().userInfo->guideQuestIdx = 4;
    ASSERT_TRUE(guide.RefreshGuideQuest(Occasion::startChapter));
    Run(0.5);
    EXPECT_FALSE(guide.IsIng());

    GotoUtil::Instance->settingFrame->SetOff();
    Run(1);
    EXPECT_TRUE(IsOpen("Guide/Dark/Highlight"));
    auto elapsed = Stage().elapsedTime;
    Run(1);
    EXPECT_EQ(Stage().elapsedTime, elapsed);
}

TEST_F(Guide, WhoHasANameIsNotAskedForOneAgain) {
    Open();
    Run(3);
    Player().userInfo->guideQuestIdx = 9;
    Player().userInfo->nickChangeCount = 1;
    Stage().RestartStage();
    Run(4);
    EXPECT_EQ(Player().userInfo->guideQuestIdx, 10);
}
