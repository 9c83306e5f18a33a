/*
 * Pins the exact results of the numeric helpers, paths and random generators, including odd
 * corners that callers may depend on. Plain functions are compared with fixed values, while random
 * ones are checked for bounds, for repeating under the same seed and, in one case, against
 * std::mt19937. RandomMT keeps its state between calls, so the tests that compare its numbers seed
 * it first.
 */
#include "core/math/Maths.h"

#include <gtest/gtest.h>

#include <random>
#include <sstream>

#include "core/collections/OrderedMap.h"
#include "core/math/Paths.h"
#include "core/math/Random.h"
#include "core/math/RandomMT.h"
#include "engine/base/Random.h"
#include "engine/loop/Loop.h"

// Walks a range the way a range-for in other code does, so its begin, end and step are tested
// together.
template <class T>
static std::vector<T> ListOf(const vn::NumberRange<T>& range) {
    std::vector<T> values;
    for (T value : range)
        values.push_back(value);
    return values;
}

TEST(Maths, OddCornersStay) {
    using namespace vn;
    struct Case {
        const char* what;
        float is, expected;
    };
    // Some values worked out: the eased map has t = 0.5, squared 0.25, hence 100 + 25 = 125.
    // smoothLerp uses t * t * (3 - 2t) without clamping, so t = 1.5 gives 6.75 - 6.75 = 0 and t =
    // -0.5 gives 1, the far end. roundInterval(7.5, 5) rounds 1.5 to the even 2, which makes 10.
    // From 170 to -170 the short way is 20 degrees, with 180 in its middle.
    for (const Case& c : std::initializer_list<Case>{
             {"heading", headingDeg(vec2(-1.f, 0.f)), 180},
             {"heading from up", headingDeg(vec2(1.f, 0.f), true), -90},
             {"map", lmap(5, 0, 10, 100, 200), 150},
             {"map eased", lmap(5.f, 0, 10, 100, 200, false, QUAD_IN), 125},
             {"map clamped", lmap(15.f, 0, 10, 100, 200, true), 200},
             {"smooth beyond the end flips", smoothLerp(0.f, 10, 1.5f), 0},
             {"smooth before the start flips", smoothLerp(0.f, 10, -0.5f), 10},
             {"smooth step", smoothStep(1.5f, 0.f, 1.f), 1},
             {"half to even", vn::round(0.5f), 0},
             {"half to even", vn::round(1.5f), 2},
             {"interval", roundInterval(7.5f, 5), 10},
             {"interval", roundInterval(-2.5f), -2},
             {"repeat", repeat(-1.f, 3), 2},
             {"ping-pong", pingPong(4.f, 3), 2},
             {"ping-pong", pingPong(-1.f, 3), 1},
             {"triangle", triangleWave(0.75f), 0},
             {"wrap", vn::wrap(180, -180, 180), -180},
             {"wrap to the upper end", vn::wrap(-180, -180, 180, false), 180},
             {"wrap without a span", vn::wrap(5, 3, 3), 3},
             {"the short way", lerpDeg(170, -170, 0.5f), 180},
             {"half a turn goes straight", lerpDeg(-90, 90, 0.5f), 0},
             {"difference", angleDiffDegrees(350, 10), 20},
             {"difference", angleDiffDegrees(10, 350), -20},
             {"difference upwards", angleDiffDegrees(10, 350, 2), 340},
         })
        EXPECT_NEAR(c.is, c.expected, 1e-4f) << c.what;
    // The upper bound is outside the range: 10 comes round to 0, and -1 to 9.
    EXPECT_EQ(wrapInt(10, 0, 10), 0);
    EXPECT_EQ(wrapInt(-1, 0, 10), 9);
    EXPECT_TRUE(almostEqual(1, 1.00005f));
    EXPECT_FALSE(almostEqual(1, 1.0002f));
    EXPECT_TRUE(aeq(vec2(0.f, 0.f), vec2(0.0001f, 0.0001f)));
    EXPECT_EQ(clampInRect({-5, 50}, {0, 0, 10, 10}), (Vec2{0, 10}));
    // EXPECT_THROW would not look at the message, so the exception is caught by hand. An empty
    // source span has to be refused, as mapping from it would divide by zero.
    try {
        lmap(1.f, 2, 2, 0, 1);
        FAIL();
    } catch (const Error& error) {
        EXPECT_STREQ(error.what(), "lmap float must be from1 != to1  : 2, 2");
    }
}

TEST(Maths, HexTablesAndRanges) {
    using namespace vn;
    // Only four digits count: 0x1234 is 4660, and the 5 is ignored.
    EXPECT_EQ(hexToInt("12345"), 4660);
    EXPECT_EQ(intToHex(255), "00FF");
    // Four digits are a minimum width, so a negative number shows its full 32 bits.
    EXPECT_EQ(intToHex(-1), "FFFFFFFF");
    EXPECT_EQ(byteToHex(10), "0A");
    EXPECT_THROW(hexToByte("G1"), Error);
    EXPECT_THROW(hexToByte("1"), Error);

    // A number takes the value of the last key it has reached: 5 is still at key 0, 10 is already
    // at key 10. Below the first key the first value holds.
    OrderedMap<float, float> table{{0, 1}, {10, 2}, {20, 3}}, odd{{0, 1}, {2.7f, 5}};
    for (auto [num, value] : {std::pair(5.f, 1.f), {10.f, 2.f}, {25.f, 3.f}, {-1.f, 1.f}})
        EXPECT_EQ(getValueFromTable(num, table), value);
    // With a fractional key this differs: 2.5 already gets the value of 2.7.
    EXPECT_EQ(getValueFromTable(2.5f, odd), 5);

    EXPECT_EQ(ListOf(intRange(0, 10, 3)), (std::vector{0, 3, 6, 9}));
    // The end is left out even when a step lands on it; the flag of floatRange below takes it in.
    EXPECT_EQ(ListOf(intRange(0, 9, 3)), (std::vector{0, 3, 6}));
    EXPECT_EQ(ListOf(floatRange(0, 1, 0.25f, true)),
              (std::vector<float>{0, 0.25f, 0.5f, 0.75f, 1}));
    // The arguments are start, count and step. A count of 2.5 gives three values.
    EXPECT_EQ(ListOf(floatRangeCount(1, 2.5f, 2)), (std::vector{1.f, 3.f, 5.f}));
}

TEST(Paths, GoThroughTheGivenPoints) {
    auto straight = vn::makeQuadBezierPath({{0, 0, 0}, {10, 0, 0}});
    // The starting point is not part of the result, so ten points over a length of 10 lie at 1 to
    // 10.
    ASSERT_EQ(straight.size(), 10u);
    for (size_t i = 0; i < 10; i++)
        EXPECT_NEAR(straight[i].x, float(i + 1), 1e-5f);
    // The second argument counts the points of the whole path, not of each stretch: two points for
    // three given ones.
    auto bent = vn::makeQuadBezierPath({{0, 0, 0}, {3, 4, 0}, {9, 0, 0}}, 2);
    EXPECT_EQ(bent, (std::vector<Vec3>{{3, 4, 0}, {9, 0, 0}}));
    // Halfway, QUAD_IN turns 0.5 into 0.25, and a quarter of 8 is 2.
    EXPECT_EQ(vn::makeQuadBezierPath({{0, 0, 0}, {8, 0, 0}}, 2, QUAD_IN)[0], (Vec3{2, 0, 0}));
    EXPECT_THROW(vn::makeQuadBezierPath({{0, 0, 0}}), Error);
}

// The published generator, given the words that our own seeding makes, goes on alike.
TEST(RandomMT, FollowsThePublishedSequence) {
    RandomMT ours(5489);
    uint32_t word = 5489 | 1;
    std::ostringstream text;
    std::array<uint32_t, 625> seeded;
    // Filled from the back. Word 624 is computed first and never written to the text, but it must
    // be computed, since word 623 is the next product after it.
    for (size_t k = 625; k-- > 0;)
        seeded[k] = word *= 69069;
    for (size_t i = 0; i < 624; i++)
        text << seeded[i] << ' ';
    text << 0;  // no word handed out yet
    std::mt19937 published;
    // Relies on the text form of libstdc++, which is the 624 state words followed by the position.
    std::istringstream(text.str()) >> published;
    // 3000 draws reach past four blocks of 624 words, so renewing the state is compared as well.
    for (int i = 0; i < 3000; i++)
        ASSERT_EQ(ours.RandomInt(), published()) << i;
}

TEST(RandomMT, StartsWithTheSeedOfTheRun) {
    // RandomMT gets no seed of its own here; its numbers have to follow from the run's seed once
    // the loop has restarted.
    auto first = [](uint64_t seed) {
        Random::SeedAll(seed);
        Loop::Restart();
        return RandomMT::Range(0, 1000000000);
    };
    int number = first(42);
    EXPECT_EQ(first(42), number);
    EXPECT_NE(first(43), number);
}

TEST(RandomMT, RangesAndSeed) {
    RandomMT::seed(-7);
    EXPECT_EQ(RandomMT::seed(), -7);
    int first = RandomMT::Range(0, 1000000);
    RandomMT::seed(-7);
    EXPECT_EQ(RandomMT::Range(0, 1000000), first);

    // Bounds alone would also pass if an end never came up, so these record that both ends were
    // drawn.
    bool low = false, high = false;
    for (int i = 0; i < 2000; i++) {
        int whole = RandomMT::Range(2, 6), both = RandomMT::Range(2, 6, true);
        EXPECT_TRUE(whole >= 2 && whole <= 5);
        EXPECT_TRUE(both >= 2 && both <= 6);
        low |= both == 2;
        high |= both == 6;
        // A second bound below the first is taken as a distance upwards: the span of 0.3 starts at
        // 0.5 and ends at 0.8.
        float up = RandomMT::Range(0.5f, 0.2f);
        EXPECT_TRUE(up >= 0.5f && up <= 0.800001f);
        float open = RandomMT::Range(1.f, 2.f, false);
        EXPECT_TRUE(open >= 1 && open <= 2);
    }
    EXPECT_TRUE(low && high);
    // Whole numbers behave differently from floats here: reversed bounds give the first one.
    EXPECT_EQ(RandomMT::Range(5, 2), 5);
    EXPECT_EQ(RandomMT::Range(3, 3, true), 3);
    EXPECT_NEAR(RandomMT::Range(0.25f, 0.25f), 0.25f, 1e-6f);
}

// Over a period of ten the successes must match the rounded share exactly, not just on average.
// Halves go to the even number, so 2.5 becomes 2 and 3.5 becomes 4, and a share of 7 is limited to
// ten out of ten.
TEST(Random, PatternsHaveExactlyTheirSuccesses) {
    struct Case {
        float percent;
        RoundType round;
        int successes;
    };
    short group = 1;
    for (Case c : std::initializer_list<Case>{{0.3f, RoundType::Round, 3},
                                              {0.25f, RoundType::Round, 2},
                                              {0.35f, RoundType::Round, 4},
                                              {0.31f, RoundType::Ceil, 4},
                                              {0.39f, RoundType::Floor, 3},
                                              {7, RoundType::Round, 10}})
        for (PeriodPatternType type :
             {PeriodPatternType::AlwaysShuffle, PeriodPatternType::SmallOffsetRandom}) {
            // Gives each combination of case and pattern type a group number of its own.
            group++;
            auto draw = [&](int i) {
                return vn::randDeter(group, 10, c.percent, i, c.round, true, type);
            };
            for (int period = 0; period < 4; period++) {
                int count = 0;
                for (int i = 0; i < 10; i++)
                    count += draw(10 * period + i);
                EXPECT_EQ(count, c.successes) << c.percent;
            }
            // Index 0 and index 9 fail unless all ten draws succeed.
            EXPECT_EQ(draw(0), c.successes == 10);
            EXPECT_EQ(draw(9), c.successes == 10);
            // Place 3 of the fifth period answers like place 3 of the first, though it is asked
            // for out of turn.
            EXPECT_EQ(draw(43), draw(3));
        }
    EXPECT_THROW(vn::randDeter(1, 10, 0.5f, -1), Error);
    EXPECT_THROW(vn::randDeter(1, 0, 0.5f, 1), Error);
}

TEST(Random, DrawsStayInTheirSpans) {
    for (int i = 0; i < 2000; i++) {
        // These are two separate draws, each held against one bound.
        EXPECT_TRUE(vn::randi(5) >= 0 && vn::randi(5) < 5);
        int both = vn::randi(6, 2, true);
        EXPECT_TRUE(both >= 2 && both <= 6);
        EXPECT_LE(vn::randInCircle(2, 3).Length(), 3.001f);
        // The length is the radius itself: points lie on the surface, not inside.
        EXPECT_NEAR(vn::randInSphere(2).Length(), 2, 1e-4f);
        EXPECT_LE(std::abs(vn::biRandRangei(2, 4)), 4);
        EXPECT_GE(std::abs(vn::biRandRangei(2, 4)), 2);
        float bell = vn::randRangeNormalDist2(1, 0.5f, 3);
        EXPECT_TRUE(bell >= 0.5f && bell <= 1.5001f);
    }
    EXPECT_EQ(vn::randi(5, 5), 5);
    EXPECT_EQ(std::abs(vn::randSign()), 1);
    // Turning the sign of every coordinate leaves the noise unchanged.
    EXPECT_EQ(vn::noise(-1.3f, -2, -0.4f), vn::noise(1.3f, 2, 0.4f));
    EXPECT_NEAR(vn::noise(3.4f), vn::noise(3.401f), 0.02f);
    EXPECT_EQ(vn::noiseSmoothStartX(0), 0);
}
