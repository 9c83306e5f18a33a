#pragma once

#include <string>

#include "engine/base/Enums.h"
#include "engine/math/Color.h"
#include "engine/math/Vec.h"

// Sentences are medium, names and numbers that matter black, all else bold.
ENUM(TextWeight, medium, bold, black)
ENUM(TextAlign, left, center, right)
ENUM(TextVerticalAlign, top, middle, bottom)
// A text that is too long runs over the edge, or ends in "..." where the room ends.
ENUM(TextOverflow, show, ellipsis)

// How a text is set: everything that decides where its letters stand. Sizes are canvas units;
// spacings are hundredths of the letter size and may be negative.
struct TypeStyle {
    std::string font;  // a family such as "Noto Sans CJK TC"; empty: that of the game
    float size = 20;
    TextWeight weight = TextWeight::bold;
    TextAlign align = TextAlign::left;
    TextVerticalAlign verticalAlign = TextVerticalAlign::middle;
    TextOverflow overflow = TextOverflow::show;
    bool wrapping = true;
    bool richText = true;

    float lineHeight = 1.22f;  // of the letter size
    float characterSpacing = 0, wordSpacing = 0, lineSpacing = 0, paragraphSpacing = 0;

    // Takes the largest size that fits. Before letters shrink they may get narrower by so many per
    // cent; with equal limits that is all that happens.
    bool autoSize = false;
    float minSize = 12, maxSize = 40;
    float maxCondense = 0;

    friend bool operator==(const TypeStyle&, const TypeStyle&) = default;
};

// What surrounds the letters; changing it moves none of them.
struct TextPaint {
    Color outlineColor = Color::Rgb(0x151933);
    float outlineWidth = 0;  // as a stroke around the letters' edge: half of it lies outside
    Color shadowColor{0, 0, 0, 0};
    Vec2 shadowOffset{0, -2};
    float shadowSoftness = 0;

    friend bool operator==(const TextPaint&, const TextPaint&) = default;
};
