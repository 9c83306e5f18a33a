/*
 * Runs the delayed calls, traces, followers, pools, singletons, dispatcher and ticking objects
 * against a simulated loop that the tests advance by hand. One fixture restarts the loop, starts
 * the library with vn::init and collects the log, so each test sees its own scene and its own
 * lines. Work is first scheduled, then Loop::Frame or Loop::Run lets it happen, and then the
 * results are checked, often as a text or a sum that shows which callbacks ran. Many tests change
 * the scene or destroy objects halfway, because what is left over after that is the main concern.
 */
#include <gtest/gtest.h>

#include <array>
#include <cstdlib>
#include <filesystem>
#include <map>
#include <thread>

#include "core/async/CObject.h"
#include "core/async/VnBehaviourExtension.h"
#include "core/async/VnDispatcher.h"
#include "core/io/VnFileUtil.h"
#include "core/log/CallSite.h"
#include "core/log/CallStack.h"
#include "core/log/Trace.h"
#include "core/log/Vn.h"
#include "core/log/VnUtilBehaviour.h"
#include "core/objects/Follow.h"
#include "core/objects/VnObjectPool.h"
#include "engine/base/Log.h"
#include "engine/input/Input.h"
#include "engine/loop/Loop.h"
#include "engine/loop/Tween.h"
#include "engine/scene/Scene.h"
#include "engine/ui/RectTransform.h"

namespace {

// Carries no behaviour; it gives the bound calls a component to belong to.
class Plain : public Component {
    COMPONENT(Plain, Component)
};
REGISTER_COMPONENT(Plain)

class LibraryTest : public testing::Test {
protected:
    // The loop is restarted first, and the sink is in place before vn::init, so lines written
    // during the start are collected too.
    LibraryTest() {
        Loop::Restart();
        // Every scene that is loaded consists of a single object with the scene's name, which is
        // enough for ChangeScene to work without any files.
        Scenes::SetBuilder([](const std::string& name, auto add) { add(new SceneObject(name)); });
        Log::SetSink([this](LogLevel level, std::string_view line) {
            lines.push_back({level, std::string(line)});
        });
        vn::init();
    }
    // The sink holds a pointer to this fixture, so it has to go while the list of lines still
    // exists.
    ~LibraryTest() override {
        Log::SetSink({});
        Loop::Restart();
    }

    // Levels are ordered, so this counts error and whatever ranks above it.
    int ErrorLines() const {
        return int(std::count_if(lines.begin(), lines.end(),
                                 [](const auto& line) { return line.first >= LogLevel::error; }));
    }
    // Loading only asks for the scene; the frame after it carries the change out, so on return the
    // old objects are gone.
    void ChangeScene() {
        Scenes::Load("next");
        Loop::Frame();
    }

    // Lines in the order of their arrival, each with its level. Tests address them by index, so an
    // additional line anywhere shifts them.
    std::vector<std::pair<LogLevel, std::string>> lines;
};

using Delays = LibraryTest;
using Trace = LibraryTest;
using Followers = LibraryTest;
using Stopwatch = LibraryTest;
using Dispatcher = LibraryTest;
using Pools = LibraryTest;
using Singles = LibraryTest;
using Ticked = LibraryTest;

}  // namespace

TEST_F(Delays, RunOnceWhenDueAndNeverInsideTheCall) {
    int runs = 0;
    int first = vn::delayCall(0, [&] { runs++; });
    EXPECT_GT(first, 0);
    // The three callbacks add 1, 10 and 100, so the sum tells which have run: 1 after the first
    // frame, 101 while the game clock is paused, 111 after it resumes. Values behind the callback
    // are handed to it when it runs, and the numbers of calls are consecutive.
    EXPECT_EQ(vn::delayCall(0.1f, [&](int by) { runs += by; }, 10), first + 1);
    EXPECT_EQ(vn::delayCallIgnoreTimeScale(
                  0.1f, [&](int a, int b) { runs += a * b; }, 10, 10),
              first + 2);
    EXPECT_EQ(runs, 0);
    Loop::Frame();
    EXPECT_EQ(runs, 1);
    Clock::Pause("test");
    Loop::Run(0.5);
    EXPECT_EQ(runs, 101) << "the game clock stands, the real one goes on";
    Clock::Resume("test");
    Loop::Run(0.5);
    EXPECT_EQ(runs, 111);
    EXPECT_EQ(vn::registeredCallCount(), 0) << "nothing is left of finished calls";
}

TEST_F(Delays, AValueMayConsistOfSeveral) {
    SceneObject& object = SceneObject::Create("panel");
    Plain& part = object.AddComponent<Plain>();
    int sum = 0;
    // Takes the pair as one argument. The library must pass it on whole and not spread its two
    // halves over two parameters.
    auto addPair = [&](std::pair<int, int> by) { sum += by.first * by.second; };
    auto addTuple = [&](std::tuple<int> by) { sum += std::get<0>(by); };
    vn::delayCall(0, addPair, std::pair(10, 10));
    vn::delayCall(0, addPair, std::pair(20, 10), true);
    vn::delayCallIgnoreTimeScale(0, addTuple, std::tuple(1));
    DelayCall(&part, 0, addPair, std::pair(100, 10));
    DelayCallIgnoreTimeScale(&part, 0, addTuple, std::tuple(2));
    DONextFrame(&part, addTuple, std::tuple(3));
    VnDelayCall(&object, 0, addPair, std::pair(200, 10), false);
    // An interval repeats, so it is cancelled after one frame; otherwise it would go on adding
    // 10000.
    int interval = vn::intervalCall(0, addPair, std::pair(100, 100));
    Loop::Frame();
    vn::cancelCall(interval);
    // 100 + 200 + 1 + 1000 + 2 + 3 + 2000 + 10000: each way of scheduling adds its own amount, so
    // a wrong sum tells which is missing or ran twice.
    EXPECT_EQ(sum, 13306);
}

TEST_F(Delays, IntervalsEndFromInside) {
    int runs = 0, id = 0;
    // The final flag makes the first run happen inside this call, when id is still 0. The callback
    // reads id by reference and needs it only in the fourth run, after the assignment.
    id = vn::intervalCall(
        0.1f,
        [&] {
            if (++runs == 4)
                vn::cancelCall(id);
        },
        true);
    EXPECT_EQ(runs, 1);
    Loop::Run(2);
    EXPECT_EQ(runs, 4);
}

TEST_F(Delays, ASceneChangeDropsThemEvenWhenTheirNumberComesAgain) {
    std::string ran;
    int first = vn::delayCall(0.1f, [&] { ran += "old "; });
    vn::delayCallIgnoreTimeScale(0.1f, [&](int) { ran += "old "; }, 1);
    vn::intervalCall(0.1f, [&] { ran += "old "; });
    ChangeScene();
    // Numbering starts again in the new scene. Together with the two long intervals, the new calls
    // take the numbers of all three old ones, so an old timer that looked only at its number would
    // find a live call and run.
    EXPECT_EQ(vn::delayCall(0.3f, [&] { ran += "new"; }), first);
    vn::intervalCall(5, [] {});
    vn::intervalCall(5, [] {});
    Loop::Run(0.5);
    EXPECT_EQ(ran, "new");
}

TEST_F(Delays, CallsOfASceneThatWakesUpStay) {
    std::string ran;
    vn::delayCall(0.1f, [&] { ran += "old "; });
    // The builder runs while the scene is changing. What it schedules belongs to the new scene and
    // must survive the clearing that removes the old call.
    Scenes::SetBuilder([&](const std::string& name, auto add) {
        add(new SceneObject(name));
        vn::delayCall(0.1f, [&] { ran += "new"; });
    });
    ChangeScene();
    Loop::Run(0.3);
    EXPECT_EQ(ran, "new");
}

TEST_F(Delays, RestartingInsideACallKeepsTheNewOne) {
    bool ran = false;
    // vn::init runs while this very call is still being worked through. The tidying up after it
    // must not remove the call registered in between, even if that has the same number.
    vn::delayCall(0, [&] {
        vn::init();
        vn::delayCall(0, [&] { ran = true; });
    });
    Loop::Run(0.1);
    EXPECT_TRUE(ran);
}

TEST_F(Delays, WithoutAHostNothingIsScheduled) {
    vn::dispose();
    EXPECT_EQ(vn::delayCall(0, [] {}), -1);
    // The form with a value still returns a number above 0, so -1 cannot be relied on there.
    EXPECT_GT(vn::delayCall(0, [](int) {}, 1), 0);
}

TEST_F(Delays, BoundCallsEndWithTheirObject) {
    SceneObject& object = SceneObject::Create("panel");
    Plain& part = object.AddComponent<Plain>();
    std::string ran;
    DONextFrame(&part, [&] { ran += "next "; });
    DONextFrame(&part, [&](char c) { ran += c; }, 'x');
    EXPECT_EQ(ran, "");
    Loop::Frame();
    EXPECT_EQ(ran, "next x");

    ran.clear();
    // Used three times: once cut off by switching the object off, once left to finish, once cut
    // off by destruction.
    auto scheduleAll = [&] {
        VnDelayCall(&part, 0.1f, [&] { ran += "component "; });
        VnDelayCall(&object, 0.1f, [&] { ran += "object "; });
        VnDelayCallIgnoreTimescale(&object, 0.1f, [&](int) { ran += "value "; }, 1);
    };
    scheduleAll();
    // The last argument false unties a call from its object being switched off, so this one and
    // the next survive what follows.
    VnDelayCall(&part, 0.1f, [&] { ran += "free "; }, false);
    VnDelayCall(
        &object, 0.12f, [&](const std::string& text) { ran += text; }, std::string("bird "), false);
    Loop::Frame();
    // Switching off drops the bound calls at once. Switching on again before they are due does not
    // bring them back.
    object.SetActive(false);
    object.SetActive(true);
    Loop::Run(0.3);
    EXPECT_EQ(ran, "free bird ");

    // A panel that was closed once runs its calls again.
    scheduleAll();
    Loop::Run(0.3);
    EXPECT_EQ(ran, "free bird component object value ");
    scheduleAll();
    object.Destroy();
    Loop::Run(0.3);
    EXPECT_EQ(ran, "free bird component object value ");
    // Without an object the call is refused with an empty result rather than an exception.
    EXPECT_FALSE(DelayCall(nullptr, 0, [] {}));
}

TEST_F(Delays, TheLastOfAFrameComesAfterItsCallsEvenWhenOneFails) {
    SceneObject& object = SceneObject::Create("panel");
    Plain& part = object.AddComponent<Plain>();
    std::string ran;
    // An exception in a deferred call is logged as one error and must not keep the next one from
    // running.
    DODefer(&part, [] { throw std::runtime_error("broken"); });
    DODefer(&part, [&] { ran += "last "; });
    DOEndOfFrame(&part, [&] { ran += "end"; });
    // Scheduled last but runs first: deferred calls wait until the frame's tweens are through, and
    // the end of the frame comes after those.
    Tween::Call(0, ClockKind::real, [&] { ran += "tween "; });
    Loop::Frame();
    EXPECT_EQ(ran, "tween last end");
    EXPECT_EQ(ErrorLines(), 1);
}

TEST_F(Delays, DeactivationLeavesTasksAloneThatOnlyEndWithTheObject) {
    SceneObject& object = SceneObject::Create("panel");
    bool untilDestroyed = false, untilDisabled = false;
    // The coroutine outlives this call, so token and flag are parameters, which are kept in its
    // frame; captures would belong to the lambda object. The flags are declared earlier and last
    // until the test ends.
    auto wait = [](CancelToken token, bool& done) -> Task<> {
        co_await Delay(0.1, ClockKind::game, token);
        done = true;
    };
    wait(GetCancellationTokenOnDestroy(&object), untilDestroyed);
    wait(GetCancellationTokenWhenDestroyedOrDisabled(&object), untilDisabled);
    // Cancels only the second token, so that task never gets past its co_await.
    object.SetActive(false);
    Loop::Run(0.3);
    EXPECT_TRUE(untilDestroyed);
    EXPECT_FALSE(untilDisabled);
}

TEST_F(Trace, LinesHaveLevelTimeAndColour) {
    // Makes the time in the line predictable, so that it can be compared as a whole. It is a
    // static setting and is reset before the checks.
    Clock::simulated = true;
    vn::traceError("load failed", nullptr, 3);
    // Below the level that is let through by default, which is why two lines arrive and not three.
    vn::trace("not wanted");
    vn::traceWarn("care");
    Clock::simulated = false;
    ASSERT_EQ(lines.size(), 2u);
    EXPECT_EQ(lines[0].first, LogLevel::error);
    EXPECT_EQ(lines[0].second,
              "<color=red>[E] 26-01-05 12:00:00.000] load failed, null, 3</color>");
    EXPECT_EQ(lines[1].first, LogLevel::warning);
    // Let through as a warning, yet it reaches the sink as info. The line names the object by its
    // path in the scene.
    vn::traceWithContext("here", &SceneObject::Create("room"), TraceType::Warn);
    EXPECT_EQ(lines[2].first, LogLevel::info);
    EXPECT_NE(lines[2].second.find("/room"), std::string::npos);
}

TEST_F(Trace, TellsTheHourOfTheFileThatKeepsIt) {
    std::string file = BUILD_DIR "/trace.log";
    // Five hours away from UTC, so a stamp in UTC beside one in local time would show a different
    // hour.
    setenv("TZ", "EST5", 1);
    Log::KeepIn(file);
    EXPECT_EQ(VnFileUtil::GetSpecialPath(SpecialPathMode::LogPath), file);
    vn::traceError("late");
    Log::KeepIn({});
    unsetenv("TZ");
    EXPECT_EQ(VnFileUtil::GetSpecialPath(SpecialPathMode::LogPath), "");
    // 2026-01-05 12:00:00  [E] 26-01-05 12:00:00.000] late
    std::string line = VnFileUtil::ReadText(file);
    // Column 2 skips the century of the file's own stamp, and column 25 is where the stamp behind
    // "[E] " begins. Eleven characters reach to the hour, as in "26-01-05 12"; minutes are left
    // out.
    EXPECT_EQ(line.substr(25, 11), line.substr(2, 11)) << line;
}

namespace {
// Stands for a value that fails while it is turned into text.
struct Broken {
    std::string ToString() const { throw std::runtime_error("no text"); }
};
struct Inner {
    FIELDS(Inner, b)
    std::vector<int> b{1, 2};
};
struct Outer {
    FIELDS(Outer, a, inner)
    int a = 1;
    Inner inner;
};
// Gathers kinds of fields that need their own way of printing: a date, a map, an empty optional,
// an array, a rectangle, a shared pointer and an empty reference.
struct Chest {
    FIELDS(Chest, opened, prices, gift, slots, area, inner, owner)
    DateTimeOffset opened{2026, 1, 5, 12};
    std::map<std::string, int> prices{{"lid", 3}};
    std::optional<int> gift;
    std::array<int, 2> slots{1, 2};
    Rect area{1, 2, 3, 4};
    std::shared_ptr<Inner> inner = std::make_shared<Inner>();
    Ref<SceneObject> owner;
};
// Has begin and end and therefore prints as a list. Once it contains a pointer to itself, printing
// would never finish without a limit on depth.
struct Endless {
    std::vector<Endless*> items;
    auto begin() const { return items.begin(); }
    auto end() const { return items.end(); }
};
}  // namespace

TEST_F(Trace, ADevelopersLineNamesItsFunction) {
    vn::setTraceTypeLevel(TraceType::All);
    int damage = 3;
    vn::trace_(damage);
    vn::trace_("hit", damage);
    vn::trace_();
    ASSERT_EQ(lines.size(), 3u);
    // The body of a test is a method named TestBody. The braces close behind the function's name,
    // and the values follow after a comma, which is missing when there are none.
    EXPECT_TRUE(lines[0].second.ends_with("::TestBody}, 3")) << lines[0].second;
    EXPECT_TRUE(lines[1].second.ends_with("::TestBody}, hit, 3")) << lines[1].second;
    EXPECT_TRUE(lines[2].second.ends_with("::TestBody}")) << lines[2].second;
}

TEST_F(Trace, NoValueStopsALine) {
    Endless endless;
    endless.items.push_back(&endless);
    vn::traceError("before", Broken(), &endless, "after");
    ASSERT_EQ(lines.size(), 1u);
    // The failed value is replaced by the exception's message and the nested one is cut off at
    // some depth; "after" proves that the rest of the line is still written.
    EXPECT_NE(lines[0].second.find("before, <unreadable: no text>, [[["), std::string::npos);
    EXPECT_NE(lines[0].second.find("]]], after"), std::string::npos);
}

namespace {
// Each member asks for its own name from a function whose signature is hard to take apart, or asks
// for the name of its caller.
struct Reporter {
    // The parameter type has parentheses of its own, which must not be mistaken for the start of
    // the parameter list.
    std::string Name(std::function<void()>) { return vn::currentMethodName(); }
    template <class T>
    std::string Any(T) {
        return vn::currentMethodName();
    }
    std::string operator()(int) const { return vn::currentMethodName(); }
    // The angle bracket belongs to the name and does not open a template argument.
    std::string operator<(const Reporter&) const { return vn::currentMethodName(); }
    std::string Inside() const {
        // Inside a lambda the name of the surrounding method is expected.
        return [](int) { return vn::currentMethodName(); }(1);
    }
    // Looking up the caller needs a real stack frame, hence noinline. Appending text after the
    // call also matters: a call in last position could be turned into a jump, and the frame would
    // vanish.
    [[gnu::noinline]] std::string Asker(int) { return vn::parentMethodName() + "?"; }
    [[gnu::noinline]] std::string AskersCaller() { return Asker(1) + vn::methodName(); }
    [[gnu::noinline]] std::string Whole(int, float) {
        return vn::currnetMethodNameAndParams() + " by " + vn::parentMethodNameAndParams();
    }
    [[gnu::noinline]] std::string WholesCaller(const char*) { return Whole(1, 2) + "."; }
    // Asks two levels up, which is the place that calls this method.
    [[gnu::noinline]] std::string Place() { return vn::getLastCallStackInfoString(2) + "."; }
};
}  // namespace

TEST(ValueText, NamesItsPlace) {
    Reporter reporter;
    EXPECT_EQ(reporter.Name({}), "Reporter::Name");
    EXPECT_EQ(reporter.Any(std::function<int(char)>()), "Reporter::Any");
    EXPECT_EQ(reporter(1), "Reporter::operator()");
    EXPECT_EQ(reporter < reporter, "Reporter::operator<");
    EXPECT_EQ(reporter.Inside(), "Reporter::Inside");
    EXPECT_EQ(Reporter().AskersCaller(), "Reporter::AskersCaller?Reporter::AskersCaller");
    // The forms with parameters leave out the class and spell the types as the demangler does, so
    // const char* reads char const*.
    EXPECT_EQ(Reporter().WholesCaller(""), "Whole(int, float) by WholesCaller(char const*).");
    EXPECT_TRUE(vn::getLastCallStackInfoString().starts_with("        ( ObjectsTest.cpp: "));
    // Both sides must stay on one line of source, because they have to report the same place.
    EXPECT_EQ(Reporter().Place(), vn::getLastCallStackInfoString() + ".");
}

TEST(ValueText, ShowsWhatIsInside) {
    using vn::I;
    EXPECT_EQ(I(std::vector<std::vector<int>>{{1, 2}, {3}}), "[[1,2],[3]]");
    EXPECT_EQ(I(OrderedMap<int, std::string>{{1, "a"}}), "[{1:a}]");
    EXPECT_EQ(I(Vec3{1, 2.5f, 0}), "v3(1, 2.5, 0)");
    // Bytes are shown in hexadecimal with their count behind them. Beyond ten, only the first ten
    // are listed, while the count remains that of the whole, here 11.
    EXPECT_EQ(I(Bytes{}), "[](:0)");
    EXPECT_EQ(I(Bytes{1, 10, 255}), "[01,0A,FF](:3)");
    EXPECT_EQ(I(Bytes(11)), "[00,00,00,00,00,00,00,00,00,00, ...](:11)");
    EXPECT_EQ(I(Outer()), "Outer{ a = 1, inner = Inner{ b = [1,2] } }");
    // The date was built without an offset and still shows +09:00, with the month in front.
    EXPECT_EQ(I(Chest()),
              "Chest{ opened = 01/05/2026 12:00:00 +09:00, prices = [{lid:3}], gift = null, "
              "slots = [1,2], area = rect(1, 2, 3, 4), inner = Inner{ b = [1,2] }, owner = null }");
    EXPECT_EQ(I(std::make_shared<Inner>()), "Inner{ b = [1,2] }");
    EXPECT_EQ(I(std::tuple(1, "x")), "(1,x)");
    EXPECT_EQ(I(std::filesystem::path("a/b")), "a/b");
    EXPECT_EQ(I(Ref<SceneObject>()), "null");
    // QD writes bytes as plain decimals, and the given separator applies to the outer list only;
    // the inner one keeps its comma.
    EXPECT_EQ(QD::I(std::vector<Bytes>{{1, 10}, {}}, ";"), "[[1,10];[]]");
    EXPECT_EQ(QD::I(Vec3{1, 2.5f, 0}), "1 2.5 0");
}

TEST_F(Stopwatch, StandsOnceItIsStoppedAndInANewLibrary) {
    vn::stopwatchStart();
    double total = vn::stopwatchStop();
    // Stopping a second time returns the same total instead of measuring on.
    EXPECT_EQ(vn::stopwatchStop(), total);
    EXPECT_EQ(vn::stopwatchDeltaElapsed(), 0);
    vn::stopwatchStart();
    // A new start of the library clears even a stopwatch that is running.
    vn::init();
    EXPECT_EQ(vn::stopwatchStop(), 0);
}

TEST_F(Followers, EaseRestAndWake) {
    SceneObject& object = SceneObject::Create("follower");
    SceneObject& target = SceneObject::Create("target");
    target.SetPosition({10, 5, 0});
    int arrivals = 0;
    // Each axis in "x.y" is followed separately and reports its own arrival, so this move counts
    // two.
    vn::follow(&object, "x.y", &target, 0.5f, nullptr, [&] { arrivals++; });
    Loop::Run(1);
    EXPECT_EQ(object.Position(), (Vec3{10, 5, 0}));
    EXPECT_EQ(arrivals, 2);
    // Only x changes now. The follower had come to rest and has to wake up, and arrivals rises by
    // one, to 3.
    target.SetPosition({0, 5, 0});
    Loop::Run(1);
    EXPECT_EQ(object.Position(), (Vec3{0, 5, 0}));
    EXPECT_EQ(arrivals, 3);
    vn::stopFollow(&object);
    target.SetPosition({3, 3, 3});
    Loop::Run(0.5);
    EXPECT_EQ(object.Position(), (Vec3{0, 5, 0}));
}

TEST_F(Followers, DeadOnesTakeNobodyWithThem) {
    SceneObject* object = &SceneObject::Create("follower");
    SceneObject& target = SceneObject::Create("target");
    vn::follow(object, "x", &target, 0.5f);
    vn::follow(&SceneObject::Create("other"), "localScaleY", &target, 0.5f);
    // First a follower disappears, then the target that the other one still follows. Neither may
    // disturb the rest of the library.
    object->Destroy();
    Loop::Frame();
    target.Destroy();
    int before = vn::frameCount();
    Loop::Run(0.1);
    // A frame lasts 0.02 seconds here, so 0.1 makes five. The count goes on only while the
    // library's host is still running.
    EXPECT_EQ(vn::frameCount(), before + 5);
    EXPECT_EQ(ErrorLines(), 0);
}

TEST_F(Followers, PropertiesByName) {
    SceneObject& object = SceneObject::Create("thing");
    object.SetPosition({1, 2, 3});
    vn::setPropValue(object, "y", 5);
    EXPECT_EQ(object.Position(), (Vec3{1, 5, 3}));
    vn::setPropValue(object, "localScaleX", 2);
    // Reading scaleX works, but setting it has no effect: the 2 set through localScaleX remains.
    vn::setPropValue(object, "scaleX", 7);
    EXPECT_EQ(vn::getPropValue(object, "scaleX"), 2);
    vn::setPropValue(object, "rotZ", 90);
    EXPECT_NEAR(vn::getPropValue(object, "localRotZ"), 90, 1e-3f);
    // Names are matched by exact case, and an unknown one reads as 0 without an exception.
    for (const char* name : {"X", "", "localx", "rot", "colour"})
        EXPECT_EQ(vn::getPropValue(object, name), 0) << name;
}

TEST_F(Dispatcher, KeepsTheOrderOfOtherThreads) {
    std::string ran;
    // Joining the thread puts its posts in the queue before the frame runs. The callbacks change
    // ran only on the main thread, so it needs no lock.
    std::thread([&] {
        VnDispatcher::RunOnMainThread([&] {
            ran += 'a';
            // Posted while the queue is being worked through, it goes behind b and c but still
            // runs in the same frame.
            VnDispatcher::RunOnMainThread([&] { ran += 'd'; });
        });
        VnDispatcher::RunOnMainThread([&] { ran += 'b'; });
        VnDispatcher::RunOnMainThread([&] { ran += 'c'; }, true);
    }).join();
    EXPECT_EQ(ran, "");
    // With true, a call from the main thread runs immediately, so 0 comes first. From the other
    // thread the flag does not help, and c waits its turn.
    VnDispatcher::RunOnMainThread([&] { ran += '0'; }, true);
    Loop::Frame();
    EXPECT_EQ(ran, "0abcd");

    // An exception ends the dispatcher's work for this frame. What was queued behind it is kept
    // and runs in the next one.
    VnDispatcher::RunOnMainThread([] { throw std::runtime_error("broken"); });
    VnDispatcher::RunOnMainThread([&] { ran += 'e'; });
    Loop::Frame();
    EXPECT_EQ(ran, "0abcd");
    Loop::Frame();
    EXPECT_EQ(ran, "0abcde");

    // Atomic because both workers raise it while the main thread reads it.
    std::atomic<int> stopped = 0;
    auto untilStopped = [&](std::stop_token token) {
        while (!token.stop_requested())
            std::this_thread::yield();
        stopped++;
    };
    std::stop_source untilQuit = VnDispatcher::RunAsync(untilStopped);
    // Runs on the thread that asks for the stop, during the quit event. It only posts, so f
    // appears with the next frame.
    std::stop_callback last(untilQuit.get_token(),
                            [&] { VnDispatcher::RunOnMainThread([&] { ran += 'f'; }); });
    // With false the task is not tied to the quit event and has to be stopped through its own
    // source.
    std::stop_source own = VnDispatcher::RunAsync(untilStopped, false);
    AppEvents::eventQuit();
    while (stopped < 1)
        std::this_thread::yield();
    EXPECT_FALSE(own.stop_requested());
    own.request_stop();
    // Both workers refer to locals of this test, so it may not end before each has counted itself.
    while (stopped < 2)
        std::this_thread::yield();
    Loop::Frame();
    EXPECT_EQ(ran, "0abcdef");
}

TEST_F(Pools, GiveTheCopyFreedLast) {
    SceneObject& original = SceneObject::Create("enemy");
    // Three copies are made in advance, and false forbids the pool to grow.
    VnObjectPool* pool = VnObjectPool::CreateObjectPool(&original, "enemy Pool", 3, false);
    EXPECT_EQ(pool->ActiveObjectCount(), 0);
    EXPECT_EQ(pool->AvailableObjectCount(), 3);
    EXPECT_EQ(pool->object->Path(), "/VnObjectPools Container/enemy Pool");
    SceneObject *a, *b, *c, *none;
    EXPECT_TRUE(pool->TryGetNextObject({1, 2, 3}, Quat(), a));
    EXPECT_EQ(a->Position(), (Vec3{1, 2, 3}));
    EXPECT_TRUE(a->ActiveInHierarchy());
    EXPECT_TRUE(pool->TryGetNextObject(b));
    EXPECT_TRUE(pool->TryGetNextObject(c));
    // An empty pool is an ordinary answer: false, a null pointer and no error line.
    EXPECT_FALSE(pool->TryGetNextObject(none));
    EXPECT_EQ(none, nullptr);
    EXPECT_EQ(ErrorLines(), 0);
    // Switching a copy off is enough to give it back, and its position is reset. As the only free
    // copy it is the next one handed out.
    b->SetActive(false);
    EXPECT_EQ(b->Position(), Vec3{});
    SceneObject* again;
    EXPECT_TRUE(pool->TryGetNextObject(again));
    EXPECT_EQ(again, b);
    // Now an empty pool makes a fourth copy instead of refusing.
    pool->AutoResize = true;
    EXPECT_TRUE(pool->TryGetNextObject(none));
    EXPECT_EQ(pool->ActiveObjectCount(), 4);
    pool->ReturnObjectAll();
    EXPECT_EQ(pool->AvailableObjectCount(), 4);
}

TEST_F(Pools, RefillingWhileCopiesAreOutLeavesNoDeadOnes) {
    SceneObject& original = SceneObject::Create("enemy");
    VnObjectPool* pool = VnObjectPool::CreateObjectPool(&original, "enemy Pool", 3);
    SceneObject* copy;
    for (int chapter = 0; chapter < 3; chapter++) {
        // One more than the pool holds, so it has to grow in every round.
        for (int i = 0; i < 4; i++)
            ASSERT_TRUE(pool->TryGetNextObject(copy));
        // Starts again with the original three, although four copies are still out. None of the
        // earlier ones may remain in the lists.
        pool->InstantiatePool();
        EXPECT_EQ(pool->AvailableObjectCount(), 3);
    }
    EXPECT_EQ(ErrorLines(), 0);

    // Somebody else's destruction blocks it until it is filled again, and so does deleting it.
    pool->TryGetNextObject(copy);
    copy->Destroy();
    EXPECT_FALSE(pool->TryGetNextObject(copy));
    EXPECT_EQ(ErrorLines(), 1);
    pool->InstantiatePool();
    EXPECT_TRUE(pool->TryGetNextObject(copy));
    pool->DeletePool(true);
    EXPECT_FALSE(pool->TryGetNextObject(copy));
    pool->InstantiatePool();
    EXPECT_TRUE(pool->TryGetNextObject(copy));
}

TEST_F(Pools, ACopyIsFreeOnlyOnce) {
    SceneObject& original = SceneObject::Create("bubble");
    SceneObject& panel = SceneObject::Create("panel");
    VnObjectPool* pool = VnObjectPool::CreateObjectPool(&original, "bubbles", 2);
    SceneObject* copy;
    pool->TryGetNextObject(copy, &panel);
    panel.SetActive(false);
    // The copy hangs below the panel, so it is switched off together with it and counts as
    // returned.
    EXPECT_EQ(pool->AvailableObjectCount(), 2);
    // It is free already. Returning it again must not enter it twice, or two callers could be
    // given the same copy.
    pool->ReturnObject(copy);
    EXPECT_EQ(pool->AvailableObjectCount(), 2);

    pool->TryGetNextObject(copy, &panel);
    panel.SetActive(true);
    EXPECT_EQ(pool->AvailableObjectCount(), 1);
    // Off returns the copy and on takes it out again, so one of the two remains free.
    panel.SetActive(false);
    panel.SetActive(true);
    EXPECT_EQ(pool->AvailableObjectCount(), 1) << "it is out again with its panel";
    SceneObject* other;
    pool->TryGetNextObject(other);
    EXPECT_NE(other, copy);
}

TEST_F(Pools, SharedOnesLiveAsLongAsTheirScene) {
    SceneObject& original = SceneObject::Create("pet");
    auto make = [&](SceneObject& from) {
        return VnObjectPool::CreateObjectPool(&from, "pets", 2, true, true, true);
    };
    VnObjectPool* pool = make(original);
    // The same original and the same name find the existing pool instead of building another.
    EXPECT_EQ(make(original), pool);
    Ref<VnObjectPool> old = pool;
    ChangeScene();
    EXPECT_FALSE(old);
    // The original went with its scene as well, so a new one is needed. The old pool must not be
    // found again under its name.
    VnObjectPool* fresh = make(SceneObject::Create("pet"));
    EXPECT_EQ(fresh->AvailableObjectCount(), 2);
    EXPECT_EQ(ErrorLines(), 0);
}

namespace {
// The three classes differ only in their base, which decides whether an instance is created on
// demand, must be placed in the scene, or is the first one to appear.
class Lonely : public BehaviourSingleton<Lonely> {
    COMPONENT(Lonely, BehaviourSingleton<Lonely>)
};
REGISTER_COMPONENT(Lonely)
class InScene : public SceneSingleton<InScene> {
    COMPONENT(InScene, SceneSingleton<InScene>)
};
REGISTER_COMPONENT(InScene)
class FirstStays : public SceneDontDestroyedSingleton<FirstStays> {
    COMPONENT(FirstStays, SceneDontDestroyedSingleton<FirstStays>)
};
REGISTER_COMPONENT(FirstStays)
}  // namespace

TEST_F(Singles, EachKindHasItsLife) {
    // Asking creates the object, named after its class in brackets. It stays the same one across a
    // scene change.
    Lonely* one = Lonely::Instance();
    EXPECT_EQ(one->Name(), "[Lonely]");
    EXPECT_EQ(Lonely::Instance(), one);
    ChangeScene();
    EXPECT_EQ(Lonely::Instance(), one);
    // Further instances are numbered from 0 and carry the number in their name.
    EXPECT_EQ(Lonely::CreateMultitonInstance()->Name(), "[Lonely] (0)");
    Lonely* second = Lonely::CreateMultitonInstance();
    EXPECT_EQ(second->MultitonIdx, 1);
    second->object->Destroy();
    // The flag concerns the main instance; the loss of a numbered one leaves it alone.
    EXPECT_FALSE(Lonely::IsDestroyed);
    one->object->Destroy();
    EXPECT_TRUE(Lonely::IsDestroyed);
    EXPECT_EQ(Lonely::Instance()->Name(), "[Lonely] (0)") << "an active one in the scenes counts";
    Lonely::ClearMultitons();

    EXPECT_EQ(InScene::Instance(), nullptr);
    // The comparison has to be false, so the last line must contain the notice that the instance
    // has to be in the scene.
    EXPECT_EQ(lines.back().second.find("== 인스턴스($InScene), 씬에 있어야만 합니다. ==") ==
                  std::string::npos,
              false);
    InScene& placed = SceneObject::Create("placed").AddComponent<InScene>();
    EXPECT_EQ(InScene::Instance(), &placed);

    FirstStays& first = SceneObject::Create("first").AddComponent<FirstStays>();
    SceneObject& copy = SceneObject::Create("copy");
    // Empties itself when its object dies, so it can be tested afterwards, unlike the plain
    // reference. The second component takes its whole object with it as soon as it is added.
    Ref<SceneObject> later = &copy;
    copy.AddComponent<FirstStays>();
    EXPECT_FALSE(later);
    EXPECT_EQ(FirstStays::Instance.Get(), &first);
    EXPECT_TRUE(VnDispatcher::Available);
    EXPECT_EQ(VnDispatcher::Instance->Name(), "<[VnDispatcher]>");
}

TEST_F(Ticked, ByIntervalUntilPausedOrDestroyed) {
    CObject& ticked = SceneObject::Create("ticked").AddComponent<CObject>();
    int starts = 0, ticks = 0, ends = 0;
    // About ten ticks fit into 1.05 seconds; the check allows one more or less, since ticks can
    // only fall on frames.
    ticked.tickIntervalTime = 0.1f;
    ticked.onTickStart = [&](CObject&) { starts++; };
    ticked.onTickInterval = [&](CObject&) { ticks++; };
    ticked.onTickEnd = [&](CObject&) { ends++; };
    Loop::Run(1.05);
    EXPECT_NEAR(ticks, 10, 1);
    EXPECT_EQ(starts, 1);
    // Both the ticks and the object's own time stand still during a pause.
    ticked.pause = true;
    float time = ticked.time;
    Loop::Run(0.5);
    EXPECT_EQ(ticked.time, time);
    ticked.pause = false;
    // Sets the velocity to the step just made, from the origin to (1, 0, 0), without dividing by
    // the frame time.
    ticked.setPos({1, 0, 0});
    EXPECT_EQ(ticked.vel, (Vec3{1, 0, 0}));
    ticked.slideTo({5, 0, 0});
    Loop::Run(0.5);
    EXPECT_EQ(ticked.object->Position(), (Vec3{5, 0, 0}));
    // A rectangle that shows nothing goes through the world as well.
    SceneObject& room = SceneObject::Create("room");
    // Sets the parent off by 50, so a target taken as a local position would end at 150 instead of
    // 100.
    room.SetPosition({50, 0, 0});
    SceneObject& frame = SceneObject::Create("frame", &room);
    frame.AddComponent<RectTransform>();
    frame.AddComponent<CObject>().slideTo({100, 0, 0});
    Loop::Run(0.5);
    EXPECT_NEAR(frame.Position().x, 100, 1e-3);
    // The end is reported during the destruction itself, without waiting for a frame.
    ticked.object->Destroy();
    EXPECT_EQ(ends, 1);
    Loop::Run(0.1);
    EXPECT_EQ(ErrorLines(), 0);
}

// Everything at once: calls that wait, pools in use, followers at work, and the scene goes.
TEST_F(Delays, ASceneChangeInTheMiddleLeavesTheHostWell) {
    int hostObjects = 0;
    for (int round = 0; round < 5; round++) {
        SceneObject& original = SceneObject::Create("enemy");
        SceneObject& panel = SceneObject::Create("panel");
        Plain& part = panel.AddComponent<Plain>();
        VnObjectPool* pool = VnObjectPool::CreateObjectPool(&original, "pool", 5, true, true, true);
        SceneObject* copy;
        // Seven from a pool of five, so it grows by two. Every second copy hangs below the panel
        // and so depends on two owners.
        for (int i = 0; i < 7; i++)
            pool->TryGetNextObject(copy, i % 2 ? &panel : nullptr);
        // After the loop copy is the last one taken, number 6, which has no panel above it but now
        // follows one.
        vn::follow(copy, "x.y.z", &panel, 0.1f);
        vn::follow(&panel, "x", 100, 0.001f);
        // Due after 0.2 seconds, while the scene goes after 0.1; any run of it means a call
        // outlived its scene.
        auto fail = [] { ADD_FAILURE() << "of the old scene"; };
        vn::delayCall(0.2f, fail);
        vn::intervalCall(0.2f, fail);
        DelayCall(&part, 0.2f, fail);
        VnDelayCall(&panel, 0.2f, fail);
        Loop::Run(0.1);
        ChangeScene();
        int before = vn::frameCount();
        Loop::Run(0.5);
        // 0.5 seconds at 0.02 each make 25 frames, so the host has not missed one.
        EXPECT_EQ(vn::frameCount(), before + 25);
        EXPECT_EQ(vn::registeredCallCount(), 0);
        EXPECT_EQ(Routines::Count(), 0);
        if (round == 0)
            hostObjects = Scenes::CountObjects();
        // The first round sets the measure. Anything left over from a scene would make a later
        // round count more.
        EXPECT_EQ(Scenes::CountObjects(), hostObjects);
    }
    EXPECT_EQ(ErrorLines(), 0);
}
