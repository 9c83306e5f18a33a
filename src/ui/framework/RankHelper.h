#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "data/enums/Rank.h"
#include "engine/math/Color.h"

// A colour as four bytes.
struct Color32 {
    uint8_t r = 255, g = 255, b = 255, a = 255;

    friend bool operator==(const Color32&, const Color32&) = default;
};

// The colours and names of the six ranks. A value that is no rank is white and named as `common`.
class RankHelper {
public:
    static Color GetColor(Rank rank);

    static std::string GetLocalString(Rank rank);

    // --- no caller in the game yet
    static Color32 GetColor32(Rank rank);
    // The two ends of a vertical gradient.
    static Color GetColorTop(Rank rank);
    static Color GetColorBottom(Rank rank) { return GetColor(rank); }
    static std::string GetHexColor(Rank rank);     // "#RRGGBB"
    static std::string GetHexColorTop(Rank rank);  // "#RRGGBBAA", and so is the bottom
    static std::string GetHexColorBottom(Rank rank);
    // "RRGGBB" or "RRGGBBAA", with or without "#". What can't be read is magenta.
    static Color32 HexToColor(std::string_view hex);
};
