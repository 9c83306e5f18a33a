/*
 * Reads, cuts, searches, compares, sorts and draws from ranges and vectors. Callers' indexes are
 * resolved by GetCanonicalIndex, which never fails, so functions that need an item test for an
 * empty list themselves. Functions that change a list work in place, whereas those that return a
 * LazySequence keep a reference to the source and work on a fresh copy at each walk. Random
 * choices come from vn::engineIndex and vn::engineDraw, except in ShuffleRandomMT.
 */
#pragma once

#include <algorithm>
#include <climits>
#include <cmath>
#include <concepts>
#include <functional>
#include <ranges>
#include <span>
#include <unordered_map>
#include <vector>

#include "core/Error.h"
#include "core/collections/LazySequence.h"
#include "core/math/EngineDraw.h"
#include "core/math/RandomMT.h"

// Operations on lists. An index may count from the end (-1 is the last item) and is pulled back
// into the list instead of failing.
namespace ListExtensions {

template <class R>
using ItemOf = std::ranges::range_value_t<R>;

// A comparison or action that may be missing, such as an empty std::function.
template <class F>
void RequireCallable(const F& callable, const char* name) {
    // A type that has no comparison with nullptr, such as a lambda with captures, cannot be
    // missing, so the test drops out at compile time.
    if constexpr (requires { callable == nullptr; })
        if (callable == nullptr)
            throw Error::Missing(name);
}

// Limits the index first, then turns a negative one into a place from the front. With five items 7
// becomes 4, -1 becomes 4, and -9 becomes -5 and then 0. A length of 0 gives 0, which is no valid
// place.
constexpr int GetCanonicalIndex(int length, int idx) {
    idx = std::max(std::min(idx, length - 1), -length);
    return idx < 0 ? idx + length : idx;
}

// The number of items, walking the sequence when it does not know.
template <std::ranges::range R>
int CountOf(R&& list) {
    // Counting by walking uses up a single-pass sequence, so a caller that reads the items
    // afterwards needs one that can be walked again.
    if constexpr (std::ranges::sized_range<R>)
        return int(std::ranges::size(list));
    else
        return int(std::ranges::distance(std::ranges::begin(list), std::ranges::end(list)));
}

template <std::ranges::range R>
ItemOf<R> GetAt(R&& list, int idx) {
    int count = CountOf(list);
    if (count == 0)
        throw Error::OutOfRange("index");
    return *std::ranges::next(std::ranges::begin(list), GetCanonicalIndex(count, idx));
}

template <std::ranges::random_access_range R>
void SetAt(R&& list, int idx, ItemOf<R> value) {
    if (std::ranges::empty(list))
        throw Error::OutOfRange("index");
    std::ranges::begin(list)[GetCanonicalIndex(CountOf(list), idx)] = std::move(value);
}

template <std::ranges::range R>
bool IsNullOrCountZero(const R* list) {
    return !list || std::ranges::empty(*list);
}
template <std::ranges::range R>
bool IsNullOrLengthZero(const R* array) {
    return IsNullOrCountZero(array);
}

// The start must already be resolved to 0 or more. A count that is too large gives the items up to
// the end, and one of 0 or below gives none.
template <std::ranges::range R>
std::vector<ItemOf<R>> CopyRange(R&& list, int start, int count) {
    std::vector<ItemOf<R>> items;
    auto item = std::ranges::begin(list);
    std::ranges::advance(item, start, std::ranges::end(list));
    for (; count > 0 && item != std::ranges::end(list); ++item, --count)
        items.push_back(*item);
    return items;
}

// The items from the start up to, not including, the end; an end of 0 means all the rest.
template <std::ranges::range R>
std::vector<ItemOf<R>> Slice(R&& list, int startIndex = 0, int endIndex = 0) {
    int count = CountOf(list);
    if (count == 0)
        return {};
    // With five items, a start of 1 and an end of -1, the last place is -2, which becomes 3, so
    // places 1 to 3 come out. A start of 3 with an end of 2 asks for -1 items, which CopyRange
    // answers with none.
    int start = GetCanonicalIndex(count, startIndex);
    int last = GetCanonicalIndex(count, (endIndex == 0 ? count : endIndex) - 1);
    return CopyRange(list, start, last - start + 1);
}

// The array form refuses a reversed range, the list form answers an empty list.
template <class T>
std::vector<std::remove_const_t<T>> Slice(std::span<T> array, int startIndex = 0,
                                          int endIndex = 0) {
    int count = int(array.size());
    if (count == 0)
        return {};
    int start = GetCanonicalIndex(count, startIndex);
    int last = GetCanonicalIndex(count, (endIndex == 0 ? count : endIndex) - 1);
    // An empty range has `last` just one below `start` and passes. With five items, 3 to 3 gives a
    // last place of 2 and no items; 3 to 2 gives 1 and fails.
    if (last < start - 1)
        throw Error(ErrorKind::outOfRange, "Array length must not be negative.");
    return {array.begin() + start, array.begin() + last + 1};
}

inline void RequireCount(int count) {
    if (count < 0)
        throw Error("count can not be <0");
}

template <std::ranges::range R>
std::vector<ItemOf<R>> SubRange(R&& list, int startIndex = 0, int count = INT_MAX) {
    RequireCount(count);
    int length = CountOf(list);
    if (length == 0 || count == 0)
        return {};
    int start = GetCanonicalIndex(length, startIndex);
    // The default count means all the rest: with five items and a start of -2 it is cut to 5 - 3 =
    // 2.
    return CopyRange(list, start, std::min(count, length - start));
}

// Takes items out; fails, and takes none, when the list ends before the last of them.
template <class T>
std::vector<T> Splice(std::vector<T>& list, int index, int count) {
    int start = GetCanonicalIndex(int(list.size()), index);
    std::vector<T> removed = SubRange(list, start, count);
    // Until here the items are only copied, so a failure leaves the list whole. With five items
    // and index 3, a count of 2 passes and 3 fails; an empty list passes only with a count of 0.
    if (count > int(list.size()) - start)
        throw Error::OutOfRange("count");
    list.erase(list.begin() + start, list.begin() + start + count);
    return removed;
}

template <class T>
void Push(std::vector<T>& list, std::type_identity_t<T> data) {
    list.push_back(std::move(data));
}

template <class T>
T Pop(std::vector<T>& list) {
    if (list.empty())
        throw Error::OutOfRange("index");
    T item = std::move(list.back());
    list.pop_back();
    return item;
}

template <class T>
void Unshift(std::vector<T>& list, std::type_identity_t<T> data) {
    list.insert(list.begin(), std::move(data));
}

template <class T>
T Shift(std::vector<T>& list) {
    if (list.empty())
        throw Error::OutOfRange("index");
    T item = std::move(list.front());
    // Every remaining item moves one place forward, so the cost grows with the list, unlike in
    // Pop.
    list.erase(list.begin());
    return item;
}

template <class T>
bool AddUnique(std::vector<T>& list, std::type_identity_t<T> value) {
    if (std::ranges::find(list, value) != list.end())
        return false;
    list.push_back(std::move(value));
    return true;
}

template <class T>
void Resize(std::vector<T>& list, int newSize, std::type_identity_t<T> defaultElement = {}) {
    if (newSize < 0)
        throw Error::OutOfRange("newSize");
    // Shrinking drops items from the end; growing appends copies of the default element.
    list.resize(size_t(newSize), defaultElement);
}

// Searches the list anew for each wanted item. Repeats are not counted, so {1} contains all of {1,
// 1}. With nothing wanted the answer is true here and false in ContainsAnyElements.
template <std::ranges::range R, std::ranges::range A = std::initializer_list<ItemOf<R>>>
bool ContainsAllElements(R&& list, const A& args) {
    return std::ranges::all_of(
        args, [&](const auto& arg) { return std::ranges::find(list, arg) != std::end(list); });
}
template <std::ranges::range R, std::ranges::range A = std::initializer_list<ItemOf<R>>>
bool ContainsAnyElements(R&& list, const A& args) {
    return std::ranges::any_of(
        args, [&](const auto& arg) { return std::ranges::find(list, arg) != std::end(list); });
}
template <class Map, std::ranges::range A = std::initializer_list<typename Map::key_type>>
bool ContainsAllKey(const Map& dict, const A& args) {
    return std::ranges::all_of(args, [&](const auto& key) { return dict.contains(key); });
}
template <class Map, std::ranges::range A = std::initializer_list<typename Map::key_type>>
bool ContainsAnyKey(const Map& dict, const A& args) {
    return std::ranges::any_of(args, [&](const auto& key) { return dict.contains(key); });
}
// Values are searched one by one, while the key versions ask the map itself.
template <class Map, std::ranges::range A = std::initializer_list<typename Map::mapped_type>>
bool ContainsAllValue(const Map& dict, const A& args) {
    return ContainsAllElements(std::views::values(dict), args);
}
template <class Map, std::ranges::range A = std::initializer_list<typename Map::mapped_type>>
bool ContainsAnyValue(const Map& dict, const A& args) {
    return ContainsAnyElements(std::views::values(dict), args);
}

template <std::ranges::range R>
std::vector<int> FindIndexAll(R&& values, const ItemOf<R>& val) {
    std::vector<int> found;
    int index = 0;
    for (const auto& value : values) {
        if (value == val)
            found.push_back(index);
        index++;
    }
    return found;
}

// Whether two collections hold the same items equally often, in any order.
template <std::ranges::range A, std::ranges::range B>
bool UnorderedEqual(const A& a, const B& b) {
    // With equal lengths the walk over `b` is enough: if `b` has no item too many, `a` has none
    // left over.
    if (CountOf(a) != CountOf(b))
        return false;
    std::unordered_map<ItemOf<A>, int> tally;
    for (const auto& item : a)
        tally[item]++;
    for (const auto& item : b) {
        auto seen = tally.find(item);
        // Each match uses up one of the tally. For {1, 1, 2} and {1, 2, 2} the second 2 finds 0
        // left, so the answer is false.
        if (seen == tally.end() || seen->second-- == 0)
            return false;
    }
    return true;
}

// Sorts in place; items that compare equal keep their order. The comparison answers below, at or
// above 0. A failing comparison leaves every item in the list.
template <std::ranges::random_access_range R, class Comparison>
void StableSort(R&& list, Comparison comparison) {
    RequireCallable(comparison, "comparison");
    auto first = std::ranges::begin(list);
    for (auto item = first; item != std::ranges::end(list); ++item) {
        auto place = item;
        // Stops at the first neighbour that is not above the item, so equal items are never
        // passed. In {1, 3, 2} the 2 passes 3 and stops behind 1. Nothing moves while the
        // comparison runs, which is why its failure loses no item, and `place` only goes towards
        // the front, so contradictory answers still come to an end.
        while (place != first && comparison(*(place - 1), *item) > 0)
            --place;
        std::rotate(place, item, item + 1);
    }
}

template <std::ranges::random_access_range R>
void Shuffle(R&& list) {
    // Fills the places from the back: the item drawn is swapped to the end of the part still open
    // and stays there. Five items take four draws; a list of one or none takes no draw.
    auto items = std::ranges::begin(list);
    for (int left = CountOf(list); left > 1; left--)
        std::swap(items[vn::engineIndex(left)], items[left - 1]);
}

// The same walk on the shared Mersenne Twister.
template <std::ranges::random_access_range R>
void ShuffleRandomMT(R&& list) {
    auto items = std::ranges::begin(list);
    for (int left = CountOf(list); left > 1; left--)
        std::swap(items[RandomMT::Range(0, left)], items[left - 1]);
}

// Ordered by a key, ties in source order; ascending when the comparison of an earlier and a later
// item answers below 0.
template <class R, class KeySelector, class Comparison>
auto SortedSequence(const R& list, KeySelector keySelector, Comparison comparison,
                    bool descending) {
    using T = ItemOf<R>;
    return LazySequence<T>([&list, keySelector, comparison, descending] {
        using Key = std::decay_t<std::invoke_result_t<KeySelector, const T&>>;
        std::vector<T> items(std::ranges::begin(list), std::ranges::end(list));
        std::vector<std::pair<Key, size_t>> order;
        // The key is worked out once per item. At that moment order.size() is the number of
        // earlier items, which is this item's place in the source.
        for (const T& item : items)
            order.emplace_back(std::invoke(keySelector, item), order.size());
        // std::sort needs answers that do not contradict each other, so the comparison must be
        // consistent.
        std::sort(order.begin(), order.end(), [&](const auto& a, const auto& b) {
            auto answer = comparison(a.first, b.first);
            // std::sort does not keep ties in order by itself, so the place decides, in the same
            // way for both directions. Keys 2, 1, 2 come out as places 1, 0, 2 ascending and 0, 2,
            // 1 descending.
            if (answer == 0)
                return a.second < b.second;
            return descending ? answer > 0 : answer < 0;
        });
        // `items` is this walk's own copy and each place occurs once, so items can be moved out of
        // it.
        std::vector<T> sorted;
        for (const auto& place : order)
            sorted.push_back(std::move(items[place.second]));
        return sorted;
    });
}

// The element type's own order, as a comparison.
inline constexpr auto DefaultOrder = [](const auto& a, const auto& b) {
    // Needs only `<`; two values of which neither is below the other count as equal.
    return a < b ? -1 : b < a ? 1 : 0;
};

template <std::ranges::range R, class Comparison = decltype(DefaultOrder)>
auto Sorted(const R& list, Comparison comparison = DefaultOrder) {
    return SortedSequence(list, std::identity(), comparison, false);
}
// A temporary list picks this deleted overload and does not compile; the sequence would refer to a
// list that is gone. The other deleted overloads below serve the same end.
template <class R, class... Rules>
void Sorted(const R&& list, const Rules&...) = delete;
template <std::ranges::range R, class KeySelector, class Comparison = decltype(DefaultOrder)>
auto SortedBy(const R& list, KeySelector keySelector, Comparison comparison = DefaultOrder) {
    return SortedSequence(list, keySelector, comparison, false);
}
template <class R, class... Rules>
void SortedBy(const R&& list, const Rules&...) = delete;
template <std::ranges::range R, class Comparison = decltype(DefaultOrder)>
auto SortedDescending(const R& list, Comparison comparison = DefaultOrder) {
    return SortedSequence(list, std::identity(), comparison, true);
}
template <class R, class... Rules>
void SortedDescending(const R&& list, const Rules&...) = delete;
template <std::ranges::range R, class KeySelector, class Comparison = decltype(DefaultOrder)>
auto SortedDescendingBy(const R& list, KeySelector keySelector,
                        Comparison comparison = DefaultOrder) {
    return SortedSequence(list, keySelector, comparison, true);
}
template <class R, class... Rules>
void SortedDescendingBy(const R&& list, const Rules&...) = delete;

template <std::ranges::range R>
auto Reversed(const R& list) {
    using T = ItemOf<R>;
    return LazySequence<T>([&list] {
        std::vector<T> items(std::ranges::begin(list), std::ranges::end(list));
        std::reverse(items.begin(), items.end());
        return items;
    });
}
template <class R>
void Reversed(const R&& list) = delete;

// Tosses a coin for every comparison: +1 or -1, never 0.
template <class T>
struct VnRandomComparer {
    // A draw of 0.3 doubles to 0.6, is floored to 0 and gives +1; 0.7 doubles to 1.4, is floored
    // to 1 and gives -1.
    int Compare(const T&, const T&) const { return 1 - 2 * int(std::floor(vn::engineDraw() * 2)); }
};

template <class T>
class VnComparisonComparer {
public:
    explicit VnComparisonComparer(std::function<int(const T&, const T&)> comparison)
        : _comparison(std::move(comparison)) {}
    int Compare(const T& a, const T& b) const { return _comparison(a, b); }

private:
    std::function<int(const T&, const T&)> _comparison;
};

// A new order for every walk: an insertion sort by coin toss, which ends whatever the coin says.
template <std::ranges::range R>
auto Shuffled(const R& list) {
    using T = ItemOf<R>;
    return LazySequence<T>([&list] {
        std::vector<T> items(std::ranges::begin(list), std::ranges::end(list));
        // An item moves forward while the toss gives +1 and stops at the first -1 or at the front.
        // SortedSequence would not do here, since std::sort may not be given a coin's answers.
        StableSort(items,
                   [](const T& a, const T& b) { return VnRandomComparer<T>().Compare(a, b); });
        return items;
    });
}
template <class R>
void Shuffled(const R&& list) = delete;

// One item of the range, which is given as for Slice.
template <std::ranges::range R>
ItemOf<R> Sample(R&& list, int startIndex = 0, int endIndex = 0) {
    if (std::ranges::begin(list) == std::ranges::end(list))
        throw Error("Empty");
    std::vector<ItemOf<R>> range = Slice(list, startIndex, endIndex);
    // A list with items can still give an empty range, when the end lies before the start.
    if (range.empty())
        throw Error::OutOfRange("index");
    return range[size_t(vn::engineIndex(int(range.size())))];
}

// Items from different places, in the order drawn; as many as there are when the count is larger.
template <std::ranges::range R>
std::vector<ItemOf<R>> SampleMultiple(R&& list, int count) {
    RequireCount(count);
    // Draws from a copy of the whole list, so the caller's list keeps its items.
    std::vector<ItemOf<R>> left = Slice(list), drawn;
    for (; count > 0 && !left.empty(); count--) {
        // The drawn item leaves the copy, so no place comes up twice, though equal values from
        // different places may.
        auto item = left.begin() + vn::engineIndex(int(left.size()));
        drawn.push_back(std::move(*item));
        left.erase(item);
    }
    return drawn;
}

}  // namespace ListExtensions
