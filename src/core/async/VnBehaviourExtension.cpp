/*
 * Delays callbacks along two paths. Components start a routine on themselves, while objects run a
 * task whose wait carries the object's cancel token. Without lifeCycleThis, both hand the callback
 * to the calls on the library's host. The waits for tasks use the same token, and those in vn take
 * it from the host's object.
 */
#include "core/async/VnBehaviourExtension.h"

#include <cmath>

#include "core/Error.h"
#include "core/log/Vn.h"
#include "core/log/VnUtilBehaviour.h"

// The callback is taken by value, since the routine has to own it after the caller has returned.
static Routine CallLater(float time, ClockKind clock, std::function<void()> callback) {
    co_await Seconds(time, clock);
    callback();
}

RoutineHandle DelayCall(Component* _this, float time, std::function<void()> callback) {
    return _this ? _this->StartRoutine(CallLater(time, ClockKind::game, std::move(callback)))
                 : RoutineHandle();
}
RoutineHandle DelayCallIgnoreTimeScale(Component* _this, float time,
                                       std::function<void()> callback) {
    return _this ? _this->StartRoutine(CallLater(time, ClockKind::real, std::move(callback)))
                 : RoutineHandle();
}
RoutineHandle DONextFrame(Component* _this, std::function<void()> callback) {
    // A wait of zero on the real clock, so a stopped game clock doesn't hold it up.
    return DelayCallIgnoreTimeScale(_this, 0, std::move(callback));
}

// A null component drops the call when lifeCycleThis is set. Otherwise the component isn't looked
// at, and the call is scheduled all the same.
void VnDelayCall(Component* _this, float time, std::function<void()> callback, bool lifeCycleThis) {
    if (lifeCycleThis)
        DelayCall(_this, time, std::move(callback));
    else
        vn::delayCall(time, std::move(callback));
}
void VnDelayCallIgnoreTimescale(Component* _this, float time, std::function<void()> callback,
                                bool lifeCycleThis) {
    if (lifeCycleThis)
        DelayCallIgnoreTimeScale(_this, time, std::move(callback));
    else
        vn::delayCallIgnoreTimeScale(time, std::move(callback));
}

static TaskWait BoundDelay(SceneObject* object, float time, ClockKind clock) {
    if (time < 0)
        throw Error::OutOfRange("time");
    // Rounded to the nearest millisecond, where VnAsync::WaitForSeconds cuts off: 0.0126 becomes
    // 0.013 here and 0.012 there.
    return Delay(std::round(time * 1000) / 1000, clock,
                 GetCancellationTokenWhenDestroyedOrDisabled(object));
}

// A cancelled wait doesn't come back to the next line, so the callback is skipped. The object is
// needed just for its token, before the wait begins. A negative time or a null object throws
// inside the task's body.
static Task<> CallWhileAlive(SceneObject* object, float time, ClockKind clock,
                             std::function<void()> callback) {
    co_await BoundDelay(object, time, clock);
    callback();
}

void VnDelayCall(SceneObject* _this, float time, std::function<void()> callback,
                 bool lifeCycleThis) {
    if (lifeCycleThis)
        CallWhileAlive(_this, time, ClockKind::game, std::move(callback));
    else
        vn::delayCall(time, std::move(callback));
}
void VnDelayCallIgnoreTimescale(SceneObject* _this, float time, std::function<void()> callback,
                                bool lifeCycleThis) {
    if (lifeCycleThis)
        CallWhileAlive(_this, time, ClockKind::real, std::move(callback));
    else
        vn::delayCallIgnoreTimeScale(time, std::move(callback));
}

TaskWait DOYield(SceneObject* _this, LoopTiming timing) {
    // No condition is given, just the token and the moment of the frame. A null object throws
    // here, before there is a wait.
    return {nullptr, GetCancellationTokenWhenDestroyedOrDisabled(_this), timing};
}
TaskWait DOWait(SceneObject* _this, float time) { return BoundDelay(_this, time, ClockKind::game); }
TaskWait DOWaitIgnoreTimeScale(SceneObject* _this, float time) {
    return BoundDelay(_this, time, ClockKind::real);
}

// The action isn't run if the object is deactivated or destroyed before the moment comes.
static Task<> RunAtTiming(SceneObject* object, LoopTiming timing, vn::LaterAction action) {
    co_await DOYield(object, timing);
    action();
}

void DORunTiming(SceneObject* _this, LoopTiming timing, vn::LaterAction action) {
    RunAtTiming(_this, timing, std::move(action));
}

static Routine RunAtEndOfFrame(vn::LaterAction action) {
    co_await EndOfFrame();
    action();
}

void DOEndOfFrame(Component* _this, vn::LaterAction action) {
    // The routine belongs to the component, which must not be null here, unlike in DelayCall.
    _this->StartRoutine(RunAtEndOfFrame(std::move(action)));
}

static SceneObject* Host() {
    VnUtilBehaviour* host = vn::vnUtil();
    // Without a host this is null, and the token lookup behind doYield and doWait throws.
    return host ? host->object : nullptr;
}
TaskWait vn::doYield(LoopTiming timing) { return DOYield(Host(), timing); }
TaskWait vn::doWait(float time, bool ignoreTimescale) {
    return ignoreTimescale ? DOWaitIgnoreTimeScale(Host(), time) : DOWait(Host(), time);
}
