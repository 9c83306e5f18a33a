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
std::function<void()> Bind(F func, Values... values) {
    return [func = std::move(func), ... values = std::move(values)]() mutable {
        std::invoke(func, values...);
    };
}

template <class F, class... Values>
concept Takes = sizeof...(Values) >= 1 && sizeof...(Values) <= 3 && std::invocable<F, Values&...>;

// The first of the values, as many as there are indices.
template <class F, class Tuple, size_t... i>
constexpr bool TakesFirst(std::index_sequence<i...>) {
    return Takes<F, std::tuple_element_t<i, Tuple>...>;
}
template <class F, class... Values>
concept TakesWithFlag =
    Takes<F, Values...> ||
    (sizeof...(Values) >= 2 &&
     std::same_as<std::tuple_element_t<sizeof...(Values) - 1, std::tuple<Values...>>, bool> &&
     TakesFirst<F, std::tuple<Values...>>(std::make_index_sequence<sizeof...(Values) - 1>()));

struct BoundCall {
    std::function<void()> action;
    bool flag;
};
template <class F, class... Values>
BoundCall BindWithFlag(bool flagWhenMissing, F func, Values... values) {
    if constexpr (Takes<F, Values...>) {
        return {Bind(std::move(func), std::move(values)...), flagWhenMissing};
    } else {
        auto all = std::tie(values...);
        return [&]<size_t... i>(std::index_sequence<i...>) -> BoundCall {
            return {Bind(std::move(func), std::get<i>(all)...), std::get<sizeof...(i)>(all)};
        }(std::make_index_sequence<sizeof...(Values) - 1>());
    }
}

}  // namespace vn
