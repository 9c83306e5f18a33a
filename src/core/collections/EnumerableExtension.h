#pragma once

#include <optional>
#include <ranges>
#include <string>
#include <vector>

#include "core/collections/LazySequence.h"
#include "core/collections/ListExtensions.h"
#include "core/collections/OrderedMap.h"
#include "core/log/ValueText.h"

// Walks, searches and joins any sequence.
namespace EnumerableExtension {

// Runs an action on every item, with its index and the sequence when it wants them, and hands the
// sequence back; a temporary one as a value.
template <std::ranges::range R, class Action>
R ForEachDo(R&& source, Action&& fn) {
    int index = 0;
    for (auto&& item : source) {
        ListExtensions::RequireCallable(fn, "fn");
        if constexpr (std::is_invocable_v<Action, decltype(item)>)
            fn(item);
        else if constexpr (std::is_invocable_v<Action, decltype(item), int>)
            fn(item, index++);
        else
            fn(item, index++, source);
    }
    return std::forward<R>(source);
}

template <std::ranges::range R, class Action>
    requires std::invocable<Action, std::ranges::range_reference_t<R>>
void EachDo(R&& enumerable, Action&& f) {
    ForEachDo(enumerable, f);
}

// Walks a copy, so the action may change the source; the first item has the index `start`.
template <std::ranges::range R, class Action>
void EachDo(R&& enumerable, int start, Action&& f) {
    std::vector<std::ranges::range_value_t<R>> items(std::ranges::begin(enumerable),
                                                     std::ranges::end(enumerable));
    for (auto& item : items)
        f(item, start++);
}
template <std::ranges::range R, class Action>
    requires std::invocable<Action, std::ranges::range_reference_t<R>, int>
void EachDo(R&& enumerable, Action&& f) {
    EachDo(enumerable, 0, f);
}

template <std::ranges::range R, class Predicate>
    requires std::predicate<Predicate, std::ranges::range_reference_t<R>>
int FindIndex(R&& items, Predicate&& predicate) {
    ListExtensions::RequireCallable(predicate, "predicate");
    int index = 0;
    for (auto&& item : items) {
        if (predicate(item))
            return index;
        index++;
    }
    return -1;
}

template <std::ranges::range R>
int IndexOf(R&& items, const std::ranges::range_value_t<R>& item) {
    return FindIndex(items, [&](const auto& other) { return item == other; });
}

template <class T>
std::string TextOrEmpty(const T& item) {
    if constexpr (std::is_pointer_v<T>)
        return item ? vn::I(item) : "";
    else if constexpr (requires { item.Get(); })
        return TextOrEmpty(item.Get());
    else if constexpr (requires {
                           *item;
                           !item;
                       } && !std::is_array_v<T>)
        return item ? vn::I(*item) : "";
    else
        return vn::I(item);
}

// The texts of the items with the separator between neighbours; a missing item has an empty one.
template <std::ranges::range R>
std::string Join(R&& list, std::string_view separator) {
    std::string text;
    std::string_view between;
    for (const auto& item : list)
        text.append(std::exchange(between, separator)).append(TextOrEmpty(item));
    return text;
}

// The items without the first occurrence of a value; equal items come out next to each other.
template <std::ranges::range R>
auto ExceptSingle(const R& source, std::ranges::range_value_t<R> valueToRemove) {
    using T = std::ranges::range_value_t<R>;
    return LazySequence<T>([&source, valueToRemove] {
        OrderedMap<T, int> counts;
        for (const T& item : source)
            counts[item]++;
        std::vector<T> items;
        for (const auto& [item, count] : counts)
            items.insert(items.end(), size_t(item == valueToRemove ? count - 1 : count), item);
        return items;
    });
}

template <class R, class T>
void ExceptSingle(const R&& source, const T& valueToRemove) = delete;

template <std::ranges::range R>
auto ToIEnumerator(R& enumerable) {
    return std::ranges::subrange(std::ranges::begin(enumerable), std::ranges::end(enumerable));
}

}  // namespace EnumerableExtension

namespace EnumeratorExtension {

// The items that a walk under way has not yet reached. A second walk goes on where the first one
// stopped, so the walk itself advances.
template <class Iterator, class Sentinel>
class ToIEnumerable {
public:
    explicit ToIEnumerable(std::ranges::subrange<Iterator, Sentinel>& enumerator)
        : enumerator(enumerator) {}

    class iterator {
    public:
        using value_type = std::iter_value_t<Iterator>;
        using difference_type = ptrdiff_t;

        explicit iterator(std::ranges::subrange<Iterator, Sentinel>* walk) : walk(walk) { ++*this; }
        const value_type& operator*() const { return *current; }
        // An item leaves the walk as soon as it is shown, so a walk that is left has used it up.
        iterator& operator++() {
            current.reset();
            if (!walk->empty()) {
                current.emplace(*walk->begin());
                walk->advance(1);
            }
            return *this;
        }
        void operator++(int) { ++*this; }
        bool operator==(std::default_sentinel_t) const { return !current; }

    private:
        std::ranges::subrange<Iterator, Sentinel>* walk;
        std::optional<value_type> current;
    };

    iterator begin() const { return iterator(&enumerator); }
    std::default_sentinel_t end() const { return {}; }

private:
    std::ranges::subrange<Iterator, Sentinel>& enumerator;
};

}  // namespace EnumeratorExtension
