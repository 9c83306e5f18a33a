/*
 * Turns even progress into a curve by arithmetic on the order of the Ease values: Linear, then
 * groups of in, out and in-out per family, then the four flash kinds. Only the "in" curve of a
 * family is written out, and ApplyEase mirrors it for the rest. A new kind must keep this
 * grouping.
 */
#include "engine/loop/Ease.h"

#include <algorithm>
#include <cmath>

namespace {
constexpr float Pi = 3.14159265f;

// Four parabolas, each beginning where the last one reached 1. The first gets there at t = 1 /
// 2.75; the second dips to 0.75 and is back at 2 / 2.75.
float BounceOut(float t) {
    const float n = 7.5625f, d = 2.75f;
    if (t < 1 / d)
        return n * t * t;
    auto hop = [&](float middle, float height) { return n * (t - middle) * (t - middle) + height; };
    if (t < 2 / d)
        return hop(1.5f / d, 0.75f);
    if (t < 2.5f / d)
        return hop(2.25f / d, 0.9375f);
    return hop(2.625f / d, 0.984375f);
}

// The "in" form of each family; the others are mirrored from it.
float In(int family, float t, float strength) {
    switch (family) {
        case 0:
            return 1 - std::cos(t * Pi / 2);
        case 1:
            return t * t;
        case 2:
            return t * t * t;
        case 3:
            return t * t * t * t;
        case 4:
            return t * t * t * t * t;
        case 5:
            // The power would still give about 0.001 at 0, so the start is set exactly.
            return t <= 0 ? 0 : std::pow(2.0f, 10 * t - 10);
        case 6:
            return 1 - std::sqrt(std::max(0.0f, 1 - t * t));
        case 7:
            return t * t * ((strength + 1) * t - strength);
        case 8:
            return t <= 0 || t >= 1
                       ? t
                       : -std::pow(2.0f, 10 * t - 10) * std::sin((t * 10 - 10.75f) * 2 * Pi / 3);
        default:
            return 1 - BounceOut(1 - t);
    }
}

// There and back so many times, ending at the goal after an odd number.
float Passes(float t, float strength) {
    float passes = std::max(1.0f, std::floor(strength)) * t;
    // The cap keeps t = 1 inside the last pass. With strength 3, passes is 3, whole 2 and part 1,
    // which gives 1; with strength 2, whole is 1 and the result 0.
    float whole = std::min(std::floor(passes), std::max(1.0f, std::floor(strength)) - 1);
    float part = passes - whole;
    return int(whole) % 2 == 0 ? part : 1 - part;
}
}  // namespace

float ApplyEase(Ease ease, float t, float strength) {
    t = std::clamp(t, 0.0f, 1.0f);
    if (ease == Ease::Linear)
        return t;
    if (ease >= Ease::Flash) {
        // The curve of the family bends the time in which the passes are made.
        int form = int(ease) - int(Ease::Flash);
        float bent = form == 0   ? t
                     : form == 1 ? t * t
                     : form == 2 ? 1 - (1 - t) * (1 - t)
                     : t < 0.5f  ? 2 * t * t
                                 : 1 - 2 * (1 - t) * (1 - t);
        return Passes(bent, strength);
    }
    // OutQuad is 4 places after InSine: family 1, form 1. At t = 0.5 it gives 1 - 0.25 = 0.75.
    int index = int(ease) - int(Ease::InSine), family = index / 3, form = index % 3;
    if (form == 0)
        return In(family, t, strength);
    if (form == 1)
        return 1 - In(family, 1 - t, strength);
    // Each half is drawn at half height, which would halve the overshoot as well, so it is
    // enlarged beforehand.
    if (family == 7)
        strength *= 1.525f;
    // InOutQuad at 0.25 is In(0.5) / 2 = 0.125, and at 0.75 it is 1 - 0.125 = 0.875.
    return t < 0.5f ? In(family, t * 2, strength) / 2 : 1 - In(family, 2 - t * 2, strength) / 2;
}
