/*
 * Turns a short text into a colour and shifts it by whole steps. FindTone counts the trailing
 * signs into one number, looks the rest up in the palette, else reads it as hex, and passes both
 * to Tone. Tone repeats a small blend for each step, going through hue, saturation and value on
 * the way down.
 */
#include "engine/figure/Tone.h"

#include <algorithm>
#include <cstdlib>

#include "engine/math/Color.h"

namespace {
struct Hsv {
    float hue, saturation, value;
};

Hsv ToHsv(Vec3 c) {
    float high = std::max({c.x, c.y, c.z}), range = high - std::min({c.x, c.y, c.z}), hue = 0;
    // A grey has no hue and would divide by almost nothing, so its hue stays 0.
    if (range > 1e-5f) {
        if (high == c.x)
            hue = (c.y - c.z) / range;
        else if (high == c.y)
            hue = 2 + (c.z - c.x) / range;
        else
            hue = 4 + (c.x - c.y) / range;
        hue /= 6;
        // Reds with more blue than green come out negative: {1, 0, 0.5} gives -0.083, which wraps
        // to 0.917.
        if (hue < 0)
            hue += 1;
    }
    return {hue, high > 0 ? range / high : 0, high};
}

Vec3 FromHsv(Hsv c) {
    float sector = std::floor(c.hue * 6), part = c.hue * 6 - sector;
    float low = c.value * (1 - c.saturation), falling = c.value * (1 - c.saturation * part),
          rising = c.value * (1 - c.saturation * (1 - part));
    // A hue rounded up to 1 gives sector 6, which is red again like 0.
    switch (int(sector) % 6) {
        case 0:
            return {c.value, rising, low};
        case 1:
            return {falling, c.value, low};
        case 2:
            return {low, c.value, rising};
        case 3:
            return {low, falling, c.value};
        case 4:
            return {rising, low, c.value};
        default:
            return {c.value, low, falling};
    }
}
}  // namespace

Vec3 Tone(Vec3 color, int steps) {
    for (int i = 0; i < std::abs(steps); ++i) {
        if (steps > 0) {
            color = Lerp(color, {1, 0.96f, 0.82f}, 0.30f);
            continue;
        }
        Hsv dark = ToHsv(color);
        dark.value *= 0.76f;
        dark.saturation = Clamp01(dark.saturation * 1.08f + 0.03f);
        color = Lerp(FromHsv(dark), {0.22f, 0.13f, 0.40f}, 0.07f);
    }
    return color;
}

bool ParseHexTone(std::string_view text, Vec3& color) {
    Color parsed;
    if (text.size() != 6 || !Color::Parse(text, parsed))
        return false;
    color = {parsed.r, parsed.g, parsed.b};
    return true;
}

bool FindTone(const TonePalette& palette, std::string_view text, Vec3& color) {
    int steps = 0;
    // Opposite signs cancel out, and the last character stays even if it is a sign.
    while (text.size() > 1 && (text.back() == '+' || text.back() == '-')) {
        steps += text.back() == '+' ? 1 : -1;
        text.remove_suffix(1);
    }
    auto found = palette.find(text);
    if (found != palette.end())
        color = found->second;
    else if (!ParseHexTone(text, color))
        return false;
    color = Tone(color, steps);
    return true;
}
