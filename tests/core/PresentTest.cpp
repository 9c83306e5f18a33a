/*
 * Checks the colour, vector, rectangle, geometry, transform, lookup, key, canvas and event helpers
 * against small worked cases. Tests of pure arithmetic stand alone, while those that touch the
 * scene, the loop or the log run on one fixture known under several suite names. That fixture
 * restarts the loop around the test and gathers log lines for later searching. Input tests feed
 * events first, then advance the input frame, then run the loop, since the helpers see a key only
 * after those steps. The quit flag and the input state are static, so tests that leave them
 * changed put them back.
 */
#include <gtest/gtest.h>

#include <thread>

#include "core/log/Vn.h"
#include "core/log/VnUtilBehaviour.h"
#include "core/objects/Bounds.h"
#include "core/objects/DeviceServices.h"
#include "core/objects/EnumUtil.h"
#include "core/objects/Lookup.h"
#include "core/objects/ReflectionUtil.h"
#include "core/objects/VnEventExtenstion.h"
#include "core/objects/VnKey.h"
#include "core/present/VnColor.h"
#include "core/present/VnDebugDraw.h"
#include "core/present/VnRectExtensions.h"
#include "core/present/VnTransformExtension.h"
#include "core/present/VnVectorUtil.h"
#include "engine/app/Screen.h"
#include "engine/base/Log.h"
#include "engine/loop/Loop.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/EventSystem.h"
#include "engine/world/Camera.h"

namespace {

class SceneTest : public testing::Test {
protected:
    SceneTest() {
        // Some tests depend on exactly what the scene holds, such as the count of two root
        // objects, so leftovers from the test before would break them.
        Loop::Restart();
        Log::SetSink([this](LogLevel, std::string_view line) { log += std::string(line) + "\n"; });
    }
    ~SceneTest() override {
        // The sink captures this and appends to the member log, so it has to go before the fixture
        // does; a line logged later would write to a destroyed string.
        Log::SetSink({});
        Loop::Restart();
    }
    std::string log;
};

using Places = SceneTest;
using Lookups = SceneTest;
using Boxes = SceneTest;
using Keys = SceneTest;
using MainCanvas = SceneTest;

// Compares by distance with a tolerance of 0.001, because turns and projections leave rounding
// errors that an exact comparison would reject. The coordinates of the first point are printed on
// failure.
void ExpectNear(Vec3 a, Vec3 b) {
    EXPECT_LT((a - b).Length(), 1e-3f) << a.x << ' ' << a.y << ' ' << a.z;
}

}  // namespace

TEST(VnColor, ReadsAndWritesHex) {
    using namespace VnColor;
    // The digits 07 become 7 / 255. The four spellings cover a leading #, lower case, a leading
    // 0x, and a stray seventh digit, which is ignored rather than read as alpha.
    Color wanted{1, 7 / 255.0f, 0, 1};
    for (const char* text : {"#FF0700", "ff0700", "0xFF0700", "FF07001"})
        EXPECT_EQ(FromHex(text), wanted) << text;
    // With eight digits the last pair is alpha: 80 in hex is 128. ToHex below leaves alpha out and
    // writes no # in front.
    EXPECT_EQ(FromHex("#40404080").a, 128 / 255.0f);
    EXPECT_EQ(ToHex(FromHex("#404040")), "404040");
    EXPECT_EQ(ToHex(PastelYellowBright), "FFFEC3");
    EXPECT_EQ(ToHex(Crimson), "DC143C");
    EXPECT_EQ(Green, (Color{0, 254 / 255.0f, 111 / 255.0f, 1}));
    // The three-digit short form is refused with an Error, as are letters outside A to F, so a
    // caller never gets a half-read colour.
    EXPECT_THROW(FromHex("#FFF"), Error);
    EXPECT_THROW(FromHex("GG0000"), Error);
}

TEST(VnColor, ChangesHueSaturationAndValue) {
    using namespace VnColorExtenstion;
    // The alpha of 0.5 is there to show which helpers keep it: those that go through hue,
    // saturation and value return alpha 1, while PlusGreen leaves 0.5 alone.
    Color red{1, 0, 0, 0.5f};
    EXPECT_EQ(WithHue(red, 1 / 3.0f), (Color{0, 1, 0, 1}));
    // Hue is held at 0 rather than wrapped round: red has hue 0, and taking 0.1 away still gives
    // red, not a shade near magenta.
    EXPECT_EQ(PlusHue(red, -0.1f), (Color{1, 0, 0, 1}));
    EXPECT_EQ(PlusHue(red, 0.5f), (Color{0, 1, 1, 1}));
    // Value isn't cut off at 1, so colours brighter than the normal range survive the way back
    // from HSV.
    EXPECT_EQ(WithValue(red, 2), (Color{2, 0, 0, 1}));
    EXPECT_EQ(WithHDRIntensity(red, 1), (Color{2, 0, 0, 1}));
    EXPECT_EQ(PlusGreen(red, 0.25f), (Color{1, 0.25f, 0, 0.5f}));
    Color odd{0.2f, 0.7f, 0.4f, 1}, same = FromHsv(ToHsv(odd));
    // The weights 1, 10 and 100 fold three channels into one number, here 0.2 + 7 + 40 = 47.2, so
    // two channels that changed places would show.
    EXPECT_NEAR(same.r + same.g * 10 + same.b * 100, odd.r + odd.g * 10 + odd.b * 100, 1e-4f);
}

TEST(VnVector, PartsTurnsAndMirrors) {
    using namespace VnVectorExtension;
    Vec3 v{5, 5, 5};
    // The set functions change the vector itself and hand it back by reference, which lets them
    // nest: x becomes 1, then y becomes 5 + 2 = 7 on the same v.
    setYPlus(setX(v, 1), 2);
    EXPECT_EQ(v, (Vec3{1, 7, 5}));
    // Without the set prefix the result is a changed copy; the next check shows that v still has x
    // = 1.
    EXPECT_EQ(x(v, 9), (Vec3{9, 7, 5}));
    EXPECT_EQ(v, (Vec3{1, 7, 5}));
    Vec3 w{2, 3, 4};
    // The second part of the Vec2 goes to z, not y: 2 * 10 and 4 * 100, with y left at 3.
    EXPECT_EQ(setXzMul(w, Vec2{10, 100}), (Vec3{20, 3, 400}));
    EXPECT_EQ(xz(Vec3{2, 3, 4}), (Vec2{2, 4}));
    EXPECT_EQ(withXyzPlus(Vec3{1, 1, 1}, 1, 2, 3), (Vec3{2, 3, 4}));
    // Angles are in degrees. A positive turn takes the x axis to the y axis, and the clockwise
    // version takes it to minus y.
    ExpectNear(toVec3(Rotate({1, 0}, 90)), {0, 1, 0});
    ExpectNear(toVec3(RotateClokwise({1, 0}, 90)), {0, -1, 0});
    ExpectNear(RotateX({0, 1, 0}, 90), {0, 0, 1});
    // About the y axis a positive quarter turn sends x to minus z. RotateEuler has to agree with
    // this when only its middle angle is set.
    ExpectNear(RotateY({1, 0, 0}, 90), {0, 0, -1});
    ExpectNear(RotateZ({1, 0, 0}, 90), {0, 1, 0});
    ExpectNear(RotateEuler(Vec3{1, 0, 0}, 0, 90, 0), {0, 0, -1});
}

TEST(VnRect, Layout) {
    using namespace VnRectExtensions;
    Rect r{0, 0, 10, 10}, overlap;
    // Rectangles are written as x, y, width, height. The name is printed on failure, since the
    // cases share one check.
    struct Case {
        const char* what;
        Rect is, expected;
    };
    // Aligning right keeps the right edge: 10 - 15 gives x = -5, unless held to the outer width.
    // In the grid, three cells of 30 fit into 100, so index 4 is row 1, column 1, at 30, 20. A
    // cell wider than the area still gets one column, so index 2 lands in row 2 at y = 40. SetXMin
    // moves the left edge and shrinks the width to 8, while SetX moves the whole rectangle.
    for (const Case& c : std::initializer_list<Case>{
             {"padding", Padding(r, 2), {2, 2, 6, 6}},
             {"expand", Expand(r, 2), {-2, -2, 14, 14}},
             {"right", AlignRight(r, 15), {-5, 0, 15, 10}},
             {"right, held", AlignRight(r, 15, true), {0, 0, 10, 10}},
             {"grid", SplitGrid({0, 0, 100, 50}, 30, 20, 4), {30, 20, 30, 20}},
             {"wide cells", SplitGrid({0, 0, 100, 50}, 200, 20, 2), {0, 40, 200, 20}},
             {"table", SplitTableGrid({0, 0, 90, 0}, 3, 10, 5), {60, 10, 30, 10}},
             {"column", Split({0, 0, 90, 10}, 2, 3), {60, 0, 30, 10}},
             {"left edge", SetXMin(r, 2), {2, 0, 8, 10}},
             {"lower edges", SubMax(r, {1, 2}), {0, 0, 9, 8}},
             {"move", SetX(r, 2), {2, 0, 10, 10}},
             {"reach", ExpandTo(r, {15, -5}), {0, -5, 15, 15}},
             {"middle", SetCenter(r, 0, 0), {-5, -5, 10, 10}}})
        EXPECT_EQ(c.is, c.expected) << c.what;
    EXPECT_TRUE(ContainsRect(r, r));
    // A rectangle that merely shares the edge at x = 10 isn't contained, even with the looser last
    // argument.
    EXPECT_FALSE(ContainsRect(r, {10, 0, 5, 5}, false));
    EXPECT_TRUE(TryIntersects(r, {5, 5, 10, 10}, overlap));
    EXPECT_EQ(overlap, (Rect{5, 5, 5, 5}));
    // The overlap here is 10 - 9.9995 = 0.0005 wide, too thin to count. On failure the output is
    // reset to an empty rectangle, so the result of the call before doesn't linger in it.
    EXPECT_FALSE(TryIntersects(r, {9.9995f, 0, 5, 5}, overlap));
    EXPECT_EQ(overlap, Rect());
}

TEST(VnVectorUtil, BearingsAndNearestPoints) {
    using namespace VnVectorUtil;
    // The bearing starts at up and grows clockwise from 0 towards 360, so left is 270 and not -90.
    for (auto [direction, angle] :
         {std::pair(Vec2{0, 1}, 0.f), {{1, 0}, 90.f}, {{0, -1}, 180.f}, {{-1, 0}, 270.f}})
        EXPECT_NEAR(Angle(direction), angle, 1e-3f);
    // x and y are rounded to two decimals with ties going to the even digit: 0.125 is exactly half
    // way and becomes 0.12. z stays as it was. The difference of 0.005 is larger than the
    // tolerance, so ExpectNear does notice it.
    Vec3 rounded{0.125f, 0.135f, 0.125f};
    RoundNear(rounded);
    ExpectNear(rounded, {0.12f, 0.14f, 0.125f});

    // Level, upright and falling lines as well as rising ones.
    for (Vec3 end :
         {Vec3{10, 0, 0}, Vec3{0, 10, 0}, Vec3{-10, 0, 0}, Vec3{6, -8, 0}, Vec3{6, 8, 0}}) {
        // With true the answer is held between the two ends: a point behind the start gives the
        // start and one beyond the end gives the end. With false the line goes on without limit,
        // so twice the end stays where it is.
        ExpectNear(GetNormalPosOntoLineAB(end * 0.3f, {}, end, true), end * 0.3f);
        ExpectNear(GetNormalPosOntoLineAB(end * -1, {}, end, true), {});
        ExpectNear(GetNormalPosOntoLineAB(end * 2, {}, end, true), end);
        ExpectNear(GetNormalPosOntoLineAB(end * 2, {}, end, false), end * 2);
    }
    // Filled in by the call below. It is the distance from the position to the path: y = 5 above a
    // path that runs along y = 0. The target lies on the path and ahead in the direction of
    // movement.
    float distance;
    ExpectNear(
        GetPathFollowTargetPos({10, 5, 0}, {1, 0, 0}, {{0, 0, 0}, {100, 0, 0}}, 10, distance),
        {45, 0, 0});
    EXPECT_NEAR(distance, 5, 1e-4f);
}

TEST(VnGeometryUtil, OutlinesMeet) {
    using namespace VnGeometryUtil;
    Vec2 p1, p2;
    // Both crossings are reported, with the one farther along the line first: p1 at x = 2, p2 at x
    // = -2. When the line stops at the centre, one crossing is left and it moves into p1.
    EXPECT_EQ(LineCircleIntersection({-10, 0}, {10, 0}, {0, 0}, 2, p1, p2), 2);
    EXPECT_NEAR(p1.x, 2, 1e-4f);
    EXPECT_NEAR(p2.x, -2, 1e-4f);
    EXPECT_EQ(LineCircleIntersection({-10, 0}, {0, 0}, {0, 0}, 2, p1, p2), 1);
    EXPECT_NEAR(p1.x, -2, 1e-4f);
    // A segment wholly inside the circle touches no outline and counts 0. The same holds for a
    // circle wholly inside a rectangle, while one centred on the rectangle's edge does meet it.
    EXPECT_EQ(LineCircleIntersection2({-1, 0}, {1, 0}, {0, 0}, 2), 0);
    EXPECT_FALSE(CircleRectIntersection({5, 5}, 1, {0, 0, 10, 10}));
    EXPECT_TRUE(CircleRectIntersection({0, 5}, 1, {0, 0, 10, 10}));
    EXPECT_TRUE(LineSegmentIntersection({0, 0}, {2, 2}, {0, 2}, {2, 0}));
    // Both segments rise with slope 1, so they are parallel and never meet.
    EXPECT_FALSE(LineSegmentIntersection({0, 0}, {2, 2}, {1, 0}, {3, 2}));
    EXPECT_TRUE(LineEllipseIntersection(0, -5, 0, 5, 0, 0, 4, 2));
    // The 4 is the full width of the ellipse, which therefore reaches x = 2, and the upright line
    // at x = 3 passes it by.
    EXPECT_FALSE(LineEllipseIntersection(3, -5, 3, 5, 0, 0, 4, 2));
    // The angle is in radians and the turn is about the rectangle's centre, 5, 5. A quarter turn
    // makes the flat bar an upright one, from y = 0 to 10, which reaches the circle. Unturned it
    // ends at y = 6, below the circle's lowest point of 7.5.
    EXPECT_TRUE(CircleRectRotatedIntersection({5, 8.5f}, 1, {0, 4, 10, 2}, Pi / 2));
    EXPECT_FALSE(CircleRectRotatedIntersection({5, 8.5f}, 1, {0, 4, 10, 2}, 0));
}

TEST_F(Places, AreReadWrittenSavedAndRestored) {
    using namespace VnTransformExtension;
    SceneObject& parent = SceneObject::Create("parent");
    SceneObject& object = SceneObject::Create("object", &parent);
    object.SetPosition({1, 2, 3});
    // Sets world x and z and leaves y at 2. The parent still stands at the origin here, so adding
    // 3 to the local y also gives a world y of 5.
    xz(&object, 5, 7);
    EXPECT_EQ(object.Position(), (Vec3{5, 2, 7}));
    localYPlus(&object, 3);
    localScaleXYMul(&object, 2);
    EXPECT_EQ(object.LocalScale(), (Vec3{2, 2, 1}));
    EXPECT_EQ(y(&object), 5);

    SaveTransform(&object, VnSavedTransformType::World);
    // Moving the parent carries the child along to x = 105. Restoring a world place has to undo
    // that and bring it back to 5, 5, 7.
    parent.SetPosition({100, 0, 0});
    RestoreTransform(&object, true, true, false);
    ExpectNear(object.Position(), {5, 5, 7});
    // Forgets the saved places. Asking for one afterwards yields an empty record with zero scale,
    // and restoring writes a log line instead of throwing.
    DisposeAll();
    EXPECT_FALSE(HasSavedTransform(&object));
    EXPECT_EQ(GetSavedTransform(&object).localScale, Vec3());
    vn::init();
    RestoreTransform(&object);
    EXPECT_NE(log.find("transform is not saved."), std::string::npos);

    RectTransform& rt = SceneObject::Create("rect").AddComponent<RectTransform>();
    // The top inset is the negated upper offset, so 10 is stored as -10 and adding 5 moves it to
    // -15. The width of 200 below comes from doubling the 100 a new RectTransform starts with.
    top(&rt, 10);
    EXPECT_EQ(offsetMaxY(&rt), -10);
    topPlus(&rt, 5);
    EXPECT_EQ(top(&rt), 15);
    widthMul(&rt, 2);
    EXPECT_EQ(rt.SizeDelta().x, 200);
}

TEST_F(Places, TurnTheShortWay) {
    using namespace VnTransformExtension;
    SceneObject& object = SceneObject::Create("object");
    struct Case {
        float from, percent;
        bool offset90;
        float expected;
    };
    // The target lies to the right of the object. Without the offset the object's up side faces
    // it, which is -90 or 270 degrees; with the offset the right side does, which is 0. Half way
    // from 0 to 270 is 315, since the turn goes back by 45 and not forward by 135. From 350 the
    // full turn ends at 0.
    for (Case c : std::initializer_list<Case>{{0, 1, false, 270},
                                              {0, 1, true, 0},
                                              {0, 0.5f, false, 315},
                                              {0, 0, false, 0},
                                              {350, 1, true, 0}}) {
        rotZ(&object, c.from);
        LookAt2DWorldPos(&object, {10, 0, 0}, c.offset90, c.percent);
        // The remainder folds the difference into -180 to 180, so 360 and 0 count as the same
        // angle.
        EXPECT_NEAR(std::remainder(rotZ(&object) - c.expected, 360), 0, 1e-2f) << c.from;
    }
    EXPECT_FALSE(VnDebugDraw::Lines().empty());
}

TEST_F(Lookups, ByNamePathAndClass) {
    SceneObject& main = SceneObject::Create("Main Canvas");
    SceneObject& canvas = SceneObject::Create("Canvas", &main);
    SceneObject& a = SceneObject::Create("A");
    SceneObject& b = SceneObject::Create("B", &a);
    // B itself stays switched on but sits under a parent that is off, which separates the finders
    // that look into hidden branches from those that don't.
    a.SetActive(false);
    // With the flags set a part of the name is enough, so "Main Canvas" is met first. Without them
    // the name has to match in full.
    EXPECT_EQ(vn::FindSceneObject("Canvas", true, true), &main);
    EXPECT_EQ(vn::FindSceneObject("Canvas"), &canvas);
    // A path matches from its end in whole names. A leading slash ties it to the root, which fits
    // because A has no parent; a trailing slash never matches.
    for (auto [path, matches] :
         {std::pair("X/A/B", false), {"A/B", true}, {"/A/B", true}, {"B", true}, {"A/B/", false}})
        EXPECT_EQ(vn::CheckSceneObjectPath(b, path), matches) << path;
    EXPECT_EQ(vn::FindSceneObject("B"), &b);
    EXPECT_EQ(vn::FindSceneObjectEngine("B"), nullptr);
    EXPECT_EQ(vn::FindSceneObject("b", false, true, false), nullptr);
    EXPECT_EQ(vn::GetSceneObjectPath(b), "/A/B");
    // The count covers the object itself: the roots are Main Canvas and A.
    EXPECT_EQ(vn::GetSiblingCount(a), 2);
    EXPECT_EQ(vn::FindObjectFromInstanceID(b.InstanceId()), &b);
    EXPECT_EQ(vn::FindObjectOfType<SceneObject>(), &main);

    // What was found stays the answer until it is gone.
    vn::FindSceneObject("A", true);
    a.name = "renamed";
    EXPECT_EQ(vn::FindSceneObject("B", false, false, true, true), &b);
    // The call that has just returned b must now give null, not a pointer to an object that is
    // gone.
    b.Destroy();
    EXPECT_EQ(vn::FindSceneObject("B", false, false, true, true), nullptr);

    // The parent is still off, so the component finders report this one while FindObjectOfType
    // passes it over.
    RectTransform& hidden = SceneObject::Create("hidden", &a).AddComponent<RectTransform>();
    EXPECT_EQ(vn::FindComponentOfType<RectTransform>(), &hidden);
    EXPECT_EQ(vn::FindComponentsOfTypeAll<RectTransform>().size(), 1u);
    EXPECT_EQ(vn::FindObjectOfType<RectTransform>(), nullptr);
}

TEST_F(Boxes, AroundWidgetsAndPlaces) {
    RectTransform& widget = SceneObject::Create("icon").AddComponent<RectTransform>();
    widget.SetSizeDelta({100, 50});
    widget.object->SetPosition({10, 20, 0});
    Bounds bounds = vn::GetWorldBounds(*widget.object);
    ExpectNear(bounds.center, {10, 20, 0});
    // Extents are half the size, so 100 by 50 gives 50 and 25. After the quarter turn below they
    // swap, because the box stays parallel to the world axes.
    ExpectNear(bounds.extents, {50, 25, 0});
    widget.object->SetRotation(Quat::FromEuler({0, 0, 90}));
    ExpectNear(vn::GetWorldBounds(*widget.object).extents, {25, 50, 0});

    SceneObject& parent = SceneObject::Create("parent");
    parent.SetPosition({100, 0, 0});
    SceneObject& child = SceneObject::Create("child", &parent);
    child.SetPosition({107, 7, 7});
    // An object without a widget counts as a box of zero size at its world position. With the
    // second argument true it gives an empty box instead.
    EXPECT_EQ(vn::GetWorldBounds(child), (Bounds{{107, 7, 7}, {}}));
    EXPECT_EQ(vn::GetWorldBounds(child, true), Bounds());
    auto isChild = [&](const SceneObject& object) { return &object == &child; };
    EXPECT_EQ(vn::GetWorldBoundsChildrenAndSelf(parent, isChild).Min(), Vec3());
    EXPECT_EQ(vn::GetWorldBoundsChildrenAndSelf(parent).Max(), (Vec3{107, 7, 7}));
    // An empty list is allowed and gives the default box.
    EXPECT_EQ(vn::CalcBounds({}), Bounds());
    EXPECT_EQ(vn::WorldBoundsToWorldPoints(bounds).size(), 24u);
}

TEST_F(Keys, CountCombineAndSettle) {
    VnKey* keys = VnKey::Instance();
    int downs = 0, ups = 0;
    keys->OnKeyDown.Add(keys, [&](const InputEvent&) { downs++; });
    keys->OnKeyUp.Add(keys, [&](const InputEvent&) { ups++; });
    // Only queues the event. Nothing reaches the watcher until frame() advances the input and runs
    // the loop.
    auto press = [](InputEvent::Kind kind, int key, bool repeated = false) {
        InputEvent event{};
        event.kind = kind;
        event.key = key;
        event.repeated = repeated;
        Input::Feed(event);
    };
    using Kind = InputEvent::Kind;
    auto frame = [] {
        Input::NextFrame();
        Loop::Run(0.02);
    };
    press(Kind::keyDown, Key::A);
    frame();
    EXPECT_EQ(keys->KeyDownTicks(Key::A), 1);
    // A repeat from the keyboard isn't a new press: after D goes down, the count of downs is 2,
    // not 3.
    press(Kind::keyDown, Key::A, true);
    frame();
    EXPECT_TRUE(keys->IsKeyDownJust(Key::A));
    press(Kind::keyDown, Key::D);
    frame();
    EXPECT_EQ(downs, 2);
    EXPECT_EQ(keys->KeyCode(), Key::D);
    // Releasing D brings the key code back to A, which is still held, while the last character
    // stays "d".
    press(Kind::keyUp, Key::D);
    frame();
    EXPECT_EQ(keys->KeyCode(), Key::A);
    EXPECT_EQ(keys->KeyCharStr(), "d");
    EXPECT_EQ(keys->KeyMomentSeq(), (std::vector<int>{Key::A, Key::D}));
    Input::NextFrame();
    // A pause of 0.6 seconds closes the sequence, which is then read from the result.
    Loop::Run(0.6);
    EXPECT_EQ(keys->KeyMomentSeqResult(), std::vector<int>{Key::D});
    keys->KeyVirtualDownUp(Key::Up);
    // Packs both counters into one number: 3 downs from A, D and Up, and 2 ups from D and Up. A is
    // still held, hence the one pressed key below.
    EXPECT_EQ(downs * 10 + ups, 32);
    EXPECT_EQ(keys->KeyPressedCount(), 1);

    // Escape alone must not quit, but Escape with Shift held does. The flag is static, so it is
    // cleared before and after.
    AppEvents::quitting = false;
    press(Kind::keyDown, Key::Escape);
    frame();
    press(Kind::keyUp, Key::Escape);
    frame();
    EXPECT_FALSE(AppEvents::quitting);
    press(Kind::keyDown, Key::LeftShift);
    press(Kind::keyDown, Key::Escape);
    frame();
    press(Kind::keyUp, Key::Escape);
    frame();
    EXPECT_TRUE(AppEvents::quitting);
    AppEvents::quitting = false;
    // A and Shift are still down at this point and would otherwise carry over into later tests.
    Input::Reset();
}

TEST_F(Keys, AKeyHeldByCodeIsLetGoOnlyWhileItsWatcherLives) {
    vn::init();
    int ups = 0, errors = Log::ErrorCount();
    for (bool lives : {true, false}) {
        VnKey* keys = VnKey::CreateMultitonInstance();
        keys->OnKeyUp.Add(keys, [&](const InputEvent&) { ups++; });
        // The release is due after 0.1 seconds, and the loop below runs for 0.2. In the first
        // round it arrives and ups becomes 1. In the second the watcher is destroyed before that,
        // so the count stays at 1 and no error is logged.
        keys->KeyVirtualDownUp(Key::Up, 0.1f);
        if (!lives)
            keys->object->Destroy();
        Loop::Run(0.2);
        EXPECT_EQ(ups, 1);
    }
    EXPECT_EQ(Log::ErrorCount(), errors);
}

TEST_F(MainCanvas, IsTheRootWithTheBestName) {
    auto canvas = [](const char* name, SceneObject* parent = nullptr) {
        SceneObject& object = SceneObject::Create(name, parent);
        object.AddComponent<RectTransform>();
        return &object.AddComponent<Canvas>();
    };
    Canvas* counter = canvas("FPS");
    // A root canvas whose name doesn't fit isn't taken as a fallback when nothing was asked for.
    EXPECT_EQ(vn::FindMainCanvas(nullptr), nullptr);
    Canvas* plain = canvas("Canvas");
    Canvas* master = canvas("MasterCanvas");
    EXPECT_EQ(vn::FindMainCanvas(nullptr), master);
    // A canvas passed in wins if it is a root, whatever its name. A nested one is turned down,
    // even with a fitting name, and the search goes by name again.
    EXPECT_EQ(vn::FindMainCanvas(counter), counter);
    Canvas* nested = canvas("GameUICanvas", plain->object);
    EXPECT_EQ(vn::FindMainCanvas(nested), master);

    // The camera has to exist before init, which looks up the main canvas and camera and keeps
    // them.
    Camera& camera = SceneObject::Create("camera").AddComponent<Camera>();
    vn::init();
    EXPECT_EQ(vn::mainCanvas.Get(), master);
    EXPECT_EQ(vn::mainCamera.Get(), &camera);
    master->object->Destroy();
    EXPECT_FALSE(vn::mainCanvas);
    EXPECT_NE(vn::MainCanvasOrFirst(), nullptr) << "a destroyed one counts as absent";

    Screen::SetSize({1280, 720});
    using namespace VnVectorExtension;
    Vec3 place{3, 0, 2};
    Vec2 pixel = wToScreen2DPos(place);
    // A pixel has no depth, so the original place is passed along to supply it; without it the way
    // back to the world would be open along the line of sight.
    ExpectNear(sToWorld3DPos(pixel, &camera, place), place);
    Vec2 onCanvas = wToCanvasPos(place, plain);
    ExpectNear(cToWorld3DPos(onCanvas, plain, &camera, place), place);
}

TEST_F(MainCanvas, TabGoesFromControlToControl) {
    vn::init();
    SceneObject::Create("events").AddComponent<EventSystem>();
    std::vector<SceneObject*> buttons;
    for (int i = 0; i < 4; i++) {
        SceneObject& object = SceneObject::Create("button" + std::to_string(i));
        object.AddComponent<RectTransform>();
        object.AddComponent<Button>();
        // Lays the buttons out two by two: 0 and 1 on top, 2 and 3 at 200 below. The integer
        // division picks the row.
        object.SetPosition({float(i % 2) * 200, float(i / 2) * -200, 0});
        buttons.push_back(&object);
    }
    // Shift is fed before Tab so that it already counts as held. The second frame lets Tab go,
    // otherwise the next call wouldn't be a fresh press.
    auto tab = [&](bool shift) {
        InputEvent event{};
        event.key = Key::LeftShift;
        event.kind = shift ? InputEvent::Kind::keyDown : InputEvent::Kind::keyUp;
        Input::Feed(event);
        event.key = Key::Tab;
        event.kind = InputEvent::Kind::keyDown;
        Input::Feed(event);
        Input::NextFrame();
        Loop::Frame();
        event.kind = InputEvent::Kind::keyUp;
        Input::Feed(event);
        Input::NextFrame();
        Loop::Frame();
        return EventSystem::Selected();
    };
    EventSystem::Select(buttons[0]);
    EXPECT_EQ(tab(false), buttons[0]) << "off until somebody wants it";
    vn::vnUtil()->useTabNavigation = true;
    // From button 0 both 1 and 2 are neighbours, and the one below is preferred. From 2 there is
    // nothing below, so Tab goes right to 3, and with Shift it goes back to 2.
    EXPECT_EQ(tab(false), buttons[2]);
    EXPECT_EQ(tab(false), buttons[3]);
    EXPECT_EQ(tab(true), buttons[2]);
    Input::Reset();
}

TEST_F(MainCanvas, DragThresholdIsHalfACentimetre) {
    EventSystem& events = SceneObject::Create("events").AddComponent<EventSystem>();
    // Writes to the event system in the scene, so that has to be created first. The result is in
    // whole pixels: 113 for an argument of 1, and 56 for the default of half that.
    VnDeviceUtil::ResetUiDragThreshold();
    EXPECT_EQ(events.dragThreshold, 56);
    VnDeviceUtil::ResetUiDragThreshold(1);
    EXPECT_EQ(events.dragThreshold, 113);
}

namespace {
// The values are out of order on purpose of the checks below: plum has value -1 but index 2,
// because the index follows the order of declaration.
ENUM(Fruit, apple, pear = 5, plum = -1)

struct Base {
    FIELDS(Base, life)
    int life = 1;
};
struct Derived : Base {
    // Links to the record of Base, so life can be reached by name through a Derived.
    FIELDS_WITH_BASE(Derived, Base, name)
    std::string name = "x";
};
struct Other {
    FIELDS(Other, name, size)
    std::string name;
    int size = 3;
};
}  // namespace

TEST_F(Lookups, FieldsAndEnumerationsByName) {
    using namespace ReflectionUtil;
    Derived derived;
    __SetInstanceFieldValue(derived, "life", 7);
    EXPECT_EQ(derived.life, 7);
    EXPECT_THROW(__GetInstanceFieldValue<int>(derived, "mana"), Error);
    // The stored type has to match exactly; an int isn't converted to float on reading.
    EXPECT_THROW(__GetInstanceFieldValue<float>(derived, "life"), Error);
    Other other;
    // Copies what both types have under the same name. That is name here; life has no counterpart
    // in Other and is passed over without an error.
    CopyFieldsWhenExist(derived, other);
    EXPECT_EQ(other.name, "x");

    EXPECT_EQ(EnumUtil::GetAllEnums<Fruit>(),
              (std::vector{Fruit::apple, Fruit::pear, Fruit::plum}));
    EXPECT_EQ(EnumUtil::GetEnumIndex(Fruit::plum), 2);
    // Names are read without regard to case, and digits are read as the value. An unknown name
    // with a fallback gives the fallback and leaves a line in the log.
    EXPECT_EQ(EnumUtil::ParseEnum<Fruit>("PEAR"), Fruit::pear);
    EXPECT_EQ(EnumUtil::ParseEnum<Fruit>("5"), Fruit::pear);
    EXPECT_EQ(EnumUtil::ParseEnum("stone", Fruit::plum), Fruit::plum);
    EXPECT_NE(log.find("stone"), std::string::npos);
    GroupBit bits = GroupBit::NONE;
    VnFlagsUtil::Set(bits, GroupBit::B);
    // One shared bit is enough: 3 and 6 have only bit 2 in common, and that counts as set.
    EXPECT_TRUE(VnFlagsUtil::IsSet(GroupBit(3), GroupBit(6)));
    VnFlagsUtil::Unset(bits, GroupBit::B);
    EXPECT_EQ(bits, GroupBit::NONE);
}

TEST_F(Lookups, AOneShotListenerHearsOnce) {
    Event<int> event;
    int heard = 0;
    VnEventExtenstion::AddListenerOnce(event, [&](int by) {
        heard += by;
        // Raises the event again from inside the listener. It has to be off the list before it is
        // called, or it would hear 100 and call itself without end.
        event(100);
    });
    // An empty listener is accepted and must not break the calls that follow.
    VnEventExtenstion::AddListenerOnce(event, nullptr);
    event(1);
    event(10);
    EXPECT_EQ(heard, 1);
}

namespace {
struct Ear : SceneItem {
    void Hear(int id, const std::string& name) { heard = name + std::to_string(id); }
    std::string heard;
};
}  // namespace

TEST_F(Lookups, ObjectsHearTheEventForAll) {
    Ear ear;
    VnGlobalEvent::Register(&ear, &Ear::Hear);
    VnGlobalEvent::Trigger(1, "a");
    VnGlobalEvent::Unregister(&ear, &Ear::Hear);
    VnGlobalEvent::Trigger(2, "b");
    EXPECT_EQ(ear.heard, "a1");
}

TEST_F(Lookups, FunctionsJoinTheEventForAllFromAnyThread) {
    // Static so that the listeners can reach it without capturing anything. It is set to 0
    // separately because a static keeps its value if the test is repeated in one process.
    static int heard;
    heard = 0;
    VnGlobalEvent::Register([](int, const std::string&) {
        // The listener waits for a thread that registers another one, so registering must not wait
        // for the running event to end, or both would hang.
        std::thread([] {
            VnGlobalEvent::Register([](int id, const std::string&) { heard += id; });
        }).join();
    });
    VnGlobalEvent::Trigger(1, "");
    // A listener added while the event is running hears the next one first. The second trigger
    // therefore adds 2 once, and the one it registers in turn adds nothing yet.
    EXPECT_EQ(heard, 0);
    VnGlobalEvent::Trigger(2, "");
    EXPECT_EQ(heard, 2);
}
