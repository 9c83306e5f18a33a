/*
 * Offers a palette of fixed colours, conversion from and to hex text, and small functions that
 * answer a changed copy of a colour. The palette and the hex functions stand in one namespace, the
 * changes in another. Changes to red, green, blue or alpha are made on the field itself and keep
 * the other three. Changes to hue, saturation or value pass through Hsv and back. No function here
 * alters the colour it is given, since each takes it by value.
 */
#pragma once

#include <string>
#include <string_view>

#include "engine/math/Color.h"

// The library's palette. The first names are its own shades, the others those of the web.
namespace VnColor {

// The constants are worked out at compile time, so Color::Rgb has to stay constexpr, and inline
// gives all files that include this header the same object. The digits stand for red, green and
// blue in that order: Red, 0xFE0900, has 254 red, 9 green and no blue.
inline constexpr Color White = Color::Rgb(0xFFFFFF);
inline constexpr Color Black = Color::Rgb(0x000000);
// From here to Yellow the strongest channel is 0xFE and the weakest 0. These names hide the web's
// meaning: Lime on the web is 0x00FF00, so a colour carried over from a style sheet by name alone
// comes out as another shade.
inline constexpr Color Lime = Color::Rgb(0xA6FE00);
inline constexpr Color Green = Color::Rgb(0x00FE6F);
inline constexpr Color Aqua = Color::Rgb(0x00C9FE);
inline constexpr Color Blue = Color::Rgb(0x007AFE);
inline constexpr Color Navy = Color::Rgb(0x3C00FE);
inline constexpr Color Purple = Color::Rgb(0x8F00FE);
inline constexpr Color Pink = Color::Rgb(0xE800FE);
inline constexpr Color Red = Color::Rgb(0xFE0900);
inline constexpr Color Orange = Color::Rgb(0xFEA100);
inline constexpr Color Yellow = Color::Rgb(0xFEE000);
// Six greys from light to dark. LightGray and DarkGray are darker than the web's, 0xD3D3D3 and
// 0xA9A9A9, and DarkGray is even darker than DimGray further down.
inline constexpr Color LightLightGray = Color::Rgb(0xCFCFCF);
inline constexpr Color LightGray = Color::Rgb(0xB0B0B0);
inline constexpr Color Gray = Color::Rgb(0x808080);
inline constexpr Color DarkGray = Color::Rgb(0x555555);
inline constexpr Color DarkDarkGray = Color::Rgb(0x3F3F3F);
inline constexpr Color DarkDarkDarkGray = Color::Rgb(0x222222);
inline constexpr Color Mint = Color::Rgb(0xAAF0D1);
inline constexpr Color Cream = Color::Rgb(0xFFE49A);
// In the three pastel pairs no channel of the Bright one is lower than in its partner: here 0x82,
// 0xC8, 0xE2 become 0xA4, 0xD7, 0xEC.
inline constexpr Color PastelBlue = Color::Rgb(0x82C8E2);
inline constexpr Color PastelBlueBright = Color::Rgb(0xA4D7EC);
inline constexpr Color PastelYellow = Color::Rgb(0xF5EEA5);
inline constexpr Color PastelYellowBright = Color::Rgb(0xFFFEC3);
inline constexpr Color PastelRed = Color::Rgb(0xFF625E);
inline constexpr Color PastelRedBright = Color::Rgb(0xFF9288);
// Its green, 0xC4, lies between that of Orange, 0xA1, and that of Yellow, 0xE0.
inline constexpr Color TalvoYellow = Color::Rgb(0xFFC400);
inline constexpr Color BestRed = Color::Rgb(0xFF1800);

// From here on the names run in alphabetical order. A web name that is already taken above, such
// as Navy or Pink, can't be added here, because a second definition in the same namespace doesn't
// compile.
inline constexpr Color AliceBlue = Color::Rgb(0xF0F8FF);
inline constexpr Color AntiqueWhite = Color::Rgb(0xFAEBD7);
inline constexpr Color Aquamarine = Color::Rgb(0x7FFFD4);
inline constexpr Color Azure = Color::Rgb(0xF0FFFF);
inline constexpr Color Beige = Color::Rgb(0xF5F5DC);
inline constexpr Color Bisque = Color::Rgb(0xFFE4C4);
inline constexpr Color BlanchedAlmond = Color::Rgb(0xFFEBCD);
inline constexpr Color BlueViolet = Color::Rgb(0x8A2BE2);
inline constexpr Color Brown = Color::Rgb(0xA52A2A);
// The second word is small here, as in Lavenderblush, Mintcream or Orangered, while most two-word
// names have a capital; a caller has to match it exactly.
inline constexpr Color Burlywood = Color::Rgb(0xDEB887);
inline constexpr Color CadetBlue = Color::Rgb(0x5F9EA0);
inline constexpr Color Chartreuse = Color::Rgb(0x7FFF00);
inline constexpr Color Chocolate = Color::Rgb(0xD2691E);
inline constexpr Color Coral = Color::Rgb(0xFF7F50);
inline constexpr Color CornflowerBlue = Color::Rgb(0x6495ED);
inline constexpr Color Cornsilk = Color::Rgb(0xFFF8DC);
inline constexpr Color Crimson = Color::Rgb(0xDC143C);
// This is the value the web also calls aqua; Aqua above is 0x00C9FE.
inline constexpr Color Cyan = Color::Rgb(0x00FFFF);
inline constexpr Color DarkBlue = Color::Rgb(0x00008B);
inline constexpr Color DarkCyan = Color::Rgb(0x008B8B);
inline constexpr Color DarkGoldenrod = Color::Rgb(0xB8860B);
inline constexpr Color DarkGreen = Color::Rgb(0x006400);
inline constexpr Color DarkKhaki = Color::Rgb(0xBDB76B);
inline constexpr Color DarkMagenta = Color::Rgb(0x8B008B);
inline constexpr Color DarkOliveGreen = Color::Rgb(0x556B2F);
inline constexpr Color DarkOrange = Color::Rgb(0xFF8C00);
inline constexpr Color DarkOrchid = Color::Rgb(0x9932CC);
inline constexpr Color DarkRed = Color::Rgb(0x8B0000);
inline constexpr Color DarkSalmon = Color::Rgb(0xE9967A);
inline constexpr Color DarkSeaGreen = Color::Rgb(0x8FBC8F);
inline constexpr Color DarkSlateBlue = Color::Rgb(0x483D8B);
// Not a neutral grey: ToHsv gives it hue 0.5 and saturation 32 / 79, about 0.4, so a change of
// saturation shows on it as cyan.
inline constexpr Color DarkSlateGray = Color::Rgb(0x2F4F4F);
inline constexpr Color DarkTurquoise = Color::Rgb(0x00CED1);
inline constexpr Color DarkViolet = Color::Rgb(0x9400D3);
inline constexpr Color DeepPink = Color::Rgb(0xFF1493);
inline constexpr Color DeepSkyBlue = Color::Rgb(0x00BFFF);
inline constexpr Color DimGray = Color::Rgb(0x696969);
inline constexpr Color DodgerBlue = Color::Rgb(0x1E90FF);
inline constexpr Color FireBrick = Color::Rgb(0xB22222);
inline constexpr Color FloralWhite = Color::Rgb(0xFFFAF0);
inline constexpr Color ForestGreen = Color::Rgb(0x228B22);
// The same value as Magenta, so the two can't be told apart once they are stored in a Color.
inline constexpr Color Fuchsia = Color::Rgb(0xFF00FF);
inline constexpr Color Gainsboro = Color::Rgb(0xDCDCDC);
inline constexpr Color GhostWhite = Color::Rgb(0xF8F8FF);
inline constexpr Color Gold = Color::Rgb(0xFFD700);
inline constexpr Color Goldenrod = Color::Rgb(0xDAA520);
inline constexpr Color GreenYellow = Color::Rgb(0xADFF2F);
inline constexpr Color Honeydew = Color::Rgb(0xF0FFF0);
inline constexpr Color HotPink = Color::Rgb(0xFF69B4);
inline constexpr Color IndianRed = Color::Rgb(0xCD5C5C);
inline constexpr Color Indigo = Color::Rgb(0x4B0082);
inline constexpr Color Ivory = Color::Rgb(0xFFFFF0);
inline constexpr Color Khaki = Color::Rgb(0xF0E68C);
inline constexpr Color Lavender = Color::Rgb(0xE6E6FA);
inline constexpr Color Lavenderblush = Color::Rgb(0xFFF0F5);
inline constexpr Color LawnGreen = Color::Rgb(0x7CFC00);
inline constexpr Color LemonChiffon = Color::Rgb(0xFFFACD);
inline constexpr Color LightBlue = Color::Rgb(0xADD8E6);
inline constexpr Color LightCoral = Color::Rgb(0xF08080);
inline constexpr Color LightCyan = Color::Rgb(0xE0FFFF);
inline constexpr Color LightGoldenodYellow = Color::Rgb(0xFAFAD2);
inline constexpr Color LightGreen = Color::Rgb(0x90EE90);
inline constexpr Color LightPink = Color::Rgb(0xFFB6C1);
inline constexpr Color LightSalmon = Color::Rgb(0xFFA07A);
inline constexpr Color LightSeaGreen = Color::Rgb(0x20B2AA);
inline constexpr Color LightSkyBlue = Color::Rgb(0x87CEFA);
inline constexpr Color LightSlateGray = Color::Rgb(0x778899);
inline constexpr Color LightSteelBlue = Color::Rgb(0xB0C4DE);
inline constexpr Color LightYellow = Color::Rgb(0xFFFFE0);
inline constexpr Color LimeGreen = Color::Rgb(0x32CD32);
inline constexpr Color Linen = Color::Rgb(0xFAF0E6);
inline constexpr Color Magenta = Color::Rgb(0xFF00FF);
inline constexpr Color Maroon = Color::Rgb(0x800000);
inline constexpr Color MediumAquamarine = Color::Rgb(0x66CDAA);
inline constexpr Color MediumBlue = Color::Rgb(0x0000CD);
inline constexpr Color MediumOrchid = Color::Rgb(0xBA55D3);
inline constexpr Color MediumPurple = Color::Rgb(0x9370DB);
inline constexpr Color MediumSeaGreen = Color::Rgb(0x3CB371);
inline constexpr Color MediumSlateBlue = Color::Rgb(0x7B68EE);
inline constexpr Color MediumSpringGreen = Color::Rgb(0x00FA9A);
inline constexpr Color MediumTurquoise = Color::Rgb(0x48D1CC);
inline constexpr Color MediumVioletRed = Color::Rgb(0xC71585);
inline constexpr Color MidnightBlue = Color::Rgb(0x191970);
inline constexpr Color Mintcream = Color::Rgb(0xF5FFFA);
inline constexpr Color MistyRose = Color::Rgb(0xFFE4E1);
inline constexpr Color Moccasin = Color::Rgb(0xFFE4B5);
inline constexpr Color NavajoWhite = Color::Rgb(0xFFDEAD);
inline constexpr Color OldLace = Color::Rgb(0xFDF5E6);
inline constexpr Color Olive = Color::Rgb(0x808000);
inline constexpr Color Olivedrab = Color::Rgb(0x6B8E23);
inline constexpr Color Orangered = Color::Rgb(0xFF4500);
inline constexpr Color Orchid = Color::Rgb(0xDA70D6);
inline constexpr Color PaleGoldenrod = Color::Rgb(0xEEE8AA);
inline constexpr Color PaleGreen = Color::Rgb(0x98FB98);
inline constexpr Color PaleTurquoise = Color::Rgb(0xAFEEEE);
inline constexpr Color PaleVioletred = Color::Rgb(0xDB7093);
inline constexpr Color PapayaWhip = Color::Rgb(0xFFEFD5);
inline constexpr Color PeachPuff = Color::Rgb(0xFFDAB9);
inline constexpr Color Peru = Color::Rgb(0xCD853F);
inline constexpr Color Plum = Color::Rgb(0xDDA0DD);
inline constexpr Color PowderBlue = Color::Rgb(0xB0E0E6);
inline constexpr Color RosyBrown = Color::Rgb(0xBC8F8F);
inline constexpr Color RoyalBlue = Color::Rgb(0x4169E1);
inline constexpr Color SaddleBrown = Color::Rgb(0x8B4513);
inline constexpr Color Salmon = Color::Rgb(0xFA8072);
inline constexpr Color SandyBrown = Color::Rgb(0xF4A460);
inline constexpr Color SeaGreen = Color::Rgb(0x2E8B57);
inline constexpr Color Seashell = Color::Rgb(0xFFF5EE);
inline constexpr Color Sienna = Color::Rgb(0xA0522D);
// Lies between LightLightGray, 0xCF, and LightGray, 0xB0. Gainsboro, 0xDC, and WhiteSmoke, 0xF5,
// are lighter than all six greys above.
inline constexpr Color Silver = Color::Rgb(0xC0C0C0);
// Differs from LightSkyBlue only in blue, 0xEB against 0xFA.
inline constexpr Color SkyBlue = Color::Rgb(0x87CEEB);
inline constexpr Color SlateBlue = Color::Rgb(0x6A5ACD);
inline constexpr Color SlateGray = Color::Rgb(0x708090);
inline constexpr Color Snow = Color::Rgb(0xFFFAFA);
inline constexpr Color SpringGreen = Color::Rgb(0x00FF7F);
inline constexpr Color SteelBlue = Color::Rgb(0x4682B4);
inline constexpr Color Tan = Color::Rgb(0xD2B48C);
inline constexpr Color Teal = Color::Rgb(0x008080);
inline constexpr Color Thistle = Color::Rgb(0xD8BFD8);
inline constexpr Color Tomato = Color::Rgb(0xFF6347);
inline constexpr Color Turquoise = Color::Rgb(0x40E0D0);
inline constexpr Color Violet = Color::Rgb(0xEE82EE);
inline constexpr Color Wheat = Color::Rgb(0xF5DEB3);
inline constexpr Color WhiteSmoke = Color::Rgb(0xF5F5F5);
// Not to be confused with GreenYellow, 0xADFF2F, which is brighter.
inline constexpr Color YellowGreen = Color::Rgb(0x9ACD32);

// "#RRGGBB" or "0xRRGGBBAA", with or without what stands in front. Too short a text or a wrong
// digit fails.
Color FromHex(std::string_view hex);
// Text from here read again by FromHex has alpha 1, whatever the colour had before. Channels are
// rounded to whole bytes, so small differences are lost as well.
std::string ToHex(Color color);  // "RRGGBB", without the alpha
inline Color SetAlpha(Color color, float a) { return color.WithAlpha(a); }
Color RandomColorHSV(float hueMin = 0, float hueMax = 1, float saturationMin = 0,
                     float saturationMax = 1, float valueMin = 0, float valueMax = 1);

}  // namespace VnColor

// One channel or one part of its hue, saturation and value. Whatever changes those three answers a
// colour that covers fully.
namespace VnColorExtenstion {

// Makes three functions for each channel: one that reads it, one that replaces it and one that
// adds to it. Nothing is clamped, so PlusRed with 0.3 on a red of 0.9 gives 1.2, and a negative
// value can take a channel below 0.
#define VN_CHANNEL(Name, channel)                            \
    inline float Name(Color color) { return color.channel; } \
    inline Color With##Name(Color color, float value) {      \
        color.channel = value;                               \
        return color;                                        \
    }                                                        \
    inline Color Plus##Name(Color color, float value) {      \
        color.channel += value;                              \
        return color;                                        \
    }
// Red, Green and Blue are functions here but constants in VnColor. A file that opens both
// namespaces with using directives has to qualify these names, or they are ambiguous.
VN_CHANNEL(Red, r)
VN_CHANNEL(Green, g)
VN_CHANNEL(Blue, b)
VN_CHANNEL(Alpha, a)
#undef VN_CHANNEL

struct Hsv {
    // Green is at 1/3 and blue at 2/3; 1 is red again, the same as 0.
    float hue = 0, saturation = 0, value = 0;  // the hue is a share of the circle, from red on
};
// A grey has no hue of its own and answers hue 0. Hsv has no place for the alpha, so a caller who
// needs it has to keep it aside.
Hsv ToHsv(Color color);
Color FromHsv(Hsv hsv);

// Each of these three works out the whole Hsv; to read more than one part, call ToHsv once.
inline float Hue(Color color) { return ToHsv(color).hue; }
inline float Saturation(Color color) { return ToHsv(color).saturation; }
inline float Value(Color color) { return ToHsv(color).value; }
Color WithHue(Color color, float hue);  // held between 0 and 1, and so is PlusHue
// Stops at the end of the circle instead of going round: 0.9 plus 0.3 gives 1, not 0.2.
Color PlusHue(Color color, float hue);
// Not clamped, nor is PlusSaturation. A grey turns reddish, as its hue counts as 0.
Color WithSaturation(Color color, float sat);
Color PlusSaturation(Color color, float sat);
Color MulSaturation(Color color, float sat);  // held between 0 and 1, and so is MulValue
// Not clamped, nor is PlusValue, so a value above 1 gives channels above 1.
Color WithValue(Color color, float value);
Color PlusValue(Color color, float value);
Color MulValue(Color color, float value);

// The factor is 2 to the power of intensity: 2 gives four times the channels, -1 half of them, and
// 0 leaves them as they are.
Color WithHDRIntensity(Color color, float intensity);  // doubled for each step, alpha too

}  // namespace VnColorExtenstion
