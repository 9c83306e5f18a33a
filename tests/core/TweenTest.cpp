/*
 * Drives tweens, effects, widgets, timers and routines through simulated time and looks at the
 * state they leave behind. A test builds its own small scene, starts something and moves the clock
 * with Loop::Run or Loop::Frame; nothing advances in between. The fixture restarts the loop before
 * and after each test and catches the log, so tests can also demand that a failure was reported,
 * or that none was. Several checks read values straight after a call, before any frame, because
 * the first step is meant to be visible at once.
 */
#include <gmock/gmock.h>

#include "core/async/VnAsync.h"
#include "core/async/VnTimer.h"
#include "core/log/Vn.h"
#include "core/objects/VnSceneObjectExtension.h"
#include "core/present/EffectAnimations.h"
#include "core/present/Physics2DTween.h"
#include "core/present/RendererExtensions.h"
#include "core/present/ScrollRectEnsureVisible.h"
#include "core/present/Sparkle.h"
#include "core/present/TweenBehaviourExtension.h"
#include "core/present/TweenShortcuts.h"
#include "core/present/TweenVnExtension.h"
#include "core/present/VnEngineUtil.h"
#include "core/present/VnLocaleManager.h"
#include "core/present/VnPalletteManager.h"
#include "core/present/VnSpritePlayer.h"
#include "core/present/VnWidgetExtension.h"
#include "core/present/Wiggle.h"
#include "engine/app/Screen.h"
#include "engine/base/Log.h"
#include "engine/gfx/Sprite.h"
#include "engine/loop/Loop.h"
#include "engine/scene/SceneFile.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/RectMask.h"

using namespace TweenVnExtension;

namespace {

// A drawable that draws nothing. It gives the tests something with materials and an enabled flag,
// with no need for a picture.
class Plate : public Drawable {
    COMPONENT(Plate, Drawable)
    void Draw(WorldView&, const Camera&) override {}
};
REGISTER_COMPONENT(Plate)

class TweenTest : public testing::Test {
protected:
    // The sink is set before vn::init, so what that reports is caught as well.
    TweenTest() {
        Loop::Restart();
        Log::SetSink([this](LogLevel level, std::string_view line) {
            errors += level >= LogLevel::error;
            log += std::string(line) + "\n";
        });
        vn::init();
    }
    ~TweenTest() override {
        // The sink holds a pointer to this fixture and must be gone before the fixture is. Taking
        // it off first also keeps the final restart out of the log.
        Log::SetSink({});
        Loop::Restart();
    }

    SceneObject& Widget(const char* name, SceneObject* parent = nullptr) {
        SceneObject& object = SceneObject::Create(name, parent);
        object.AddComponent<RectTransform>();
        return object;
    }
    // With a null shader the image keeps having no material, which is the case of a surface that
    // knows no effects.
    Image& Icon(const char* shader) {
        Image& image = Widget("icon").AddComponent<Image>();
        if (shader)
            image.material = std::make_shared<Material>(shader, "shared");
        return image;
    }

    // Counts the lines at error level or above; warnings only go into the log.
    int errors = 0;
    std::string log;
};

using LifeCycle = TweenTest;
using Effects = TweenTest;
using Sparkles = TweenTest;
using Widgets = TweenTest;
using Timers = TweenTest;
using Helpers = TweenTest;

}  // namespace

TEST_F(LifeCycle, PausesResumesAndKills) {
    SceneObject& object = SceneObject::Create("object");
    int runs = 0;
    DODelayCall(&object, 0.2f, [&] { runs++; });
    Tween killed = DODelayCall(&object, 0.2f, [&] { runs += 100; });
    Loop::Run(0.1);
    // Half of the 0.2 s is used up here. The 0.5 s that pass while the object is inactive don't
    // count, so after its return the call still waits for the other 0.1 s.
    object.SetActive(false);
    Loop::Run(0.5);
    // Killing must also work on a tween that is paused. If it came back with the object, runs
    // would be 101.
    killed.Kill();
    EXPECT_EQ(runs, 0);
    object.SetActive(true);
    Loop::Run(0.2);
    EXPECT_EQ(runs, 1);

    // The mode replaces pausing: once disabled, the tween is gone and doesn't return with the
    // object.
    Tween ends = SetLifeCycleTo(Tween::Call(1, ClockKind::real, [&] { runs++; }), &object,
                                TweenLifeCycleMode::KillOnDisable);
    object.SetActive(false);
    EXPECT_FALSE(ends.IsActive());
    object.SetActive(true);
    DODelayCallIgnoreTimescale(
        &object, 0.1f, [&](int a, int b, int c) { runs += a + b + c; }, 1, 2, 3);
    // The call still had 0.1 s to go and would have added 1 + 2 + 3. Destroying its object has to
    // cancel it.
    object.Destroy();
    Loop::Run(0.5);
    EXPECT_EQ(runs, 1);
    // An empty tween is accepted and does nothing.
    SafeKill({});
    EXPECT_EQ(errors, 0);
}

TEST_F(LifeCycle, WhatFailsEndsAlone) {
    SceneObject &gone = SceneObject::Create("gone"), &board = SceneObject::Create("board");
    // The reference outlives its component. Each later use through the arrow throws, which is how
    // the start value, the delayed call and the routine below are made to fail.
    Ref<Plate> plate = &gone.AddComponent<Plate>();
    gone.Destroy();
    int tries = 0, runs = 0;
    auto order = [plate] { return float(plate->enabled); };
    Tween start = Tween::To(order, [](float) {}, 1.0f, 1, ClockKind::real);
    // Counts before it throws, so tries shows whether a failed tween is called again in the next
    // frame.
    auto fail = [&](float) { throw std::runtime_error("try " + std::to_string(++tries)); };
    Tween::To([] { return 0.f; }, fail, 1.0f, 1, ClockKind::real).Link(&board);
    // The throw comes before the addition, so neither 100 nor 200 may show up in runs.
    DODelayCall(&board, 0.1f, [&] { runs += plate->enabled ? 100 : 200; });
    Sequence sequence = Sequence::Make(ClockKind::real);
    sequence.Append(Tween::To([] { return 0.f; }, fail, 1.0f, .1f, ClockKind::real));
    // Still runs after the failing part before it: a sequence drops what failed and goes on.
    // Together with the call at 0.5 s this makes the 2 in runs.
    sequence.AppendCallback([&] { ++runs; });
    // The plate is passed as a parameter because a coroutine keeps its parameters in its own
    // frame. A capture would live in the temporary lambda, which is gone before the routine
    // continues.
    board.AddComponent<Plate>().StartRoutine([](Ref<Plate> plate) -> Routine {
        co_await RoutineWait{[plate] { return plate->enabled; }};
    }(plate));
    Tween::Call(0.5f, ClockKind::real, [&] { ++runs; });
    Loop::Run(1);
    EXPECT_FALSE(start.IsActive());
    EXPECT_EQ(tries, 2) << "once each";
    EXPECT_EQ(runs, 2) << "the others go on";
    // The start value that can't be read, the two failing setters, the delayed call and the
    // routine make five.
    EXPECT_EQ(errors, 5);
    EXPECT_NE(log.find("the tween of /board (Tween::To"), log.npos) << log;
    EXPECT_NE(log.find("routine of /board: "), log.npos) << log;
}

TEST_F(Effects, TouchOnlySurfacesThatKnowThem) {
    Image& plain = Icon(nullptr);
    SetGrayAmount(&plain, 1);
    EXPECT_EQ(plain.material, nullptr) << "no copy for nothing";
    EXPECT_EQ(GetGrayAmount(&plain), 0);
    // With nothing to change there is nothing to animate, so the tween comes back inactive.
    EXPECT_FALSE(DOGrayAmount(&plain, 1, 1).IsActive());

    Image& icon = Icon("UI/Effect");
    auto shared = icon.material;
    // The first write gives the image its own copy and leaves the shared material at 0. The later
    // writes reuse that copy, as the flash below shows.
    SetGrayAmount(&icon, 1);
    auto own = icon.material;
    EXPECT_NE(own, shared);
    EXPECT_EQ(shared->GetFloat("_GrayAmount"), 0);
    SetFlashAmount(&icon, 0.5f);
    EXPECT_EQ(icon.material, own);
    DOGrayAmount(&icon, 0, 0.1f);
    Loop::Run(0.2);
    EXPECT_EQ(GetGrayAmount(&icon), 0);

    Plate &a = SceneObject::Create("a").AddComponent<Plate>(),
          &b = SceneObject::Create("b").AddComponent<Plate>();
    // For renderers the amount belongs to the single renderer, so it doesn't reach the other
    // plate.
    SetFlashAmount(&a, 1);
    EXPECT_EQ(GetFlashAmount(&a), 1);
    EXPECT_EQ(GetFlashAmount(&b), 0) << "one material, two looks";
    Material material("Unit");
    SetRenderMode(material, 3);
    SetRenderMode(material, 7);
    EXPECT_EQ(material.GetTag("RenderType"), "Transparent");
    EXPECT_EQ(material.GetInt("_ZWrite"), 1);
}

TEST_F(Effects, OnAllRenderersOfAUnit) {
    SceneObject& unit = SceneObject::Create("unit");
    Plate& body = SceneObject::Create("body", &unit).AddComponent<Plate>();
    // The list contains a null on purpose; the effects have to step over it.
    Renderers all{&body, nullptr};
    ShowAniSparkleFlash(&unit, all, Color{1, 0, 0, 1});
    EXPECT_EQ(GetFlashAmount(&body), 1);
    Loop::Run(0.2);
    EXPECT_EQ(GetFlashAmount(&body), 0);
    ShowAniDarken(&unit, all, 0.8f);
    Loop::Frame();
    // Switched off after one frame, the darkening jumps to its end values instead of stopping
    // halfway. A unit that is shown again would otherwise stay half dark.
    unit.SetActive(false);
    Loop::Frame();
    EXPECT_FLOAT_EQ(GetMultiplyColorAmount(&body), 0.8f);
    EXPECT_EQ(GetGrayAmount(&body), 0.5f);
    unit.SetActive(true);
    ShowAniDarken(&unit, all, 0.8f);
    // The reset comes while the darkening has just begun and must win over it, or the amount would
    // climb back to 0.8.
    ResetDarken(&unit, all);
    Loop::Run(0.5);
    EXPECT_EQ(GetMultiplyColorAmount(&body), 0);

    // Both ways of changing a material follow: another shared one and an own copy. Reverting has
    // to undo both, or the own copy would go on hiding the restored one.
    RendererExtensions::SaveSharedMaterials(&body);
    auto shared = body.SharedMaterial();
    body.SetSharedMaterial(shared->Clone());
    body.OwnMaterial();
    RendererExtensions::RevertToSharedMaterials(&body);
    EXPECT_EQ(body.SharedMaterial(), shared);
    EXPECT_FALSE(body.HasOwnMaterial());
}

TEST_F(Effects, ShineGoesRoundUntilStopped) {
    SpritePage page;
    page.width = 512;
    page.height = 256;
    Sprite sprite;
    sprite.page = &page;
    // The sprite is the right half of its page, so its range is 256 / 512 = 0.5 to 512 / 512 = 1.
    // The shader needs this range because the light must cross the sprite and not the whole page.
    sprite.pixels = {256, 0, 256, 256};
    Image& icon = Icon("UI/Shine");
    icon.sprite = &sprite;
    DOShineStart(&icon);
    // A second start replaces the first or leaves it running; two at once would fight over the
    // same value.
    DOShineStart(&icon);
    EXPECT_EQ(Tweens::WithTarget(&icon).size(), 1u);
    EXPECT_EQ(icon.material->GetFloat("_MinXUV"), 0.5f);
    EXPECT_EQ(icon.material->GetFloat("_MaxXUV"), 1);
    Loop::Run(0.25);
    float place = icon.material->GetFloat("_ShineLocation");
    EXPECT_TRUE(place > 0 && place <= 1) << place;
    // Long after one round there is still one tween, so the shine repeats until it is stopped.
    Loop::Run(5);
    EXPECT_EQ(Tweens::WithTarget(&icon).size(), 1u);
    DOShineStop(&icon);
    EXPECT_EQ(icon.material->GetFloat("_ShineLocation"), 0);
    EXPECT_EQ(Tweens::Count(), 0);
}

TEST_F(Sparkles, EndWhereTheFirstOneBegan) {
    Image& icon = Icon("UI/Effect");
    // No channel pair or alpha is at its usual value, so going back to plain white instead of the
    // real colour would be noticed.
    Color rest{1, 0.5f, 0.5f, 0.4f};
    icon.color = rest;
    icon.object->SetLocalScale({2, 1, 1});
    using Start = Tween (*)(SceneObject*);
    // Lambdas without captures turn into plain function pointers, so both kinds of sparkle fit
    // into one list.
    Start flash = [](SceneObject* o) { return DOSparkle(o); };
    Start tint = [](SceneObject* o) { return DOSparkleColorAdd(o, {.targetFlashAmount = 0.9f}); };
    // In any order and mixture, also when one interrupts the other.
    for (std::vector<Start> order : {std::vector{flash},
                                     {tint},
                                     {flash, flash},
                                     {tint, flash},
                                     {flash, tint},
                                     {flash, tint, flash}}) {
        // Each start comes 0.1 s after the last, while that one is still running. If the new one
        // took the enlarged scale or the flashed colour as its rest state, the object would never
        // get back.
        for (Start start : order) {
            start(icon.object);
            EXPECT_NE(icon.object->LocalScale(), (Vec3{2, 1, 1}));
            Loop::Run(0.1);
        }
        Loop::Run(1);
        EXPECT_EQ(icon.object->LocalScale(), (Vec3{2, 1, 1}));
        EXPECT_EQ(icon.color, rest);
        EXPECT_EQ(GetFlashAmount(&icon), 0);
    }
    // A colour that somebody gives it during a flash stays.
    flash(icon.object);
    icon.color = {0, 0, 1, 1};
    // The second flash ends the first, which would normally put the old colour back. It must see
    // that the colour is no longer its own and leave it.
    flash(icon.object);
    EXPECT_EQ(icon.color, (Color{0, 0, 1, 1}));
    icon.color = rest;
    Loop::Run(1);

    tint(icon.object);
    EXPECT_EQ(icon.color, (Color{0.9f, 0.9f, 0.9f, 0.4f}));
    // Switching off in the middle of a tint restores the colour, so the picture doesn't reappear
    // bleached.
    icon.object->SetActive(false);
    Loop::Frame();
    EXPECT_EQ(icon.color, rest);
}

TEST_F(Sparkles, APictureThatGoesMeanwhileIsLeftAlone) {
    Image& icon = Icon(nullptr);
    SceneObject& object = *icon.object;
    DOSparkle(&object);
    Loop::Run(0.1);
    // Only the image goes; its object stays. The sparkle has to finish the scale without touching
    // the missing picture.
    SceneObject::Destroy(icon);
    Loop::Run(1);
    EXPECT_EQ(object.LocalScale(), (Vec3{1, 1, 1}));
    EXPECT_EQ(errors, 0) << log;
}

TEST_F(Sparkles, RespectLimitsAndPowerSaving) {
    SceneObject& object = SceneObject::Create("object");
    // Each sparkle starts on top of the one before, and without the limit the scale would grow
    // from call to call. The small excess in the check is for rounding.
    for (int i = 0; i < 5; i++) {
        DOSparkle(&object, {.scale = 1.1f, .maxScale = 1.1f});
        EXPECT_LE(object.LocalScale().x, 1.1001f);
    }
    Loop::Run(1);
    DOSparkle(&object, {.scale = 1.05f, .squashOption = SquashOption::V});
    // A vertical squash makes the object narrower by the inverse of its scale, 1 / 1.05 or about
    // 0.952.
    EXPECT_FLOAT_EQ(object.LocalScale().x, 1 / 1.05f);
    Loop::Run(1);
    isPowerSaving = true;
    EXPECT_FALSE(DOSparkle(&object).IsActive());
    EXPECT_TRUE(DOSparkle(&object, {.noPowerSaving = true}).IsActive());
    // The flag is global and has to be put back, or later sparkles would be suppressed as well.
    isPowerSaving = false;
    SceneObject& child = SceneObject::Create("child", &object);
    SceneObject::Create("grandchild", &child);
    // Three objects minus the excluded child leave two: leaving out an object doesn't leave out
    // what is below it.
    EXPECT_EQ(DOSparkleDescendantsAndSelf(&object, {}, {&child}).size(), 2u);
    EXPECT_FALSE(DOSparkle(nullptr).IsActive());
}

TEST_F(Sparkles, WigglesDieAwayAndComeBackToRest) {
    SceneObject& object = SceneObject::Create("object");
    object.SetLocalPosition({1, 2, 3});
    int ended = 0;
    DOWiggleFalloff(&object, 1, 0.7f, [&] { ended++; });
    Loop::Run(0.05);
    EXPECT_NE(object.LocalPosition(), (Vec3{1, 2, 3}));
    Loop::Run(1.2);
    EXPECT_EQ(ended, 1);
    // Compared exactly, not nearly: the end sets the remembered position and doesn't trust the
    // last offset to be zero.
    EXPECT_EQ(object.LocalPosition(), (Vec3{1, 2, 3}));
    DOWiggle(&object, {.dur = 1, .callback = [&] { ended++; }});
    // At 0.9 of 1 s the wiggle still goes on; 0.5 s later it has ended and its callback has run
    // once.
    Loop::Run(0.9);
    EXPECT_TRUE(IsWiggling(&object));
    Loop::Run(0.5);
    EXPECT_EQ(ended, 2);
    EXPECT_FALSE(IsWiggling(&object));
}

TEST_F(Widgets, ButtonsDimTheirTexts) {
    Button& button = Widget("button").AddComponent<Button>();
    Label& label = Widget("label", button.object).AddComponent<Label>();
    Label& hidden = Widget("hidden", button.object).AddComponent<Label>();
    // A label that is inactive by itself is not dimmed with the others, so its alpha has to remain
    // 1.
    hidden.object->SetActive(false);
    label.color = hidden.color = {1, 0, 0, 1};
    VnWidgetExtension::SetInteractableExt(&button, false);
    EXPECT_FALSE(button.interactable);
    // Only the alpha is lowered, so the text keeps its colour.
    EXPECT_EQ(label.color, (Color{1, 0, 0, 0.3f}));
    EXPECT_EQ(hidden.color.a, 1);
    VnWidgetExtension::SetInteractableExt(&button, true);
    EXPECT_EQ(label.color.a, 1);
}

// An answer frees the button of a page that was closed while it was on its way.
TEST_F(Widgets, TextsOfAHiddenButtonFollowWhenItIsSeenAgain) {
    SceneObject& page = Widget("page");
    Button& button = Widget("button", &page).AddComponent<Button>();
    Label& label = Widget("label", button.object).AddComponent<Label>();
    // The button changes while its page is hidden, when its label isn't reachable as a visible
    // one. The dimming is caught up when the page returns, in both directions.
    for (bool usable : {false, true, false}) {
        page.SetActive(false);
        VnWidgetExtension::SetInteractableExt(&button, usable);
        page.SetActive(true);
        EXPECT_EQ(label.color.a, usable ? 1 : 0.3f);
    }
    label.color.a = 0.5f;  // what somebody else gives them later stays
    page.SetActive(false);
    page.SetActive(true);
    EXPECT_EQ(label.color.a, 0.5f);
}

TEST_F(Widgets, ListsScrollToTheirItems) {
    SceneObject& view = Widget("view");
    view.rect->SetSize({100, 100});
    view.AddComponent<RectMask>();
    ScrollRect& list = view.AddComponent<ScrollRect>();
    SceneObject& content = Widget("content", &view);
    // The content hangs from the top of the view with its pivot at its upper edge, so items are
    // placed at negative heights. It is 500 high in a view of 100, which leaves 400 to scroll.
    content.rect->SetAnchors({0.5f, 1}, {0.5f, 1});
    content.rect->SetPivot({0.5f, 1});
    content.rect->SetSize({100, 500});
    list.content = content.rect;
    list.SetNormalizedPosition({0, 1});
    std::vector<SceneObject*> items;
    for (int i = 0; i < 10; i++) {
        SceneObject& item = Widget("item", &content);
        item.rect->SetAnchors({0.5f, 1}, {0.5f, 1});
        item.rect->SetSize({100, 50});
        // The centre of item i is 25 + 50 * i below the top; for item 5 that is 275. Centring it
        // in the view moves the content up by 275 - 50 = 225.
        item.rect->SetAnchoredPosition({0, -25.0f - 50 * float(i)});
        items.push_back(&item);
    }
    // Also while the list isn't shown yet.
    view.SetActive(false);
    DOScrollToItem(&list, items[5], false);
    view.SetActive(true);
    EXPECT_NEAR(ScrollRectEnsureVisible::GetWidgetWorldPoint(items[5]->rect).y, view.Position().y,
                0.1f);
    // The first item can't be centred without scrolling past the top, so the position stops at 1.
    DOScrollToItem(&list, items[0], false);
    EXPECT_FLOAT_EQ(list.NormalizedPosition().y, 1);
    DOScrollToBottom(&list, true, 2);
    Loop::Run(0.34);
    EXPECT_NEAR(list.NormalizedPosition().y, 0, 1e-4f);
    // Three scrolls used one helper component; a new one for each call would pile up on the view.
    EXPECT_EQ(view.GetComponents<ScrollRectEnsureVisible>().size(), 1u);
}

TEST_F(Widgets, TextsAreTypedAndFadesAreImmediate) {
    Label& label = Widget("label").AddComponent<Label>();
    DOTMPText(&label, "<b>안녕</b>!", 0.3f);
    EXPECT_EQ(label.visibleCharacters, 0u);
    Loop::Run(0.22);
    // Three visible characters take 0.3 s, so at 0.22 s 2.2 are due and two are shown. The tags
    // aren't counted.
    EXPECT_EQ(label.visibleCharacters, 2u);
    Loop::Run(0.2);
    // At the end the limit is lifted, not set to 3, so a longer text given later is shown in full.
    EXPECT_EQ(label.visibleCharacters, UINT32_MAX);
    DOFadeComplete(&label, 0);
    EXPECT_EQ(label.color.a, 0);
    // The fade took effect without a tween, and the typing has left none behind.
    EXPECT_EQ(Tweens::Count(), 0);
}

TEST_F(Widgets, PicturesFitTheScreen) {
    using enum ResizeType;
    // FitInBox covers the screen, so a square becomes 1280 by 1280, while MatchWidthOrHeight stays
    // inside it with 720 by 720. MatchHeight scales by 720 / 500 = 1.44, giving a width of 1440.
    // FitWidthHeight gives up the proportions.
    for (auto [size, type, fitted] : std::initializer_list<std::tuple<Vec2, ResizeType, Vec2>>{
             {{1920, 1080}, FitInBox, {1280, 720}},
             {{1000, 1000}, FitInBox, {1280, 1280}},
             {{1000, 1000}, MatchWidthOrHeight, {720, 720}},
             {{1000, 500}, MatchHeight, {1440, 720}},
             {{1000, 1000}, FitWidthHeight, {1280, 720}}}) {
        Vec2 is = VnEngineUtil::Fitted(size, {1280, 720}, type);
        EXPECT_NEAR(is.x, fitted.x, 0.01f);
        EXPECT_NEAR(is.y, fitted.y, 0.01f);
    }
    SceneObject& sleeping = SceneObject::Create("sleeping");
    sleeping.AddComponent<EventSystem>();
    sleeping.SetActive(false);
    EventSystem& awake = SceneObject::Create("awake").AddComponent<EventSystem>();
    // The inactive one was made first, yet the active one is kept. Choosing by age would leave the
    // scene without input.
    VnEngineUtil::DeleteRedundantEventSystems();
    // The argument includes inactive objects, so a sleeping one that was merely skipped would be
    // found here.
    EXPECT_EQ(Scenes::FindComponents<EventSystem>(true), std::vector{&awake});
}

TEST_F(Widgets, AreFoundUnderAPointOfTheirCanvas) {
    EXPECT_THROW(VnEngineUtil::IsPositionOverUIObject({5, 5}), Error);
    Canvas& main = Widget("Canvas").AddComponent<Canvas>();
    Canvas& other = Widget("other").AddComponent<Canvas>();
    SceneObject& icon = Widget("icon", other.object);
    icon.rect->SetSize({100, 100});
    icon.AddComponent<Image>();
    // Makes main the canvas that is asked when none is named. Before this there was none, hence
    // the error above.
    vn::init(&main);
    Vec3 place = icon.Position();
    std::vector<SceneObject*> found;
    // The icon is exactly at this point but belongs to the other canvas, so asking main must not
    // find it.
    EXPECT_FALSE(VnEngineUtil::IsPositionOverUIObject({place.x, place.y}, &found));
    EXPECT_TRUE(VnEngineUtil::IsPositionOverUIObjectForCanvas(&other, {place.x, place.y}, &found));
    EXPECT_EQ(found, std::vector{&icon});
    // A canvas that takes no pointers can't answer the question, which is an error and not a plain
    // no.
    main.receivesPointers = false;
    EXPECT_THROW(VnEngineUtil::IsPositionOverUIObject({5, 5}), Error);
}

TEST_F(Timers, CountStopAndStartAgain) {
    VnTimer& timer = SceneObject::Create("timer").AddComponent<VnTimer>();
    std::vector<int> calls;
    timer.timeout.Add(&timer, [&](VnTimer&, int number) { calls.push_back(number); });
    timer.time = 0.1f;
    timer.count = 2;
    timer.firstCall = true;
    timer.Fire();
    // A second Fire while running is reported and ignored; it doesn't start a second count.
    timer.Fire();
    EXPECT_NE(log.find("timer already fired"), std::string::npos);
    Loop::Run(1);
    // The first call comes on top of count, so a count of 2 gives three calls.
    EXPECT_EQ(calls, (std::vector{1, 2, 3}));
    EXPECT_FALSE(timer.IsRunning());
    // Cancelling a timer that has already finished is an error, so callers have to look at
    // IsRunning first.
    EXPECT_THROW(timer.Cancel(), Error);
    // -1 means no end. With autoFire, activating the object is enough to start it, so there is no
    // Fire here.
    timer.count = -1;
    timer.autoFire = true;
    timer.object->SetActive(false);
    timer.object->SetActive(true);
    Loop::Run(0.35);
    // True restarts a running timer instead of only reporting it as already fired.
    timer.Fire(true);
    EXPECT_TRUE(timer.IsRunning());
    timer.object->SetActive(false);
    size_t count = calls.size();
    Loop::Run(1);
    EXPECT_EQ(calls.size(), count);
    // Three calls from the first round and at least three more in 0.35 s at steps of 0.1 s.
    EXPECT_GT(count, 5u);

    // Fired where nothing deactivates it any more: its end has to be noticed by the run itself.
    timer.Fire();
    timer.object->Destroy();
    Loop::Run(1);
    // Not even the first call came, so Fire itself makes no call; the run makes it later.
    EXPECT_EQ(calls.size(), count);
}

TEST_F(Timers, AnswerAsTheirTemplateSays) {
    // Empties the list of problems, so that those found below come from these templates alone.
    SceneFile::TakeProblems();
    SceneObject& room = Instantiate(*Templates::Define("test/timers", R"(<object name="Room">
        <VnTimer autoFire="true" time="0.1">
            <timeout target="Lamp" call="Show"/>
            <timeout target="Lamp" call="VnTimer.Fire"/>
        </VnTimer>
        <object name="Lamp" active="false"><VnTimer time="0.1"><timeout target=".." call="Hide"/></VnTimer></object>
    </object>)"));
    EXPECT_THAT(SceneFile::TakeProblems(), testing::IsEmpty());
    // The outer timer fires at 0.1 s, shows the lamp and starts the timer on it. That one is due
    // 0.1 s later, at about 0.2 s, and hides its parent, the room, before the second check at 0.25
    // s.
    Loop::Run(0.15);
    EXPECT_TRUE(room.Find("Lamp")->ActiveInHierarchy());
    Loop::Run(0.1);
    EXPECT_FALSE(room.ActiveSelf());
    EXPECT_EQ(errors, 0);

    // A wrong name is reported when the template is defined, before any object is made from it.
    Templates::Define("test/wrong-timer",
                      R"(<object><VnTimer><timeout target="." call="Sing"/></VnTimer></object>)");
    EXPECT_THAT(SceneFile::TakeProblems(),
                testing::ElementsAre(testing::HasSubstr("no operation \"Sing\"")));
}

// The event and the text are taken by reference and used again after the wait, so both have to
// outlive the routine.
static Routine WaitFor(Event<int>& event, std::string& log) {
    co_await VnAsync::WaitSerializableEvent(event);
    log += "routine ";
}
// The object is the owner of the wait: once it is destroyed, the task is not continued.
static Task<> WaitFor(SceneObject* object, Event<int>& event, std::string& log) {
    log += std::to_string(co_await VnAsync::WaitSerializableEvent(object, event)) + " ";
}
static Task<> WaitFor(Tween tween, std::string& log) {
    co_await TweenAsyncExtension::GetAwaiter(tween);
    log += "tween ";
}

TEST_F(Timers, EventsAndTweensCanBeAwaited) {
    SceneObject &object = SceneObject::Create("object"), &gone = SceneObject::Create("gone");
    Plate& part = object.AddComponent<Plate>();
    Event<int> event;
    std::string ran;
    part.StartRoutine(WaitFor(event, ran));
    WaitFor(&object, event, ran);
    WaitFor(&gone, event, ran);
    Tween tween = Tween::Call(0.1f, ClockKind::real, [&] { ran += "first "; });
    WaitFor(tween, ran);
    // Destroyed before the event comes, so its task must not add a second 7.
    gone.Destroy();
    Loop::Frame();
    event(7);
    // Each waiter takes one event and is done; an 8 in the text would mean that one was still
    // listening.
    event(8);
    Loop::Run(0.5);
    // The callback of the tween runs before those who wait for its end, so "first" stands before
    // "tween".
    EXPECT_EQ(ran, "routine 7 first tween ");
}

TEST_F(Helpers, ComponentsOfATree) {
    using namespace VnSceneObjectExtension;
    SceneObject& root = SceneObject::Create("root");
    SceneObject& child = SceneObject::Create("child", &root);
    VnTimer& deep = SceneObject::Create("deep", &child).AddComponent<VnTimer>();
    VnTimer& own = *compOrAdd<VnTimer>(&root);
    EXPECT_EQ(compOrAdd<VnTimer>(&root), &own);
    // Looks at the root and its direct children and no deeper, so the timer two levels down is not
    // in it. The search of the descendants is the opposite: it goes all the way down but leaves
    // out the root.
    EXPECT_EQ(compsInChildren<VnTimer>(&root, true), std::vector{&own});
    EXPECT_EQ(compsInDescendants<VnTimer>(&root), std::vector{&deep});
    // A missing component gives null and a line in the log, not an error that is thrown.
    EXPECT_EQ(GetSafeComponent<VnTimer>(&child), nullptr);
    EXPECT_NE(log.find("VnTimer but found none"), std::string::npos);
    own.time = 5;
    own.currentCount = 3;
    VnTimer* copy = VnComponentUtil::CopyComponent(&own, &child);
    EXPECT_EQ(copy->time, 5);
    // Settings are copied, the progress of a run is not, so the copy begins its own count at 0.
    EXPECT_EQ(copy->currentCount, 0);
}

TEST_F(Helpers, SpritesPlay) {
    Sprite sprites[6];
    VnSpritePlayer& player = Widget("player").AddComponent<VnSpritePlayer>();
    for (Sprite& sprite : sprites)
        player.frames.push_back(&sprite);
    player.frameRate = 10;
    auto shown = [&](int count) {
        std::vector<int> frames;
        player.Restart();
        // One frame lets the restarted player begin, so that each 0.1 s after it is one picture at
        // a rate of 10.
        Loop::Frame();
        for (int i = 0; i < count; i++) {
            Loop::Run(0.1);
            frames.push_back(player.frame());
        }
        return frames;
    };
    player.frames.resize(4);
    EXPECT_EQ(shown(5), (std::vector{1, 2, 3, 0, 1}));
    player.loopType = VnLoopType::PingPong;
    // The ends are shown once per turn: after 3 comes 2, and after 0 comes 1.
    EXPECT_EQ(shown(7), (std::vector{1, 2, 3, 2, 1, 0, 1}));
    player.loopType = VnLoopType::OneShotToEnd;
    EXPECT_EQ(shown(5), (std::vector{1, 2, 3, 3, 3}));
    // A number beyond the end is held at the last of the four pictures.
    player.SetFrame(99);
    EXPECT_EQ(player.frame(), 3);

    player.useLoopRange = true;
    // The range begins after it ends. The player stays on its start and says so once, not in each
    // frame.
    player.loopRange = {2, 1};
    for (VnLoopType type : {VnLoopType::Repeat, VnLoopType::PingPong, VnLoopType::OneShotToEnd}) {
        player.loopType = type;
        // Cleared for each type, so that the line count below belongs to this round alone.
        log.clear();
        EXPECT_EQ(shown(3), (std::vector{2, 2, 2}));
        EXPECT_EQ(std::ranges::count(log, '\n'), 1) << log;
        EXPECT_NE(log.find("start = 2, end = 1"), std::string::npos) << log;
    }
}

TEST_F(Helpers, ThrownObjectsBounceOn) {
    SceneObject& ball = SceneObject::Create("ball");
    // Thrown straight up at speed 10 against a gravity of 9.8, it is at 10 * 1 - 4.9 * 1 = 5.1
    // after one second. The floor at -100 is too far away to matter.
    DOPhysics2DTween(&ball, 1, 90, 10, 0, 9.8f, 270, -100);
    Loop::Run(1);
    EXPECT_NEAR(ball.Position().y, 5.1f, 1e-3f);
    EXPECT_EQ(Physics2DTween::FindTweenByTarget(&ball), nullptr);

    for (float friction : {0.0f, 0.01f}) {
        ball.SetPosition({0, 1, 0});
        // It starts sideways from height 1 above a floor at 0. The fall takes about 0.45 s and a
        // full bounce about 0.9 s, so there are at least five in 5.8 s.
        DOPhysics2DTween(&ball, 6, 0, 1, friction, 9.8f, 270, 0);
        int rises = 0;
        float before = 1, highest = 0;
        std::vector<float> heights;
        bool rising = false;
        for (int i = 0; i < 290; i++) {
            Loop::Run(0.02);
            float y = ball.Position().y;
            EXPECT_GE(y, 0);
            // Counts the beginning of a rise, not each step upwards, so one bounce counts once.
            rises += y > before && !rising;
            rising = y > before;
            before = y;
            heights.push_back(y);
            // The first 1.2 s are left out, because the start and the first top would hide a loss
            // or gain of height in later bounces.
            if (i > 60)
                highest = std::max(highest, y);
        }
        EXPECT_GE(rises, 5) << friction;
        EXPECT_LE(highest, 1.01f);
        if (friction == 0)
            EXPECT_GE(highest, 0.95f) << "without loss";

        // From 6 s on it goes back the way it came.
        Tween flight = Tweens::WithTarget(&ball).at(0);
        // The second loop is added while the first is still running, at 5.8 s.
        flight.SetLoops(2, TweenLoop::yoyo);
        Loop::Run(0.38);
        float furthestOff = 0;
        // The skip of 0.38 s leads to 6.18 s, and the first step here to 6.2 s. Going backwards
        // that is 12 - 6.2 = 5.8 s, the time of the last height recorded, so the list is compared
        // from its end.
        for (float height : heights | std::views::reverse) {
            Loop::Run(0.02);
            furthestOff = std::max(furthestOff, std::abs(ball.Position().y - height));
        }
        EXPECT_LT(furthestOff, 0.1f) << friction;
        flight.Rewind();
        // Rewinding gives the exact start position, not one that was worked out again.
        EXPECT_EQ(ball.Position(), (Vec3{0, 1, 0}));
        // A rewound tween still exists and holds the ball, so it has to be killed before the next
        // friction is tried.
        Physics2DTween::FindTweenByTarget(&ball)->Kill();
    }
}

TEST_F(Helpers, PalettesAndTexts) {
    VnPalletteManager& manager = SceneObject::Create("palettes").AddComponent<VnPalletteManager>();
    manager.pallettes = {{"day", {{"background", {1, 1, 1, 1}}}},
                         {"night", {{"other", {0, 0, 0, 1}}, {"background", {0, 0, 1, 1}}}}};
    // "background" is second in this palette and first in the other, so the name has to be looked
    // up in the chosen palette.
    EXPECT_EQ(VnPalletteManager::Instance->GetColor(1, "background"), (Color{0, 0, 1, 1}));
    EXPECT_EQ(VnPalletteManager::Instance->GetColor("night", 0), (Color{0, 0, 0, 1}));
    // Names are compared with their case, and neither an unknown name nor an index past the end
    // falls back to a default colour.
    EXPECT_THROW(manager.GetColor("Night", 0), Error);
    EXPECT_THROW(manager.GetColor(1, 5), Error);

    // Without any texts loaded the key itself is the answer.
    EXPECT_EQ(vn::GetLocaleString("Start"), "Start");
    VnLocaleManager::StaticInitWithJson(R"({"Start": {"En": "Begin", "Ko": "시작"}})",
                                        LocaleLang::Ko, false);
    EXPECT_EQ(vn::GetLocaleString("Start"), "시작");
    // The entry has no text in this language, so the key is shown again; it doesn't switch to the
    // English one.
    VnLocaleManager::Instance->curLocaleLang = LocaleLang::De;
    EXPECT_EQ(vn::GetLocaleString("Start"), "Start");
    VnLocaleManager::Instance->curLocaleLang = LocaleLang::Ko;
    VnLocaleManager::Instance->fontKoGlobalScale = 1.5f;
    SceneObject& object = Widget("text");
    Label& label = object.AddComponent<Label>();
    label.text = "Start";
    label.size = 25;
    // Adding the component translates and scales the label at once: 25 * 1.5 = 37.5, cut to 37.
    VnLocaleWidgetText& text = object.AddComponent<VnLocaleWidgetText>();
    EXPECT_EQ(label.text, "시작");
    EXPECT_EQ(label.size, 37);
    // The size is put back so that the next number starts from 25 again.
    label.size = 25;
    text.fontKoLocalScale = 1.1f;
    text.Init();
    // The result is cut after each factor: 25 * 1.5 gives 37, and 37 * 1.1 = 40.7 gives 40.
    // Multiplying all at once would give 41.
    EXPECT_EQ(label.size, 40);
}
