/*
 * Lays a text out in a room and finds places in it again. Set parses and shapes the text into
 * pieces, whose advances are in parts of the letter size, so Fit can try many sizes without
 * shaping again. Fit chooses size and condensing, breaks the lines, cuts them with dots if wanted
 * and places quads and pictures. CursorAt and ByteAt then read those lines, so they need a Fit
 * after each Set that changed something. Heights grow upwards from the room's lower edge.
 */
#include "engine/text/TextLayout.h"

#include <algorithm>
#include <cmath>
#include <numeric>

#include "engine/text/Fonts.h"
#include "engine/text/GlyphAtlas.h"
#include "engine/text/Unicode.h"
#include "engine/text/Utf.h"

namespace {
// Two weights are drawn from the regular and the bold face by moving the edge outwards; letters
// other than whole syllables and signs get wider by it. In parts of the letter size.
constexpr float MediumEdge = .012f, BoldEdge = .003f, BlackEdge = .017f;
// Added to the advance of a letter: at size 50 a medium one takes .3 more. Bold adds nothing.
constexpr float MediumAdvance = .006f, BlackAdvance = .016f;

// Of the main font, above and below the base line.
constexpr float Ascent = 1.16f, Descent = .288f;

// Width and height in letter sizes: at size 20 a picture is 24 high and, with the drop below,
// reaches 4.8 under the base line.
constexpr float PictureSize = 1.2f;
constexpr float PictureDrop = .24f;  // its lower edge lies so far below the base line
// A point 10 above the base line moves 2 to the right, one below it to the left.
constexpr float ItalicLean = .2f;
constexpr float LargestFromField = 90;  // above it the corners of usual letters look dented
constexpr float HighestMark = .5f;      // accents piled on each other stay near their line
constexpr char32_t PictureSign = 0xFFFC;

bool IsHangul(char32_t c) {
    return (c >= 0xAC00 && c <= 0xD7A3) || (c >= 0x1100 && c < 0x1200) ||
           (c >= 0x3130 && c < 0x3190);
}

// Digits and Latin letters count as well, accented ones included, because they may be joined to a
// Korean word.
bool IsWordSign(char32_t c) {
    return IsHangul(c) || (c >= '0' && c <= '9') || (c >= 'a' && c <= 'z') ||
           (c >= 'A' && c <= 'Z') || (c >= 0xC0 && c < 0x250);
}

// Joins and variants that no font draws by itself.
bool IsInvisible(char32_t c) {
    return (c >= 0x200B && c <= 0x200F) || (c >= 0xFE00 && c <= 0xFE0F) ||
           (c >= 0x202A && c <= 0x202E) || (c >= 0x2060 && c <= 0x2069) || c == 0xFEFF;
}

char32_t CharacterBefore(std::string_view text, size_t byte) {
    // Bytes of the form 10xxxxxx continue a character, so this steps back to its first byte.
    while (byte > 0 && (text[--byte] & 0xC0) == 0x80) {
    }
    return NextCodePoint(text, byte);
}

// One (like this) stays whole, also in the wide brackets of Chinese and Japanese.
bool IsInsideShortRemark(std::string_view text, size_t place) {
    for (auto [left, right] : {std::pair{"(", ")"}, {"（", "）"}}) {
        size_t open = text.substr(0, place).rfind(left), close = text.find(right, place);
        if (open == text.npos || close == text.npos)
            continue;
        // The remark runs from the opening bracket up to, but without, the closing one. If a
        // closing bracket is still found in it, the remark had ended before the place, as in "(a)
        // b (c)" at the b.
        std::string_view remark = text.substr(open, close - open);
        if (Utf16Length(remark) < 16 && remark.find(right) == remark.npos &&
            remark.find('\n') == remark.npos)
            return true;
    }
    return false;
}
}  // namespace

bool TextLayout::Set(std::string_view text, const TypeStyle& newStyle) {
    int version = Fonts::Shared().Version();
    // What is compared here decides the shaped pieces. Other changes, such as size or alignment,
    // keep them and just need a new Fit.
    bool sameLetters = text == source && version == fontsVersion &&
                       newStyle.weight == style.weight && newStyle.font == style.font &&
                       newStyle.richText == style.richText;
    if (sameLetters && newStyle == style)
        return false;
    style = newStyle;
    // Makes the next Fit work even if the room is the same.
    fitted = false;
    if (!sameLetters) {
        source = text;
        fontsVersion = version;
        Shape();
    }
    return true;
}

// Cuts each span into runs of one font family and one direction and has ShapeRun turn them into
// pieces. Line breaks and pictures end a run and become pieces without a font.
void TextLayout::Shape() {
    rich = style.richText ? RichText::Parse(source) : RichText::Plain(source);
    pieces.clear();
    breaksKnown = false;
    Fonts& fonts = Fonts::Shared();
    int ownFamily = fonts.FamilyNamed(style.font);
    std::vector<uint8_t> directions = Unicode::Directions(rich.text);
    // No directions at all means that everything runs from left to right.
    auto turnsAt = [&](size_t byte) { return directions.empty() ? uint8_t(0) : directions[byte]; };
    uint32_t character = 0;
    for (size_t k = 0; k < rich.spans.size(); ++k) {
        const RichText::Span& span = rich.spans[k];
        size_t end = k + 1 < rich.spans.size() ? rich.spans[k + 1].byte : rich.text.size();
        // Bold and black share the bold face, as do bold tags in medium text; PlaceGlyph tells
        // them apart by moving the edge.
        bool bold = style.weight != TextWeight::medium || span.bold;
        int family = -1;
        size_t runStart = span.byte;
        auto endRun = [&](size_t at) {
            if (at > runStart)
                ShapeRun(runStart, at, k, fonts.Face(std::max(family, 0), bold), turnsAt(runStart),
                         character);
            runStart = at;
        };
        for (size_t i = span.byte; i < end;) {
            size_t start = i;
            char32_t c = NextCodePoint(rich.text, i);
            if (c == '\n' || c == '\r' || c == PictureSign) {
                endRun(start);
                runStart = i;
                Piece sign{};
                sign.byte = uint32_t(start);
                sign.character = character++;
                sign.span = uint16_t(k);
                sign.turns = turnsAt(start);
                sign.newLine = c == '\n';
                sign.startsCharacter = true;
                // A picture sign that stood in the source itself has no sprite, so it takes no
                // room, and PlaceGlyph passes over it.
                sign.advance = c == PictureSign && span.sprite >= 0 ? PictureSize : 0;
                pieces.push_back(sign);
            } else if (!IsInvisible(c)) {
                // A mark is asked for in the fallback family of the letter before it, so both can
                // be shaped in one run. Invisible characters skip this and stay in the current
                // run.
                int wanted =
                    fonts.FamilyOf(c, family > 0 && Unicode::IsMark(c) ? family : ownFamily);
                if (wanted != family || turnsAt(start) != turnsAt(runStart))
                    endRun(start);
                family = wanted;
            }
        }
        endRun(end);
    }
}

void TextLayout::ShapeRun(size_t begin, size_t end, size_t span, const Font* font, uint8_t turns,
                          uint32_t& character) {
    if (!font)
        return;
    thread_local std::vector<ShapedGlyph> shaped;
    shaped.clear();
    // An odd number of turns means right to left.
    font->Shape(rich.text, begin, end, shaped, turns % 2);
    bool boldFace = style.weight != TextWeight::medium || rich.spans[span].bold;
    float wider = style.weight == TextWeight::black ? BlackAdvance : boldFace ? 0 : MediumAdvance;
    size_t at = begin;
    uint32_t current = character;
    for (const ShapedGlyph& glyph : shaped) {
        Piece piece{};
        // A letter and its accents may be several glyphs of one byte; the first of them starts the
        // character.
        piece.startsCharacter = pieces.empty() || pieces.back().byte != glyph.byte;
        // Counts the characters up to this glyph. After one glyph for "ffi" at byte 0, a glyph at
        // byte 3 gets number 3 and not 1. This relies on glyphs coming with rising bytes.
        while (at < end && at <= glyph.byte) {
            current = character++;
            NextCodePoint(rich.text, at);
        }
        size_t byte = glyph.byte;
        char32_t sign = NextCodePoint(rich.text, byte);
        piece.glyph = glyph.glyph;
        piece.byte = glyph.byte;
        piece.character = current;
        piece.font = font;
        piece.span = uint16_t(span);
        piece.turns = turns;
        piece.space = sign == ' ' || sign == 0x3000 || sign == '\t';
        piece.advance = glyph.advance;
        // Marks without advance, spaces, right-to-left letters and signs from U+1100 on keep their
        // width.
        if (glyph.advance > 0 && sign < 0x1100 && !piece.space && turns % 2 == 0)
            piece.advance += wider;
        piece.offset = {glyph.offset.x, Clamp(glyph.offset.y, -HighestMark, HighestMark)};
        pieces.push_back(piece);
    }
    // Characters at the end that got no glyph of their own still count, or the numbers of the next
    // run would be too low.
    for (; at < end; ++character)
        NextCodePoint(rich.text, at);
}

// Walks through the pieces and the break places side by side, both in rising order. A mark on a
// piece means that a line may end before it.
void TextLayout::FindBreaks() const {
    breaksKnown = true;
    size_t i = 0;
    for (uint32_t place : Unicode::LineBreaks(rich.text)) {
        while (i < pieces.size() && pieces[i].byte < place)
            ++i;
        if (i == pieces.size())
            return;
        // No piece begins here, for instance within a joined glyph, so the line can't be parted at
        // this place.
        if (pieces[i].byte != place)
            continue;
        // Korean words stay whole: their parts may only part where a line can't hold them.
        size_t after = place;
        char32_t left = CharacterBefore(rich.text, place);
        char32_t right = NextCodePoint(rich.text, after);
        // Between two Hangul signs, or Hangul and a Latin letter or digit, the break is a second
        // choice. Between two Latin letters it stays a full one.
        bool inside =
            (IsWordSign(left) && IsWordSign(right) && (IsHangul(left) || IsHangul(right))) ||
            IsInsideShortRemark(rich.text, place);
        pieces[i].mayBreak = inside ? Piece::insideWord : Piece::yes;
    }
}

float TextLayout::LetterSize(const Piece& piece, float base) const {
    const RichText::Span& span = rich.spans[piece.span];
    // A fixed size ignores the base and so doesn't shrink with automatic sizing; a scale of 80% on
    // a base of 40 gives 32.
    return span.size > 0 ? span.size : base * span.scale;
}

float TextLayout::Spacing(const Piece& piece) const {
    // Counted once per character, so accents don't spread it. Style values are hundredths of the
    // letter size: 5 at size 40 adds 2.
    if (!piece.startsCharacter || piece.newLine)
        return 0;
    return (style.characterSpacing + (piece.space ? style.wordSpacing : 0)) / 100;
}

// Fills each line as far as it goes and reports the total size and whether a word had to be cut.
// Narrowing acts on widths alone, not on heights. Without pieces there are no lines and the size
// is zero.
TextLayout::Measure TextLayout::BreakLines(float base, float narrow, float width,
                                           std::vector<Line>& result) const {
    result.clear();
    Measure measure;
    if (pieces.empty())
        return measure;
    constexpr float tolerance = .05f;  // a text always fits the width that it asked for

    size_t begin = 0;
    auto endLine = [&](size_t end, bool paragraph) {
        Line line{};
        line.begin = begin;
        line.end = end;
        line.endsParagraph = paragraph;
        // An empty line is as high as one of the base size.
        float pen = 0, largest = begin == end ? base : 0;
        for (size_t i = begin; i < end; ++i) {
            const Piece& piece = pieces[i];
            float letter = LetterSize(piece, base);
            largest = std::max(largest, letter);
            pen += piece.advance * letter * narrow;
            // The width is noted at the last piece that is no space and before its spacing, so
            // trailing spaces and spacing don't push aligned text aside.
            if (!piece.space)
                line.width = pen;
            pen += Spacing(piece) * letter * narrow;
        }
        float gap = 0;
        // The first line has no gap. The paragraph spacing joins in where the line before ended a
        // paragraph; both are hundredths of this line's largest letter.
        if (!result.empty())
            gap = style.lineSpacing + (result.back().endsParagraph ? style.paragraphSpacing : 0);
        gap *= largest / 100;
        line.height = gap + largest * style.lineHeight;
        // Centres the font's height in the line: with a line height of 1.5 the base line lies
        // 1.186 letter sizes below the top, 59.3 at size 50, plus the gap.
        line.baseLine = gap + largest * (style.lineHeight + Ascent - Descent) / 2;
        measure.size.x = std::max(measure.size.x, line.width);
        measure.size.y += line.height;
        result.push_back(line);
        begin = end;
    };

    float pen = 0;
    size_t wordBreak = 0, innerBreak = 0, anyBreak = 0;  // where this line could end
    for (size_t i = 0; i < pieces.size(); ++i) {
        const Piece& piece = pieces[i];
        float letter = LetterSize(piece, base);
        float advance = piece.advance * letter * narrow;
        // Spaces don't start a new line but hang over the end. At least one piece stays on each
        // line, or the loop would not get on.
        if (!piece.space && !piece.newLine && pen + advance > width + tolerance && i > begin) {
            // Breaks are looked up at the first line that is too long, so short texts do without
            // them.
            if (!breaksKnown)
                FindBreaks();
            wordBreak = innerBreak = anyBreak = 0;
            // The last place of each kind counts, including the one before the piece that no
            // longer fits.
            for (size_t k = begin + 1; k <= i; ++k) {
                if (pieces[k].mayBreak == Piece::yes)
                    wordBreak = k;
                else if (pieces[k].mayBreak == Piece::insideWord)
                    innerBreak = k;
                if (pieces[k].startsCharacter)
                    anyBreak = k;
            }
            // Between words first, then inside a Korean word or short remark, then between any two
            // characters. If none exists, the piece stays on this line although it is too wide.
            if (size_t end = wordBreak ? wordBreak : innerBreak ? innerBreak : anyBreak) {
                // Both lesser breaks count as a cut, which makes Fits refuse this size.
                measure.cutsWord |= !wordBreak;
                endLine(end, false);
                pen = 0;
                // Goes back to the first piece of the new line, as pieces behind the break have to
                // be measured again.
                i = end - 1;
                continue;
            }
        }
        pen += advance + Spacing(piece) * letter * narrow;
        if (piece.newLine) {
            // The line break itself belongs to no line. After a final one, the call below the loop
            // adds an empty last line.
            endLine(i, true);
            begin = i + 1;
            pen = 0;
        }
    }
    endLine(pieces.size(), true);
    return measure;
}

Vec2 TextLayout::PreferredSize(float width) const {
    // A separate list, so asking for the size leaves the fitted lines alone.
    thread_local std::vector<Line> scratch;
    float base = style.autoSize ? style.maxSize : style.size;
    return BreakLines(base, 1, style.wrapping ? width : 1e9f, scratch).size;
}

void TextLayout::Fit(Vec2 newRoom) {
    if (fitted && newRoom == room)
        return;
    fitted = true;
    room = newRoom;
    ChooseSize();
    // The trials of ChooseSize leave their own lines behind, so they are broken again with the
    // final values.
    BreakLines(size, condense, style.wrapping ? room.x : 1e9f, lines);
    if (style.overflow == TextOverflow::ellipsis)
        CutToRoom();
    Place();
}

bool TextLayout::Fits(float base, float narrow) {
    Measure measure = BreakLines(base, narrow, style.wrapping ? room.x : 1e9f, lines);
    return !measure.cutsWord && measure.size.x <= room.x + .05f && measure.size.y <= room.y + .05f;
}

// Tries the full size at full width first. With automatic sizing it then looks for the largest
// size that fits at the narrowest width, and at last widens the letters again as far as that size
// allows.
void TextLayout::ChooseSize() {
    size = style.autoSize ? style.maxSize : style.size;
    condense = 1;
    // A maxCondense of 20 gives .8; the clamp keeps the width from falling below a tenth.
    float narrowest = 1 - Clamp(style.maxCondense, 0, 90) / 100;
    if ((!style.autoSize && narrowest == 1) || Fits(size, 1))
        return;
    if (style.autoSize && !Fits(size, narrowest)) {
        constexpr float step = .25f;
        int low = 0, high = int((style.maxSize - style.minSize) / step);
        // Halves the range in quarter steps: sizes from 10 to 20 are steps 0 to 40. The +1 rounds
        // the middle up, or low and high side by side would never meet. Step 0 is not tried, so
        // the smallest size is taken even if it doesn't fit.
        while (low < high) {
            int middle = (low + high + 1) / 2;
            if (Fits(style.minSize + float(middle) * step, narrowest))
                low = middle;
            else
                high = middle - 1;
        }
        size = style.minSize + float(low) * step;
    }
    // Six halvings leave 1/64 of the range: between .8 and 1 the result is about .003 exact, on
    // the narrow side.
    float fitting = narrowest, tooWide = 1;
    for (int i = 0; i < 6 && narrowest < 1; ++i) {
        float middle = (fitting + tooWide) / 2;
        (Fits(size, middle) ? fitting : tooWide) = middle;
    }
    condense = fitting;
}

void TextLayout::CutToRoom() {
    float height = 0;
    size_t fitting = 0;
    while (fitting < lines.size() && (height += lines[fitting].height) <= room.y + .05f)
        ++fitting;
    bool linesLost = fitting < lines.size();
    // One line stays even if the room is too low for it, so there is a place for the dots.
    if (linesLost)
        lines.resize(std::max<size_t>(fitting, 1));

    const Font* font = Fonts::Shared().Face(0, style.weight != TextWeight::medium);
    if (!font)
        return;
    std::vector<ShapedGlyph> shaped;
    font->Shape("...", 0, 3, shaped);
    dots.clear();
    float dotsWidth = 0;
    for (const ShapedGlyph& glyph : shaped) {
        Piece dot{};
        dot.glyph = glyph.glyph;
        dot.font = font;
        dot.advance = glyph.advance;
        dots.push_back(dot);
        dotsWidth += glyph.advance * size * condense;
    }
    for (Line& line : lines) {
        bool last = &line == &lines.back();
        // Dots go to each line that is too wide, and to the last one if lines were dropped after
        // it.
        if (line.width <= room.x + .05f && !(last && linesLost))
            continue;
        line.hasDots = true;
        float pen = 0;
        size_t end = line.begin;
        // If not even one letter fits beside the dots, the line consists of them alone.
        line.width = dotsWidth;
        for (size_t i = line.begin; i < line.end; ++i) {
            float letter = LetterSize(pieces[i], size) * condense;
            pen += pieces[i].advance * letter;
            if (pen + dotsWidth > room.x)
                break;
            // The end moves on at letters and not at spaces, so the dots follow directly on the
            // last letter.
            if (!pieces[i].space) {
                end = i + 1;
                line.width = pen + dotsWidth;
            }
            pen += Spacing(pieces[i]) * letter;
        }
        line.end = end;
    }
}

float TextLayout::Width(const Piece& piece) const {
    return (piece.advance + Spacing(piece)) * LetterSize(piece, size) * condense;
}

// From the deepest turn outwards, each stretch is read backwards. Spaces at the end stay there.
const std::vector<size_t>& TextLayout::LeftToRight(const Line& line) const {
    // The caller gets a reference to this shared list, which holds until the next call on the same
    // thread.
    thread_local std::vector<size_t> order;
    order.resize(line.end - line.begin);
    std::iota(order.begin(), order.end(), line.begin);
    auto end = order.end();
    while (end != order.begin() && pieces[end[-1]].space)
        --end;
    uint8_t deepest = 0;
    for (size_t i : order)
        deepest = std::max(deepest, pieces[i].turns);
    // With turns 0 1 2 2 1, pieces a b c d e become a b d c e at depth 2 and a e c d b at depth 1,
    // so the inner stretch reads from left to right again.
    for (uint8_t turns = deepest; turns > 0; --turns) {
        auto isTurned = [&](size_t i) { return pieces[i].turns >= turns; };
        for (auto to = order.begin(); to != end;) {
            auto from = std::find_if(to, end, isTurned);
            to = std::find_if_not(from, end, isTurned);
            std::reverse(from, to);
        }
    }
    return order;
}

void TextLayout::Place() {
    quads.clear();
    pictures.clear();
    float height = 0;
    for (const Line& line : lines)
        height += line.height;
    // This is the upper edge of the text: 40 high in a room of 100, it lies at 70 when centred,
    // with 30 free on both sides.
    float top = style.verticalAlign == TextVerticalAlign::top      ? room.y
                : style.verticalAlign == TextVerticalAlign::middle ? (room.y + height) / 2
                                                                   : height;
    for (Line& line : lines) {
        // Negative if the line is too wide; centred text then hangs over equally on both sides.
        float spare = room.x - line.width;
        line.start.x = style.align == TextAlign::left     ? 0
                       : style.align == TextAlign::center ? spare / 2
                                                          : spare;
        line.start.y = top - line.baseLine;
        top -= line.height;

        float pen = line.start.x;
        for (size_t i : LeftToRight(line)) {
            PlaceGlyph(pieces[i], pen, line.start.y);
            pen += Width(pieces[i]);
        }
        for (size_t i = 0; line.hasDots && i < dots.size(); ++i) {
            Piece dot = dots[i];
            // The dots take number and look from the last letter kept, so in typed out text they
            // appear together with it.
            if (line.end > line.begin) {
                dot.character = pieces[line.end - 1].character;
                dot.span = pieces[line.end - 1].span;
            }
            PlaceGlyph(dot, pen, line.start.y);
            pen += dot.advance * size * condense;
        }
    }
}

void TextLayout::PlaceGlyph(const Piece& piece, float x, float baseLine) {
    const RichText::Span& span = rich.spans[piece.span];
    float letter = LetterSize(piece, size);
    if (!piece.font) {
        // Of the pieces without a font, pictures alone have an advance; Shape gives it just to
        // spans with a sprite, so the index below is valid.
        if (piece.advance > 0) {
            Rect box{x, baseLine - PictureDrop * letter, PictureSize * letter * condense,
                     PictureSize * letter};
            pictures.push_back({rich.sprites[size_t(span.sprite)], box, piece.character});
        }
        return;
    }
    const bool finer = letter > LargestFromField;
    const GlyphAtlas::Glyph& glyph = GlyphAtlas::Shared().Find(*piece.font, piece.glyph, finer);
    if (!glyph.width)
        return;
    // Finer fields have three times the texels, so a letter of 120 is treated as one of 40: a
    // texel is .833 wide, the same as 120 / 144. DrawLetters converts its distances with this size
    // too.
    const float fieldSize = finer ? letter / GlyphAtlas::Finer : letter;
    float texel = fieldSize / GlyphAtlas::LetterSize;
    constexpr float page = 1.f / GlyphAtlas::PageSize;
    GlyphQuad quad;
    quad.box = {x + (piece.offset.x * letter + float(glyph.left) * texel) * condense,
                baseLine + piece.offset.y * letter + float(glyph.bottom) * texel,
                float(glyph.width) * texel * condense, float(glyph.height) * texel};
    quad.uv = {float(glyph.x) * page, float(glyph.y) * page, float(glyph.width) * page,
               float(glyph.height) * page};
    quad.page = glyph.page;
    quad.hasColor = span.hasColor;
    quad.color = span.color;
    quad.size = fieldSize;
    // A bold tag lifts the weight by one step: medium becomes bold and bold becomes black.
    bool black =
        style.weight == TextWeight::black || (style.weight == TextWeight::bold && span.bold);
    bool medium = style.weight == TextWeight::medium && !span.bold;
    // How far the edge moves outwards, in units of the text: .6 for a medium letter of 50.
    quad.heavier = (black ? BlackEdge : medium ? MediumEdge : BoldEdge) * letter;
    // Both edges of the box lean by their height over the base line: -5 and 30 give -1 and 6.
    if (span.italic)
        quad.lean =
            Vec2{quad.box.y - baseLine, quad.box.y + quad.box.height - baseLine} * ItalicLean;
    quad.character = piece.character;
    quads.push_back(quad);
}

// The byte counts in the parsed text, without tags.
Vec2 TextLayout::CursorAt(size_t byte) const {
    for (const Line& line : lines) {
        bool last = &line == &lines.back();
        // Where a line was wrapped, the byte at the break belongs to the next line; at a written
        // line break the cursor stays at the end of this one.
        if (!last && (line.end >= pieces.size() || pieces[line.end].byte < byte ||
                      (pieces[line.end].byte == byte && !pieces[line.end].newLine)))
            continue;
        // Behind the piece that is read last before it.
        size_t next = line.begin;
        while (next < line.end && pieces[next].byte < byte)
            ++next;
        float pen = line.start.x;
        for (size_t i : LeftToRight(line)) {
            // Behind a piece means its right edge, but the left one if it is read from right to
            // left.
            if (i + 1 == next)
                return {pen + (pieces[i].turns % 2 ? 0 : Width(pieces[i])), line.start.y};
            pen += Width(pieces[i]);
        }
        // No piece of this line stands before the byte, as on an empty line.
        return line.start;
    }
    // An empty text: where its first letter would stand.
    float x = style.align == TextAlign::left     ? 0
              : style.align == TextAlign::center ? room.x / 2
                                                 : room.x;
    // The same sums as in BreakLines and Place for a single line; they have to change together, or
    // the cursor jumps at the first letter.
    float height = size * style.lineHeight;
    float top = style.verticalAlign == TextVerticalAlign::top      ? room.y
                : style.verticalAlign == TextVerticalAlign::middle ? (room.y + height) / 2
                                                                   : height;
    return {x, top - size * (style.lineHeight + Ascent - Descent) / 2};
}

size_t TextLayout::ByteAt(Vec2 place) const {
    for (const Line& line : lines) {
        bool last = &line == &lines.back();
        // The line's lower edge is compared, so places above the text go to the first line and
        // places below it to the last.
        if (!last && place.y < line.start.y + line.baseLine - line.height)
            continue;
        float pen = line.start.x;
        // Holds if the place is to the right of everything on the line.
        size_t next = line.end;
        for (size_t i : LeftToRight(line)) {
            float width = Width(pieces[i]);
            if (place.x < pen + width) {
                // The left half of a left-to-right piece means before it, the right half behind
                // it; for right-to-left pieces it is the other way round.
                next = i + ((place.x < pen + width / 2) == (pieces[i].turns % 2 == 1));
                break;
            }
            pen += width;
        }
        // Moves past accents, so the cursor doesn't land between a letter and its marks.
        while (next < line.end && !pieces[next].startsCharacter)
            ++next;
        return next < pieces.size() ? pieces[next].byte : rich.text.size();
    }
    return 0;
}
