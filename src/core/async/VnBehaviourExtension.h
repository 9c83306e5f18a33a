#pragma once

#include <concepts>
#include <functional>

#include "core/async/DelayCall.h"
#include "core/async/LifeTokens.h"
#include "engine/loop/Routine.h"
#include "engine/scene/SceneObject.h"

// Calls that come later and are bound to a component or object: they are dropped when it goes
// inactive or is destroyed first. Values behind the callback are kept and given to it.
//
//     DONextFrame(this, [this] { Refresh(); });
//     VnDelayCallIgnoreTimescale(this, 0.5f, [this] { Hide(); });

// --- On a component; a missing one gives an empty handle.
RoutineHandle DelayCall(Component* _this, float time, std::function<void()> callback);
RoutineHandle DelayCallIgnoreTimeScale(Component* _this, float time,
                                       std::function<void()> callback);
RoutineHandle DONextFrame(Component* _this, std::function<void()> callback);

template <class F, class... Values>
    requires(sizeof...(Values) >= 1 && sizeof...(Values) <= 4 && std::invocable<F, Values&...>)
RoutineHandle DelayCall(Component* _this, float time, F callback, Values... values) {
    return DelayCall(_this, time, vn::Bind(callback, values...));
}
template <class F, class... Values>
    requires(sizeof...(Values) >= 1 && sizeof...(Values) <= 4 && std::invocable<F, Values&...>)
RoutineHandle DelayCallIgnoreTimeScale(Component* _this, float time, F callback, Values... values) {
    return DelayCallIgnoreTimeScale(_this, time, vn::Bind(callback, values...));
}
template <class F, class... Values>
    requires(sizeof...(Values) >= 1 && sizeof...(Values) <= 4 && std::invocable<F, Values&...>)
RoutineHandle DONextFrame(Component* _this, F callback, Values... values) {
    return DONextFrame(_this, vn::Bind(callback, values...));
}

// --- On a component or an object; without `lifeCycleThis` the library's host keeps the call, and
// only a scene change drops it.
void VnDelayCall(Component* _this, float time, std::function<void()> callback,
                 bool lifeCycleThis = true);
void VnDelayCallIgnoreTimescale(Component* _this, float time, std::function<void()> callback,
                                bool lifeCycleThis = true);
void VnDelayCall(SceneObject* _this, float time, std::function<void()> callback,
                 bool lifeCycleThis = true);
void VnDelayCallIgnoreTimescale(SceneObject* _this, float time, std::function<void()> callback,
                                bool lifeCycleThis = true);

template <class Target, class F, class... Values>
    requires vn::TakesWithFlag<F, Values...>
void VnDelayCall(Target* _this, float time, F callback, Values... values) {
    auto [action, lifeCycleThis] = vn::BindWithFlag(true, callback, values...);
    VnDelayCall(_this, time, std::move(action), lifeCycleThis);
}
template <class Target, class F, class... Values>
    requires vn::TakesWithFlag<F, Values...>
void VnDelayCallIgnoreTimescale(Target* _this, float time, F callback, Values... values) {
    auto [action, lifeCycleThis] = vn::BindWithFlag(true, callback, values...);
    VnDelayCallIgnoreTimescale(_this, time, std::move(action), lifeCycleThis);
}

// --- For tasks. The waits end with a cancellation when the object goes inactive or is destroyed.
TaskWait DOYield(SceneObject* _this, LoopTiming timing = LoopTiming::update);
TaskWait DOWait(SceneObject* _this, float time);
TaskWait DOWaitIgnoreTimeScale(SceneObject* _this, float time);
inline TaskWait DOYield(Component* _this, LoopTiming timing = LoopTiming::update) {
    return DOYield(_this->object, timing);
}
inline TaskWait DOWait(Component* _this, float time) { return DOWait(_this->object, time); }
inline TaskWait DOWaitIgnoreTimeScale(Component* _this, float time) {
    return DOWaitIgnoreTimeScale(_this->object, time);
}

// Starts an action that may wait, at once or at a moment of the frame, and lets it go.
template <class Target, class Action>
void DORun(Target*, Action action) {
    vn::doRun(std::move(action));
}
void DORunTiming(SceneObject* _this, LoopTiming timing, vn::LaterAction action);
inline void DORunTiming(Component* _this, LoopTiming timing, vn::LaterAction action) {
    DORunTiming(_this->object, timing, std::move(action));
}
void DOEndOfFrame(Component* _this, vn::LaterAction action);
inline void DODefer(Component* _this, vn::LaterAction action) {
    DORunTiming(_this, LoopTiming::last, std::move(action));
}

namespace vn {
TaskWait doYield(LoopTiming timing = LoopTiming::update);
TaskWait doWait(float time, bool ignoreTimescale = false);
}  // namespace vn
