#include "core/math/RandomMT.h"

#include <cmath>
#include <cstdlib>

#include "engine/base/ProgramLoad.h"
#include "engine/base/Random.h"

RandomMT& RandomMT::instance() {
    static RandomMT shared;
    return shared;
}

// From the run's own seed, so that a seeded fight repeats.
static const AtProgramLoad seeding(15,
                                   [] { RandomMT::seed(int(Random::rules.Bits() % 2147483647)); });

void RandomMT::Seed(uint64_t value) {
    seedValue = value;
    uint32_t word = uint32_t(value) | 1;
    // The first word made belongs to a place past the end, which no draw reads.
    for (int i = N; i >= 0; i--) {
        word *= 69069;
        if (i < N)
            state[size_t(i)] = word;
    }
    next = 0;
}

void RandomMT::Reload() {
    for (size_t i = 0; i < N; i++) {
        uint32_t following = state[(i + 1) % N];
        uint32_t mixed = (state[i] & 0x80000000) | (following & 0x7FFFFFFF);
        state[i] = state[(i + M) % N] ^ (mixed >> 1) ^ (following & 1 ? K : 0);
    }
    next = 0;
}

uint64_t RandomMT::RandomInt() {
    if (next == N)
        Reload();
    uint32_t y = state[size_t(next++)];
    y ^= y >> 11;
    y ^= (y << 7) & 0x9D2C5680;
    y ^= (y << 15) & 0xEFC60000;
    return y ^ (y >> 18);
}

int RandomMT::RandomRange(int lo, int hi) {
    if (hi <= lo)
        return lo;
    // The remainder of the signed word, as 64 bits so that no span overflows.
    int64_t span = int64_t(hi) - lo;
    return int(lo + std::abs(int64_t(int32_t(RandomInt())) % span));
}

int RandomMT::Range(int minValue, int maxValue, bool inclusive) {
    if (!inclusive)
        return instance().RandomRange(minValue, maxValue);
    return minValue + instance().RandomRange(0, std::abs(maxValue - minValue) + 1);
}

float RandomMT::Range(float minValue, float maxValue, bool inclusive) {
    if (!inclusive)
        return minValue + std::abs(maxValue - minValue) * instance().RandomFloat();
    int low = int(minValue * 1000000), high = int(maxValue * 1000000);
    return float(low + instance().RandomRange(0, std::abs(high - low) + 1)) / 1000000;
}
