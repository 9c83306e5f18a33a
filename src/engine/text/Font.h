#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/math/Vec.h"

// A glyph in its place in a run of text; lengths are parts of the letter size.
struct ShapedGlyph {
    uint32_t glyph = 0;
    uint32_t byte = 0;  // where its character begins in the text
    float advance = 0;
    Vec2 offset;
};

// The outline of one glyph, taken out of its font so that any thread may draw it.
class GlyphOutline {
public:
    ~GlyphOutline();

    // Bounds in pixels around the pen's place on the base line; y grows upwards.
    int left = 0, bottom = 0, right = 0, top = 0;

    // Writes how much of each pixel is covered, rows from the lowest up; (0, 0) of the picture is
    // the place (x, y) of the outline.
    void Draw(uint8_t* pixels, int width, int height, int x, int y);

private:
    friend class Font;
    struct Curves;
    std::unique_ptr<Curves> curves;
};

// One face of a font file: which characters it has, how they join, and their outlines.
class Font {
public:
    // Nothing when the file is missing, or holds several families but not this one.
    static std::unique_ptr<Font> Open(const std::string& file, const std::string& family);
    ~Font();

    int Id() const { return id; }
    bool Has(char32_t character) const;

    // Adds the glyphs of text[begin, end), in the order in which they are read.
    void Shape(std::string_view text, size_t begin, size_t end, std::vector<ShapedGlyph>& glyphs,
               bool rightToLeft = false) const;

    // At so many pixels a letter; nothing for glyphs without a picture, such as the space.
    std::unique_ptr<GlyphOutline> Outline(uint32_t glyph, int letterSize) const;

private:
    Font();
    struct Parts;
    std::unique_ptr<Parts> parts;
    int id;
};
