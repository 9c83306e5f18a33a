#pragma once

#include <concepts>
#include <functional>
#include <tuple>
#include <utility>

// Values that stand behind a callback in a call: they are kept as they are now and given to it when
// its time comes. One more, a bool that the callback doesn't take, is the caller's own choice:
//
//     vn::delayCall(1, [](int amount) { ... }, 5);
//     vn::delayCall(1, [](int amount) { ... }, 5, true);  // in real time
namespace vn {

template <class F, class... Values>
std::function<void()> Bind(F func, std::tuple<Values...> values) {
    return [func = std::move(func), values = std::move(values)]() mutable {
        std::apply(func, values);
    };
}

template <class F, class... Values>
concept Takes = sizeof...(Values) >= 1 && sizeof...(Values) <= 3 && std::invocable<F, Values&...>;

template <class... Values>
constexpr auto AllButLast(std::tuple<Values...> values) {
    return [&]<size_t... i>(std::index_sequence<i...>) {
        return std::tuple(std::get<i>(values)...);
    }(std::make_index_sequence<sizeof...(Values) - 1>());
}
template <class F, class Tuple>
constexpr bool TakesTuple = false;
template <class F, class... Values>
constexpr bool TakesTuple<F, std::tuple<Values...>> = Takes<F, Values...>;

template <class F, class... Values>
concept TakesWithFlag =
    Takes<F, Values...> ||
    (sizeof...(Values) >= 2 &&
     std::same_as<std::tuple_element_t<sizeof...(Values) - 1, std::tuple<Values...>>, bool> &&
     TakesTuple<F, decltype(AllButLast(std::declval<std::tuple<Values...>>()))>);

struct BoundCall {
    std::function<void()> action;
    bool flag;
};
template <class F, class... Values>
BoundCall BindWithFlag(bool flagWhenMissing, F func, Values... values) {
    std::tuple all(std::move(values)...);
    if constexpr (Takes<F, Values...>)
        return {Bind(std::move(func), std::move(all)), flagWhenMissing};
    else
        return {Bind(std::move(func), AllButLast(all)), std::get<sizeof...(Values) - 1>(all)};
}

}  // namespace vn
