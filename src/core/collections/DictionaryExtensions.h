#pragma once

#include <algorithm>
#include <random>
#include <ranges>
#include <vector>

#include "core/collections/OrderedMap.h"

// Operations on maps. Merged maps are new ones; the given ones stay as they are.
namespace DictionaryExtensions {

template <class Map>
bool IsNullOrCountZero(const Map* dict) {
    return !dict || dict->empty();
}

// The first key with that value, or the key type's default.
template <class Map>
typename Map::key_type GetKeyByValue(const Map& dictionary,
                                     const typename Map::mapped_type& value) {
    for (const auto& [key, stored] : dictionary)
        if (stored == value)
            return key;
    return {};
}

// The value under the key, or an empty one.
template <class Map>
const typename Map::mapped_type& FindOrEmpty(const Map& dict, const typename Map::key_type& key) {
    static const typename Map::mapped_type empty{};
    auto entry = dict.find(key);
    return entry == dict.end() ? empty : entry->second;
}
template <class Map, class Key>
void FindOrEmpty(const Map&& dict, const Key& key) = delete;  // its value would go with it

// The value under the key; a missing one is added first. A callable is asked for the new value
// only when it is needed.
template <class Map, class Default = typename Map::mapped_type>
typename Map::mapped_type& GetOrAddDefault(Map& dict, const typename Map::key_type& key,
                                           Default defaultValue = {}) {
    auto entry = dict.find(key);
    if (entry != dict.end())
        return entry->second;
    if constexpr (std::is_invocable_r_v<typename Map::mapped_type, Default>)
        return dict[key] = defaultValue();
    else
        return dict[key] = std::move(defaultValue);
}

template <std::ranges::range Maps>
auto MergeAll(const Maps& dictionaries) {
    using Map = std::ranges::range_value_t<Maps>;
    OrderedMap<typename Map::key_type, typename Map::mapped_type> merged;
    for (const Map& dictionary : dictionaries)
        for (const auto& [key, value] : dictionary)
            merged.Add(key, value);
    return merged;
}

// Fails on a key that both hold.
template <class Map>
auto Merge(const Map& first, const Map& second) {
    OrderedMap<typename Map::key_type, typename Map::mapped_type> merged;
    for (const Map* dictionary : {&first, &second})
        for (const auto& [key, value] : *dictionary)
            merged.Add(key, value);
    return merged;
}

// Every value of a key, in the order of the maps that hold it.
template <std::ranges::range Maps>
auto MergeAllToLookup(const Maps& dictionaries) {
    using Map = std::ranges::range_value_t<Maps>;
    OrderedMap<typename Map::key_type, std::vector<typename Map::mapped_type>> lookup;
    for (const Map& dictionary : dictionaries)
        for (const auto& [key, value] : dictionary)
            lookup[key].push_back(value);
    return lookup;
}

template <std::ranges::range Maps>
auto MergeAllWithFirstValue(const Maps& dictionaries) {
    using Map = std::ranges::range_value_t<Maps>;
    OrderedMap<typename Map::key_type, typename Map::mapped_type> merged;
    for (const Map& dictionary : dictionaries)
        for (const auto& [key, value] : dictionary)
            if (!merged.contains(key))
                merged.Add(key, value);
    return merged;
}

// The test sees the whole map for every value; entries go only afterwards.
template <class Map, class Predicate>
void RemoveAllIf(Map& dict, Predicate predicate) {
    std::vector<typename Map::key_type> leaving;
    for (const auto& [key, value] : dict)
        if (predicate(value))
            leaving.push_back(key);
    for (const auto& key : leaving)
        dict.erase(key);
}

// A generator of its own, so no rule's draws are used up.
template <class Map>
std::vector<typename Map::key_type> ToShuffledKeyArray(const Map& source) {
    std::vector<typename Map::key_type> keys;
    for (const auto& entry : source)
        keys.push_back(entry.first);
    std::shuffle(keys.begin(), keys.end(), std::mt19937(std::random_device()()));
    return keys;
}

}  // namespace DictionaryExtensions
