#pragma once

#include <ranges>
#include <tuple>
#include <vector>

#include "core/collections/LazySequence.h"
#include "core/collections/ListExtensions.h"

// Calls a callable with the two to six elements of a tuple as its arguments.
namespace VnTupleSplatterExtensions {

template <class F, class... T>
    requires(sizeof...(T) >= 2 && sizeof...(T) <= 6)
decltype(auto) SplatCall(std::tuple<T...> tuple, F&& callable) {
    ListExtensions::RequireCallable(callable, "callable");
    return std::apply(callable, std::move(tuple));
}
template <class F, class... T>
decltype(auto) SplatInvoke(F&& callable, std::tuple<T...> tuple) {
    return SplatCall(std::move(tuple), callable);
}

}  // namespace VnTupleSplatterExtensions

// Takes a list apart into its first one to five items and the rest. Missing heads get the type's
// default value.
namespace DeconstructExtension {

template <class T, class... Heads>
    requires(sizeof...(Heads) >= 1 && sizeof...(Heads) <= 5 && (std::same_as<T, Heads> && ...))
void Deconstruct(const std::vector<T>& list, std::vector<T>& rest, Heads&... heads) {
    std::vector<T> items = list;  // the rest may be the list itself
    size_t index = 0;
    ((heads = index < items.size() ? items[index] : T(), index++), ...);
    rest.assign(items.begin() + ptrdiff_t(std::min(index, items.size())), items.end());
}

// Of any sequence; the rest shows what the source holds when it is walked.
template <std::ranges::range R, class... Heads>
auto DeconstructSequence(const R& seq, Heads&... heads) {
    using T = std::ranges::range_value_t<R>;
    int index = 0;
    (
        [&] {
            std::vector<T> head = ListExtensions::CopyRange(seq, index++, 1);
            heads = head.empty() ? T() : head.front();
        }(),
        ...);
    return LazySequence<T>(
        [&seq, index] { return ListExtensions::CopyRange(seq, index, INT_MAX); });
}
template <class R, class... Heads>
void DeconstructSequence(const R&& seq, Heads&... heads) = delete;

}  // namespace DeconstructExtension
