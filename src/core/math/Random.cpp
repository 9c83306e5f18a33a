/*
 * Supplies random numbers, random points in shapes, success patterns with a fixed quota, and
 * smooth noise. Numbers and points come from engineDraw, directly or through engineIndex and
 * DrawBetween, so each call moves the shared rule generator on, and the order of draws is part of
 * the result. Patterns are kept in a map after their first use. Noise instead reads a table that
 * is filled once, and shares its octave settings among all callers.
 */
#include "core/math/Random.h"

#include <array>
#include <bit>
#include <unordered_map>
#include <vector>

#include "core/collections/ListExtensions.h"
#include "core/math/Maths.h"
#include "engine/app/Screen.h"
#include "engine/base/Random.h"

namespace vn {

// One draw between two whole numbers, both included.
static int DrawBetween(int a, int b) {
    // The count is held in 64 bits, as the span of two ints may exceed an int. From 1 to 6, a draw
    // of 0.5 gives 1 + 3 = 4; a draw of exactly 1 would give 7 and is held to 6.
    int64_t low = std::min(a, b), count = std::abs(int64_t(b) - a) + 1;
    return int(low + std::min(int64_t(double(engineDraw()) * double(count)), count - 1));
}

// The ranges that include both ends draw whole steps of 0.00001 and divide by this.
constexpr float Steps = 100000;

float rand01() { return engineDraw(); }
float randRange01() { return float(DrawBetween(0, 100000)) / Steps; }
float randRange11() { return float(DrawBetween(-100000, 100000)) / Steps; }

Vec2 randOnCircle(float radius) { return polar2DRad(TWO_PI * engineDraw()) * radius; }

Vec2 randInCircle(float radius) {
    // The distance is drawn evenly, not by area, so points lie denser towards the centre.
    float distance = engineDraw() * radius;
    return polar2DDeg(engineDraw() * 360) * distance;
}

static float DrawRadius(float inRadius, float outRadius) {
    // An outRadius of FLT_MAX means that there is none: the distance then runs from 0 to inRadius.
    // Otherwise it lies between the two radii, in whichever order they come.
    if (outRadius == FLT_MAX)
        return engineDraw() * inRadius;
    return lerp(min(inRadius, outRadius), max(inRadius, outRadius), engineDraw());
}

Vec2 randInCircle(float inRadius, float outRadius) {
    float distance = DrawRadius(inRadius, outRadius);
    return polar2DDeg(engineDraw() * 360) * distance;
}

// theta turns around the z axis, and phi is the angle down from +z.
static Vec3 OnSphere(float radius, float theta, float phi) {
    return Vec3{sin(phi) * cos(theta), sin(phi) * sin(theta), cos(phi)} * radius;
}

// The radius is used as it is, so the points lie on the surface. Taking acos of an even draw from
// -1 to 1 spreads them evenly over it; an evenly drawn phi would crowd them at the poles.
Vec3 randInSphere(float radius) {
    float theta = TWO_PI * engineDraw();
    return OnSphere(radius, theta, std::acos(2 * engineDraw() - 1));
}

Vec3 randInSphere(float inRadius, float outRadius) {
    float distance = DrawRadius(inRadius, outRadius);
    float theta = engineDraw() * 360 * DEG_TO_RAD;
    // Here phi itself is drawn evenly over half a turn, so the points gather towards the poles.
    return OnSphere(distance, theta, engineDraw() * 180 * DEG_TO_RAD);
}

Vec2 randOnBox(float width, float height) {
    // The place is drawn before the side. Each side has the same chance whatever its length, so on
    // a box of 100 by 10 the short sides get as many points as the long ones.
    float place = engineDraw();
    switch (engineIndex(4)) {
        case 0:
            return {place * width, 0};
        case 1:
            return {width, place * height};
        case 2:
            return {place * width, height};
        default:
            return {0, place * height};
    }
}

Vec2 randInBox(float width, float height) {
    // Drawn in a statement of its own, so that x takes the first draw and y the second.
    float x = engineDraw() * width;
    return {x, engineDraw() * height};
}

Vec2 randInBoxCenter(float width, float height) {
    return randInBox(width, height) - Vec2{width / 2, height / 2};
}

Vec2 randOnRect(Rect rect) {
    Vec2 low = rect.Min(), high = rect.Max();
    switch (engineIndex(4)) {
        case 0:
            return {randf(low.x, high.x), low.y};
        case 1:
            return {high.x, randf(low.y, high.y)};
        case 2:
            return {randf(low.x, high.x), high.y};
        default:
            return {low.x, randf(low.y, high.y)};
    }
}

Vec2 randInRect(Rect rect) {
    float x = randf(rect.Min().x, rect.Max().x);
    return {x, randf(rect.Min().y, rect.Max().y)};
}

Vec3 randInBounds(const Bounds& bounds) {
    Vec3 low = bounds.Min(), high = bounds.Max();
    float x = randf(low.x, high.x), y = randf(low.y, high.y);
    return {x, y, randf(low.z, high.z)};
}

Vec2 randInScreen() { return randInBox(Screen::size.x, Screen::size.y); }

int randi(int a, int b, bool inclusive) {
    // Equal ends go here as well, since leaving out the upper one would leave no number to draw.
    // Otherwise the larger end is left out, whichever comes first: 5 and 2 give 2 to 4.
    if (inclusive || a == b)
        return DrawBetween(a, b);
    int low = std::min(a, b);
    return DrawBetween(low, std::max(a, b) - 1);
}

float randf(float a, float b, bool inclusive) {
    if (inclusive)
        return randRangef(a, b);
    // A b of FLT_MAX means that just one limit was given, and the value lies between 0 and a.
    return b == FLT_MAX ? engineDraw() * a : min(a, b) + (max(a, b) - min(a, b)) * engineDraw();
}

int randRangei(int a, int b) { return DrawBetween(a, b); }

float randRangef(float a, float b) {
    // Both ends are cut to whole steps of 0.00001, and the scaled ends must fit an int, so they
    // may lie no further than about 21474 from 0.
    return float(DrawBetween(int(min(a, b) * Steps), int(max(a, b) * Steps))) / Steps;
}

int biRandRangei(int a, int b) {
    // One draw picks the side and the next the value: 2 and 5 give 2 to 5 or -5 to -2.
    return engineIndex(2) == 0 ? DrawBetween(a, b) : DrawBetween(-a, -b);
}

float biRandRangef(float a, float b) {
    return engineIndex(2) == 0 ? randRangef(a, b) : randRangef(-a, -b);
}

// Adds up bellFactor draws, each over an equal share of the span: from 0 to 10 with factor 2, two
// draws of 0 to 5. Factor 1 is a flat spread, higher ones crowd around the middle, and 0 or less
// gives min.
float randRangeNormalDist(float min, float max, int bellFactor) {
    float sum = min;
    for (int i = 0; i < bellFactor; i++)
        sum += (max - min) / float(bellFactor) * engineDraw();
    return sum;
}

float randRangeNormalDist2(float center, float radius, int bellFactor) {
    return randRangeNormalDist(center - radius, center + radius, bellFactor);
}

// --- Patterns with a fixed number of successes

using Pattern = std::vector<char>;

static std::unordered_map<uint64_t, Pattern>& Patterns() {
    static std::unordered_map<uint64_t, Pattern> patterns;
    return patterns;
}

// The next randDeter call with any key makes a new pattern, which spends draws again.
void forgetRandDeter() { Patterns().clear(); }

// Moves successes by one or two places, never the first or the last entry.
static void MoveALittle(Pattern& pattern) {
    int length = int(pattern.size());
    // Remembers where successes landed, so that one moved forward is not moved again when the walk
    // comes to its new place.
    std::vector<int> moved;
    auto swapWith = [&](int from, int to) {
        std::swap(pattern[size_t(from)], pattern[size_t(to)]);
        moved.push_back(to);
    };
    for (int i = 1; i <= length - 2; i++) {
        if (!pattern[size_t(i)] || std::ranges::find(moved, i) != moved.end())
            continue;
        float draw = engineDraw();
        // About one success in five stays; the others go left or right with equal chance.
        if (draw <= 0 || draw > 0.8f)
            continue;
        int way = draw <= 0.4f ? -1 : 1;
        // Two places are tried only where they stay inside the pattern: in a length of 5, index 2
        // may reach 0 or 4, but index 1 cannot go two to the left.
        bool room = length >= 5 && (way < 0 ? i >= 2 : i <= length - 3);
        swapWith(i, i + (room && engineDraw() < 0.5f ? 2 * way : way));
    }
}

static Pattern MakePattern(int totalCount, float percent, RoundType roundType, bool firstLastFalse,
                           PeriodPatternType patternType) {
    float exact = percent * float(totalCount);
    // percent must already lie in 0 to 1, or the count would overrun the pattern. For 10 entries
    // at 0.25 the exact number is 2.5: Floor gives 2, Ceil 3, and the nearest rounding takes the
    // even 2.
    int count = int(roundType == RoundType::Floor  ? std::floor(exact)
                    : roundType == RoundType::Ceil ? std::ceil(exact)
                                                   : std::nearbyint(exact));
    Pattern base(size_t(totalCount), false);
    std::fill_n(base.begin(), count, true);
    auto shuffleTwice = [&] {
        ListExtensions::Shuffle(base);
        ListExtensions::Shuffle(base);
    };
    shuffleTwice();
    // The shuffle is repeated until both ends are free of successes. With more than totalCount - 2
    // successes no order could do that and the loop would never end, hence the check on count.
    if (totalCount >= 3 && firstLastFalse && count <= totalCount - 2)
        while (base.front() || base.back())
            shuffleTwice();

    Pattern pattern = base;
    // Three more periods follow the first, each made from base and not from the one before. As
    // entries are only reordered, every period keeps the same number of successes.
    for (int period = 2; period <= 4; period++) {
        Pattern next = base;
        if (patternType == PeriodPatternType::AlwaysShuffle)
            ListExtensions::Shuffle(next);
        else if (totalCount >= 3)
            MoveALittle(next);
        pattern.insert(pattern.end(), next.begin(), next.end());
    }
    return pattern;
}

// Answers by position in a stored pattern, so the same idx gives the same answer until the
// patterns are forgotten. Rounding, free ends and pattern type are not part of the key: the call
// that first makes a pattern settles them for its key.
bool randDeter(short group, short totalCount, float percent, int idx, RoundType roundType,
               bool firstLastFalse, PeriodPatternType patternType) {
    if (idx < 0)
        throw Error("idx < 0");
    if (totalCount <= 0)
        throw Error("totalCount <= 0");
    // Clamped before the key is made, so that 1.2 and 1 share one pattern.
    percent = saturate(percent);
    // Group in the low 16 bits, total count in the next 16, the bits of the percent above. The
    // casts to uint16_t keep a negative group from spreading its sign over the other fields.
    uint64_t key = uint16_t(group) | uint64_t(uint16_t(totalCount)) << 16 |
                   uint64_t(std::bit_cast<uint32_t>(percent)) << 32;
    auto found = Patterns().find(key);
    if (found == Patterns().end())
        found = Patterns()
                    .emplace(key, MakePattern(totalCount, percent, roundType, firstLastFalse,
                                              patternType))
                    .first;
    // Starts over after four periods: with a total of 10 the pattern has 40 entries, and idx 43
    // reads entry 3.
    return found->second[size_t(idx) % found->second.size()];
}

// --- Noise

static int _perlin_octaves = 2;
static float _perlin_amp_falloff = 0.8f;

static float TableValue(int index) {
    // From a generator of its own: asking for noise must not use up a rule's draws.
    static const std::array<float, 1024> table = [] {
        Random generator(Random::sights.Bits());
        std::array<float, 1024> values;
        for (float& value : values)
            value = generator.Value();
        return values;
    }();
    // The mask folds every index into the 1024 entries, so the noise repeats and negative indexes
    // are valid too.
    return table[size_t(index & 1023)];
}

// A value of 0 or less leaves its setting as it was. The change holds for every later noise call.
void noiseDetail(int lod, float falloff) {
    if (lod > 0)
        _perlin_octaves = lod;
    if (falloff > 0)
        _perlin_amp_falloff = falloff;
}

// A cosine ease, taken at whole degrees.
static float Fade(float t) { return 0.5f * (1 - cosDeg(std::floor(std::fmod(180 * t, 360.0f)))); }

float noise(float x, float y, float z) {
    // A coordinate split into its cell and the place within it. The sign is dropped, so noise
    // mirrors at 0: -1.5 reads like 1.5.
    struct Axis {
        int whole;
        float rest;
        explicit Axis(float v)
            : whole(int(std::abs(v))), rest(std::abs(v) - std::floor(std::abs(v))) {}
        // Doubles the coordinate for the next octave with a carry: 1.75 is 1 and 0.75, and becomes
        // 3 and 0.5.
        void Double() {
            whole <<= 1;
            rest *= 2;
            if (rest >= 1) {
                whole++;
                rest--;
            }
        }
    } xAxis(x), yAxis(y), zAxis(z);

    // The amplitudes bound the sum: two octaves with falloff 0.8 add 0.5 and 0.4, so the result
    // lies between 0 and 0.9.
    float sum = 0, amplitude = 0.5f;
    for (int octave = 0; octave < _perlin_octaves; octave++) {
        float across = Fade(xAxis.rest), up = Fade(yAxis.rest);
        // One step in x is one table entry, in y 16 and in z 256; row and layer use the same
        // distances to reach the eight corners of the cell. Hence a step of 16 in x reads the same
        // corners as a step of 1 in y.
        int place = xAxis.whole + (yAxis.whole << 4) + (zAxis.whole << 8);
        auto row = [&](int from) { return lerp(TableValue(from), TableValue(from + 1), across); };
        auto layer = [&](int from) { return lerp(row(from), row(from + 16), up); };
        sum += amplitude * lerp(layer(place), layer(place + 256), Fade(zAxis.rest));
        amplitude *= _perlin_amp_falloff;
        for (Axis* axis : {&xAxis, &yAxis, &zAxis})
            axis->Double();
    }
    return sum;
}

// Rises from 0 at offset 0 to 1 at offsetMax and stays there. An offsetMax of 0 makes lmap throw.
static float Ramp(float offset, float offsetMax) { return lmap(offset, 0, offsetMax, 0, 1, true); }

float noiseLoop(float offset, float loopOffsetPeriod, float radius) {
    // Half a turn closes the loop, because noise mirrors negative coordinates: offset 0 reads at
    // (radius, 0) and a full period at (-radius, 0), which is the same place. The period must not
    // be 0, or lmap throws.
    Vec2 place = polar2DRad(lmap(offset, 0, loopOffsetPeriod, 0, PI)) * radius;
    return noise(place.x, place.y);
}
float noiseLoopSmoothStart(float offset, float loopOffsetPeriod, float radius, float offsetMax) {
    return noiseLoop(offset, loopOffsetPeriod, radius) * Ramp(offset, offsetMax);
}

// The ramp multiplies the noise itself, so these start from 0, while the noiseRangeSmoothStart
// forms start from their center.
float noiseSmoothStartX(float xoff, float offsetMax) { return noise(xoff) * Ramp(xoff, offsetMax); }
float noiseSmoothStartY(float yoff, float offsetMax) {
    return noise(0, yoff) * Ramp(yoff, offsetMax);
}
float noiseSmoothStartZ(float zoff, float offsetMax) {
    return noise(0, 0, zoff) * Ramp(zoff, offsetMax);
}

static float InRange(float noise, float center, float radius, float ramp = 1) {
    // Noise of 0.5 lands on the center: center 10 and radius 4 turn 0.75 into 12. The ramp scales
    // just the distance from the center.
    return center + (noise - 0.5f) * ramp * 2 * radius;
}

float noiseRange(float xoff, float center, float radius) {
    return noiseRangeX(xoff, center, radius);
}
float noiseRangeX(float xoff, float center, float radius) {
    return InRange(noise(xoff), center, radius);
}
float noiseRangeY(float yoff, float center, float radius) {
    return InRange(noise(0, yoff), center, radius);
}
float noiseRangeZ(float zoff, float center, float radius) {
    return InRange(noise(0, 0, zoff), center, radius);
}
float noiseRangeXY(float xoff, float yoff, float center, float radius) {
    return InRange(noise(xoff, yoff), center, radius);
}
float noiseRangeXYZ(float xoff, float yoff, float zoff, float center, float radius) {
    return InRange(noise(xoff, yoff, zoff), center, radius);
}
float noiseRangeSmoothStart(float xoff, float center, float radius, float offsetMax) {
    return noiseRangeSmoothStartX(xoff, center, radius, offsetMax);
}
float noiseRangeSmoothStartX(float xoff, float center, float radius, float offsetMax) {
    return InRange(noise(xoff), center, radius, Ramp(xoff, offsetMax));
}
float noiseRangeSmoothStartY(float yoff, float center, float radius, float offsetMax) {
    return InRange(noise(0, yoff), center, radius, Ramp(yoff, offsetMax));
}
float noiseRangeSmoothStartZ(float zoff, float center, float radius, float offsetMax) {
    return InRange(noise(0, 0, zoff), center, radius, Ramp(zoff, offsetMax));
}
// The ramp follows xoff alone, here and in the XYZ form: while xoff is 0 the result stays at the
// center, whatever the other offsets are.
float noiseRangeSmoothStartXY(float xoff, float yoff, float center, float radius, float offsetMax) {
    return InRange(noise(xoff, yoff), center, radius, Ramp(xoff, offsetMax));
}
float noiseRangeSmoothStartXYZ(float xoff, float yoff, float zoff, float center, float radius,
                               float offsetMax) {
    return InRange(noise(xoff, yoff, zoff), center, radius, Ramp(xoff, offsetMax));
}

}  // namespace vn
