/*
 * Drives the common widgets of the interface as a player would. Each test shows a small layout,
 * taps, holds or moves a pointer, lets time run and then reads the state of the objects.
 * InterfaceWidgets need only the canvas, while PlayerWidgets also load the tables and set up a
 * User whose record the tests change. The screen is 1280 by 720 with y growing upward, so a key at
 * the top left has a high y. Changes to the record are announced through the User's events, or
 * picked up as frames run.
 */
#include "data/DataTables.h"
#include "data/tables/ChapterCsvData.h"
#include "data/text/LocalizeManager.h"
#include "engine/app/Screen.h"
#include "engine/gfx/SpriteLibrary.h"
#include "engine/input/Input.h"
#include "engine/loop/Loop.h"
#include "engine/ui/Canvas.h"
#include "grounds/InterfaceGround.h"
#include "player/User.h"
#include "presentation/view/VfxUtil.h"
#include "ui/framework/AlertUI.h"
#include "ui/framework/Localize.h"
#include "ui/framework/LocalizeString.h"
#include "ui/framework/PopupSort.h"
#include "ui/framework/RadioMenu.h"
#include "ui/framework/ResourceUI.h"
#include "ui/framework/TabMenu.h"
#include "ui/framework/TextReward.h"
#include "ui/framework/ToggleFrameButton.h"
#include "ui/framework/Tooltips.h"
#include "ui/framework/widgets/DragButton.h"
#include "ui/framework/widgets/Followers.h"
#include "ui/framework/widgets/LongPressButton.h"
#include "ui/framework/widgets/NoticeObject.h"
#include "ui/framework/widgets/PointerEventDetector.h"
#include "ui/framework/widgets/SafeAreaCamera.h"
#include "ui/framework/widgets/SafeAreaForcer.h"
#include "ui/framework/widgets/SimpleGraphic.h"
#include "ui/framework/widgets/SlicedProgressBar.h"
#include "ui/navigation/BurgerButton.h"

using InterfaceWidgets = InterfaceGround;

namespace {
// A player who has cleared two chapters' first stages, and screens that know him.
class PlayerWidgets : public InterfaceGround {
protected:
    // The record is filled in by hand and the user marked as started. Info() may be used only
    // after this, as it follows the pointer set here.
    PlayerWidgets() {
        DataTables::LoadAll();
        User& user = SceneObject::Create("User").AddComponent<User>();
        user.userInfo = std::make_shared<UserInfo>();
        user.userInfo->clearedChapterNum = 10200;
        user.started = true;
    }
    UserInfo& Info() { return *User::instance->userInfo; }
};
}  // namespace

TEST_F(InterfaceWidgets, OneTabIsOpenAndSharedPanelsStay) {
    Show(R"(<object name="Menu"><RectTransform/><TabMenu tabItems="A, B, C"/>
              <object name="A" template="ui/Tab" linked="../../Shared"/>
              <object name="B" template="ui/Tab" place="left top 0 70 158 60" linked="../../Shared"/>
              <object name="C" template="ui/Tab" place="left top 0 140 158 60" linked="../../Own"/></object>
            <object name="Shared" active="false"/><object name="Own" active="false"/>)");
    // The listener joins after the menu has opened its first tab, so only the two taps below are
    // counted.
    int activations = 0;
    Get<TabMenu>("Menu").eventActivate.Add(&Get<TabMenu>("Menu"), [&](TabItem&) { ++activations; });
    EXPECT_TRUE(At("Shared").ActiveSelf());
    Tap("Menu/B");
    // A and B both link Shared. Going from one to the other must not switch it off; only C, which
    // links something else, does.
    EXPECT_TRUE(At("Shared").ActiveSelf());
    EXPECT_FALSE(Get<TabItem>("Menu/A").IsActivated());
    Tap("Menu/C");
    EXPECT_FALSE(At("Shared").ActiveSelf());
    EXPECT_TRUE(At("Own").ActiveSelf());
    EXPECT_EQ(activations, 2);
    Run(0.2);
    // The open tab is 20 wider than the 158 of the others, and B has shrunk back by the same time.
    EXPECT_FLOAT_EQ(At("Menu/C").rect->Size().x, 178);  // paper grows out of the rail
    EXPECT_FLOAT_EQ(At("Menu/B").rect->Size().x, 158);
}

TEST_F(PlayerWidgets, LockedTabsSayWhyAndOpenWithTheirChapter) {
    Show(R"(<object name="Alert" template="ui/Popup/Toast"/>
            <object name="Tab" template="ui/Tab"><TabItem lockType="ClearChapter" needChapterNum="10300"/></object>
            <object name="Group"><NoticeObject noticeChildren="Leaf" iconNotice="Dot"/><TabItem lockType="ClearChapter" needChapterNum="10300"/>
              <object name="Leaf"><NoticeChild iconNotice="Dot"/><object name="Dot" active="false"/></object>
              <object name="Dot" active="false"/></object>)");
    TabItem& tab = Get<TabItem>("Tab");
    // Chapter 10300 is needed and only 10200 is cleared, so the tap opens nothing and the toast
    // names the missing chapter.
    Tap("Tab");
    EXPECT_FALSE(tab.IsActivated());
    EXPECT_EQ(
        AlertUI::instance->textAlert->text,
        Format("먼저 {0}을 클리어해야 합니다.", ChapterCsvData::chapterNumDict.at(10300)->name));
    // The child is lit, but its parent carries a locked tab and keeps its own dot dark.
    Get<NoticeChild>("Group/Leaf").SetNotice(true);
    EXPECT_FALSE(At("Group/Dot").ActiveSelf()) << "a locked tab shows no dot";

    Info().clearedChapterNum = 10300;
    // Writing the number alone tells nobody; this event makes the tabs look again.
    User::instance->eventClearedChapter();
    EXPECT_FALSE(At("Tab/Lock").ActiveSelf());
    Run(0.3);
    Tap("Tab");
    EXPECT_TRUE(tab.IsActivated());
}

TEST_F(InterfaceWidgets, DotsClimbAndStayWhileAnyIsLit) {
    Show(
        R"(<object name="Top"><NoticeObject noticeChildren="Group" iconNotice="Dot"/><object name="Dot" active="false"/>
              <object name="Group"><NoticeChild iconNotice="Dot"/>
                <NoticeObject noticeChildren="A, B" noticeChildThis="."/><object name="Dot" active="false"/>
                <object name="A"><NoticeChild iconNotice="Dot"/><object name="Dot" active="false"/></object>
                <object name="B"><NoticeChild iconNotice="Dot"/><object name="Dot" active="false"/></object>
              </object></object>)");
    NoticeChild &a = Get<NoticeChild>("Top/Group/A"), &b = Get<NoticeChild>("Top/Group/B");
    int told = 0;
    a.eventChangeNotice.Add(&a, [&](bool) { ++told; });
    a.SetNotice(true);
    // Lit already, so the listener isn't told a second time.
    a.SetNotice(true);
    b.SetNotice(true);
    EXPECT_EQ(told, 1);
    EXPECT_TRUE(At("Top/Dot").ActiveSelf());
    // B is still lit, so the dot two levels up stays until that one goes out as well.
    a.SetNotice(false);
    EXPECT_TRUE(At("Top/Dot").ActiveSelf());
    b.SetNotice(false);
    EXPECT_FALSE(At("Top/Dot").ActiveSelf());
}

TEST_F(InterfaceWidgets, TheMenusDotMovesOntoTheClosedButton) {
    Show(
        R"(<object name="Burger" template="ui/Key/Small"><BurgerButton button="." burgerMenu="../Menu" inheritMenuNotice="../Menu/Dot" defaultIsOn="true"/></object>
            <object name="Menu" place="left top 0 60 200 200"><object name="Dot" template="ui/Badge"/></object>)");
    // Kept as a pointer, because the dot changes its parent and can't be found by this path
    // afterwards.
    SceneObject* dot = At("Menu/Dot").Find(".");
    Vec2 place = dot->rect->AnchoredPosition();
    Tap("Burger");
    Run(0.1);
    EXPECT_EQ(dot->Parent(), &At("Menu")) << "not before the menu is shut";
    Run(0.2);
    EXPECT_EQ(dot->Parent(), &At("Burger"));
    EXPECT_FLOAT_EQ(At("Menu").LocalScale().y, 0);
    Tap("Burger");
    Run(0.3);
    EXPECT_EQ(dot->Parent(), &At("Menu"));
    // Back in the menu it also has to regain its old place, not just its old parent.
    EXPECT_EQ(dot->rect->AnchoredPosition(), place);
    EXPECT_FLOAT_EQ(At("Menu").LocalScale().y, 1);
}

TEST_F(InterfaceWidgets, TogglesChoicesAndOrders) {
    Show(
        R"(<object name="A" template="ui/Key/Small"><ToggleFrameButton button="." frames="../PanelA" disableFrames="../Other"/></object>
            <object name="B" template="ui/Key/Small" place="left top 120 0 96 50"><ToggleFrameButton button="." frames="../PanelB"/></object>
            <object name="Sync"><ToggleSyncor buttons="../A, ../B"/></object>
            <object name="PanelA" active="false"/><object name="PanelB" active="false"/><object name="Other"/>
            <object name="Radio" place="left top 0 100 400 50"><RadioMenu spriteRadioOn="pill_open" spriteRadioOff="pill"/>
              <object name="X" template="ui/Tab/Choice"><RadioItem/></object>
              <object name="Y" template="ui/Tab/Choice" place="left top 130 0 120 50"><RadioItem/></object></object>
            <object name="Sort" active="false"><RectTransform/><PopupSort sortParent="Keys"/><object name="Keys" place="left top 0 0 300 50">
              <object name="First" template="ui/Key/Small"><object name="ImageSelected"/></object>
              <object name="Second" template="ui/Key/Small" place="left top 100 0 96 50"><object name="ImageSelected"/></object></object></object>)");
    Tap("A");
    EXPECT_TRUE(At("PanelA").ActiveSelf());
    EXPECT_FALSE(At("Other").ActiveSelf());
    // Nothing in A's or B's own buttons links them; the ToggleSyncor named Sync switches A off
    // when B goes on.
    Tap("B");
    EXPECT_FALSE(At("PanelA").ActiveSelf()) << "only one of them is on";
    EXPECT_TRUE(At("PanelB").ActiveSelf());

    RadioMenu& radio = Get<RadioMenu>("Radio");
    std::vector<int> chosen;
    radio.eventSelectItem.Add(&radio, [&](int index) { chosen.push_back(index); });
    // A choice made by code is silent. The tap on Y below is told even though Y is the chosen one
    // already.
    radio.SetSelectItemByIdx(1);
    EXPECT_TRUE(chosen.empty());
    Tap("Radio/Y");
    Tap("Radio/X");
    EXPECT_EQ(chosen, (std::vector<int>{1, 0}));

    At("Sort").SetActive(true);
    int order = -1;
    // The order begins at 0, the index of the first key. That key's tap changes nothing, and -1
    // shows that the callback hasn't run.
    PopupSort::instance->ShowSort(0, [&](int index) { order = index; });
    Tap("Sort/Keys/First");
    EXPECT_EQ(order, -1) << "that is the order already";
    Tap("Sort/Keys/Second");
    EXPECT_EQ(order, 1);
    EXPECT_TRUE(At("Sort/Keys/Second/ImageSelected").ActiveSelf());
    EXPECT_FALSE(At("Sort/Keys/First/ImageSelected").ActiveSelf());
}

TEST_F(InterfaceWidgets, HoldsSwipesAndDrags) {
    Show(R"(<object name="ClonedObjectParent" place="stretch stretch 0 0 0 0"/>
            <object name="Detector" place="left top 0 0 100 100"><Image/><PointerEventDetector ifLongDownDispachedDoesNotClick="true"/></object>
            <object name="Again" template="ui/Key/Small" place="left top 200 0 96 50"><LongPressButton/></object>
            <object name="Swipe" place="left top 0 200 400 200"><Image/><SwipeDetector/></object>
            <object name="Drag" template="ui/Key/Small" place="left top 400 0 96 50"><DragButton targetCloneObject="."/></object>)");
    PointerEventDetector& detector = Get<PointerEventDetector>("Detector");
    std::string heard;
    detector.onPointerClick.Add(&detector, [&](PointerEvent&) { heard += "click "; });
    detector.onPointerDownLong.Add(&detector, [&](PointerEvent&) { heard += "long "; });
    // The middle of the detector: it is 100 by 100 at the top left, so x is 50 and y is 720 - 50 =
    // 670. The keys below are 96 by 50, which puts their middles at 720 - 25 = 695.
    Vec2 there{50, 670};
    Hold(there, true);
    Run(0.2);
    Hold(there, false);
    EXPECT_EQ(heard, "click ");
    Run(0.3);
    Hold(there, true);
    // Between 0.2 and 0.4 seconds a press turns into a long one. The layout asks for no click
    // after that, so letting go adds nothing.
    Run(0.4);
    Hold(there, false);
    EXPECT_EQ(heard, "click long ");
    heard.clear();
    // Fed by hand so that each event gets a single frame of half a second. That is longer than a
    // long press, but the release comes in the very next frame and the press must count as a
    // click.
    for (bool down : {true, false}) {
        InputEvent event{};
        event.kind = down ? InputEvent::Kind::pointerDown : InputEvent::Kind::pointerUp;
        event.pointer = 0;
        event.position = there;
        Input::Feed(event);
        Input::NextFrame();
        Loop::Frame(0.5);
    }
    EXPECT_EQ(heard, "click ") << "the frame was slow, not the finger";
    heard.clear();
    Run(0.3);
    Hold(there, true);
    // Switched off while held: the press is forgotten, so neither a click nor a long press may
    // follow once it is on again.
    At("Detector").SetActive(false);
    Hold(there, false);
    At("Detector").SetActive(true);
    Run(0.5);
    EXPECT_EQ(heard, "") << "nobody holds it any more";

    int clicks = 0;
    Get<Button>("Again").eventClick.Add(&detector, [&] { ++clicks; });
    Hold({248, 695}, true);
    Run(1);
    // A held key clicks again and again, about eleven times in the first second; the margin allows
    // for how the frames fall.
    EXPECT_NEAR(clicks, 11, 2);
    int before = clicks;
    // Ends the repeating although the pointer is still down.
    Get<LongPressButton>("Again").enabled = false;
    Run(0.5);
    EXPECT_EQ(clicks, before);
    Hold({248, 695}, false);

    // The larger part of the way decides: 40 up beats 30 to the left. When both are equal, as in
    // 40 and -40, the vertical one wins, and one more to the side turns it to Right.
    EXPECT_EQ(SwipeDetector::GetDragDirection({-30, 40}), DraggedDirection::Up);
    EXPECT_EQ(SwipeDetector::GetDragDirection({40, -40}), DraggedDirection::Down);
    EXPECT_EQ(SwipeDetector::GetDragDirection({41, -40}), DraggedDirection::Right);
    std::vector<DraggedDirection> swipes;
    SwipeDetector& swipe = Get<SwipeDetector>("Swipe");
    swipe.OnSwipe.Add(&swipe, [&](DraggedDirection way) { swipes.push_back(way); });
    // A window that loses its pointers lets them go far from everything.
    for (Vec2 end : {Vec2{300, 410}, Vec2{-10000, -10000}}) {
        Hold({200, 400}, true);
        InputEvent move{};
        move.kind = InputEvent::Kind::pointerMove;
        move.pointer = 0;
        move.position = {300, 410};
        Input::Feed(move);
        Run(0.02);
        Hold(end, false);
    }
    EXPECT_EQ(swipes, std::vector(2, DraggedDirection::Right));

    DragButton& drag = Get<DragButton>("Drag");
    int ended = 0;
    drag.eventEndDrag.Add(&drag, [&] { ++ended; });
    Hold({448, 695}, true);
    // The copy appears between 1.4 and 1.6 seconds of holding.
    Run(1.4);
    EXPECT_FALSE(drag.clonedButton);
    Run(0.2);
    ASSERT_TRUE(drag.clonedButton);
    // The copy lies 14 above the pointer, which is at 695. Letting go removes it and tells the end
    // of the drag once.
    EXPECT_FLOAT_EQ(drag.clonedButton->Position().y, 695 + 14);
    Hold({448, 695}, false);
    EXPECT_FALSE(drag.clonedButton);
    EXPECT_EQ(ended, 1);
}

TEST_F(InterfaceWidgets, ACardThatNoticesLongPressesRisesUnderTheMouseToo) {
    Show(R"(<object name="Card" place="left top 0 0 100 100"><Image/><Button/>
                <object name="Touch" place="stretch stretch 0 0 0 0"><Image/><PointerEventDetector/></object>
            </object>)");
    // The mouse only moves and presses nothing. Touch covers the whole card and takes the pointer
    // itself, yet the card's button below it has to rise.
    InputEvent move{};
    move.kind = InputEvent::Kind::pointerMove;
    move.pointer = LeftMouse;
    move.position = {50, 670};
    Input::Feed(move);
    Run(0.2);
    EXPECT_EQ(At("Card").rect->lift, 2);
}

TEST_F(InterfaceWidgets, WidgetsKeepClearOfNotches) {
    Show(R"(<object name="Safe" place="stretch stretch 0 0 0 0"><SafeAreaPanel/></object>
            <object name="Right" place="right top 10 10 50 50"><SafeAreaForcer/></object>
            <object name="Wide" place="stretch bottom 0 0 0 50"><SafeAreaForcer forceExtendY="true"/></object>)");
    int sizes = 0, areas = 0;
    SafeAreaPanel::eventChangedScreenSize.Add(&Get<SafeAreaPanel>("Safe"), [&] { ++sizes; });
    SafeAreaPanel::eventChangedSafeArea.Add(&Get<SafeAreaPanel>("Safe"), [&] { ++areas; });
    Screen::safeArea = {80, 0, 1160, 720};  // 80 at the left, 40 at the right
    // The height is changed after each round's checks. The second round sees 700, and the sideways
    // numbers must be as before. The last change gets no frame any more, so only two changes of
    // the area are counted.
    for (int i = 0; i < 2; ++i) {
        Run(0.1);
        // The key's own margin of 10, half its width of 50, and the 40 taken at the right: 1280 -
        // 80 - 1160.
        EXPECT_EQ(At("Right").rect->AnchoredPosition().x, -10 - 25 - 40);
        // It is stretched over the width, so it shrinks by both sides: 1280 - 80 - 40.
        EXPECT_EQ(At("Wide").rect->Size().x, 1160);
        Screen::safeArea.height = 700 - 10 * float(i);  // again: it doesn't add up
    }
    EXPECT_EQ(sizes, 0);
    EXPECT_EQ(areas, 2);
    EXPECT_FLOAT_EQ(At("Safe").rect->Size().x, 1160);
    EXPECT_FLOAT_EQ(Get<SafeAreaPanel>("Safe").offsetLeft, 80);
}

TEST_F(InterfaceWidgets, BubblesStayOnTheScreenAndGo) {
    Show(R"(<object name="Bubbles" template="ui/Bubble/Bubbles"/>)");
    SpeechBubbleUI& bubble = *Tooltips::ShowTooltipBubble("short", {640, 360, 0}, 2);
    Run(0.5);
    Vec2 small = bubble.bubbleImgParentRT->Size();
    EXPECT_TRUE(bubble.tail->ActiveSelf());
    EXPECT_GT(small.x, 50);
    // Shown for 2 seconds; after 3.2 it must be gone, with the time for its opening and closing
    // included.
    Run(2.7);
    EXPECT_FALSE(bubble.object->ActiveSelf());

    std::string longText;
    for (int i = 0; i < 60; ++i)
        longText += "word ";
    // Asked for in the lower right corner, where a bubble this wide can't be centred on its point
    // and has to move inward.
    SpeechBubbleUI& wide = *Tooltips::ShowTooltipBubble(longText, {1270, 5, 0}, 2);
    Run(4.5);
    Rect box = wide.bubbleImgParentRT->WorldBox();
    EXPECT_LE(box.width, 640 + 36);  // half the screen, then it wraps
    EXPECT_GT(box.height, 80);
    EXPECT_GE(box.y, -.1f);
    EXPECT_LE(box.Max().x, 1280.1f);
    EXPECT_FALSE(wide.tail->ActiveSelf()) << "pushed aside, it points at nothing";
}

TEST_F(InterfaceWidgets, BarsShowTheirFill) {
    Show(R"(<object name="Bar" template="ui/Bar" place="left top 0 0 206 26" value="0.5"/>
            <object name="Simple" place="left top 0 50 104 20"><SlicedProgressSimple image="Fill" fillAmount="0.5"/>
              <object name="Fill" place="left top 2 2 100 16"/></object>)");
    auto& bar = Get<SlicedProgressBar>("Bar/Fill");
    // A fill above 1 ends at 1. The 0.4 seconds outlast the 0.3 of the animation.
    bar.DOFillAmount(2, .3f);
    Run(0.4);
    EXPECT_EQ(bar.fillAmount, 1);
    bar.alphaHitTestMinimumThreshold = .5f;
    bar.fillAmount = .5f;
    // Points are counted from the bar's middle. At half fill, -50 lies on the filled left part and
    // 50 on the empty right one.
    EXPECT_TRUE(bar.Hits({-50, 0}));
    EXPECT_FALSE(bar.Hits({50, 0})) << "there is nothing yet";
    // Half of the 100 that the layout gives to Fill.
    EXPECT_FLOAT_EQ(At("Simple/Fill").rect->SizeDelta().x, 50);
    // No pixel reaches an opacity of 2. The sprite is gone too, so the answer has to come without
    // one.
    bar.alphaHitTestMinimumThreshold = 2;
    bar.sprite = nullptr;
    EXPECT_FALSE(bar.Hits({-50, 0})) << "nothing is that opaque";
}

TEST_F(InterfaceWidgets, ALayoutNamesTheTextureOfAPlainPicture) {
    Show(R"(<object name="Plain"><RectTransform/><SimpleGraphic texture="icon_heroes"/></object>)");
    Vec2 size = SpriteLibrary::Shared().Find("icon_heroes")->pixels.Size();
    // The layout gives only a name. That the right picture was found shows in the texture's size,
    // which must be that of the sprite with this name.
    const Texture& texture = *Get<SimpleGraphic>("Plain").texture;
    EXPECT_EQ(Vec2(float(texture.Width()), float(texture.Height())), size);
}

TEST_F(PlayerWidgets, CountersFollowTheRecord) {
    // Gold is written with commas. Dia is shown as a sum of both kinds, 300 + 20 = 320.
    Info().gold = 1284306520;
    Info().dia = 300;
    Info().cashDia = 20;
    User::instance->enabled = false;  // its clock stands where the test puts it
    Info().lastRewardAdTime = User::instance->modServerTime = DateTimeOffset(2026, 1, 5, 12);
    // The objects are named after fields of the record, and the name decides which value a label
    // shows; renaming one breaks its counter.
    Show(R"(<object name="Resources" template="ui/Resources"/>
            <object name="Panel"><ResourcePanel textParents="."/>
              <object name="allDia"><RectTransform/><Label/></object><object name="stardust"><RectTransform/><Label/></object></object>
            <object name="lastRewardAdTime"><RectTransform/><Label text="?"/><TextTimeUIBinder text="." seconds="3600"/></object>
            <object name="lastGoldAdTime"><RectTransform/><Label text="?"/><TextTimeUIBinder text="." seconds="3600"/></object>)");
    Run(0.04);
    EXPECT_EQ(Get<Label>("Resources/Gold/Count").text, "1,284,306,520");
    EXPECT_EQ(Get<Label>("Resources/Dia/Count").text, "320");
    EXPECT_EQ(Get<Label>("Panel/allDia").text, "320");
    EXPECT_EQ(Get<Label>("Panel/stardust").text, "0");
    Info().cashDia = 120;
    // The labels change within this call, with no frame run in between: 300 + 120 = 420.
    User::instance->InvokeEventUpdateUserInfoInt("cashDia", 120, false);
    EXPECT_EQ(Get<Label>("Resources/Dia/Count").text, "420");
    EXPECT_EQ(Get<Label>("Panel/allDia").text, "420");

    EXPECT_EQ(Get<Label>("lastGoldAdTime").text, "") << "a date that was never set";
    User::instance->modServerTime = DateTimeOffset(2026, 1, 5, 12, 0, 10);
    Run(0.04);
    // Ten of the 3600 seconds have passed, so 3590 are left.
    EXPECT_EQ(Get<Label>("lastRewardAdTime").text, "59:50");
}

TEST_F(InterfaceWidgets, LabelsSpeakThePlayersLanguage) {
    LocalizeManager::Start("ko_KR");
    LocalizeManager::ChangeLanguage(LocalizeManager::Type::KO);
    // The Korean text in the layout is what gets translated. Code has none there and is given its
    // text only afterwards.
    Show(R"(<object name="Label"><RectTransform/><Label text="취소" characterSpacing="2"/><Localize>
              <spacingOptionOffsets language="TH" characterSpacing="3"/></Localize></object>
            <object name="Code"><RectTransform/><Label/><Localize/></object>)");
    Label& label = Get<Label>("Label");
    Get<Label>("Code").text = "7";
    LocalizeManager::ChangeLanguage(LocalizeManager::Type::TH);
    // The same language a second time: the spacing is 2 + 3 = 5 and must not grow to 8.
    LocalizeManager::ChangeLanguage(LocalizeManager::Type::TH);
    EXPECT_EQ(label.text, "ยกเลิก");
    EXPECT_EQ(label.characterSpacing, 5) << "offsets don't add up";
    LocalizeManager::ChangeLanguage(LocalizeManager::Type::EN);
    EXPECT_EQ(label.text, "Cancel");
    EXPECT_EQ(Get<Label>("Code").text, "7") << "what code has written stays";
    EXPECT_EQ(toStringLC(DateTimeOffset(2026, 1, 5)), "Monday, January 5, 2026");
    // The language is shared by the whole program, so it is set back for the tests that follow.
    LocalizeManager::ChangeLanguage(LocalizeManager::Type::KO);
}

TEST_F(InterfaceWidgets, RewardLabels) {
    Show(R"(<object name="Reward"><RectTransform/><TextReward text="Text" icon="Icon"/>
              <object name="Text"><RectTransform/><Label/></object><object name="Icon"><RectTransform/><Image/></object></object>)");
    TextReward& reward = Get<TextReward>("Reward");
    reward.SetReward(VEKReward::Type::ingot, 1234567);
    EXPECT_EQ(reward.text->text, "+1,234,567");
    EXPECT_EQ(reward.icon->sprite->name, "ui_icon_ingot");
    // Without a picture the icon's object is switched off.
    reward.SetReward(nullptr, 1);
    EXPECT_FALSE(reward.icon->object->ActiveSelf());
    // Both kinds of dia share one picture, while their sum, allDia, has none.
    EXPECT_EQ(TextReward::Icon(VEKReward::Type::dia), TextReward::Icon(VEKReward::Type::cashDia));
    EXPECT_FALSE(TextReward::Icon(VEKReward::Type::allDia));
}

TEST_F(InterfaceWidgets, ANotchThatIsThereFromTheStartIsKeptClear) {
    // Set before the layout is shown: the widgets must heed it as they start, as no later change
    // will tell them.
    Screen::safeArea = {80, 0, 1200, 720};
    Camera& camera = SceneObject::Create("Camera").AddComponent<Camera>();
    Show(R"(<object name="Safe" place="stretch stretch 0 0 0 0"><SafeAreaPanel/><SafeAreaCamera/>
                <object name="Out" place="left top 10 0 50 50"><SafeAreaIgnore/></object></object>
            <object name="In" place="left top 10 0 50 50"><SafeAreaForcer/></object>)");
    Run(0.02);
    // In is moved by the notch, 80 + 10 = 90. Out ignores the safe area and keeps its 10, although
    // its parent has moved.
    EXPECT_NEAR(At("In").rect->WorldBox().x, 90, 0.01);
    EXPECT_NEAR(At("Safe/Out").rect->WorldBox().x, 10, 0.01);
    EXPECT_EQ(camera.PixelRect(), Screen::safeArea);
    EXPECT_EQ(Camera::Main(), &camera);
    Screen::SetSize(Screen::size);
}

TEST_F(InterfaceWidgets, AFullScreenOnACanvasOfItsOwnStaysFullWhenThePhoneIsTurned) {
    Show(R"(<object name="Safe" place="stretch stretch 0 0 0 0"><SafeAreaPanelInstant/>
                <object name="Full" place="stretch stretch 0 0 0 0"><SafeAreaIgnore/></object></object>)");
    // First with a notch at the left, then without one. The parent follows the safe area both
    // times, while Full has to cover the whole 1280.
    for (float left : {80.f, 0.f}) {
        Screen::safeArea = {left, 0, 1200, 720};
        Run(0.02);
        // Raised by hand, as after a turn of the phone. The widget has to hold its size through
        // this event as well.
        VfxUtil::eventResizeScreenNextFrame();
        EXPECT_NEAR(At("Safe/Full").rect->WorldBox().x, 0, 0.01);
        EXPECT_NEAR(At("Safe/Full").rect->WorldBox().width, 1280, 0.01);
    }
    Screen::SetSize(Screen::size);
}

TEST_F(InterfaceWidgets, AHeldButtonThatItsFirstClickSwitchesOffClicksOnce) {
    // At a tick of 0.01 a second of holding would bring many more clicks, were it not for the
    // first one.
    Show(
        R"(<object name="Buy" template="ui/Key/Small" place="left top 0 0 96 50"><LongPressButton funcTick="0.01"/></object>)");
    Button& button = Get<Button>("Buy");
    int clicks = 0;
    button.eventClick.Add(&button, [&] {
        clicks++;
        // Switched off inside its own click, while the pointer is still down and the next tick is
        // due.
        button.interactable = false;
    });
    Hold({48, 695}, true);
    Run(1);
    Hold({48, 695}, false);
    EXPECT_EQ(clicks, 1);
}

TEST_F(InterfaceWidgets, TheRightMouseButtonBuysNothingHoweverLongItIsHeld) {
    Show(
        R"(<object name="Buy" template="ui/Key/Small" place="left top 0 0 96 50"><LongPressButton/></object>)");
    int clicks = 0;
    Get<Button>("Buy").eventClick.Add(&Get<Button>("Buy"), [&] { ++clicks; });
    // A full second passes after the press and another after the release. Held as long, the main
    // button made about eleven clicks in an earlier test.
    for (auto kind : {InputEvent::Kind::pointerDown, InputEvent::Kind::pointerUp}) {
        InputEvent event{};
        event.kind = kind;
        event.pointer = RightMouse;
        event.position = {48, 695};
        Input::Feed(event);
        Run(1);
    }
    EXPECT_EQ(clicks, 0);
}

TEST_F(PlayerWidgets, AKeyIsPaleWhileItsPriceCantBePaid) {
    Show(R"(<object name="Key" template="ui/Key/Price" text="강화"/>)");
    Info().gold = 33500;
    Info().dia = 40;
    Info().cashDia = 60;
    struct Case {
        const char *icon, *price;
        bool pale;
    };
    // Gold is 33500, so 33.49k or 33490 can be paid and 34.00k can't. Dia is 40 + 60 = 100, enough
    // for 100 but not for 101. "3/15" brings its own count and is short until it reads 15/15.
    // "MAX" is no number and a price in won isn't paid from the record, so neither makes the key
    // pale.
    for (const Case& c :
         {Case{"ui_icon_gold", "33.49k", false}, Case{"ui_icon_gold", "34.00k", true},
          Case{"ui_icon_gold", "1,000", false}, Case{"ui_icon_crystal", "100", false},
          Case{"ui_icon_crystal", "101", true}, Case{"ArcherR", "3/15", true},
          Case{"ArcherR", "15/15", false}, Case{"ui_icon_gold", "MAX", false},
          Case{"ArcherR", "₩3,300", false}}) {
        Get<Image>("Key/Price/Icon").SetSprite(c.icon);
        Get<Label>("Key/Price/Count").text = c.price;
        // The key isn't told of its new icon and price; it finds out as frames run.
        Run(0.04);
        Button& key = Get<Button>("Key");
        EXPECT_EQ(key.pale, c.pale) << c.icon << " " << c.price;
        // Pale is only a look: the key can still be pressed.
        EXPECT_TRUE(key.IsInteractable()) << "it says what is missing";
    }
}
