#pragma once

#include <concepts>
#include <functional>
#include <tuple>
#include <utility>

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

template <class F, class... Values>
std::function<void()> Bind(F func, std::tuple<Values...> values) {
    return [func = std::move(func), values = std::move(values)]() mutable {
        std::apply(func, values);
    };
}

// The first `count` of the values are what the callback takes.
template <class F, size_t count, class... Values>
constexpr bool TakesFirst = []<size_t... i>(std::index_sequence<i...>) {
    return std::invocable<F, std::tuple_element_t<i, std::tuple<Values...>>&...>;
}
(std::make_index_sequence<count>());

template <class F, class... Values>
concept TakesAll = sizeof...(Values) >= 1 &&
                   sizeof...(Values) <= 3 && std::invocable<F, Values&...>;
template <class F, class... Values>
concept TakesAllButFlag =
    sizeof...(Values) >= 2 && sizeof...(Values) <= 4 &&
    std::same_as<std::tuple_element_t<sizeof...(Values) - 1, std::tuple<Values...>>,
                 bool>&& TakesFirst<F, sizeof...(Values) - 1, Values...>;
template <class F, class... Values>
concept Callback = TakesAll<F, Values...> || TakesAllButFlag<F, Values...>;

struct BoundCall {
    std::function<void()> action;
    bool flag;
};
// A last value that the callback doesn't take is the caller's flag.
template <class F, class... Values>
BoundCall Split(bool flagWhenMissing, F func, Values... values) {
    std::tuple all(std::move(values)...);
    if constexpr (TakesAll<F, Values...>) {
        return {Bind(std::move(func), std::move(all)), flagWhenMissing};
    } else {
        constexpr size_t last = sizeof...(Values) - 1;
        return [&]<size_t... i>(std::index_sequence<i...>)->BoundCall {
            return {Bind(std::move(func), std::tuple(std::get<i>(all)...)), std::get<last>(all)};
        }
        (std::make_index_sequence<last>());
    }
}
}  // namespace delayParts

// --- With one to three values, kept as they are now and given to the action later. Behind them may
// stand `ignoreTimeScale`. Without a host an id comes back although nothing will run.
template <class F, class... Values>
requires delayParts::Callback<F, Values...>
int delayCall(float time, F func, Values... values) {
    auto [action, ignoreTimeScale] = delayParts::Split(false, std::move(func), values...);
    return delayParts::Schedule(time, std::move(action),
                                ignoreTimeScale ? ClockKind::real : ClockKind::game);
}
template <class F, class... Values>
requires delayParts::TakesAll<F, Values...>
int delayCallIgnoreTimeScale(float time, F func, Values... values) {
    return delayParts::Schedule(time, delayParts::Bind(std::move(func), std::tuple(values...)),
                                ClockKind::real);
}
template <class F, class... Values>
requires(sizeof...(Values) <= 2 &&
         delayParts::TakesAll<F, Values...>) int intervalCall(float time, F func,
                                                              Values... values) {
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
