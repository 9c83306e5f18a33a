#pragma once

#include <map>
#include <string>
#include <string_view>

#include "engine/math/Vec.h"

// Colours of recipes, in display space, parts from 0 to 1.

using TonePalette = std::map<std::string, Vec3, std::less<>>;

// Darker tones drift to violet and gain colour, lighter ones drift to warm yellow.
Vec3 Tone(Vec3 color, int steps);

// "ffd2bb" is a colour; anything else is not.
bool ParseHexTone(std::string_view text, Vec3& color);

// A name of the palette or six hexadecimal digits, then any number of "-" (darker) and "+".
bool FindTone(const TonePalette& palette, std::string_view text, Vec3& color);
