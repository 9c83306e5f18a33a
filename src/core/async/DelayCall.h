#pragma once

#include <concepts>
#include <functional>
#include <tuple>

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

// --- With one to three values, kept as they are now and given to the action later. Behind them may
// stand `ignoreTimeScale`. Without a host an id comes back although nothing will run.
namespace delayParts {
int Schedule(float time, std::function<void()> func, ClockKind clock);
int ScheduleInterval(float time, std::function<void()> func);

template <class F, class... Values>
std::function<void()> Bind(F func, std::tuple<Values...> values) {
    return [func = std::move(func), values = std::move(values)]() mutable {
        std::apply(func, values);
    };
}
}  // namespace delayParts

template <class F, class... Values>
requires(sizeof...(Values) >= 1 && sizeof...(Values) <= 3 &&
         std::invocable<F, Values&...>) int delayCall(float time, F func, Values... values) {
    return delayParts::Schedule(time, delayParts::Bind(std::move(func), std::tuple(values...)),
                                ClockKind::game);
}
template <class F, class A>
requires std::invocable<F, A&>
int delayCall(float time, F func, A a, std::same_as<bool> auto ignoreTimeScale) {
    return delayParts::Schedule(time, delayParts::Bind(std::move(func), std::tuple(a)),
                                ignoreTimeScale ? ClockKind::real : ClockKind::game);
}
template <class F, class A, class B>
requires std::invocable<F, A&, B&>
int delayCall(float time, F func, A a, B b, std::same_as<bool> auto ignoreTimeScale) {
    return delayParts::Schedule(time, delayParts::Bind(std::move(func), std::tuple(a, b)),
                                ignoreTimeScale ? ClockKind::real : ClockKind::game);
}
template <class F, class A, class B, class C>
requires std::invocable<F, A&, B&, C&>
int delayCall(float time, F func, A a, B b, C c, std::same_as<bool> auto ignoreTimeScale) {
    return delayParts::Schedule(time, delayParts::Bind(std::move(func), std::tuple(a, b, c)),
                                ignoreTimeScale ? ClockKind::real : ClockKind::game);
}
template <class F, class... Values>
requires(sizeof...(Values) >= 1 && sizeof...(Values) <= 3 &&
         std::invocable<F, Values&...>) int delayCallIgnoreTimeScale(float time, F func,
                                                                     Values... values) {
    return delayParts::Schedule(time, delayParts::Bind(std::move(func), std::tuple(values...)),
                                ClockKind::real);
}
template <class F, class... Values>
requires(sizeof...(Values) >= 1 && sizeof...(Values) <= 2 &&
         std::invocable<F, Values&...>) int intervalCall(float time, F func, Values... values) {
    return delayParts::ScheduleInterval(time,
                                        delayParts::Bind(std::move(func), std::tuple(values...)));
}

// --- Tasks

// Starts an action that may wait, and lets it go on by itself.
template <class Action>
void doRun(Action&& action) {
    action();
}

}  // namespace vn
