#include <gtest/gtest.h>

#include <map>
#include <thread>

#include "core/collections/ArrayHelpers.h"
#include "core/collections/BiDictionary.h"
#include "core/collections/DictionaryExtensions.h"
#include "core/collections/EnumerableExtension.h"
#include "core/collections/ListExtensions.h"
#include "core/collections/SyncQueue.h"
#include "core/collections/SyncRingBuffer.h"
#include "core/collections/TupleSplatter.h"
#include "core/text/RegexConst.h"

using namespace ListExtensions;
using Letters = std::string;

static Letters Text(const std::vector<char>& letters) { return {letters.begin(), letters.end()}; }
static const std::vector<char> five{'a', 'b', 'c', 'd', 'e'};

template <class F>
static std::string MessageOf(F&& call) {
    try {
        call();
    } catch (const Error& error) {
        return error.what();
    }
    return "no failure";
}

TEST(ListExtensions, IndicesArePulledBack) {
    for (auto [idx, canonical] :
         {std::pair(0, 0), {4, 4}, {5, 4}, {99, 4}, {-1, 4}, {-5, 0}, {-99, 0}})
        EXPECT_EQ(GetCanonicalIndex(5, idx), canonical) << idx;
    EXPECT_EQ(GetCanonicalIndex(0, 3), 0);
    std::vector<char> letters = five;
    SetAt(letters, 9, 'x');
    EXPECT_EQ(Text(letters), "abcdx");
    EXPECT_EQ(GetAt(letters, -2), 'd');
    EXPECT_THROW(GetAt(std::vector<int>(), 0), Error);
}

TEST(ListExtensions, SlicesAndSubRanges) {
    struct Case {
        int start, end;
        const char* slice;
    };
    for (Case c : std::initializer_list<Case>{{0, 0, "abcde"},
                                              {1, 0, "bcde"},
                                              {1, 3, "bc"},
                                              {-2, 0, "de"},
                                              {0, -1, "abcd"},
                                              {2, 2, ""},
                                              {3, 2, ""},
                                              {7, 0, "e"},
                                              {-9, 2, "ab"}})
        EXPECT_EQ(Text(Slice(five, c.start, c.end)), c.slice) << c.start << ' ' << c.end;
    EXPECT_THROW(Slice(std::span(five), 3, 2), Error);
    for (Case c : std::initializer_list<Case>{
             {1, 2, "bc"}, {-2, INT_MAX, "de"}, {3, 10, "de"}, {2, 0, ""}, {0, 0, ""}})
        EXPECT_EQ(Text(SubRange(five, c.start, c.end)), c.slice) << c.start << ' ' << c.end;
    EXPECT_EQ(MessageOf([] { SubRange(five, 1, -1); }), "count can not be <0");

    std::vector<char> letters = five;
    EXPECT_THROW(Splice(letters, 3, 5), Error);
    EXPECT_EQ(letters, five);
    EXPECT_EQ(Text(Splice(letters, 1, 2)), "bc");
    EXPECT_EQ(Text(letters), "ade");
}

TEST(ListExtensions, StackQueueAndSearch) {
    std::vector<char> letters{'a', 'b', 'c'};
    EXPECT_EQ(Pop(letters), 'c');
    EXPECT_EQ(Shift(letters), 'a');
    Unshift(letters, 'z');
    EXPECT_TRUE(AddUnique(letters, 'y'));
    EXPECT_FALSE(AddUnique(letters, 'b'));
    EXPECT_EQ(Text(letters), "zby");
    std::vector<int> none;
    EXPECT_THROW(Pop(none), Error);
    EXPECT_THROW(Shift(none), Error);
    EXPECT_TRUE(ContainsAllElements(none, {}));
    EXPECT_FALSE(ContainsAnyElements(letters, {'q'}));
    EXPECT_EQ(FindIndexAll(std::vector{7, 3, 7}, 7), (std::vector{0, 2}));
    EXPECT_TRUE(UnorderedEqual(std::vector{1, 2, 2}, std::vector{2, 1, 2}));
    EXPECT_FALSE(UnorderedEqual(std::vector{1, 2, 2}, std::vector{1, 1, 2}));
}

TEST(ListExtensions, SortsKeepTheOrderOfEqualItems) {
    using Row = std::pair<char, int>;
    std::vector<Row> rows{{'b', 1}, {'a', 1}, {'b', 2}, {'a', 2}};
    auto byLetter = [](const Row& a, const Row& b) { return a.first - b.first; };
    auto sorted = SortedDescendingBy(rows, [](const Row& row) { return row.first; });
    EXPECT_EQ(sorted.ToList(), (std::vector<Row>{{'b', 1}, {'b', 2}, {'a', 1}, {'a', 2}}));
    StableSort(rows, byLetter);
    EXPECT_EQ(rows, (std::vector<Row>{{'a', 1}, {'a', 2}, {'b', 1}, {'b', 2}}));
    rows.push_back({'c', 1});
    EXPECT_EQ(sorted.ToList().front(), Row('c', 1)) << "worked out when it is walked";

    std::function<int(int, int)> missing;
    std::vector<int> one{1};
    EXPECT_THROW(StableSort(one, missing), Error);
    std::vector<int> numbers{3, 2, 1};
    EXPECT_ANY_THROW(StableSort(numbers, [](int, int b) { return b == 1 ? throw 1 : 1; }));
    EXPECT_TRUE(UnorderedEqual(numbers, std::vector{1, 2, 3}));
}

// Whatever reads its source later takes no temporary one.
template <class List>
concept ReadLater =
    requires { Sorted(std::declval<List>()); } || requires { Reversed(std::declval<List>()); } ||
    requires { SortedBy(std::declval<List>(), std::identity()); } ||
    requires { SortedDescending(std::declval<List>()); } ||
    requires { SortedDescendingBy(std::declval<List>(), std::identity()); } ||
    requires { Shuffled(std::declval<List>()); } ||
    requires { EnumerableExtension::ExceptSingle(std::declval<List>(), "a"); } ||
    requires(Letters& head) {
        DeconstructExtension::DeconstructSequence(std::declval<List>(), head);
    } || requires { RegexConst::Extract<int>(std::declval<List>(), "a"); };
static_assert(ReadLater<std::vector<Letters>&> && !ReadLater<std::vector<Letters>>);
template <class Map>
concept Lends = requires { DictionaryExtensions::FindOrEmpty(std::declval<Map>(), 1); };
static_assert(Lends<std::map<int, int>&> && !Lends<std::map<int, int>>);

TEST(ListExtensions, RandomPicksComeFromTheList) {
    std::vector<char> letters = five;
    Shuffle(letters);
    EXPECT_TRUE(UnorderedEqual(letters, five));
    ShuffleRandomMT(letters);
    EXPECT_TRUE(UnorderedEqual(letters, five));
    EXPECT_TRUE(UnorderedEqual(Shuffled(five).ToList(), five));
    EXPECT_TRUE(UnorderedEqual(SampleMultiple(five, 10), five));
    for (int i = 0; i < 50; i++) {
        char drawn = Sample(five, 1, 3);
        EXPECT_TRUE(drawn == 'b' || drawn == 'c');
    }
    EXPECT_EQ(MessageOf([] { Sample(std::vector<int>()); }), "Empty");
    EXPECT_THROW(SampleMultiple(five, -1), Error);
}

TEST(ArrayHelpers, RemoveAndSplice) {
    struct Case {
        int start, count;
        const char* left;
    };
    for (Case c : std::initializer_list<Case>{{1, 2, "ade"},
                                              {-2, INT_MAX, "abc"},
                                              {9, 1, "abcd"},
                                              {1, 0, "abcde"},
                                              {0, 0, "abcde"}}) {
        std::vector<char> letters = five;
        vn::arrayRemoveRange(letters, c.start, c.count);
        EXPECT_EQ(Text(letters), c.left);
    }
    std::vector<int> numbers{1, 2};
    vn::arrayPrepend(numbers, 0);
    vn::arrayResize(numbers, 5, 9);
    EXPECT_EQ(numbers, (std::vector{0, 1, 2, 9, 9}));
    EXPECT_EQ(vn::arraySplice(numbers, 1, 2), (std::vector{1, 2}));
    EXPECT_EQ(numbers, (std::vector{0, 9, 9}));
    EXPECT_EQ(vn::arraySplice(numbers, 1, INT_MAX - 1), (std::vector{9, 9}));
    EXPECT_EQ(numbers, std::vector{0});
    EXPECT_THROW(vn::arrayRemoveAt(numbers, 3), Error);
}

TEST(DictionaryExtensions, MergesKeepOrderAndRefuseRepeatedKeys) {
    using namespace DictionaryExtensions;
    using Map = OrderedMap<int, char>;
    Map first{{5, 'a'}}, second{{5, 'b'}, {2, 'c'}}, third{{1, 'd'}};
    EXPECT_EQ(Merge(first, third), (Map{{5, 'a'}, {1, 'd'}}));
    EXPECT_THROW(Merge(first, second), Error);
    std::vector<Map> all{first, second};
    EXPECT_EQ(MergeAllWithFirstValue(all), (Map{{5, 'a'}, {2, 'c'}}));
    EXPECT_EQ(MergeAllToLookup(all).at(5), (std::vector{'a', 'b'}));
    EXPECT_EQ(GetKeyByValue(second, 'c'), 2);
    EXPECT_EQ(GetKeyByValue(second, 'x'), 0);
    EXPECT_EQ(GetOrAddDefault(first, 7, [] { return 'n'; }), 'n');
    EXPECT_EQ(GetOrAddDefault(first, 7, 'm'), 'n');
    std::map<int, std::function<int()>> actions;
    EXPECT_EQ(GetOrAddDefault(actions, 1, [] { return 5; })(), 5);
    EXPECT_FALSE(GetOrAddDefault(actions, 2));
    RemoveAllIf(second, [](char value) { return value == 'b'; });
    EXPECT_EQ(second.Keys(), std::vector{2});
    EXPECT_TRUE(UnorderedEqual(ToShuffledKeyArray(all[1]), std::vector{5, 2}));
}

TEST(EnumerableExtension, WalksAndSearches) {
    using namespace EnumerableExtension;
    std::vector<int> numbers{3, 1, 3, 2, 1};
    std::vector<int> seen;
    EachDo(numbers, 5, [&](int number, int index) {
        numbers.push_back(0);
        seen.push_back(index);
    });
    EXPECT_EQ(seen, (std::vector{5, 6, 7, 8, 9}));
    numbers.resize(5);
    EXPECT_EQ(&ForEachDo(numbers, [](int, int) {}), &numbers);
    EXPECT_EQ(IndexOf(numbers, 2), 3);
    EXPECT_EQ(IndexOf(numbers, 4), -1);
    EXPECT_EQ(Join(numbers, ","), "3,1,3,2,1");
    EXPECT_EQ(ExceptSingle(numbers, 1).ToList(), (std::vector{3, 3, 1, 2}));
    EXPECT_EQ(ExceptSingle(numbers, 9).ToList(), (std::vector{3, 3, 1, 1, 2}));

    auto walk = ToIEnumerator(numbers);
    walk.advance(2);
    EnumeratorExtension::ToIEnumerable rest(walk);
    std::vector<int> left;
    for (int pass = 0; pass < 2; pass++)
        for (int number : rest)
            left.push_back(number);
    EXPECT_EQ(left, (std::vector{3, 2, 1}));
}

TEST(TupleSplatter, SplatsAndTakesApart) {
    EXPECT_EQ(VnTupleSplatterExtensions::SplatInvoke([](int a, int b) { return a + b; },
                                                     std::tuple(2, 3)),
              5);
    int a, b, c;
    std::vector<int> rest;
    DeconstructExtension::Deconstruct({10, 20, 30, 40, 50}, rest, a, b, c);
    EXPECT_EQ(c, 30);
    EXPECT_EQ(rest, (std::vector{40, 50}));
    std::vector<int> two{7, 8};
    auto later = DeconstructExtension::DeconstructSequence(two, a, b, c);
    EXPECT_EQ(c, 0);
    two.insert(two.end(), {9, 10});
    EXPECT_EQ(later.ToList(), std::vector{10});
}

TEST(BiDictionary, KeepsBothSidesUnique) {
    BiDictionary<int, std::string> pairs;
    pairs.Add(1, "a");
    EXPECT_EQ(MessageOf([&] { pairs.Add(2, "a"); }), "Duplicate Value: a");
    EXPECT_EQ(MessageOf([&] { pairs.Add(1, "b"); }), "Duplicate Key : 1");
    EXPECT_FALSE(pairs.TryAdd(1, "b"));
    EXPECT_EQ((*pairs.begin()).ToString(), "{1:a}");
    pairs.RemoveByValue("a");
    EXPECT_EQ(pairs.Count(), 0);
    EXPECT_EQ(MessageOf([&] { pairs.GetByKey(1); }), "first");
    EXPECT_EQ(MessageOf([&] { pairs.GetByValue("a"); }), "second");
}

TEST(SyncQueue, LosesNothingBetweenThreads) {
    SyncQueue<int> queue;
    std::vector<std::thread> producers;
    for (int thread = 0; thread < 4; thread++)
        producers.emplace_back([&] {
            for (int i = 1; i <= 1000; i++)
                queue.Enqueue(i);
        });
    int64_t sum = 0;
    for (int taken = 0; taken < 4000;)
        if (int item = queue.DequeueOrDefault()) {
            sum += item;
            taken++;
        }
    for (std::thread& producer : producers)
        producer.join();
    EXPECT_EQ(sum, 4 * 500500);
    EXPECT_EQ(queue.DequeueOrDefault(), 0);
    EXPECT_THROW(queue.Dequeue(), Error);
    for (int i = 1; i <= 4; i++)
        queue.Enqueue(i);
    queue.Clear([](int item) { return item % 2 == 0; });
    EXPECT_EQ(queue.ToArray(), (std::vector{2, 4}));
}

TEST(SyncRingBuffer, WrapsPeeksAndGrows) {
    SyncRingBuffer<int> buffer(3);
    EXPECT_EQ(buffer.Put(std::vector{1, 2, 3, 4, 5}), 5);
    EXPECT_EQ(buffer.ToArray(), (std::vector{3, 4, 5}));
    buffer.Put(6);
    EXPECT_EQ(buffer.PeekHead(), 4);
    EXPECT_EQ(buffer.PeekTail(), 6);
    EXPECT_EQ(buffer.PeekTail(5), (std::vector{0, 0, 4, 5, 6}));
    EXPECT_EQ(buffer.PeekHead(2), (std::vector{4, 5}));
    EXPECT_TRUE(buffer.StartWith({4, 5}) && buffer.EndsWith({5, 6}) && buffer.StartWith({}));
    EXPECT_FALSE(buffer.EndsWith({1, 4, 5, 6}));
    EXPECT_EQ(MessageOf([&] { buffer.SetCapacity(2); }), "capacity too small");
    buffer.SetCapacity(5);
    buffer.Put(7);
    EXPECT_EQ(buffer.ToArray(), (std::vector{4, 5, 6, 7}));
    EXPECT_TRUE(buffer.Remove(99));
    EXPECT_EQ(buffer.Get(5), (std::vector{5, 6, 7, 0, 0}));
    EXPECT_EQ(MessageOf([&] { buffer.Get(); }), "buffer empty");

    SyncRingBuffer<int> strict(4, false);
    strict.Put(std::vector{1, 2});
    EXPECT_EQ(MessageOf([&] { strict.Put(std::vector{3, 4, 5}); }), "buffer overflow");
    EXPECT_EQ(strict.ToArray(), (std::vector{1, 2}));
}
