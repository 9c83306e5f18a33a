/*
 * Tests the order and the lifetime rules of scene objects, and of the events, routines, tweens,
 * scene loads and background work around them. A Witness writes each hook into the shared journal
 * and then calls during, through which a test can hide, destroy or switch objects in the middle of
 * a hook. The tests drive time themselves with Loop::Run or Loop::Frame and compare the journal or
 * counters afterwards. SetUp resets the loop, the journal and the callback, since all three are
 * shared between tests.
 */
#include <gtest/gtest.h>
#include <unistd.h>

#include <atomic>
#include <thread>

#include "engine/base/Log.h"
#include "engine/loop/Loop.h"
#include "engine/loop/Routine.h"
#include "engine/loop/Task.h"
#include "engine/loop/Tween.h"
#include "engine/scene/Scene.h"

namespace {
// Holds entries of a name, a hook letter and a space: "ae " says that a was enabled.
std::string journal;
std::function<void(const std::string& name, const std::string& hook)> during;

// Writes down every hook and lets a test do something from inside one.
class Witness : public Component {
    // Only partner and number are listed, so a copy takes these over but not the listeners of
    // event, as ACopyPointsIntoItself expects.
    COMPONENT(Witness, Component, partner, number)
    void OnCreated() override { Note("c"); }
    void OnEnabled() override { Note("e"); }
    void OnFirstRun() override { Note("f"); }
    void OnStep() override { Note("s"); }
    void OnFrame() override { Note("u"); }
    void OnDisabled() override { Note("d"); }
    void OnDestroyed() override { Note("x"); }
    Ref<Witness> partner;
    int number = 0;
    Event<> event;
    int heard = 0;
    void Hear() { ++heard; }

private:
    // Writes before it calls during, so the entry is there even if the callback destroys this
    // object. For the same reason nothing after the callback may touch the component.
    void Note(const std::string& hook) {
        journal += Name() + hook + " ";
        if (during)
            during(Name(), hook);
    }
};
REGISTER_COMPONENT(Witness)

class SceneRules : public testing::Test {
protected:
    void SetUp() override {
        Loop::Restart();
        journal.clear();
        // The callback refers to local variables of the test that set it and must not outlive
        // them.
        during = nullptr;
    }
    // On an active object AddComponent runs OnCreated and OnEnabled at once, so a callback set
    // after Make misses both. Under an inactive parent they wait until it is switched on.
    Witness& Make(const std::string& name, SceneObject* parent = nullptr) {
        return SceneObject::Create(name, parent).AddComponent<Witness>();
    }
    // Empties the journal as it reads it, so each comparison covers only the hooks since the last
    // one.
    std::string Journal() { return std::exchange(journal, ""); }
};
}  // namespace

TEST_F(SceneRules, HooksOfASubtreeKeepTheirOrder) {
    SceneObject& root = SceneObject::Create("r");
    root.SetActive(false);
    root.AddComponent<Witness>();
    Make("a", &root);
    EXPECT_EQ(Journal(), "");
    root.SetActive(true);
    // The whole subtree is created before any of it is enabled, parents first. A component can
    // therefore count on the others being created when its OnEnabled runs.
    EXPECT_EQ(Journal(), "rc ac re ae ");
    // Long enough for one step and one frame. All first runs come before the steps, and the steps
    // before the frames.
    Loop::Run(0.02);
    EXPECT_EQ(Journal(), "rf af rs as ru au ");
    root.SetActive(false);
    root.SetActive(true);
    // Switching on again repeats OnEnabled but not OnCreated.
    EXPECT_EQ(Journal(), "rd ad re ae ");
    root.Destroy();
    // Both are disabled before either is destroyed.
    EXPECT_EQ(Journal(), "rd ad rx ax ");
}

TEST_F(SceneRules, AnObjectThatHidesItselfWhileCreatedIsNeitherEnabledNorDisabled) {
    SceneObject& root = SceneObject::Create("r");
    root.SetActive(false);
    root.AddComponent<Witness>();
    Make("a", &root);
    during = [&](auto name, auto hook) {
        if (name == "r" && hook == "c")
            root.SetActive(false);
    };
    root.SetActive(true);
    // The root went inactive before its child was reached, so the child is not even created, and
    // without an "e" there is no "d" either.
    EXPECT_EQ(Journal(), "rc ");
    during = nullptr;
    root.SetActive(true);
    // What was left undone is made up for: only a is still to be created, then both are enabled.
    EXPECT_EQ(Journal(), "ac re ae ");
}

TEST_F(SceneRules, AnObjectMayDestroyItselfFromItsHooks) {
    for (std::string hook : {"c", "e", "f", "s", "u", "d"}) {
        Witness& witness = Make("o");
        Ref<SceneObject> object = witness.object;
        // The check of object keeps the callback from using a reference that already reads none.
        during = [&](auto, auto now) {
            if (now == hook && object)
                object->Destroy();
        };
        // Adding ran the first two hooks already; begin again for those.
        if (hook == "c" || hook == "e") {
            object->AddComponent<Witness>();
        }
        Loop::Run(0.04);
        // Only for "d" does the object still live here; hiding it runs that hook.
        if (object)
            object->SetActive(false);
        EXPECT_FALSE(object) << hook;
        EXPECT_EQ(Scenes::CountObjects(), 0) << hook;
        // The callback refers to hook and object of this round, and the next Make would call it.
        during = nullptr;
        Journal();
    }
}

TEST_F(SceneRules, ReferencesReadNoneAfterDestruction) {
    Witness& witness = Make("o");
    Ref<Witness> reference = &witness;
    Ref<Witness> never;
    witness.object->Destroy();
    // Destroyed and never set compare equal, but IsNullReference still tells them apart. Using a
    // destroyed one throws instead of reaching into freed memory.
    EXPECT_TRUE(reference == never);
    EXPECT_FALSE(reference.IsNullReference());
    EXPECT_THROW(reference->Hear(), std::logic_error);
    // Lets the loop finish the destruction before another object is made, which might take over
    // the place; the old reference must not come to point to it.
    Loop::Run(0.02);
    Make("other");
    EXPECT_FALSE(reference);
}

TEST_F(SceneRules, ACopyPointsIntoItself) {
    Witness& outside = Make("outside");
    Witness& root = Make("root");
    Witness& child = Make("child", root.object);
    root.partner = &child;
    root.number = 7;
    child.partner = &outside;
    root.event.Add(&outside, &Witness::Hear);
    SceneObject& copy = Instantiate(*root.object);
    EXPECT_EQ(copy.name, "root(Clone)");
    Witness& copied = *copy.GetComponent<Witness>();
    // A reference to something inside the copied tree is turned to its counterpart in the copy,
    // while one that leads outside stays as it was.
    EXPECT_EQ(copied.partner, copy.Child(0)->GetComponent<Witness>());
    EXPECT_EQ(copied.partner->partner, &outside);
    EXPECT_EQ(copied.number, 7);
    copied.event();
    // The listener was added to the source at run time and is not copied with it.
    EXPECT_EQ(outside.heard, 0);
}

TEST_F(SceneRules, ARaiseReachesExactlyThoseWhoWereThere) {
    Witness &speaker = Make("s"), &first = Make("1"), &second = Make("2"), &third = Make("3");
    // While the raise is under way, the first listener removes the second, adds the third and
    // destroys itself.
    speaker.event.Add(&first, [&] {
        speaker.event.Remove(&second, &Witness::Hear);
        speaker.event.Add(&third, &Witness::Hear);
        first.object->Destroy();
    });
    speaker.event.Add(&second, &Witness::Hear);
    speaker.event();
    // The first raise still reaches second and does not yet reach third; the changes count from
    // the next raise on.
    EXPECT_EQ(second.heard, 1);
    EXPECT_EQ(third.heard, 0);
    speaker.event();
    // Still 1, because second was removed; third now hears for the first time.
    EXPECT_EQ(second.heard, 1);
    EXPECT_EQ(third.heard, 1);
    // A speaker may go while it speaks.
    speaker.event.Add(&second, [&] { speaker.object->Destroy(); });
    speaker.event.Add(&second, &Witness::Hear);
    speaker.event();
    // The second listener is reached although a handler destroyed the speaker, and with it the
    // event, during the raise.
    EXPECT_EQ(second.heard, 2);
}

namespace {
// Counts once at the start and once more after each frame. The counter is a reference, so it must
// live longer than the routine.
Routine Count(int& counter) {
    while (true) {
        ++counter;
        co_await NextFrame();
    }
}
// Waits on the real clock, so a paused game clock does not hold it up.
Routine Outer(int& counter) {
    co_await Seconds(0.1, ClockKind::real);
    counter = 100;
}
}  // namespace

TEST_F(SceneRules, RoutinesEndWithTheirObject) {
    int count = 0;
    Witness& witness = Make("o");
    RoutineHandle routine = witness.StartRoutine(Count(count));
    // StartRoutine runs the body up to its first co_await before it returns.
    EXPECT_EQ(count, 1);
    witness.enabled = false;
    Loop::Run(0.04);
    // Two frames of 0.02 add two. Disabling the component does not stop its routine; only hiding
    // the object does, and showing it again does not bring the routine back.
    EXPECT_EQ(count, 3);
    witness.object->SetActive(false);
    EXPECT_FALSE(routine.IsRunning());
    witness.object->SetActive(true);
    Loop::Run(0.04);
    EXPECT_EQ(count, 3);
    int lines = Log::ErrorCount();
    witness.object->SetActive(false);
    EXPECT_FALSE(witness.StartRoutine(Count(count)).IsRunning());
    // Starting on an inactive object gives a handle that is not running and logs one error.
    EXPECT_EQ(Log::ErrorCount(), lines + 1);
}

TEST_F(SceneRules, APausedGameClockStopsStepsButNotFrames) {
    Make("o");
    Loop::Run(0.02);
    Journal();
    Clock::Pause("test");
    int counter = 0;
    SceneObject& other = SceneObject::Create("t");
    other.AddComponent<Witness>().StartRoutine(Outer(counter));
    Journal();
    other.SetActive(true);
    Loop::Run(0.2);
    // Steps follow the game clock and stand still; frames go on, and so does the wait on the real
    // clock.
    EXPECT_EQ(journal.find("os"), std::string::npos);
    EXPECT_NE(journal.find("ou"), std::string::npos);
    EXPECT_EQ(counter, 100);
    Clock::Resume("test");
    Clock::SetFactor("speed", 3);
    Journal();
    Loop::Run(0.02);
    // At factor 3 a frame of 0.02 s is 0.06 s of game time, enough for several steps of 0.02 s.
    // The first twelve characters show two of them, each going through both objects before the
    // next begins.
    EXPECT_EQ(journal.substr(0, 12), "os ts os ts ");
}

TEST_F(SceneRules, TheGameCatchesUpAfterSlowFrames) {
    // Turned off so that Loop::Frame holds back time as it does for a player; the old value is put
    // back at the end because the setting is shared.
    bool before = std::exchange(Clock::simulated, false);
    for (int i = 0; i < 20; ++i)
        Loop::Frame(i % 4 == 0 ? 0.3 : 0.02);
    // Five frames of 0.3 and fifteen of 0.02 make 1.8 s, which is 90 steps of 0.02 s. Nothing may
    // be lost, though the long frames are spread over the following ones.
    EXPECT_NEAR(Clock::GameTime(), 1.8, 1e-6);
    EXPECT_EQ(Clock::Steps(), 90);
    EXPECT_FALSE(Loop::IsBehind());
    Loop::Frame(3600);
    EXPECT_NEAR(Clock::GameDelta(), 0.1, 1e-6) << "never much at once";
    for (int i = 0; i < 50; ++i)
        Loop::Frame(0.02);
    // Of the hour, 0.1 s passes in its own frame and 1 s is made up for later; the last 1 is the
    // fifty frames of 0.02 s, and the rest is dropped.
    EXPECT_NEAR(Clock::GameTime(), 1.8 + 1 + 0.1 + 1, 1e-6) << "nobody lives through an hour";
    Clock::simulated = before;
}

TEST_F(SceneRules, ATweenMayBeKilledFromItsOwnCallback) {
    float value = 0;
    int completed = 0;
    auto make = [&] {
        return Tween::To([&] { return value; }, [&](float v) { value = v; }, 1.0f, 0.1f,
                         ClockKind::game);
    };
    Tween tween = make();
    tween.SetEase(Ease::Linear).OnUpdate([&] { tween.Kill(); }).OnComplete([&] { ++completed; });
    Loop::Run(0.2);
    // The first frame covers 0.02 of 0.1 s, a fifth of the way. The kill in OnUpdate leaves the
    // value there and does not call OnComplete.
    EXPECT_NEAR(value, 0.2f, 1e-4f);
    EXPECT_EQ(completed, 0);
    EXPECT_FALSE(tween.IsActive());

    Tween whole = make();
    // Kill(true) completes the tween first, and the callback asks for the same again; it must run
    // once and not call itself without end.
    whole.OnComplete([&] { ++completed, whole.Kill(true); });
    whole.Kill(true);
    EXPECT_EQ(value, 1);
    EXPECT_EQ(completed, 1);

    // With endless loops there is no last round to go to, so Complete must end the sequence
    // instead of playing round after round.
    Sequence endless = Sequence::Make(ClockKind::real);
    endless.Append(make()).AppendInterval(1).SetLoops(-1);
    Loop::Run(0.2);
    endless.Complete();
    EXPECT_FALSE(endless.IsActive());
}

TEST_F(SceneRules, SequencesGoBackTheWayTheyCame) {
    float value = 0;
    int marks = 0;
    auto to = [&](float end) {
        return Tween::To([&] { return value; }, [&](float v) { value = v; }, end, 1.0f,
                         ClockKind::real)
            .SetEase(Ease::Linear);
    };
    Sequence sequence = Sequence::Make(ClockKind::real);
    // Both tweens are made while value is 0, yet the second goes from 1 to 3: its start is read
    // when its turn comes.
    sequence.Append(to(1)).AppendCallback([&] { ++marks; }).Append(to(3));
    sequence.SetLoops(-1, TweenLoop::yoyo);
    // One way takes 2 s. The checks fall at 0.5, 1.5, 2.5, 3.5, 4.5 and 5.5 s: at 2.5 s it is on
    // its way back and stands where it was at 1.5 s, halfway from 1 to 3.
    for (auto [seconds, expected] : std::initializer_list<std::pair<double, float>>{
             {.5, .5f}, {1, 2}, {1, 2}, {1, .5f}, {1, .5f}, {1, 2}}) {
        Loop::Run(seconds);
        EXPECT_NEAR(value, expected, .05f) << Clock::RealTime();
    }
    // The callback's place is passed at 1, 3 and 5 s, but the way back at 3 s does not call it.
    EXPECT_EQ(marks, 2);
    sequence.Kill();
}

TEST_F(SceneRules, LinkedTweensHeedOnlyTheirOwnObject) {
    SceneObject& hidden = SceneObject::Create("hidden");
    SceneObject& other = SceneObject::Create("other");
    hidden.SetActive(false);
    int calls = 0, kills = 0;
    auto make = [&](TweenLink link) {
        return Tween::Call(1, ClockKind::real, [&] { ++calls; })
            .OnKill([&] { ++kills; })
            .Link(&hidden, link);
    };
    // The object is hidden already; only becoming hidden would kill the tween, so it runs to its
    // end.
    make(TweenLink::killOnDisable);
    other.SetActive(false);
    EXPECT_EQ(kills, 0);
    Loop::Run(1.1);
    EXPECT_EQ(calls, 1);

    make(TweenLink::killOnDestroy);
    hidden.Destroy();
    Loop::Run(1.1);
    EXPECT_EQ(calls, 1) << "nothing is left to be moved";
    // A tween that ends by itself calls OnKill too, so the first one counts here beside the one
    // killed with its object.
    EXPECT_EQ(kills, 2);
}

TEST_F(SceneRules, AKeptTweenBeginsAnewWithItsDelay) {
    float value = 5;
    Tween tween =
        Tween::To([&] { return value; }, [&](float v) { value = v; }, 1.0f, .1f, ClockKind::real);
    int done = 0;
    tween.SetDelay(.5f).KeepWhenDone().OnComplete([&] { ++done; });
    // Changed after the tween was made: the start is read when it begins to move, so Restart goes
    // back to 0 and not to 5.
    value = 0;
    Loop::Run(1);
    EXPECT_TRUE(tween.IsActive() && !tween.IsPlaying());
    tween.Restart();
    EXPECT_EQ(value, 0);
    // Still within the delay of 0.5 s, which Restart begins again; 0.3 s later, delay and movement
    // are both over.
    Loop::Run(.4);
    EXPECT_EQ(value, 0);
    Loop::Run(.3);
    EXPECT_EQ(value, 1);
    EXPECT_EQ(done, 2);

    // Ends the tween from inside its own update. It must complete exactly once more, and the kill
    // outweighs KeepWhenDone.
    tween.OnUpdate([&] { tween.Kill(true); });
    tween.Restart();
    Loop::Run(1);
    EXPECT_EQ(value, 1);
    EXPECT_EQ(done, 3);
    EXPECT_FALSE(tween.IsActive());
}

TEST_F(SceneRules, AComponentMayDestroyItselfWhileItIsDestroyed) {
    Witness& witness = Make("a");
    during = [&](const std::string&, const std::string& hook) {
        // The second call comes while the first is still at work; each hook may appear only once
        // all the same.
        if (hook == "d")
            SceneObject::Destroy(witness);
    };
    SceneObject::Destroy(witness);
    EXPECT_EQ(Journal(), "ac ae ad ax ");
    Loop::Run(.02);
}

TEST_F(SceneRules, ALoadWaitsUntilItMayShowAndKeepsItsOrder) {
    Make("old");
    Make("kept");
    Scenes::Keep(*Scenes::Find("kept"));
    Witness& ear = *Scenes::Find("kept")->GetComponent<Witness>();
    // The new roots are built while the old scene still runs, so their hooks must wait until the
    // load is activated.
    Scenes::SetBuilder([](const std::string&, const std::function<void(SceneObject*)>& add) {
        for (const char* name : {"a", "b"}) {
            auto* root = new SceneObject(name);
            root->AddComponent<Witness>();
            add(root);
        }
    });
    Scenes::eventUnloaded.Add(&ear, [](const std::string&) { journal += "unloaded "; });
    Scenes::eventLoaded.Add(&ear, [](const std::string&) { journal += "loaded "; });
    auto load = Scenes::LoadInBackground("next");
    load->activate = false;
    EXPECT_EQ(load->Progress(), 0);
    Loop::Run(.1);
    // Built but held back, a load stands at .9; 1 means that the new scene is shown.
    EXPECT_EQ(load->Progress(), .9f);
    EXPECT_TRUE(Scenes::Find("old"));
    Journal();
    load->activate = true;
    Loop::Run(.02);
    EXPECT_EQ(load->Progress(), 1);
    // The old scene finishes its step and frame before it goes. Only after "unloaded" are the new
    // roots created, all of them before the first is enabled, and "loaded" comes last.
    EXPECT_EQ(Journal(), "olds kepts oldu keptu oldd oldx unloaded ac bc ae be loaded ");
    Scenes::SetBuilder(nullptr);
}

TEST_F(SceneRules, WhatACreatedHookSwitchesOnWaitsForTheOthers) {
    SceneObject& root = SceneObject::Create("root");
    root.SetActive(false);
    Witness& a = Make("a", &root);
    Make("b", &root);
    during = [&](const std::string& name, const std::string& hook) {
        if (name == "a" && hook == "c")
            a.enabled = false, a.enabled = true;
    };
    root.SetActive(true);
    // Enabling a from its OnCreated must not run ahead of b's creation, nor enable a twice.
    EXPECT_EQ(Journal(), "ac bc ae be ");
}

TEST(Workers, GoOnWhereTheEndOfWorkStartsMore) {
    std::atomic<bool> done = false;
    // A shared_ptr that holds null still calls its deleter. It runs when the last owner goes,
    // which is the closure of the work below, and so new work is started while finished work is
    // being cleared away.
    std::shared_ptr<void> held(nullptr, [&](void*) { workers::Start([&] { done = true; }); });
    workers::Start([held = std::move(held)] {});
    while (!done)
        std::this_thread::yield();
}

TEST(WorkersDeathTest, StuckWorkDoesNotKeepTheProgram) {
    // Starts the program anew for the child instead of only forking, which matters with threads
    // about.
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    EXPECT_EXIT(
        {
            alarm(15);  // ends it with a signal, if it waits for the work
            std::atomic<bool> busy = false;
            workers::Start([&] {
                // Tells the main thread that the work is truly running, so that exit does not come
                // before it has begun.
                busy = true;
                busy.notify_all();
                while (true) {
                    Log::Error("stuck");
                    usleep(100);
                }
            });
            busy.wait(false);
            exit(0);
        },
        testing::ExitedWithCode(0), "");
}

TEST_F(SceneRules, ATweenOnAStandingClockLeavesItsValueAlone) {
    float value = 0;
    Tween::To([&] { return value; }, [&](float v) { value = v; }, 1.0f, 1.0f, ClockKind::game);
    Loop::Run(.1);
    Clock::Pause("test");
    // Changed from outside while the clock stands: a tween that wrote its value each frame
    // regardless would undo this.
    value = 5;
    Loop::Run(.1);
    EXPECT_EQ(value, 5);
    Clock::Resume("test");
    Loop::Run(1);
    EXPECT_EQ(value, 1);
}
