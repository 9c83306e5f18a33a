#pragma once

#include <functional>

#include "core/async/BoundCall.h"
#include "engine/loop/Clock.h"
#include "engine/loop/Task.h"

// Calls that come later or again and again. They live on the library's host, so they outlast the
// screen that asked for them; a scene change drops them. Each has an id by which it can be
// cancelled; -1 means that nothing was scheduled.
namespace vn {

int delayCall(float time, std::function<void()> func, bool ignoreTimeScale = false);
int delayCallIgnoreTimeScale(float time, std::function<void()> func);

// With `firstCall` the action runs once before the id comes back.
int intervalCall(float time, std::function<void()> func, bool firstCall = false,
                 bool ignoreTimeScale = false);

void cancelCall(int id);
void cancelAllCall();

// Forgets every call and starts the ids at 1 again.
void restartCalls();
int registeredCallCount();

namespace delayParts {
int Schedule(float time, std::function<void()> func, ClockKind clock);
int ScheduleInterval(float time, std::function<void()> func);
}  // namespace delayParts

// --- With one to three values, kept as they are now and given to the action later. Behind them may
// stand `ignoreTimeScale`. Without a host an id comes back although nothing will run.
template <class F, class... Values>
    requires TakesWithFlag<F, Values...>
int delayCall(float time, F func, Values... values) {
    auto [action, ignoreTimeScale] = BindWithFlag(false, std::move(func), values...);
    return delayParts::Schedule(time, std::move(action),
                                ignoreTimeScale ? ClockKind::real : ClockKind::game);
}
template <class F, class... Values>
    requires Takes<F, Values...>
int delayCallIgnoreTimeScale(float time, F func, Values... values) {
    return delayParts::Schedule(time, Bind(std::move(func), values...), ClockKind::real);
}
template <class F, class... Values>
    requires(sizeof...(Values) <= 2 && Takes<F, Values...>)
int intervalCall(float time, F func, Values... values) {
    return delayParts::ScheduleInterval(time, Bind(std::move(func), values...));
}

// --- Tasks

// Starts an action that may wait, and lets it go on by itself. A lambda that waits keeps its
// captures until it ends.
template <class Action>
void doRun(Action action) {
    if constexpr (requires { action().KeepAlive(nullptr); }) {
        auto kept = std::make_shared<Action>(std::move(action));
        (*kept)().KeepAlive(kept);
    } else {
        action();
    }
}

// A plain action or one that waits, to be started later as doRun does.
class LaterAction : public std::function<void()> {
public:
    template <std::invocable Action>
    LaterAction(Action action) : function([action = std::move(action)] { doRun(action); }) {}
};

}  // namespace vn
