/*
 * Checks the widgets without a window: scenes written as XML are put on a canvas, input events are
 * fed straight to the input system, and boxes, texts and raised events are compared. Show() builds
 * the objects and lays them out, and the path helpers then find them below the latest canvas.
 * Point(), Tap(), Type() and Press() pass one event per frame, so a test plays out in loop time
 * and pauses where quick presses would be taken as one. Boxes are in screen pixels counted from
 * the bottom left; the destructor puts the shared state back.
 */
#include <gtest/gtest.h>

#include "engine/app/Screen.h"
#include "engine/input/Input.h"
#include "engine/loop/Loop.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneFile.h"
#include "engine/text/Utf.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/GridLayoutGroup.h"
#include "engine/ui/HorizontalLayoutGroup.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Label.h"
#include "engine/ui/Layout.h"
#include "engine/ui/LayoutElement.h"
#include "engine/ui/ScrollRect.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Toggle.h"

namespace {
class Widgets : public testing::Test {
protected:
    Widgets() { Screen::SetSize({1280, 720}); }
    // Loop, input and screen size outlive a test, so they are put back for the next one. Problems
    // gathered from scene files fail the test here, even if its own checks have passed.
    ~Widgets() override {
        Loop::Restart();
        Input::Reset();
        Screen::SetSize({1280, 720});
        for (const std::string& problem : SceneFile::TakeProblems())
            ADD_FAILURE() << problem;
    }

    // Objects on a canvas, written as in a scene file.
    SceneObject& Show(const std::string& xml) {
        // Outlives the fixture, so each call defines a template under a new name: test/widgets0,
        // test/widgets1 and so on.
        static int count = 0;
        SceneObject* made = Templates::Define(
            "test/widgets" + std::to_string(count++),
            "<object name=\"Canvas\"><RectTransform/><Canvas/><CanvasScaler/>" + xml + "</object>");
        canvas = &Instantiate(*made);
        // Lets a test read boxes right after Show(), without running a frame.
        Layout::RebuildAll();
        return *canvas;
    }
    template <class T>
    T& Get(const char* path) {
        // The path and the component both have to exist; nothing is checked on the way.
        return *canvas->Find(path)->GetComponent<T>();
    }
    RectTransform& At(const char* path) { return *canvas->Find(path)->rect; }

    // One frame with what was fed; the next one has nothing new.
    static void PassOn(const InputEvent& event) {
        Input::Feed(event);
        Input::NextFrame();
        // An event takes 0.02 seconds of loop time and a tap twice that, so two taps in a row
        // count as quick unless a test lets time pass.
        Loop::Run(0.02);
        Input::NextFrame();
    }
    static void Point(InputEvent::Kind kind, Vec2 place, int pointer = LeftMouse) {
        InputEvent event{};
        event.kind = kind;
        event.pointer = pointer;
        event.position = place;
        PassOn(event);
    }
    static void Tap(Vec2 place, int pointer = LeftMouse) {
        Point(InputEvent::Kind::pointerDown, place, pointer);
        Point(InputEvent::Kind::pointerUp, place, pointer);
    }
    static void Type(const char* text, InputEvent::Kind kind = InputEvent::Kind::text) {
        InputEvent event{};
        event.kind = kind;
        event.text = text;
        PassOn(event);
    }
    static void Press(int key) {
        for (auto kind : {InputEvent::Kind::keyDown, InputEvent::Kind::keyUp}) {
            InputEvent event{};
            event.kind = kind;
            event.key = key;
            PassOn(event);
        }
    }

    SceneObject* canvas = nullptr;
};

}  // namespace

TEST_F(Widgets, CanvasUnitsFollowTheScreenAndPositionsArePixels) {
    Show(R"(<object name="Back" place="left top 16 10 60 54"/>
            <object name="Bar" place="stretch bottom 20 0 30 40"/>)");
    struct Case {
        Vec2 screen, canvas;
        float scale;
    };
    // The scale is the smaller of width / 1280 and height / 720, and the canvas is the screen
    // divided by it. 2560 x 1920 gives 2 and 2.67, so 2 and a canvas of 1280 x 960; 840 x 360
    // gives .66 and .5, so .5 and 1680 x 720.
    for (const Case& c : {Case{{1280, 720}, {1280, 720}, 1}, Case{{2560, 1920}, {1280, 960}, 2},
                          Case{{1600, 720}, {1600, 720}, 1}, Case{{840, 360}, {1680, 720}, .5f}}) {
        Screen::SetSize(c.screen);
        Layout::RebuildAll();
        EXPECT_EQ(canvas->rect->Size(), c.canvas);
        Rect back = At("Back").WorldBox();
        EXPECT_NEAR(back.x, 16 * c.scale, .01f);
        EXPECT_NEAR(back.Max().y, c.screen.y - 10 * c.scale, .01f);
        EXPECT_EQ(At("Back").Size(), Vec2(60, 54));
        EXPECT_NEAR(At("Bar").Size().x, c.canvas.x - 50, .01f);
    }
}

TEST_F(Widgets, OffsetsAndSizesAreViewsOfOneRectangle) {
    Show(R"(<object name="A" place="left bottom 100 100 200 100"/>)");
    RectTransform& a = At("A");
    // The right and top edges stay at 300 and 200 while the lower left corner moves, so the size
    // becomes 300 - 50 by 200 - 60.
    a.SetOffsetMin({50, 60});
    EXPECT_EQ(a.Size(), Vec2(250, 140));
    a.SetPivot({0, 0});
    // With anchors at opposite corners the offsets are margins: 1280 - 10 - 30 is 1240 wide and
    // 720 - 20 - 40 is 660 high.
    a.SetAnchors({0, 0}, {1, 1});
    a.SetOffsetMin({10, 20});
    a.SetOffsetMax({-30, -40});
    EXPECT_EQ(a.WorldBox(), Rect(10, 20, 1240, 660));
    a.object->SetPosition({100, 100, 0});
    EXPECT_EQ(a.AnchoredPosition(), Vec2(100, 100));
}

TEST_F(Widgets, TheFrontmostWidgetIsHitUnlessItLetsPointersThrough) {
    Show(R"(<object name="Low" place="center center 0 0 100 100"><Image/></object>
            <object name="High" place="center center 0 0 100 100"><CanvasGroup/>
                <object name="Inner" place="center center 0 0 50 50"><Image/></object>
            </object>)");
    Vec2 middle{640, 360};
    EXPECT_EQ(Canvas::Hit(middle)->name, "Inner");
    // Inner reaches from 615 to 665 across and Low from 590 to 690, so 600 is beside the one and
    // on the other. High has no image and isn't hit itself.
    EXPECT_EQ(Canvas::Hit({600, 360})->name, "Low");
    EXPECT_EQ(Canvas::HitAll(middle).size(), 2u);
    // The group's setting also counts for the objects inside it, so Inner lets the pointer through
    // to Low.
    Get<CanvasGroup>("High").blocksRaycasts = false;
    EXPECT_EQ(Canvas::Hit(middle)->name, "Low");
    Get<Image>("Low").raycastTarget = false;
    EXPECT_EQ(Canvas::Hit(middle), nullptr);
}

TEST_F(Widgets, MasksCutPointersOffAndHolesLetThemThrough) {
    Show(R"(<object name="View" place="left bottom 0 0 100 100"><RectMask/>
                <object name="Row" place="left bottom 50 0 200 50"><Image/></object>
            </object>
            <object name="Hole" place="left bottom 400 0 100 100"><Mask inverse="true"/>
                <object name="Dark" place="left bottom -400 0 1280 720"><Image/></object>
            </object>)");
    // Dark spans the whole screen and would answer for the places where Row is cut off, so it is
    // left out at first.
    Get<Image>("Hole/Dark").raycastTarget = false;
    // Row reaches from 50 to 250, but its mask ends at 100: 80 hits it and 120 doesn't.
    EXPECT_EQ(Canvas::Hit({80, 20})->name, "Row");
    EXPECT_EQ(Canvas::Hit({120, 20}), nullptr);
    Get<Image>("Hole/Dark").raycastTarget = true;
    EXPECT_EQ(Canvas::Hit({120, 20})->name, "Dark");
    EXPECT_EQ(Canvas::Hit({450, 50}), nullptr);
}

TEST_F(Widgets, TheCornersAroundARoundHoleStopPointers) {
    Show(R"(<object name="Hole" place="left bottom 400 0 100 100"><Mask inverse="true" radius="50"/>
                <object name="Dark" place="left bottom -400 0 1280 720"><Image/></object>
            </object>)");
    // The hole is a circle of radius 50 around (450, 50). These places are 0, 48 and about 42 away
    // from its middle and so inside it.
    for (Vec2 through : {Vec2{450, 50}, {402, 50}, {480, 80}})
        EXPECT_EQ(Canvas::Hit(through), nullptr) << through.x;
    // Inside the hole's square but about 64 and 57 away from the middle, so outside the circle.
    for (Vec2 stopped : {Vec2{405, 5}, {490, 90}})
        EXPECT_NE(Canvas::Hit(stopped), nullptr) << stopped.x;
}

TEST_F(Widgets, HigherSortingOrderCoversLaterObjects) {
    Show(R"(<object name="Toast" place="center center 0 0 100 100">
                <Canvas overrideSorting="true" sortingOrder="5"/><Image/></object>
            <object name="Later" place="center center 0 0 100 100"><Image/></object>)");
    EXPECT_EQ(Canvas::Hit({640, 360})->name, "Toast");
    Get<Canvas>("Toast").sortingOrder = -1;
    EXPECT_EQ(Canvas::Hit({640, 360})->name, "Later");
}

TEST_F(Widgets, OnlyWhatAMouseCanPressRisesUnderIt) {
    Show(
        R"(<object name="Backdrop" place="stretch stretch 0 0 0 0"><Image/><Button pressDepth="0"/></object>
            <object name="Key" place="left bottom 0 0 100 50"><Image/><Button/></object>
            <object name="Off" place="left bottom 200 0 100 50"><Image/><Button interactable="false"/></object>)");
    auto risen = [&](const char* path, Vec2 place, int pointer) {
        Point(InputEvent::Kind::pointerMove, place, pointer);
        // The lift is compared exactly, so it gets ten more frames to reach its end.
        for (int frame = 0; frame < 10; ++frame)
            Loop::Run(0.02);
        return At(path).lift;
    };
    EXPECT_EQ(risen("Key", {50, 25}, LeftMouse), 2);
    EXPECT_EQ(risen("Key", {50, 300}, LeftMouse), 0) << "the mouse has left";
    EXPECT_EQ(risen("Backdrop", {50, 300}, LeftMouse), 0);
    EXPECT_EQ(risen("Off", {250, 25}, LeftMouse), 0);
    EXPECT_EQ(risen("Key", {50, 25}, 0), 0) << "a finger hovers nowhere";
}

TEST_F(Widgets, ButtonsClickWhereTheyWerePressed) {
    Show(R"(<object name="A" place="left bottom 0 0 100 100"><Image/><Button/></object>
            <object name="B" place="left bottom 200 0 100 100"><Image/><Button/></object>)");
    int a = 0, b = 0;
    Get<Button>("A").eventClick.Add(canvas, [&] { ++a; });
    Get<Button>("B").eventClick.Add(canvas, [&] { ++b; });
    Tap({50, 50});
    EXPECT_EQ(a, 1);
    Tap({50, 50}, RightMouse);
    EXPECT_EQ(a, 1) << "only the main button clicks";
    Point(InputEvent::Kind::pointerDown, {50, 50}, 0);
    EXPECT_TRUE(Get<Button>("A").IsPressed());
    // The release is over B, but the pointer was pressed on A: A has to come up again, and neither
    // of them clicks.
    Point(InputEvent::Kind::pointerUp, {250, 50}, 0);
    EXPECT_FALSE(Get<Button>("A").IsPressed()) << "the release finds whoever was pressed";
    EXPECT_EQ(a + b, 1);

    canvas->AddComponent<CanvasGroup>().interactable = false;
    Tap({50, 50});
    EXPECT_EQ(a, 1);
    // Click() raises the event even though the group stops pointers.
    Get<Button>("A").Click();
    EXPECT_EQ(a, 2) << "code may always click";
    Get<Button>("A").eventClick.Clear();
    Get<Button>("A").Click();
    EXPECT_EQ(a, 2);
}

TEST_F(Widgets, ADoubleClickIsOneExceptWhereQuickPressesAreMeant) {
    Show(R"(<object name="A" place="left bottom 0 0 100 100"><Image/><Button/></object>
            <object name="B" active="false" place="left bottom 0 0 100 100"><Image/><Button quick="true"/></object>)");
    int a = 0, b = 0;
    std::function<void()> answered;
    Get<Button>("A").eventClick.Add(canvas, [&] {
        ++a;
        // The handler keeps the function that tells of the answer's arrival. Until the test calls
        // it, the click counts as unanswered.
        answered = EventSystem::AwaitAnswer();
    });
    Get<Button>("B").eventClick.Add(canvas, [&] { ++b; });
    Tap({50, 50});
    Tap({50, 50});
    EXPECT_EQ(a, 1);
    Loop::Run(.3);
    answered();
    Tap({50, 50});
    EXPECT_EQ(a, 1) << "nobody has seen yet what the answer brought";
    Loop::Run(.3);
    Tap({50, 50});
    EXPECT_EQ(a, 2);

    // B now lies over A at the same place. Though it takes quick presses, a tap this soon after
    // A's click must not reach it; after the pause, two quick taps count as two.
    At("B").object->SetActive(true);
    Tap({50, 50});
    EXPECT_EQ(b, 0) << "it was meant for what the first click has covered";
    Loop::Run(.3);
    Tap({50, 50});
    Tap({50, 50});
    EXPECT_EQ(b, 2);
}

TEST_F(Widgets, QuickDragsAtOnePlaceAllScroll) {
    Show(R"(<object name="List" place="left bottom 0 0 200 100"><Image/>
              <ScrollRect content="Content"/>
              <object name="Content" place="left top 0 0 200 900">
                <object name="A" place="left top 0 0 200 60"><Image/><Button/></object>
                <object name="B" place="left top 0 60 200 840"><Image/><Button/></object>
              </object>
            </object>
            <object name="Cover" place="left bottom 0 0 200 100"><Image/><Button/></object>)");
    // Returns how far the content has moved up. The move to 80 only starts the drag and the one to
    // 100 scrolls by 20, hence the bound of 19 below.
    auto drag = [&] {
        float before = At("List/Content").WorldBox().Max().y;
        Point(InputEvent::Kind::pointerDown, {100, 60});
        Point(InputEvent::Kind::pointerMove, {100, 80});
        Point(InputEvent::Kind::pointerMove, {100, 100});
        Point(InputEvent::Kind::pointerUp, {100, 100});
        return At("List/Content").WorldBox().Max().y - before;
    };
    // The first click closes what covered the list.
    Tap({100, 60});
    At("Cover").object->SetActive(false);
    // The drags follow the tap and one another without a pause and at the same place. Treating
    // them as double clicks must not keep the list from being pulled.
    for (int time = 0; time < 3; ++time)
        EXPECT_GT(drag(), 19) << time;
}

TEST_F(Widgets, AHandlerMayDestroyWhatWasClicked) {
    Show(R"(<object name="A" place="left bottom 0 0 100 100"><Image/><Button/></object>)");
    // The canvas goes while its button is still handling the release. After the tap the test's
    // pointer leads nowhere, so no helper that looks below the canvas may be called.
    Get<Button>("A").eventClick.Add(canvas, [&] { canvas->Destroy(); });
    Tap({50, 50});
    EXPECT_EQ(Scenes::CountObjects(), 0);
}

TEST_F(Widgets, TogglesAndSlidersRaiseOnlyRealChanges) {
    Show(R"(<object name="T" place="left bottom 0 0 84 42"><Image/><Toggle/></object>
            <object name="S" place="left bottom 100 0 200 40"><Image/>
                <Slider fillRect="Fill"/>
                <object name="Fill" place="stretch stretch 0 0 0 0"/></object>)");
    Toggle& toggle = Get<Toggle>("T");
    Slider& slider = Get<Slider>("S");
    int raised = 0;
    toggle.eventValueChanged.Add(canvas, [&](bool) { ++raised; });
    slider.eventValueChanged.Add(canvas, [&](float) { ++raised; });
    // Only the first call changes the value and raises the event. The silent one switches the
    // toggle off again, so the tap below is a real change and the second event.
    toggle.Set(true);
    toggle.Set(true);
    toggle.SetSilently(false);
    EXPECT_EQ(raised, 1);
    Tap({20, 20});
    EXPECT_TRUE(toggle.IsOn());
    EXPECT_EQ(raised, 2);
    slider.Set(.5f);
    slider.Set(.5f);
    slider.SetSilently(.2f);
    EXPECT_EQ(raised, 3);
    // The slider begins at 100 and is 200 wide, so 250 gives 150 / 200 = .75 and 254 gives .77. A
    // pointer beyond its end is held at 1.
    Point(InputEvent::Kind::pointerDown, {250, 20});
    EXPECT_NEAR(slider.Value(), .75f, .01f);
    Point(InputEvent::Kind::pointerMove, {254, 20});
    EXPECT_NEAR(slider.Value(), .77f, .001f) << "it follows from the first pixel";
    Point(InputEvent::Kind::pointerMove, {1000, 20});
    EXPECT_EQ(slider.Value(), 1);
    slider.SetSilently(.25f);
    // The fill follows in a frame even though the value was set silently: .25 of 200 is 50.
    Loop::Run(0.02);
    EXPECT_NEAR(At("S/Fill").Size().x, 50, .01f);
}

TEST_F(Widgets, LinesOfChildrenShareTheRoom) {
    Show(R"(<object name="Row" place="left top 0 0 400 50">
                <HorizontalLayoutGroup padding="10 0 20 0" spacing="5" childAlignment="middleRight"/>
                <object name="A" place="left top 0 0 50 20"/>
                <object name="B" place="left top 0 0 70 30"/>
                <object name="Free" place="left top 7 0 70 30"><LayoutElement ignoreLayout="true"/>
                </object>
            </object>)");
    // The line is packed to the right: 400 less the right padding of 20 less B's 70 gives 310, and
    // less the spacing of 5 and A's 50 gives 255. The row's middle is at height 695, so the lower
    // edges are at 680 and 685.
    EXPECT_EQ(At("Row/B").WorldBox(), Rect(310, 680, 70, 30));
    EXPECT_EQ(At("Row/A").WorldBox(), Rect(255, 685, 50, 20));
    EXPECT_EQ(At("Row/Free").WorldBox().x, 7);

    auto& row = Get<HorizontalLayoutGroup>("Row");
    // The room is 400 - 10 - 20 - 5 = 365. A first gets its minimum of 100 and the remaining 265
    // is halved, which makes A 232.5 and B 132.5 wide.
    row.childControlWidth = row.childForceExpandWidth = true;
    canvas->Find("Row/A")->AddComponent<LayoutElement>().minWidth = 100;
    Layout::RebuildAll();
    EXPECT_NEAR(At("Row/A").Size().x - At("Row/B").Size().x, 100, .01f);
    EXPECT_NEAR(At("Row/A").Size().x + At("Row/B").Size().x, 365, .01f);

    // A child that is switched off takes neither width nor spacing, so B gets 400 - 30 = 370.
    canvas->Find("Row/A")->SetActive(false);
    Layout::RebuildAll();
    EXPECT_NEAR(At("Row/B").Size().x, 370, .01f);

    row.enabled = false;
    At("Row/B").SetAnchoredPosition({0, 0});
    Layout::RebuildAll();
    EXPECT_EQ(At("Row/B").AnchoredPosition(), Vec2()) << "what is switched off moves nothing";
}

TEST_F(Widgets, GridsFillRowsOrColumnsWithAnySpacing) {
    Show(R"(<object name="Grid" place="left top 0 0 320 300">
                <GridLayoutGroup cellSize="100 50" spacing="10 -20"/>
                <repeat count="5"><object name="C{i}" place="left top 0 0 1 1"/></repeat>
            </object>)");
    auto corner = [&](const char* path) {
        Rect box = At(path).WorldBox();
        // Measures from the top, as rows are counted, while world boxes count from the bottom.
        return Vec2{box.x, 720 - box.Max().y};
    };
    // Three cells and two gaps are 320, exactly the width, so C2 still fits in the first row. The
    // next row begins at 50 - 20 = 30, since a negative spacing makes rows overlap.
    EXPECT_EQ(corner("Grid/C2"), Vec2(220, 0));
    EXPECT_EQ(corner("Grid/C4"), Vec2(110, 30));
    auto& grid = Get<GridLayoutGroup>("Grid");
    grid.constraint = GridConstraint::fixedColumnCount;
    grid.childAlignment = ChildAlignment::upperCenter;
    Layout::RebuildAll();
    // The places expected here are those of two columns. They are 210 wide, so the margin is (320
    // - 210) / 2 = 55 and the second column begins at 55 + 110 = 165.
    EXPECT_EQ(corner("Grid/C3"), Vec2(165, 30));
    grid.constraint = GridConstraint::fixedRowCount;
    grid.startAxis = GridAxis::vertical;
    grid.childAlignment = ChildAlignment::upperLeft;
    Layout::RebuildAll();
    // Filled downwards in two rows, C0 and C1 make the first column, and C3 is the lower cell of
    // the second.
    EXPECT_EQ(corner("Grid/C3"), Vec2(110, 30));
}

TEST_F(Widgets, BubblesGrowWithTheirTextInTheSameFrame) {
    Show(R"(<object name="Bubble" place="left top 0 0 10 10">
                <VerticalLayoutGroup padding="17 17 17 17" childControlWidth="true"
                                     childControlHeight="true"/>
                <ContentSizeFitter horizontalFit="preferredSize" verticalFit="preferredSize"/>
                <object name="Text" place="left top 0 0 10 10"><Label text="짧다"/></object>
            </object>)");
    Vec2 small = At("Bubble").Size();
    // The padding of 17 above and below makes 34, and one line adds 20 * 1.22 = 24.4. A second
    // line adds as much again.
    EXPECT_NEAR(small.y, 34 + 20 * 1.22f, .01f);
    Get<Label>("Bubble/Text").text = "훨씬 더 긴 문장입니다.\n두 줄이네요.";
    // One rebuild has to carry the new text through label, group and fitter; a bubble that needed
    // a second one would show the old size for a frame.
    Layout::RebuildAll();
    EXPECT_GT(At("Bubble").Size().x, small.x * 2);
    EXPECT_NEAR(At("Bubble").Size().y, 34 + 40 * 1.22f, .01f);
    EXPECT_EQ(Get<Label>("Bubble/Text").Layout().LineCount(), 2);
}

TEST_F(Widgets, AListKeepsItsPlaceWhileItIsFoldedFlat) {
    Show(R"(<object name="Page" place="left bottom 0 0 200 100">
              <object name="List" place="stretch stretch 0 0 0 0"><ScrollRect content="Content"/>
                <object name="Content" place="left top 0 0 200 400"/>
              </object>
            </object>)");
    ScrollRect& list = Get<ScrollRect>("Page/List");
    list.SetVerticalNormalizedPosition(.5f);
    // The list has no width on screen while frames go on. Its position must not be worked out anew
    // from that, or it would have jumped when the page unfolds.
    At("Page").object->SetLocalScale({0, 1, 1});
    Loop::Run(.5);
    At("Page").object->SetLocalScale({1, 1, 1});
    Loop::Run(.1);
    EXPECT_NEAR(list.NormalizedPosition().y, .5f, .001f);
}

TEST_F(Widgets, ListsScrollFlickAndSpringBack) {
    Show(R"(<object name="List" place="left bottom 0 0 200 100"><Image/>
                <ScrollRect content="Content"/>
                <object name="Content" place="left top 0 0 200 400">
                    <object name="Row" place="left top 0 0 200 100"><Image/><Button/></object>
                </object>
            </object>)");
    ScrollRect& list = Get<ScrollRect>("List");
    int clicks = 0;
    Get<Button>("List/Content/Row").eventClick.Add(canvas, [&] { ++clicks; });
    // 1 is the top of the list and 0 its end, where the lower edge of the content meets that of
    // the view.
    EXPECT_EQ(list.NormalizedPosition().y, 1);
    list.SetVerticalNormalizedPosition(0);
    EXPECT_EQ(At("List/Content").WorldBox().y, 0);
    list.SetVerticalNormalizedPosition(1);

    // The row gives the press up once the list moves.
    Point(InputEvent::Kind::pointerDown, {100, 20});
    for (float y = 20; y <= 80; y += 20)
        Point(InputEvent::Kind::pointerMove, {100, y});
    // The top edge starts at 100 and the pointer moves by 60. The tolerance allows for the one
    // step of 20 that starts the drag without scrolling.
    EXPECT_NEAR(At("List/Content").WorldBox().Max().y, 160, 20.01f);
    Point(InputEvent::Kind::pointerUp, {100, 80});
    EXPECT_EQ(clicks, 0);
    float before = list.NormalizedPosition().y;
    Loop::Run(.2);
    EXPECT_LT(list.NormalizedPosition().y, before) << "it glides on";

    list.SetVerticalNormalizedPosition(1);
    Point(InputEvent::Kind::pointerDown, {100, 80});
    Point(InputEvent::Kind::pointerMove, {100, 60});
    Point(InputEvent::Kind::pointerMove, {100, 20});
    // The list is already at its top, so this pulls it past its beginning and leaves a gap above.
    // Once released, it has a second to come back to 100.
    EXPECT_LT(At("List/Content").WorldBox().Max().y, 95);
    Point(InputEvent::Kind::pointerUp, {100, 20});
    Loop::Run(1);
    EXPECT_NEAR(At("List/Content").WorldBox().Max().y, 100, .2f);
}

TEST_F(Widgets, TextFieldsTakeTypedTextWithinTheirRules) {
    Show(R"(<object name="F" place="left bottom 0 0 300 58"><Image/>
                <InputField textLabel="Text" characterLimit="6"/>
                <object name="Text" place="stretch stretch 10 0 10 0"><Label/></object>
            </object>)");
    InputField& field = Get<InputField>("F");
    std::string heard;
    field.eventValueChanged.Add(canvas, [&](const std::string& text) {
        heard += text + "|";
        // Rewriting inside the handler settles once nothing changes.
        field.SetText(ToUpper(text));
    });
    // Typed before the field has the focus, so it must not turn up in the text.
    Type("lost");
    Tap({100, 20});
    EXPECT_TRUE(field.IsFocused());
    EXPECT_TRUE(Input::textActive);
    Type("ab");
    EXPECT_EQ(field.Text(), "AB");
    // The handler's SetText("AB") raises the event once more. The second time the capitals are the
    // same, nothing changes, and the chain ends.
    EXPECT_EQ(heard, "ab|AB|");
    Press(Key::Left);
    // Goes in between A and B. The line break is dropped and the emoji counts as two units, so 1 +
    // 1 + 2 + 1 + 1 reaches the limit of 6 and the x below is refused.
    Type("한\n😀!");
    EXPECT_EQ(field.Text(), "A한😀!B") << "six units, no line break";
    Type("x");
    EXPECT_EQ(field.Text(), "A한😀!B");
    // The second backspace removes the emoji as a whole, not one of its two units.
    Press(Key::Backspace);
    Press(Key::Backspace);
    EXPECT_EQ(field.Text(), "A한B");

    // Returning zero refuses a sign. Only signs being entered are asked about, so the letters
    // already in the text stay.
    field.eventValidate.Add(canvas, [](const std::string&, int, char32_t sign) {
        return sign >= '0' && sign <= '9' ? sign : U'\0';
    });
    Type("x7");
    EXPECT_EQ(field.Text(), "A한7B");

    std::string ended;
    field.eventEndEdit.Add(canvas, [&](const std::string& text) { ended = text; });
    Tap({900, 500});
    EXPECT_FALSE(field.IsFocused());
    EXPECT_EQ(ended, "A한7B");
}

TEST_F(Widgets, WhatATextFieldRefusesLeavesTheChosenTextAlone) {
    Show(R"(<object name="F" place="left bottom 0 0 300 58"><Image/>
                <InputField lineType="multiLine" text="Hunt at nine"/></object>)");
    InputField& field = Get<InputField>("F");
    field.eventValidate.Add(
        canvas, [](const std::string&, int, char32_t sign) { return sign == '\n' ? U'\0' : sign; });
    Tap({100, 20});
    field.OnKey({.key = 'a', .control = true});
    // The handler refuses the line break. The chosen text would be lost if it were removed before
    // the handler is asked.
    Press(Key::Return);
    EXPECT_EQ(field.Text(), "Hunt at nine");
    EventSystem::writeClipboard("");  // or a picture
    field.OnKey({.key = 'v', .control = true});
    EXPECT_EQ(field.Text(), "Hunt at nine");
    // The x replaces the whole text, which shows that it was still chosen after both refusals.
    Type("x");
    EXPECT_EQ(field.Text(), "x");
}

TEST_F(Widgets, AKeyHeldSinceBeforeEndsNoText) {
    Show(R"(<object name="F" place="left bottom 0 0 300 58"><Image/><InputField/></object>)");
    InputField& field = Get<InputField>("F");
    std::string sent;
    field.eventSubmit.Add(canvas, [&](const std::string& text) { sent += text + "|"; });
    field.Activate();
    Type("half");
    // Repetitions come from a key that was already down, perhaps before the field opened, so they
    // neither submit nor end the editing. The fresh return below submits once.
    field.OnKey({.key = Key::Return, .repeated = true});
    field.OnKey({.key = Key::Escape, .repeated = true});
    EXPECT_TRUE(field.IsFocused());
    Type("way");
    Press(Key::Return);
    EXPECT_EQ(sent, "halfway|");
}

TEST_F(Widgets, AWordBeingComposedStandsWhereTheChosenTextStood) {
    Show(R"(<object name="F" place="left bottom 0 0 300 58"><Image/>
                <InputField textLabel="Text" text="old"/>
                <object name="Text" place="stretch stretch 10 0 10 0"><Label/></object>
            </object>)");
    // Drags from behind the text to before its first letter, as the label begins at 10, and so
    // chooses all of it.
    Point(InputEvent::Kind::pointerDown, {290, 20});
    Point(InputEvent::Kind::pointerMove, {5, 20});
    Point(InputEvent::Kind::pointerUp, {5, 20});
    for (const char* word : {"새", ""}) {
        Type(word, InputEvent::Kind::composition);
        Loop::Frame();
        // An abandoned composition brings old back, so the chosen text may be hidden while
        // composing but not yet removed.
        EXPECT_EQ(Get<Label>("F/Text").text, *word ? word : "old");
    }
}

TEST_F(Widgets, ASlowFrameKeepsEachKeyWithItsControlKey) {
    Show(R"(<object name="F" place="left bottom 0 0 300 58"><Image/><InputField/></object>)");
    Tap({100, 20});
    Type("ab");
    auto feed = [](InputEvent::Kind kind, int key) {
        InputEvent event{};
        event.kind = kind;
        event.key = key;
        Input::Feed(event);
    };
    // The whole sequence reaches the field in one frame, at whose end control is up again. Each
    // letter therefore has to remember whether control was down when it came: choose, cut, paste
    // and paste turn ab into abab, and the plain backspace leaves aba.
    for (int key : {'a', 'x', 'v', 'v'}) {
        feed(InputEvent::Kind::keyDown, Key::LeftControl);
        feed(InputEvent::Kind::keyDown, key);
        feed(InputEvent::Kind::keyUp, key);
        feed(InputEvent::Kind::keyUp, Key::LeftControl);
    }
    feed(InputEvent::Kind::keyDown, Key::Backspace);
    Input::NextFrame();
    Loop::Frame();
    EXPECT_EQ(Get<InputField>("F").Text(), "aba");
}

TEST_F(Widgets, SignsThatAreTakenOutAgainLeaveTheCursorInItsPlace) {
    Show(R"(<object name="F" place="left bottom 0 0 300 58"><Image/><InputField/></object>)");
    InputField& field = Get<InputField>("F");
    // Takes its text by value, so that it can strike signs out of its own copy.
    field.eventValueChanged.Add(canvas, [&](std::string text) {
        std::erase(text, '!');
        field.SetText(text);
    });
    Tap({100, 20});
    Type("abcd");
    Press(Key::Left);
    Press(Key::Left);
    // The cursor stands after ab and moves past x!!y, then the handler takes two signs out before
    // it. It has to end up behind the y: left at its old number, it would be at the end and z
    // would come after d.
    Type("x!!y");
    Type("z");
    EXPECT_EQ(field.Text(), "abxyzcd");
}

TEST_F(Widgets, ATextFieldThatWasLockedCanBeChosenAgain) {
    Show(R"(<object name="F" place="left bottom 0 0 300 58"><Image/><InputField/></object>)");
    InputField& field = Get<InputField>("F");
    // The tap on the locked field must leave nothing behind that keeps the second one from
    // choosing it.
    for (bool free : {false, true}) {
        field.interactable = free;
        Loop::Run(1);  // no double click
        Tap({100, 20});
        EXPECT_EQ(field.IsFocused(), free);
    }
}

TEST_F(Widgets, AHiddenTextFieldGivesTheKeyboardBack) {
    Show(R"(<object name="F" place="left bottom 0 0 300 58"><Image/><InputField/></object>)");
    InputField& field = Get<InputField>("F");
    Tap({100, 20});
    EXPECT_TRUE(Input::textActive);
    // No frame runs before the checks, so the focus and the keyboard have to be given up at once.
    // Otherwise keys would still count as typing into a field that can't be seen.
    canvas->SetActive(false);
    EXPECT_FALSE(field.IsFocused());
    EXPECT_FALSE(Input::textActive);
}

TEST_F(Widgets, AShortSingleLineStandsInTheMiddle) {
    Show(R"(<object name="G" place="left bottom 0 0 500 100">
                <GridLayoutGroup cellSize="100 100" childAlignment="middleCenter"
                    constraint="fixedColumnCount" constraintCount="5" centersLastLine="true"/>
                <object name="A" place="left top 0 0 10 10"/>
                <object name="B" place="left top 0 0 10 10"/>
            </object>)");
    // Five columns would fill the 500 and put A at 0. With the last line centred, two cells leave
    // 300, half of it on each side, so they begin at 150 and 250.
    EXPECT_NEAR(At("G/A").WorldBox().x, 150, .1f);
    EXPECT_NEAR(At("G/B").WorldBox().x, 250, .1f);
}

TEST_F(Widgets, OneFingerAtATimePullsAList) {
    Show(R"(<object name="List" place="left bottom 0 0 300 100">
                <Image/><ScrollRect content="Content"/>
                <object name="Content" place="left top 0 0 300 1000"/>
            </object>)");
    using Kind = InputEvent::Kind;
    Point(Kind::pointerDown, {100, 20}, 0);
    Point(Kind::pointerMove, {100, 50}, 0);
    Point(Kind::pointerDown, {200, 80}, 1);
    Point(Kind::pointerMove, {200, 30}, 1);
    Point(Kind::pointerUp, {200, 30}, 1);
    Point(Kind::pointerMove, {100, 60}, 0);
    // The first finger's move to 50 starts the drag and the one to 60 scrolls by 10, from 100 to
    // 110. The second finger's way from 80 down to 30 counts for nothing, and its release doesn't
    // end the first one's drag.
    EXPECT_NEAR(At("List/Content").WorldBox().Max().y, 110, .1f);
}
