/*
 * Gives the library its number and vector functions, mostly as templates whose concepts pick the
 * overload. Vector forms pass through eachAxis into the scalar ones; clamp, saturate and easing in
 * turn carry lerp, lmap and the smooth functions, and repeat carries the periodic waves. Functions
 * declared without a body are defined in Maths.cpp. The one changeable shared value is the epsilon
 * of almostEqual. NumberRange stores no values but works each out from its index while a loop
 * walks it.
 */
#pragma once

#include <climits>
#include <cmath>
#include <concepts>
#include <cstdint>
#include <cstdlib>
#include <iterator>
#include <ranges>
#include <string>
#include <string_view>

#include "core/Error.h"
#include "engine/math/Rect.h"
#include "engine/math/Vec.h"

struct Vec2Int {
    int x = 0, y = 0;
    friend bool operator==(const Vec2Int&, const Vec2Int&) = default;
};

enum VnEasingType { LINEAR, QUAD_IN, QUAD_OUT, QUAD_IN_OUT };

// The library's small mathematics for numbers and vectors. Vector forms work on every axis alone
// unless they say otherwise.
namespace vn {

constexpr float PI = 3.1415927f, DEG_TO_RAD = 0.017453292f, RAD_TO_DEG = 57.29578f;
constexpr float TWO_PI = 6.2831855f;

// Two numbers this near count as equal; may be changed.
inline float ALMOST_EQAUL_EPSILON = 0.0001f;

template <class T>
concept Number = std::floating_point<T> || std::integral<T>;
template <class T>
concept Vector = std::same_as<T, Vec2> || std::same_as<T, Vec3>;
// The types that a fractional ratio can scale without loss of kind. Integers are left out, so that
// lerp and lmap send them to the overloads that answer in float.
template <class T>
concept Continuous = std::floating_point<T> || Vector<T>;

// Calls f once for each axis, with that axis of every vector given. The braces fix the order of
// the calls: x first, then y.
template <class F, class... V>
Vec2 eachAxis(F f, Vec2 a, V... more) {
    return {f(a.x, more.x...), f(a.y, more.y...)};
}
template <class F, class... V>
Vec3 eachAxis(F f, Vec3 a, V... more) {
    return {f(a.x, more.x...), f(a.y, more.y...), f(a.z, more.z...)};
}

// As the engine prints them.
std::string toText(float value);
std::string toText(double value);
std::string toText(Vec2 value);
std::string toText(Vec3 value);

// --- Vectors

inline Vec2 vec2() { return {}; }
inline Vec2 vec2(float xy) { return {xy, xy}; }
inline Vec2 vec2(float x, float y) { return {x, y}; }
// Whole-number arguments choose Vec2Int: vec2(1, 2) is a Vec2Int, vec2(1.0f, 2.0f) a Vec2. A mix
// of int and float fits neither overload better and does not compile.
inline Vec2Int vec2(int xy) { return {xy, xy}; }
inline Vec2Int vec2(int x, int y) { return {x, y}; }
inline Vec2 vec2(Vec3 v) { return {v.x, v.y}; }
inline Vec2 vec2zero() { return {0, 0}; }
inline Vec2 vec2one() { return {1, 1}; }
inline Vec3 vec3(float x, float y, float z = 0) { return {x, y, z}; }
inline Vec3 vec3(float xyz) { return {xyz, xyz, xyz}; }
inline Vec3 vec3(Vec2 v) { return {v.x, v.y, 0}; }
inline Vec3 vec3() { return {}; }
inline Vec3 vec3zero() { return {0, 0, 0}; }
inline Vec3 vec3one() { return {1, 1, 1}; }

// The angle from the +x axis towards +y.
inline float headingRad(Vec2 vec, bool offsetMinus90 = false) {
    return std::atan2(vec.y, vec.x) - (offsetMinus90 ? 1.5707964f : 0);
}
inline float headingDeg(Vec2 vec, bool offsetMinus90 = false) {
    // The quarter turn comes off without a new wrap: (0, 1) gives 0 with the offset, but (-1, -1)
    // stands at -135 and gives -225.
    return std::atan2(vec.y, vec.x) * 57.295776f - (offsetMinus90 ? 90 : 0);
}
inline Vec2 polar2DRad(float radian) { return {std::cos(radian), std::sin(radian)}; }
inline Vec2 polar2DDeg(float degree) { return polar2DRad(degree * DEG_TO_RAD); }

// The default epsilon is read at each call, so a change of the shared value counts from the next
// call on. A difference of exactly epsilon is still equal; a NaN equals nothing.
inline bool almostEqual(float a, float b, float epsilon = ALMOST_EQAUL_EPSILON) {
    return std::abs(a - b) <= epsilon;
}
inline bool almostEqual(Vec2 a, Vec2 b, float epsilon = ALMOST_EQAUL_EPSILON) {
    return almostEqual(a.x, b.x, epsilon) && almostEqual(a.y, b.y, epsilon);
}
inline bool almostEqual(Vec3 a, Vec3 b, float epsilon = ALMOST_EQAUL_EPSILON) {
    return almostEqual(vec2(a), vec2(b), epsilon) && almostEqual(a.z, b.z, epsilon);
}
template <class... T>
bool aeq(T... arguments) {
    return almostEqual(arguments...);
}

// --- Limits

template <Number T>
T min(T a, T b) {
    // Equal values, and any comparison with a NaN, answer a; max does the same.
    return b < a ? b : a;
}
template <Number T>
T max(T a, T b) {
    return a < b ? b : a;
}
// The lower limit is tested first and wins when the limits are swapped.
template <Number T>
T clamp(T value, std::type_identity_t<T> min, std::type_identity_t<T> max) {
    return value < min ? min : value > max ? max : value;
}
// type_identity_t keeps the limit out of type deduction, so the value alone sets T and
// clampMax(1.5f, 1) works in float. The same holds for the other scalar limits and for the ends in
// lerp and lmap.
template <Number T>
T clampMax(T value, std::type_identity_t<T> max) {
    return value > max ? max : value;
}
template <Number T>
T clampMin(T value, std::type_identity_t<T> min) {
    return value < min ? min : value;
}
template <Vector T>
T clamp(T value, T min, T max) {
    return eachAxis([](float v, float a, float b) { return clamp(v, a, b); }, value, min, max);
}
template <Vector T>
T clampMax(T value, T max) {
    return eachAxis([](float v, float limit) { return clampMax(v, limit); }, value, max);
}
template <Vector T>
T clampMin(T value, T min) {
    return eachAxis([](float v, float limit) { return clampMin(v, limit); }, value, min);
}
// Here the upper limit is taken and not used.
inline Vec3 clampMin(Vec3 value, Vec3 min, Vec3 max) { return clampMin(value, min); }

// The offset draws every side inwards: a box from 0 to 10 with offset 2 holds values between 2 and
// 8. A negative offset widens the box.
inline Vec2 clampInFourCorners(Vec2 value, float xMin, float yMin, float xMax, float yMax,
                               float offset = 0) {
    return {clamp(value.x, xMin + offset, xMax - offset),
            clamp(value.y, yMin + offset, yMax - offset)};
}
inline Vec2 clampInRect(Vec2 value, Rect rect, float offset = 0) {
    return clampInFourCorners(value, rect.x, rect.y, rect.Max().x, rect.Max().y, offset);
}

// A NaN passes through unchanged, because both tests in clamp fail for it.
template <std::floating_point T>
T saturate(T value) {
    return clamp(value, 0, 1);
}
// A value on the edge already gives 1. The value comes first here, unlike in the shader function
// of this name.
inline float step(float v, float edge) { return v < edge ? 0 : 1; }
template <Number T>
T sign(T value) {
    return T((value > 0) - (value < 0));
}

// --- Between two values

template <std::floating_point T>
T easing(T ratio, VnEasingType type) {
    // The ratio is not clamped here, so callers that need 0 to 1 must clamp before. The two halves
    // of QUAD_IN_OUT meet at 0.5, and 0.75 gives 0.875. An unknown type counts as LINEAR.
    switch (type) {
        case QUAD_IN:
            return ratio * ratio;
        case QUAD_OUT:
            return -ratio * (ratio - 2);
        case QUAD_IN_OUT:
            return ratio < T(0.5) ? 2 * ratio * ratio : -2 * ratio * (ratio - 2) - 1;
        default:
            return ratio;
    }
}

// The smaller is taken from the larger, so that unsigned types do not wrap below zero.
template <Number T>
T dist(T a, T b) {
    return b < a ? a - b : b - a;
}
template <Vector T>
float dist(T a, T b) {
    return (b - a).Length();
}
inline float hypot(float x, float y) { return std::sqrt(x * x + y * y); }

inline float inverseLerp(float from, float to, float value, bool useClamp = false) {
    float ratio = (value - from) / (to - from);
    return useClamp ? saturate(ratio) : ratio;
}
// A ratio of distances, so never below 0.
template <Vector T>
float inverseLerp(T from, T to, T value) {
    return dist(value, from) / dist(to, from);
}

template <Continuous T>
T lerp(T from, std::type_identity_t<T> to, float ratio, bool useClamp = false,
       VnEasingType ease = LINEAR) {
    // The clamp comes before the easing. Without it the result runs past the ends: from 0 to 10, a
    // ratio of 1.5 gives 15, and with QUAD_IN 22.5.
    return from + (to - from) * easing(useClamp ? saturate(ratio) : ratio, ease);
}
template <Continuous T>
T lerpQuadIn(T from, std::type_identity_t<T> to, float ratio) {
    return lerp(from, to, ratio, false, QUAD_IN);
}
template <Continuous T>
T lerpQuadOut(T from, std::type_identity_t<T> to, float ratio) {
    return lerp(from, to, ratio, false, QUAD_OUT);
}
template <Continuous T>
T lerpQuadInOut(T from, std::type_identity_t<T> to, float ratio) {
    return lerp(from, to, ratio, false, QUAD_IN_OUT);
}

// Always throws, so the code after the span checks in lmap never divides by an empty span.
[[noreturn]] void failLmap(const char* type, const std::string& from1, const std::string& to1);

// From one span to another. Vectors map the share of the distance.
template <std::floating_point T>
T lmap(T value, std::type_identity_t<T> from1, std::type_identity_t<T> to1,
       std::type_identity_t<T> from2, std::type_identity_t<T> to2, bool useClamp = false,
       VnEasingType ease = LINEAR) {
    if (from1 == to1)
        failLmap(std::same_as<T, float> ? "float" : "double", toText(from1), toText(to1));
    // Either span may run downwards. From 0..10 to 200..100, a value of 2.5 has t 0.25 and gives
    // 175.
    T t = (value - from1) / (to1 - from1);
    return from2 + (to2 - from2) * easing(useClamp ? saturate(t) : t, ease);
}
template <Vector T>
T lmap(T value, T from1, T to1, T from2, T to2, bool useClamp = false, VnEasingType ease = LINEAR) {
    T span = to1 - from1;
    // Compares squared lengths, so ends nearer than about 0.00001 to each other count as the same
    // point.
    if (Dot(span, span) < 9.9999994e-11f)
        failLmap(std::same_as<T, Vec2> ? "Vector2" : "Vector3", toText(from1), toText(to1));
    // As t comes from distances, just the upper limit needs a clamp. It also loses the direction:
    // between (0, 0) and (10, 0), the value (-5, 0) has t 0.5, like (5, 0).
    float t = inverseLerp(from1, to1, value);
    return lerp(from2, to2, useClamp ? clampMax(t, 1) : t, false, ease);
}

// Whole numbers map and mix like others.
template <std::integral T>
float lmap(T value, float from1, float to1, float from2, float to2, bool useClamp = false,
           VnEasingType ease = LINEAR) {
    return lmap(float(value), from1, to1, from2, to2, useClamp, ease);
}
// The start is made a float first, so the result keeps its fraction: lerp(0, 1, 0.5f) is 0.5.
template <std::integral T>
float lerp(T from, float to, float ratio, bool useClamp = false, VnEasingType ease = LINEAR) {
    return lerp(float(from), to, ratio, useClamp, ease);
}

inline float smoothStep(float v, float edge0, float edge1) {
    // From 0 to 10, a value of 2.5 has t 0.25 and gives 0.15625. Edges in falling order turn the
    // curve round; equal edges leave no span to divide by.
    float t = saturate((v - edge0) / (edge1 - edge0));
    return t * t * (3 - 2 * t);
}
// The edges come first here.
template <Vector T>
T smoothStep(T edge0, T edge1, T v) {
    return eachAxis([](float a, float b, float c) { return smoothStep(c, a, b); }, edge0, edge1, v);
}
// Bends the values between the limits too, not just those outside: 2.5 between 0 and 10 becomes
// 1.5625.
inline float smoothClamp(float value, float min, float max) {
    return min + (max - min) * smoothStep(value, min, max);
}
template <Vector T>
T smoothClamp(T value, T min, T max) {
    return eachAxis([](float v, float a, float b) { return smoothClamp(v, a, b); }, value, min,
                    max);
}
// The curve is taken before the clamp, so a ratio outside 0 to 1 ends at the other side.
template <Continuous T>
T smoothLerp(T from, std::type_identity_t<T> to, float ratio) {
    // A ratio of 2 makes the curve -4, which clamps to 0 and gives from; a ratio of -1 makes it 5
    // and gives to.
    return from + (to - from) * saturate(ratio * ratio * (3 - 2 * ratio));
}

// --- Hexadecimal text

std::string byteToHex(uint8_t val);
std::string intToHex(int val);
uint8_t hexToByte(std::string_view hex);  // the first two characters
int hexToInt(std::string_view hex);       // the first four characters

// --- Elementary functions

inline float sqrt(float v) { return std::sqrt(v); }
// Within the namespace these names hide those of the C library, so an unqualified call works in
// float even when it is given a double.
inline float sin(float v) { return std::sin(v); }
inline float cos(float v) { return std::cos(v); }
inline float tan(float v) { return std::tan(v); }
inline float atan2(float y, float x) { return std::atan2(y, x); }
inline float sinDeg(float v) { return std::sin(v * DEG_TO_RAD); }
inline float cosDeg(float v) { return std::cos(v * DEG_TO_RAD); }
inline float tanDeg(float v) { return std::tan(v * DEG_TO_RAD); }
inline float atan2Deg(float y, float x) { return std::atan2(y, x) * 57.295776f; }
inline float floor(float v) { return std::floor(v); }
inline float ceil(float v) { return std::ceil(v); }
inline float abs(float v) { return std::abs(v); }
inline float pow(float v, float p) { return std::pow(v, p); }
inline float round(float v) { return std::nearbyint(v); }    // halves to the even neighbour
// With interval 5, 7 goes to 5 and 8 to 10; -2.5 with interval 1 goes to -2. The interval is a
// divisor and must not be 0.
inline float roundInterval(float num, float interval = 1) {  // halves upwards
    return std::floor(num / interval + 0.5f) * interval;
}
inline float deg2Rad(float degrees) { return degrees * PI / 180; }
inline float rad2Deg(float radians) { return radians * 180 / PI; }

// --- Periodic functions

template <Number T>
T remainder(T value, T length) {
    // The result takes the sign of the value, so -1 with length 3 stays -1; repeat builds on this.
    // For integers the length must not be 0.
    if constexpr (std::integral<T>)
        return value % length;
    else
        return std::fmod(value, length);
}
// Its type is never named: vn::repeat<int>(7, 3) is the sequence 7, 7, 7 of LazySequence.h.
template <int = 0, Number T>
T repeat(T value, std::type_identity_t<T> length) {
    // A negative rest is lifted by one length, which keeps the pattern even across zero: -1 with
    // length 3 gives 2.
    T rest = remainder(value, length);
    return rest < 0 ? rest + length : rest;
}
template <Number T>
T pingPong(T value, std::type_identity_t<T> length) {
    // Folds the second half of a double length back: with length 3, a value of 4 has rest 1 and
    // gives 2, while 3 gives the peak and 6 is 0 again.
    T round = repeat(value, 2 * length);
    T rest = remainder(round, length);
    return round < length ? rest : length - rest;
}

// The waves have period 1 and run between -1 and 1. The square, triangle and saw waves start at 1;
// their Alter forms are shifted, so that at 0 the square is -1 and the triangle and saw pass
// through 0.
inline float sinWave(float value) { return std::sin(value * TWO_PI); }
inline float cosWave(float value) { return std::cos(value * TWO_PI); }
inline float squareWave(float value) { return repeat(value, 1) < 0.5f ? 1 : -1; }
inline float triangleWave(float value) {
    float f = repeat(value, 1);
    return 1 - 4 * std::abs(std::floor(f + 0.5f) - f);
}
inline float sawWave(float value) { return 1 - 2 * repeat(value, 1); }
inline float squareWaveAlter(float value) { return squareWave(value - 0.5f); }
inline float triangleWaveAlter(float value) { return triangleWave(value - 0.25f); }
inline float sawWaveAlter(float value) { return sawWave(value - 0.5f); }

// --- Angles

// Into [from, to), or (from, to] when the lower end is not included.
float wrap(float value, float from, float to, bool fromInclusive = true);
// Goes through float, so whole numbers are exact up to 16777216. From 0 to 5, a value of 5 gives
// 0, or stays 5 when from is not inclusive.
inline int wrapInt(int value, int from, int to, bool fromInclusive = true) {
    return int(wrap(float(value), float(from), float(to), fromInclusive));
}
inline float wrapRadians(float angle, float from = -PI, float to = PI, bool fromInclusive = true) {
    return wrap(angle, from, to, fromInclusive);
}
inline float wrapDegrees(float angle, float from = -180, float to = 180,
                         bool fromInclusive = true) {
    return wrap(angle, from, to, fromInclusive);
}

// Mode 0 answers from -half to half a turn, 2 from none to a whole turn, the first end included;
// 1 and 3 are the same with the last end included.
float angleDiffDegrees(float currentAngle, float targetAngle, int angleMode = 0);
float angleDiffRadians(float currentAngle, float targetAngle, int angleMode = 0);

// The short way round.
float lerpDeg(float start, float end, float amount);
float lerpRad(float start, float end, float amount);

// --- Tables and ranges

// The value of the last entry, walked in the table's order, whose truncated key is not above the
// number; below the first key the first value.
template <std::ranges::range Table>
float getValueFromTable(float num, const Table& table) {
    if (std::ranges::empty(table))
        throw Error::OutOfRange("index");
    float current = std::ranges::begin(table)->second;
    // The keys must rise, because the walk stops at the first one above the number. With keys 0,
    // 2.9 and 5, the number 2 already takes the entry of 2.9, as its key is cut to 2.
    for (const auto& [key, value] : table) {
        // A key of 2147483648 or more never stops the walk, so its value is taken whenever the
        // walk reaches it.
        if (key < 2147483648.0f && std::trunc(key) > num)
            break;
        current = value;
    }
    return current;
}

// Values from a start in even steps, each worked out from its index when it is asked for.
template <Number T>
class NumberRange {
public:
    // A range ends either at a value or after a count, and the constructor chosen settles which.
    // The count is a double so that this overload can be told from the other.
    NumberRange(T first, T stepSize, T end, bool endIncluded)
        : first(first), stepSize(stepSize), end_(end), endIncluded(endIncluded) {}
    NumberRange(T first, T stepSize, double count)
        : first(first), stepSize(stepSize), counted(true), count(count) {}

    // Holds a pointer to its range, so the range must outlive it. Only the index moves on; the
    // values are not summed up, so rounding errors of the step do not pile up.
    class iterator {
    public:
        using value_type = T;
        using difference_type = ptrdiff_t;

        iterator() = default;
        explicit iterator(const NumberRange* range) : range(range) {}
        T operator*() const { return range->At(index); }
        iterator& operator++() {
            index++;
            return *this;
        }
        void operator++(int) { index++; }
        bool operator==(std::default_sentinel_t) const { return range->Ended(index); }

    private:
        const NumberRange* range = nullptr;
        int64_t index = 0;
    };
    iterator begin() const { return iterator(this); }
    std::default_sentinel_t end() const { return {}; }

private:
    T At(int64_t index) const {
        // Integers multiply in 64 bits and are narrowed at the end.
        if constexpr (std::integral<T>)
            return T(first + stepSize * index);
        else
            return first + stepSize * T(index);
    }
    bool Ended(int64_t index) const {
        // Stops a walk that would otherwise never reach its end, such as one with step 0.
        if (index == INT_MAX)
            return true;
        // A count with a fraction is rounded up: 2.5 gives the indexes 0, 1 and 2. Zero or less
        // gives an empty range.
        if (counted)
            return double(index) >= count;
        if constexpr (std::integral<T>) {
            // Worked out in 64 bits, as the first value past the end may not fit an int. From 0 to
            // 9 in steps of 3 the range gives 0, 3, 6, and also 9 when the end is included; a
            // start above the end gives nothing.
            int64_t value = first + int64_t(stepSize) * index;
            return endIncluded ? value > end_ : value >= end_;
        } else {
            return endIncluded ? At(index) > end_ : At(index) >= end_;
        }
    }

    T first, stepSize, end_ = 0;
    bool endIncluded = false, counted = false;
    double count = 0;
};

inline NumberRange<int> intRange(int min, int max, int step = 1, bool maxInclusive = false) {
    return {min, step, max, maxInclusive};
}
inline NumberRange<float> floatRange(float min, float max, float step = 1,
                                     bool maxInclusive = false) {
    return {min, step, max, maxInclusive};
}
inline NumberRange<int> intRangeCount(int min, int count, int step = 1) {
    return {min, step, double(count)};
}
inline NumberRange<float> floatRangeCount(float min, float count, float step = 1) {
    return {min, step, double(count)};
}

}  // namespace vn
