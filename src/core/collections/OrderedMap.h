/*
 * Keeps the entries in a linked list, which holds the order, and finds them through a hash table
 * from key to list position. New keys go in through Append and removals take from both, so list
 * and table must stay in step, with one place for one entry. Lookups ask the table; walking and
 * comparing use the list alone.
 */
#pragma once

#include <functional>
#include <initializer_list>
#include <list>
#include <string>
#include <string_view>
#include <unordered_map>
#include <utility>
#include <vector>

#include "core/Error.h"

// Hashes keys; texts may also be looked up by a view or a literal.
template <class K>
struct KeyHash : std::hash<K> {};
// With is_transparent here and std::equal_to<> in the table, a search by view or literal needs no
// temporary std::string.
template <>
struct KeyHash<std::string> {
    using is_transparent = void;
    size_t operator()(std::string_view text) const { return std::hash<std::string_view>()(text); }
};

// A map that is walked in the order in which its keys first came in; a later value for a key takes
// the old place. Entries keep their address until they are removed.
template <class K, class V, class Hash = KeyHash<K>>
class OrderedMap {
public:
    using key_type = K;
    using mapped_type = V;
    using value_type = std::pair<const K, V>;
    using Entries = std::list<value_type>;
    using iterator = typename Entries::iterator;
    using const_iterator = typename Entries::const_iterator;

    OrderedMap() = default;
    OrderedMap(std::initializer_list<value_type> entries) {
        for (const value_type& entry : entries)
            Add(entry.first, entry.second);
    }
    // The table holds iterators into its own list, so a copy can't take over the other's table and
    // builds one for the copied entries.
    OrderedMap(const OrderedMap& other) : entries(other.entries) { Index(); }
    // Moving a list keeps its iterators valid, so the table moves along without a rebuild.
    // Clearing the source leaves its list and table in agreement.
    OrderedMap(OrderedMap&& other) noexcept
        : entries(std::move(other.entries)), places(std::move(other.places)) {
        other.clear();
    }
    // The argument is copied or moved before anything here changes, which also covers
    // self-assignment. Swapping keeps the iterators in the tables valid.
    OrderedMap& operator=(OrderedMap other) noexcept {
        entries.swap(other.entries);
        places.swap(other.places);
        return *this;
    }

    size_t size() const { return entries.size(); }
    bool empty() const { return entries.empty(); }
    iterator begin() { return entries.begin(); }
    iterator end() { return entries.end(); }
    const_iterator begin() const { return entries.begin(); }
    const_iterator end() const { return entries.end(); }

    template <class Key>
    iterator find(const Key& key) {
        auto place = places.find(key);
        return place == places.end() ? entries.end() : place->second;
    }
    template <class Key>
    const_iterator find(const Key& key) const {
        auto place = places.find(key);
        return place == places.end() ? entries.end() : const_iterator(place->second);
    }
    template <class Key>
    bool contains(const Key& key) const {
        return places.find(key) != places.end();
    }

    // Fails when the key is not there.
    template <class Key>
    V& at(const Key& key) {
        iterator entry = find(key);
        if (entry == end())
            throw Error(ErrorKind::notFound,
                        "The given key was not present in the dictionary: " + KeyText(key));
        return entry->second;
    }
    template <class Key>
    const V& at(const Key& key) const {
        return const_cast<OrderedMap*>(this)->at(key);
    }

    // None when the key is not there.
    template <class Key>
    V* Find(const Key& key) {
        iterator entry = find(key);
        return entry == end() ? nullptr : &entry->second;
    }
    template <class Key>
    const V* Find(const Key& key) const {
        return const_cast<OrderedMap*>(this)->Find(key);
    }

    // A missing key is added at the end with a default value, so even a plain read can grow the
    // map. Setting b, a and b again walks as b, a.
    V& operator[](const K& key) {
        iterator entry = find(key);
        return entry != end() ? entry->second : Append(key, V());
    }

    // Fails on a key that is there already.
    V& Add(const K& key, V value) {
        if (contains(key))
            throw Error(ErrorKind::duplicateKey,
                        "An item with the same key has already been added.");
        return Append(key, std::move(value));
    }

    template <class Key>
    size_t erase(const Key& key) {
        auto place = places.find(key);
        if (place == places.end())
            return 0;
        // Copied out first, since erasing the table's place ends the validity of that place. The
        // key isn't read after the search, so it may refer into the entry being removed.
        iterator entry = place->second;
        places.erase(place);
        entries.erase(entry);
        return 1;
    }
    // Needs an entry of this map, not end(). The table goes first because the key is read from the
    // entry; the next entry is returned so that a loop can go on.
    iterator erase(iterator entry) {
        places.erase(places.find(entry->first));
        return entries.erase(entry);
    }
    void clear() {
        places.clear();
        entries.clear();
    }

    std::vector<K> Keys() const {
        std::vector<K> keys;
        keys.reserve(size());
        for (const value_type& entry : entries)
            keys.push_back(entry.first);
        return keys;
    }
    std::vector<V> Values() const {
        std::vector<V> values;
        values.reserve(size());
        for (const value_type& entry : entries)
            values.push_back(entry.second);
        return values;
    }

    // Order counts: the same pairs put in as a, b and as b, a are not equal.
    friend bool operator==(const OrderedMap& a, const OrderedMap& b) {
        return a.entries == b.entries;
    }

private:
    template <class Key>
    static std::string KeyText(const Key& key) {
        if constexpr (std::is_convertible_v<Key, std::string_view>)
            return std::string(std::string_view(key));
        else if constexpr (std::is_enum_v<Key> || std::is_integral_v<Key>)
            return std::to_string(static_cast<long long>(key));
        else
            return "?";
    }

    // The key must not be in the map yet; otherwise the table would keep its old place while the
    // list gained a second entry.
    V& Append(const K& key, V value) {
        entries.emplace_back(key, std::move(value));
        places.emplace(key, std::prev(entries.end()));
        return entries.back().second;
    }
    void Index() {
        for (iterator entry = entries.begin(); entry != entries.end(); ++entry)
            places.emplace(entry->first, entry);
    }

    Entries entries;
    std::unordered_map<K, iterator, Hash, std::equal_to<>> places;
};
