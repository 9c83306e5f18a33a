#pragma once

#include <cstdint>

// A seeded source of draws. Rules of the game draw from `rules` (and from the library's Mersenne
// Twister), whatever is only seen or heard from `sights`: so a seeded fight repeats to the last
// digit, window or not.
class Random {
public:
    explicit Random(uint64_t seed = 1) { Seed(seed); }
    void Seed(uint64_t seed);

    uint32_t Bits();
    float Value();                      // 0 to 1, both ends included
    float Range(float min, float max);  // both ends included
    int Range(int min, int end);        // `end` is never drawn; `min` when the range is empty

    static Random rules;
    static Random sights;
    static void SeedAll(uint64_t seed);

private:
    uint64_t state = 0;
};
