/*
 * Turns colours into hex text and back, and changes them by hue, saturation and value. Each such
 * change goes through Changed: ToHsv, one edit, FromHsv. Alpha is lost on that way and comes back
 * as 1.
 */
#include "core/present/VnColor.h"

#include <algorithm>
#include <cmath>

#include "core/math/Maths.h"
#include "core/math/Random.h"

namespace VnColor {

Color FromHex(std::string_view hex) {
    std::string digits(hex);
    for (std::string_view prefix : {"0x", "#"})
        for (size_t at; (at = digits.find(prefix)) != digits.npos;)
            digits.erase(at, prefix.size());
    // hexToByte gets all the text from place on, so it has to go by the first two digits. In
    // "FF8000" the green is "80", 128 / 255 or about 0.5.
    auto channel = [&](size_t place) {
        if (place > digits.size())
            throw Error::OutOfRange("hex");
        return float(vn::hexToByte(std::string_view(digits).substr(place))) / 255;
    };
    // Alpha is read only when exactly 8 digits are left; otherwise it is 1.
    return {channel(0), channel(2), channel(4), digits.size() == 8 ? channel(6) : 1};
}

std::string ToHex(Color color) {
    std::string text;
    // Clamped first, because a float outside a byte's range has no defined cast: 1.2 gives 255.
    for (float channel : {color.r, color.g, color.b})
        text += vn::byteToHex(uint8_t(std::nearbyint(Clamp01(channel) * 255)));
    return text;
}

Color RandomColorHSV(float hueMin, float hueMax, float saturationMin, float saturationMax,
                     float valueMin, float valueMax) {
    VnColorExtenstion::Hsv hsv;
    hsv.hue = vn::randf(hueMin, hueMax);
    hsv.saturation = vn::randf(saturationMin, saturationMax);
    hsv.value = vn::randf(valueMin, valueMax);
    return VnColorExtenstion::FromHsv(hsv);
}

}  // namespace VnColor

namespace VnColorExtenstion {

Hsv ToHsv(Color color) {
    float high = std::max({color.r, color.g, color.b}), low = std::min({color.r, color.g, color.b});
    float span = high - low;
    // Greys and black leave here, before a division by a zero span.
    if (span == 0)
        return {0, 0, high};
    // Orange (1, 0.5, 0) has span 1 and sixth 0.5, so its hue is 0.5 / 6, about 0.083. Shades
    // between magenta and red come out negative and get a full turn of 6 added.
    float sixth = high == color.r   ? (color.g - color.b) / span
                  : high == color.g ? 2 + (color.b - color.r) / span
                                    : 4 + (color.r - color.g) / span;
    return {(sixth < 0 ? sixth + 6 : sixth) / 6, span / high, high};
}

Color FromHsv(Hsv hsv) {
    auto channel = [&](float turn) {
        // The way back for that orange: k is 5.5, 3.5 and 1.5 for red, green and blue, which gives
        // 1, 0.5 and 0.
        float k = std::fmod(turn + hsv.hue * 6, 6.0f);
        return hsv.value * (1 - hsv.saturation * Clamp01(std::min(k, 4 - k)));
    };
    return {channel(5), channel(3), channel(1), 1};
}

template <class Change>
static Color Changed(Color color, Change change) {
    Hsv hsv = ToHsv(color);
    change(hsv);
    return FromHsv(hsv);
}

Color WithHue(Color color, float hue) {
    return Changed(color, [=](Hsv& hsv) { hsv.hue = Clamp01(hue); });
}
Color PlusHue(Color color, float hue) {
    return Changed(color, [=](Hsv& hsv) { hsv.hue = Clamp01(hsv.hue + hue); });
}
Color WithSaturation(Color color, float sat) {
    return Changed(color, [=](Hsv& hsv) { hsv.saturation = sat; });
}
Color PlusSaturation(Color color, float sat) {
    return Changed(color, [=](Hsv& hsv) { hsv.saturation += sat; });
}
Color MulSaturation(Color color, float sat) {
    return Changed(color, [=](Hsv& hsv) { hsv.saturation = Clamp01(hsv.saturation * sat); });
}
Color WithValue(Color color, float value) {
    return Changed(color, [=](Hsv& hsv) { hsv.value = value; });
}
Color PlusValue(Color color, float value) {
    return Changed(color, [=](Hsv& hsv) { hsv.value += value; });
}
Color MulValue(Color color, float value) {
    return Changed(color, [=](Hsv& hsv) { hsv.value = Clamp01(hsv.value * value); });
}

Color WithHDRIntensity(Color color, float intensity) {
    float factor = std::exp2(intensity);
    return {color.r * factor, color.g * factor, color.b * factor, color.a * factor};
}

}  // namespace VnColorExtenstion
