#pragma once

#include <array>
#include <cstdint>

// The Mersenne Twister. The fight's rules draw from the shared one: critical hits, the scatter of
// projectiles, the variant of an effect.
class RandomMT {
public:
    static constexpr int N = 624, M = 397;
    static constexpr uint32_t K = 0x9908B0DF, DEFAULT_SEED = 4357;

    RandomMT() : RandomMT(DEFAULT_SEED) {}
    explicit RandomMT(uint64_t _seed) { Seed(_seed); }
    static RandomMT& instance();

    // Starts the shared generator again.
    static void seed(int value) { instance().Seed(uint64_t(int64_t(value))); }
    static int seed() { return int(uint32_t(instance().seedValue)); }

    // The upper end is left out unless it is asked for. With the ends swapped the exclusive form
    // gives the lower bound, the inclusive one counts upwards from it.
    static int Range(int minValue, int maxValue, bool inclusive = false);

    // In steps of a millionth with both ends; upwards from the minimum also when the ends are
    // swapped.
    static float Range(float minValue, float maxValue, bool inclusive = true);

    uint64_t RandomInt();
    double RandomDouble() { return double(RandomInt()) * FINAL_CONSTANT; }
    float RandomFloat() { return float(RandomDouble()); }
    int RandomRange(int lo, int hi);  // `hi` left out

    // The words that the next draws come from, for comparing with the known ones.
    const std::array<uint32_t, N>& State() const { return state; }

private:
    static constexpr double FINAL_CONSTANT = 1.0 / 4294967296.0;

    void Seed(uint64_t value);
    void Reload();

    std::array<uint32_t, N> state;
    int next = 0;
    uint64_t seedValue = 0;
};
