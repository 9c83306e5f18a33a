#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/math/Color.h"

// A text taken apart: what is read, and how its parts look.
//
// Tags: <color=#RRGGBB>, <color=#RRGGBBAA>, <color=red>, <size=80%>, <size=24>, <b>, <i>,
// <sprite name="..."> and their </...>. They may nest and stay open; anything else in angle
// brackets is text.
struct RichText {
    // Holds from its byte to that of the next span.
    struct Span {
        uint32_t byte = 0;
        bool hasColor = false, bold = false, italic = false;
        Color color;
        float scale = 1;  // of the letters around it
        float size = 0;   // in place of theirs, unless 0
        int sprite = -1;  // the one sign of this span is a picture

        friend bool operator==(const Span&, const Span&) = default;
    };

    std::string text;  // pictures stand as U+FFFC
    std::vector<Span> spans;
    std::vector<std::string> sprites;

    static RichText Parse(std::string_view source);
    static RichText Plain(std::string_view source);
};

// How many characters a reader sees; pictures and line breaks count one.
size_t VisibleLength(std::string_view source);

// The beginning of a text up to its first `characters` visible ones, with all tags up to there:
// for text that is typed out.
std::string RevealText(std::string_view source, size_t characters);
