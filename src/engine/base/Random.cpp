#include "engine/base/Random.h"

Random Random::rules(1);
Random Random::sights(2);

void Random::Seed(uint64_t seed) {
    // Another factor than that of the steps, else the next seed repeats this one a draw later.
    state = seed * 0xD1342543DE82EF95ull + 0xD1B54A32D192ED03ull;
    Bits();
}

uint32_t Random::Bits() {
    // SplitMix64: every seed gives a good sequence at once.
    uint64_t z = state += 0x9E3779B97F4A7C15ull;
    z = (z ^ (z >> 30)) * 0xBF58476D1CE4E5B9ull;
    z = (z ^ (z >> 27)) * 0x94D049BB133111EBull;
    return uint32_t((z ^ (z >> 31)) >> 32);
}

float Random::Value() { return float(Bits() >> 8) / float((1 << 24) - 1); }

float Random::Range(float min, float max) { return min + (max - min) * Value(); }

int Random::Range(int min, int end) {
    if (end <= min)
        return min;
    return min + int(uint64_t(Bits()) * uint64_t(int64_t(end) - min) >> 32);
}

void Random::SeedAll(uint64_t seed) {
    rules.Seed(seed);
    sights.Seed(seed ^ 0x5151515151515151ull);
}
