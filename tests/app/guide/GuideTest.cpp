#include "battle/stage/StageSystem.h"
#include "grounds/GameGround.h"
#include "player/User.h"
#include "ui/framework/BaseFrame.h"
#include "ui/framework/GotoUtil.h"
#include "ui/guide/GuideManager.h"

namespace {
using Guide = GameGround;
using When = GuideCsvData::OpenEvent;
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
        When event;
        int stage;
        Only condition;
        int value;
        When offered;
        bool opens;
    };
    int line = 0;
    for (const Case& c : std::initializer_list<Case>{
             {When::startChapter, 10300, Only::none, 0, When::startChapter, true},
             {When::startChapter, 10400, Only::none, 0, When::startChapter, false},
             {When::clearChapter, 10200, Only::none, 0, When::startChapter, true},
             {When::clearChapter, 10300, Only::none, 0, When::clearChapter, false},
             {When::clearChapter, 10200, Only::none, 0, When::next, false},
             {When::startChapterOrNext, 0, Only::none, 0, When::next, true},
             {When::startChapterOrNext, 0, Only::none, 0, When::clearChapter, false},
             {When::next, 0, Only::gold, 100, When::next, true},
             {When::next, 0, Only::ingot, 100, When::next, false},
             {When::next, 0, Only::ingot, 9999, When::next, true},  // nothing is worn
             {When::next, 0, Only::clearArcade, 1, When::next, false},
             {When::next, 0, Only::priceSummonEquipment11, 0, When::next, false}}) {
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
    ASSERT_TRUE(guide.RefreshGuideQuest(When::startChapter));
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
