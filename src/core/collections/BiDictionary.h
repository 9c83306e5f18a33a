/*
 * Keeps each pair twice, in a map from key to value and in one from value to key, so either side
 * can be looked up directly. Adding, removing and clearing change both maps together, and the
 * private helpers take the maps as parameters so that one body serves both directions. Counting
 * and walking use the key side alone, which is right only while the two maps stay in step.
 */
#pragma once

#include <sstream>
#include <string>

#include "core/collections/OrderedMap.h"

// Pairs of keys and values that can be looked up from either side; both are unique.
template <class TKey, class TValue>
class BiDictionary {
public:
    struct Pair {
        TKey Key;
        TValue Value;

        std::string ToString() const {
            std::ostringstream text;
            text << '{' << Key << ':' << Value << '}';
            return text.str();
        }
    };

    void Add(const TKey& key, const TValue& value) {
        // Both sides are tested before either map is written, so a refused pair leaves no half
        // behind. With 1:a stored, 1:b fails on its key and 2:a on its value.
        if (_keyToValue.contains(key))
            throw Duplicate("Duplicate Key : ", key);
        if (_valueToKey.contains(value))
            throw Duplicate("Duplicate Value: ", value);
        _keyToValue.Add(key, value);
        _valueToKey.Add(value, key);
    }
    bool TryAdd(const TKey& key, const TValue& value) {
        if (_keyToValue.contains(key) || _valueToKey.contains(value))
            return false;
        Add(key, value);
        return true;
    }

    const TValue& GetByKey(const TKey& key) const { return Get(_keyToValue, key, "first"); }
    const TKey& GetByValue(const TValue& value) const { return Get(_valueToKey, value, "second"); }
    bool TryGetByKey(const TKey& key, TValue& value) const {
        return TryGet(_keyToValue, key, value);
    }
    bool TryGetByValue(const TValue& value, TKey& key) const {
        return TryGet(_valueToKey, value, key);
    }

    void RemoveByKey(const TKey& key) {
        if (!TryRemoveByKey(key))
            throw Error(ErrorKind::argument, "first");
    }
    void RemoveByValue(const TValue& value) {
        if (!TryRemoveByValue(value))
            throw Error(ErrorKind::argument, "second");
    }
    bool TryRemoveByKey(const TKey& key) { return TryRemove(_keyToValue, _valueToKey, key); }
    bool TryRemoveByValue(const TValue& value) {
        return TryRemove(_valueToKey, _keyToValue, value);
    }

    int Count() const { return int(_keyToValue.size()); }
    void Clear() {
        _keyToValue.clear();
        _valueToKey.clear();
    }

    class Enumerator {
    public:
        using value_type = Pair;
        using difference_type = ptrdiff_t;

        Enumerator() = default;
        explicit Enumerator(typename OrderedMap<TKey, TValue>::const_iterator entry)
            : _dictEnumerator(entry) {}
        // The pair is made of copies, so changing it cannot put the two maps out of step.
        Pair operator*() const { return {_dictEnumerator->first, _dictEnumerator->second}; }
        Enumerator& operator++() {
            ++_dictEnumerator;
            return *this;
        }
        Enumerator operator++(int) {
            Enumerator before = *this;
            ++*this;
            return before;
        }
        bool operator==(const Enumerator&) const = default;

    private:
        typename OrderedMap<TKey, TValue>::const_iterator _dictEnumerator;
    };
    Enumerator begin() const { return Enumerator(_keyToValue.begin()); }
    Enumerator end() const { return Enumerator(_keyToValue.end()); }

private:
    template <class T>
    static Error Duplicate(const char* what, const T& which) {
        std::ostringstream text;
        text << what << which;
        return {ErrorKind::argument, text.str()};
    }
    template <class Map>
    static const auto& Get(const Map& map, const typename Map::key_type& from, const char* side) {
        const auto* found = map.Find(from);
        if (!found)
            throw Error(ErrorKind::argument, side);
        return *found;
    }
    template <class Map>
    static bool TryGet(const Map& map, const typename Map::key_type& from,
                       typename Map::mapped_type& to) {
        const auto* found = map.Find(from);
        // A miss overwrites the caller's variable with a default value; what it held before is
        // lost.
        to = found ? *found : typename Map::mapped_type();
        return found;
    }
    // `from` is a copy because a caller may pass a reference into these maps, such as the result
    // of GetByKey to RemoveByValue. Erasing the mirror's entry would end that reference before its
    // last use.
    template <class Map, class Mirror>
    static bool TryRemove(Map& map, Mirror& mirror, typename Map::key_type from) {
        const auto* found = map.Find(from);
        if (!found)
            return false;
        // The mirror goes first: `found` points into `map` and would dangle once that entry is
        // erased.
        mirror.erase(*found);
        map.erase(from);
        return true;
    }

    OrderedMap<TKey, TValue> _keyToValue;
    OrderedMap<TValue, TKey> _valueToKey;
};
