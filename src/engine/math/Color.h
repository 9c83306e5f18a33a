#pragma once

#include <cstdint>
#include <string>
#include <string_view>

// A colour in display space, not premultiplied; parts from 0 to 1.
struct Color {
    float r = 1, g = 1, b = 1, a = 1;

    friend bool operator==(const Color&, const Color&) = default;

    // "RRGGBB" or "RRGGBBAA", with or without "#"; false leaves the colour alone.
    static bool Parse(std::string_view hex, Color& color);
    static constexpr Color Rgb(uint32_t rgb, float alpha = 1) {
        return {float(rgb >> 16 & 255) / 255, float(rgb >> 8 & 255) / 255, float(rgb & 255) / 255,
                alpha};
    }
    std::string Hex() const;  // "RRGGBB", with the alpha behind it unless that is full
    Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }
};

inline Color Lerp(Color a, Color b, float t) {
    return {a.r + (b.r - a.r) * t, a.g + (b.g - a.g) * t, a.b + (b.b - a.b) * t,
            a.a + (b.a - a.a) * t};
}
inline Color operator*(Color a, Color b) { return {a.r * b.r, a.g * b.g, a.b * b.b, a.a * b.a}; }
