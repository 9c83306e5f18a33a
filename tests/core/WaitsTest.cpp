/*
 * Runs coroutines that wait for time, frames, events and other tasks, and checks when they resume
 * and what they leave behind. Each test gets a restarted loop and one WaitingPart, then moves time
 * on by hand with Loop::Run or Loop::Frame. Nothing that waits for a later frame goes on between
 * those calls, so the order of running and checking matters.
 */
#include <gtest/gtest.h>

#include "core/async/VnAsync.h"
#include "core/async/VnBehaviourExtension.h"
#include "core/log/Vn.h"
#include "core/present/Wiggle.h"
#include "engine/base/Log.h"
#include "engine/gfx/Material.h"
#include "engine/loop/Loop.h"

class WaitingPart : public Component {
    COMPONENT(WaitingPart, Component)
    std::function<void()> inFrame;
    Event<> eventRing;
    void OnFrame() override {
        // The action is taken out before it is called, so it runs in one frame and may set a
        // successor.
        if (auto action = std::exchange(inFrame, nullptr))
            action();
    }
};
REGISTER_COMPONENT(WaitingPart)

namespace {
// WaitEvent finds an event by its text through this table; a name without an entry, such as
// "eventKnock", throws.
const DeclaredMembers<WaitingPart> members{{"eventRing", &WaitingPart::eventRing}};

class LibraryWaits : public testing::Test {
protected:
    LibraryWaits() {
        Loop::Restart();
        vn::init();
        part = &NewPart();
    }
    ~LibraryWaits() override { Loop::Restart(); }
    static WaitingPart& NewPart() {
        return SceneObject::Create("part").AddComponent<WaitingPart>();
    }
    WaitingPart* part;
};

Routine WaitForRing(Component* owner, WaitingPart* source, int* rung) {
    co_await VnAsync::WaitEvent(owner, *source, "eventRing");
    ++*rung;
}

Task<> Fail() {
    // The pause lets the waiting routine settle first, so the exception arrives while somebody
    // already waits.
    co_await Frames(2);
    throw std::runtime_error("the bridge is down");
}
Routine WaitForFailure(bool* over) {
    co_await VnAsync::ToEnumerator(Fail());
    *over = true;
}
}  // namespace

TEST_F(LibraryWaits, AnActionThatWaitsKeepsItsCapturesUntilItEnds) {
    auto count = std::make_shared<int>(0);
    auto action = [&] {
        // A coroutine lambda reads its captures from the closure, not from its own frame. The
        // closure is a temporary here, so whoever runs it must keep it alive until the task ends,
        // or count and part dangle after the wait.
        return [count, part = part]() -> Task<> {
            co_await DOWait(part, 0.2f);
            ++*count;
        };
    };
    vn::doRun(action());
    DORun(part, action());
    DORunTiming(part, LoopTiming::update, action());
    DODefer(part, action());
    DOEndOfFrame(part, action());
    Loop::Run(0.1);
    // Five waiting closures and the local pointer make 6. At 0.1 none of the waits of 0.2 is over;
    // at 0.3 all have counted and let go.
    ASSERT_EQ(count.use_count(), 6);
    Loop::Run(0.2);
    EXPECT_EQ(*count, 5);
    EXPECT_EQ(count.use_count(), 1);
}

TEST_F(LibraryWaits, TheLastTimingComesInTheSameFrame) {
    std::string log;
    part->inFrame = [&] {
        // Both waits begin inside OnFrame. The last timing of that frame is still ahead, while
        // update has to wait for the next one.
        for (LoopTiming timing : {LoopTiming::update, LoopTiming::last})
            vn::doRun([&log, timing]() -> Task<> {
                co_await vn::doYield(timing);
                log += timing == LoopTiming::last ? "last " : "update ";
            });
    };
    Loop::Run(0.02);
    EXPECT_EQ(log, "last ");
    Loop::Run(0.02);
    EXPECT_EQ(log, "last update ");
}

TEST_F(LibraryWaits, AWaitLeavesItsEventWhenItIsRaisedOrItsObjectGoes) {
    int rung = 0;
    WaitingPart& doomed = NewPart();
    part->StartRoutine(WaitForRing(&doomed, part, &rung));
    EXPECT_FALSE(part->eventRing.Empty());
    // The routine runs on part and the event is part's too; just the owner handed to WaitEvent
    // dies. Its end alone must take the listener off.
    doomed.object->Destroy();
    EXPECT_TRUE(part->eventRing.Empty());

    part->StartRoutine(WaitForRing(part, part, &rung));
    Task<> task = VnAsync::WaitSerializableEvent(part, part->eventRing);
    auto captured = std::make_shared<int>();
    VnEventExtenstion::AddListenerOnce(part->eventRing, [captured] {});
    part->eventRing();
    // A listener for one ring drops its closure as soon as it is rung, before another frame runs.
    EXPECT_EQ(captured.use_count(), 1);
    Loop::Run(0.04);
    // The count is 1 and not 2, since the wait of the destroyed owner never got its ring.
    EXPECT_EQ(rung, 1);
    EXPECT_TRUE(task.IsDone());
    EXPECT_THROW(VnAsync::WaitEvent(*part, "eventKnock"), Error);
}

TEST_F(LibraryWaits, AFailureIsReportedAlthoughARoutineWaitsForIt) {
    std::string log;
    Log::SetSink([&](LogLevel, std::string_view line) { log += line; });
    bool over = false;
    part->StartRoutine(WaitForFailure(&over));
    Loop::Run(0.2);
    // The sink writes into the local log, so it has to be taken off before that string dies.
    Log::SetSink({});
    EXPECT_FALSE(over);
    EXPECT_NE(log.find("the bridge is down"), std::string::npos) << log;
}

TEST_F(LibraryWaits, WaitsThatAreOverLeaveNothingOnTheirObject) {
    for (int i = 0; i < 50; i++) {
        VnAsync::WaitSerializableEvent(part, part->eventRing);
        part->eventRing();
        Loop::Frame();
    }
    // Fifty waits have ended by now; if each left its listener behind, the list would hold 50.
    EXPECT_LE(part->GetComponent<LifeTokens>()->listeners.size(), 1u);
}

TEST_F(LibraryWaits, AWiggleCanBeAwaited) {
    Task<> wiggle = TweenVnExtension::DOWiggle(part->object, {.dur = 0.3f});
    Loop::Run(0.4);
    // The whole movement goes out and back, so it outlasts dur: still under way at 0.4, over by
    // 0.7.
    EXPECT_FALSE(wiggle.IsDone()) << "it is on its way back";
    Loop::Run(0.3);
    EXPECT_TRUE(wiggle.IsDone());
}

TEST_F(LibraryWaits, ShadersKnowTheRealTimeWhileTheGameStands) {
    Clock::Pause("test");
    Loop::Run(40);
    // The clock has been paused for the whole run of 40, yet this value has reached 2, a twentieth
    // of it.
    EXPECT_NEAR(Material::Globals().GetFloat("_UNSCALED_TIME_X"), 2, 0.01);
    EXPECT_NEAR(Material::Globals().GetFloat("_UNSCALED_TIME_W"), 20, 0.01);
}
