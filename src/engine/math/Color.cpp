/*
 * Turns hex text into colours and back, one byte for each part.
 */
#include "engine/math/Color.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstdio>

bool Color::Parse(std::string_view hex, Color& color) {
    if (hex.starts_with('#'))
        hex.remove_prefix(1);
    uint32_t bits = 0;
    auto [end, error] = std::from_chars(hex.data(), hex.data() + hex.size(), bits, 16);
    if (error != std::errc() || end != hex.data() + hex.size() ||
        (hex.size() != 6 && hex.size() != 8))
        return false;
    // "80FF0040" gives Rgb(0x80FF00) with an alpha of 64 / 255.
    color = hex.size() == 6 ? Rgb(bits) : Rgb(bits >> 8, float(bits & 255) / 255);
    return true;
}

std::string Color::Hex() const {
    auto byte = [](float part) { return int(std::lround(std::clamp(part, 0.0f, 1.0f) * 255)); };
    char text[16];
    // Alpha is compared after rounding, so 0.999 counts as full; the short format ignores the last
    // argument.
    std::snprintf(text, sizeof text, byte(a) == 255 ? "%02X%02X%02X" : "%02X%02X%02X%02X", byte(r),
                  byte(g), byte(b), byte(a));
    return text;
}
