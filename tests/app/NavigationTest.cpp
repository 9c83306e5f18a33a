/*
 * Drives the game's screens by codes, by direct calls and by taps, then reads back from the scene
 * tree what is open. Some tests ask for frames and tabs, others for the back key's list, the
 * camera or the notice dots. Between an action and its check the tests mostly let time pass with
 * Run, because screens come and go with a movement. The last test presses on with pseudo-random
 * openings and closings and demands that nothing is left behind.
 */
#include <gmock/gmock.h>

#include <random>

#include "engine/loop/Clock.h"
#include "engine/world/Camera.h"
#include "grounds/GameGround.h"
#include "player/User.h"
#include "ui/framework/BackButtonManager.h"
#include "ui/framework/widgets/NoticeChild.h"
#include "ui/navigation/GotoUtil.h"

namespace {
class Navigation : public GameGround {
protected:
    // The open frames from the lowest to the topmost, each with its open tab: "ShopFrame 2".
    std::string Shown() {
        std::string shown;
        for (SceneObject* frame : At("FrameGroup").Children()) {
            if (!frame->ActiveSelf())
                continue;
            // A frame without Content/TabButtons adds its bare name. With nothing open the result
            // is an empty string.
            shown += (shown.empty() ? "" : ", ") + frame->name;
            if (SceneObject* tabs = frame->Find("Content/TabButtons")) {
                const TabMenu& menu = *tabs->GetComponent<TabMenu>();
                // Tabs count from 0 in the order of tabItems. If currentItem is not among them,
                // find gives the end and the number shown equals the number of tabs.
                auto index =
                    std::ranges::find(menu.tabItems, menu.currentItem) - menu.tabItems.begin();
                shown += " " + std::to_string(index);
            }
        }
        return shown;
    }
};
}  // namespace

TEST_F(Navigation, CodesLeadToFramesAndTabs) {
    Open("harbour");
    // 4294967297 is 2^32 + 1. Cut down to 32 bits it would be a valid 1, so the empty expectation
    // shows that it is refused instead. 99 on the other hand is a readable number and ends at tab
    // 9.
    for (auto [code, shown] : std::initializer_list<std::pair<const char*, const char*>>{
             {",,,", "MailFrame"},
             {",, Goto_MailFrame ,", "MailFrame"},
             {"goto_mailframe", ""},
             {"Goto_TeleportPanel,5", ""},
             {"Goto_ShopFrame_Dia", "ShopFrame 2"},
             {"Goto_ShopFrame_Tab, 0", "ShopFrame 0"},
             {"Goto_ShopFrame_Tab,+4", "ShopFrame 4"},  // the fourth of all is hidden
             {"Goto_ShopFrame_Tab,99", "ShopFrame 9"},
             {"Goto_ShopFrame_Tab,two", ""},
             {"Goto_ShopFrame_Tab,4294967297", ""},
             {"Goto_ShopFrame_Tab,1, ", ""},
             {"Goto_InventoryFrame_Resource", "InventoryFrame 1"},
             {"Goto_GuildFrame_Battle", ""},
             {"Goto_CostumeFrame_Tail", ""},
             {"CloseAllframes", ""},
             {"Test_GotoByCode", ""}}) {
        // Test_Code names a real frame, so the last code of the table would show ScoutFrame if it
        // were followed here.
        GotoUtil::Instance->Test_Code = "Goto_ScoutFrame";
        // Each round begins with MailFrame open. An expected "" therefore means that the code
        // closed it and put no other frame of the group in its place, while "MailFrame" after
        // ",,," means that nothing was touched.
        GotoUtil::Instance->GotoByCode("Goto_MailFrame");
        Run(0.3);
        GotoUtil::Instance->GotoByCode(code);
        Run(0.3);
        EXPECT_EQ(Shown(), shown) << code;
    }
}

TEST_F(Navigation, AnOpenFrameComesToTheFrontOfScreenAndBackKey) {
    Open("harbour");
    GotoUtil::Instance->Goto_MailFrame();
    GotoUtil::Instance->Goto_ScoutFrame();
    // The second call must raise the frame that lies under ScoutFrame, not leave it there.
    GotoUtil::Instance->Goto_MailFrame();
    Run(0.3);
    EXPECT_EQ(Shown(), "ScoutFrame, MailFrame");
    // The back key's list has to agree with the order on the screen, or the key would close a
    // frame that is covered.
    EXPECT_EQ(BackButtonManager::instance->GetLastElementNonOffing()->frame->name, "MailFrame");
}

TEST_F(Navigation, TheBattleIsNotDrawnBehindAFullScreen) {
    Open();
    Tap("SafeArea/Battle/Side/Mail");
    Run(0.3);
    EXPECT_FALSE(IsOpen("SafeArea/Battle"));
    // The camera stays in the active list and only stops seeing. The size is asserted first
    // because [0] needs an element.
    ASSERT_EQ(Camera::Active().size(), 1u);
    EXPECT_TRUE(Camera::Active()[0]->seesNothing);
    Tap("FrameGroup/MailFrame/Content/ButtonClose");
    Run(0.3);
    EXPECT_TRUE(IsOpen("SafeArea/Battle"));
    ASSERT_EQ(Camera::Active().size(), 1u);
    EXPECT_FALSE(Camera::Active()[0]->seesNothing);
}

TEST_F(Navigation, DotsClimbFromAClosedPageButNotThroughALock) {
    Open();
    const char* research = "SafeArea/Battle/Main/Row/Research/Dot";
    // Both pages are closed at this point, so the notice has to travel up from objects that are
    // not shown.
    Get<NoticeChild>("FrameGroup/InventoryFrame/Content/Box").SetNotice(true);
    Get<NoticeChild>("FrameGroup/ResearchFrame/Content/Monster").SetNotice(true);
    EXPECT_TRUE(IsOpen("SafeArea/Battle/Menu/Bag/Dot"));
    EXPECT_TRUE(IsOpen("SafeArea/Battle/Side/Menu/Dot"));
    EXPECT_FALSE(IsOpen(research));

    // 10300 stands for stage 1-3, the one that takes the lock off this entry. The test raises the
    // event itself after writing the record.
    Player().userInfo->clearedChapterNum = 10300;
    Player().eventClearedChapter();
    // The notice is set again after the unlocking, so nothing is promised here about one that was
    // set under the lock.
    Get<NoticeChild>("FrameGroup/ResearchFrame/Content/Monster").SetNotice(true);
    EXPECT_TRUE(IsOpen(research));
    EXPECT_FALSE(IsOpen("SafeArea/Battle/Main/Row/Research/Lock"));
}

TEST_F(Navigation, PopupsOfAllAreasLieInTheirOrder) {
    Open();
    EXPECT_LT(At("PopupRandomSkill").SiblingIndex(), At("FrameGroup").SiblingIndex());
    // Starting at -1 lets the first popup pass even at sibling index 0, as the comparison is
    // strict.
    int before = -1;
    for (const char* popup :
         {"Popups/PopupBattleStart", "Popups/PopupReward", "Popups/PopupConfirm"}) {
        EXPECT_GT(At(popup).SiblingIndex(), before) << popup;
        before = At(popup).SiblingIndex();
    }
}

TEST_F(Navigation, EveryScreenOpenedAndClosedInAnyOrderGivesTheBattleBack) {
    Open("harbour");
    // This test never lifts the pause, so the screens must also be able to finish their movements
    // while the clock is paused.
    Clock::Pause("test");
    std::vector<BaseFrame*> frames;
    for (const char* group : {"FrameGroup", "Popups"})
        for (SceneObject* screen : At(group).Children())
            if (BaseFrame* frame = screen->GetComponent<BaseFrame>())
                frames.push_back(frame);
    // The fixed seed gives the same sequence on each run, so a failure can be repeated. Plain
    // remainders are used because the results of the standard distributions differ between
    // libraries.
    std::mt19937 random(5);
    for (size_t step = 0; step < 30 * frames.size(); ++step) {
        BaseFrame& frame = *frames[random() % frames.size()];
        random() % 2 ? frame.SetOn() : frame.SetOff(false);
        // About one step in three lets 0 to 0.22 seconds pass. The others follow at once, so
        // screens are often turned round in the middle of their movement.
        if (random() % 3 == 0)
            Run(0.02 * double(random() % 12));
    }
    // Some frames are off already, so closing a closed one must do no harm.
    for (BaseFrame* frame : frames)
        frame->SetOff(false);
    Run(1);
    EXPECT_TRUE(BackButtonManager::instance->IsClear());
    EXPECT_TRUE(IsOpen("SafeArea/Battle"));
    EXPECT_TRUE(Camera::Main());
}
