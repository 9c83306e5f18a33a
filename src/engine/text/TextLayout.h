#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/math/Rect.h"
#include "engine/text/Font.h"
#include "engine/text/RichText.h"
#include "engine/text/TypeStyle.h"

// One letter, ready to be drawn. The text's space has its origin in the lower left corner of the
// rectangle that the text was fitted into.
struct GlyphQuad {
    Rect box;
    Rect uv;  // on the page of the glyph atlas
    int page = 0;
    bool hasColor = false;  // else the text's colour
    Color color;
    float size = 0;          // of the letter, in canvas units
    float heavier = 0;       // how far the letter's edge moves out, in canvas units
    Vec2 lean;               // how far the lower and the upper edge of an italic lean to the right
    uint32_t character = 0;  // which visible character it belongs to, for text that is typed out
};

// A picture within a text.
struct InlinePicture {
    std::string_view name;
    Rect box;
    uint32_t character = 0;
};

// A text, measured and laid out. Setting the same text, style or size again costs next to nothing.
class TextLayout {
public:
    // True when the text has to be measured and fitted anew.
    bool Set(std::string_view text, const TypeStyle& style);

    // The room the text would like: as wide as its longest line, broken at `width` where it wraps.
    Vec2 PreferredSize(float width = 1e9f) const;

    // Puts the letters into a rectangle of that size; the ones before stay when nothing changed.
    void Fit(Vec2 room);

    const std::vector<GlyphQuad>& Glyphs() const { return quads; }
    const std::vector<InlinePicture>& Pictures() const { return pictures; }
    int LineCount() const { return int(lines.size()); }
    float Size() const { return size; }  // of the letters after fitting

    // For typing into a text: the lower end of the cursor before a byte of the plain text, and the
    // byte whose cursor is nearest to a place.
    Vec2 CursorAt(size_t byte) const;
    size_t ByteAt(Vec2 place) const;

private:
    // A glyph of the whole text in reading order, measured in parts of its letter size.
    struct Piece {
        uint32_t glyph, byte, character;
        const Font* font;  // none for pictures and line breaks
        uint16_t span;
        uint8_t turns;  // of the direction of writing; odd: from right to left
        bool space, newLine, startsCharacter;
        enum : uint8_t { no, insideWord, yes } mayBreak;  // may a line begin here?
        float advance;
        Vec2 offset;
    };
    struct Line {
        size_t begin, end;  // pieces
        float width = 0;    // without spaces at its end
        float height = 0;
        float baseLine = 0;  // below the line's upper edge
        Vec2 start;          // of the pen, once placed
        bool endsParagraph = false;
        bool hasDots = false;
    };

    struct Measure {
        Vec2 size;
        bool cutsWord = false;  // a word was longer than a whole line
    };

    void Shape();
    void ShapeRun(size_t begin, size_t end, size_t span, const Font* font, uint8_t turns,
                  uint32_t& character);
    void FindBreaks() const;
    float LetterSize(const Piece& piece, float base) const;
    float Spacing(const Piece& piece) const;
    Measure BreakLines(float base, float narrow, float width, std::vector<Line>& result) const;
    bool Fits(float base, float narrow);
    void ChooseSize();
    void CutToRoom();
    float Width(const Piece& piece) const;  // once fitted
    // The pieces of a line as they stand from left to right; valid until the next call.
    const std::vector<size_t>& LeftToRight(const Line& line) const;
    void Place();
    void PlaceGlyph(const Piece& piece, float x, float baseLine);

    std::string source;
    TypeStyle style;
    RichText rich;
    mutable std::vector<Piece> pieces;
    mutable bool breaksKnown = false;
    int fontsVersion = 0;

    bool fitted = false;
    Vec2 room;
    float size = 0, condense = 1;
    std::vector<Line> lines;
    std::vector<Piece> dots;
    std::vector<GlyphQuad> quads;
    std::vector<InlinePicture> pictures;
};
