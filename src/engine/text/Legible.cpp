/*
 * Swaps five exact signal colours for softer tones and returns every other colour unchanged.
 */
#include "engine/text/Legible.h"

#include <cstdint>

Color Legible(Color color) {
    struct Tone {
        uint32_t pure, shown;
    };
    static constexpr Tone tones[] = {{0xFF0000, 0xFF5A5A},
                                     {0x00FF00, 0x6BEB8E},
                                     {0xFFFF00, 0xFFE066},
                                     {0x90FF00, 0xA6EC5C},
                                     {0xACFF2A, 0xA6EC5C}};
    // Both sides carry the colour's own alpha, so transparency doesn't hinder a match.
    for (Tone tone : tones)
        if (color == Color::Rgb(tone.pure, color.a))
            return Color::Rgb(tone.shown, color.a);
    return color;
}
