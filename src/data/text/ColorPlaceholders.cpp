/*
 * Replaces pieces of text and wraps numbered placeholders in color tags without filling them.
 */
#include "data/text/ColorPlaceholders.h"

std::string ReplaceAll(std::string text, std::string_view from, std::string_view to) {
    // Continues behind the inserted text, since the replacement may contain the piece itself, as
    // the colored placeholders do.
    for (size_t at = text.find(from); at != text.npos; at = text.find(from, at + to.size()))
        text.replace(at, from.size(), to);
    return text;
}

std::string ColorPlaceholders(std::string text, int count, std::string_view color, bool* found) {
    for (int i = 0; i < count; ++i) {
        std::string piece = "{" + std::to_string(i) + "}";
        if (text.find(piece) == text.npos)
            continue;
        // Draws a percent sign into the tag, so that it takes the color of its number.
        if (text.find(piece + "%") != text.npos)
            piece += "%";
        text = ReplaceAll(std::move(text), piece,
                          "<color=" + std::string(color) + ">" + piece + "</color>");
        // Set on a hit and never reset, so the caller must start it at false.
        if (found)
            *found = true;
    }
    return text;
}
