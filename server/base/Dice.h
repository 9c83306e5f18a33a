#pragma once

#include <cstdint>
#include <initializer_list>
#include <vector>

namespace server {

// Chance that depends only on the numbers it is given, so that a simulated run repeats.
class Dice {
public:
    explicit Dice(std::initializer_list<int64_t> seeds) {
        for (int64_t seed : seeds)
            state = Next() ^ uint64_t(seed);
    }

    int Below(size_t count) { return int(Next() % count); }
    double Between(double low, double high) {
        return low + (high - low) * double(Next() >> 11) * 0x1p-53;
    }
    template <class T>
    void Shuffle(std::vector<T>& list) {
        for (size_t left = list.size(); left > 1; --left)
            std::swap(list[left - 1], list[size_t(Below(left))]);
    }

private:
    // SplitMix64.
    uint64_t Next() {
        uint64_t mixed = state += 0x9E3779B97F4A7C15;
        mixed = (mixed ^ (mixed >> 30)) * 0xBF58476D1CE4E5B9;
        mixed = (mixed ^ (mixed >> 27)) * 0x94D049BB133111EB;
        return mixed ^ (mixed >> 31);
    }

    uint64_t state = 0;
};

}  // namespace server
