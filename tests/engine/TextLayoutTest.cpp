/*
 * Tests the way of a text from its tags to placed glyphs. RichText takes the tags out, TextLayout
 * measures with Set and breaks, sizes and orders lines with Fit, and Fonts and GlyphAtlas supply
 * the letters and their pictures. Many expectations are relative, comparing one layout with
 * another, so that they do not depend on exact letter widths. Fonts and atlas are shared by the
 * whole process: tests compare with the state they found, and the one that changes the main font
 * family puts it back.
 */
#include "engine/text/TextLayout.h"

#include <gtest/gtest.h>

#include "engine/text/Fonts.h"
#include "engine/text/GlyphAtlas.h"
#include "engine/text/Utf.h"

namespace {
// Set comes before Fit, which places the glyphs for the given room. The default room is wide
// enough that the short texts below stay on one line.
TextLayout Fitted(std::string_view text, const TypeStyle& style = {}, Vec2 room = {1000, 100}) {
    TextLayout layout;
    layout.Set(text, style);
    layout.Fit(room);
    return layout;
}
}  // namespace

TEST(RichText, TakesTagsApart) {
    struct Case {
        const char* source;
        const char* text;
    };
    // What is no complete, known tag stays as text, a closing tag without its opening one
    // vanishes, and an open tag lasts to the end. A tag must end on its own line, so the cut-off
    // sprite is shown while the <b> after it still works. A sprite counts as one character,
    // U+FFFC.
    for (auto [source, text] : std::initializer_list<Case>{
             {"<color=#FF0000>a<size=80%>b</size></color>c", "abc"},
             {"<color=red>open <b>end", "open end"},
             {"</color>x</size>", "x"},
             {"2 < 3 > 1, <unknown>, <color=soon>", "2 < 3 > 1, <unknown>, <color=soon>"},
             {"<", "<"},
             {"<sprite name=x\n<b>next line", "<sprite name=x\nnext line"},
             {"<sprite name=\"GuildMarks_3\">길드", "\uFFFC길드"}})
        EXPECT_EQ(RichText::Parse(source).text, text);

    RichText rich = RichText::Parse("a<color=red>b<color=#00F00080>c</color>d</color>e");
    // One span begins at each change of style: here at a, b, c, d and e.
    ASSERT_EQ(rich.spans.size(), 5u);
    EXPECT_FALSE(rich.spans[0].hasColor);
    // The name red stands for a softer colour than pure red.
    EXPECT_EQ(rich.spans[1].color, Color::Rgb(0xFF5A5A));
    EXPECT_EQ(rich.spans[2].color.Hex(), "00F00080");
    // Closing the inner colour goes back to the outer one, so d is red again.
    EXPECT_EQ(rich.spans[3], (RichText::Span{3, true, false, false, Color::Rgb(0xFF5A5A)}));
    EXPECT_FALSE(rich.spans[4].hasColor);
}

TEST(RichText, TypedOutTextNeverShowsHalfATag) {
    const char* text = "가<color=red>나다</color><sprite name=\"x\">!";
    // Three letters, the sprite and the exclamation mark; tags count nothing.
    EXPECT_EQ(VisibleLength(text), 5u);
    EXPECT_EQ(RevealText(text, 0), "");
    // Tags that follow the last shown letter come along whole, so a cut never falls inside one.
    EXPECT_EQ(RevealText(text, 1), "가<color=red>");
    EXPECT_EQ(RevealText(text, 3), "가<color=red>나다</color>");
    EXPECT_EQ(RevealText(text, 4), "가<color=red>나다</color><sprite name=\"x\">");
    // A count beyond the end gives the whole text.
    EXPECT_EQ(RevealText(text, 99), text);
}

TEST(TextLayout, MeasuresBeforeAnythingIsDrawn) {
    TypeStyle style;
    TextLayout layout;
    layout.Set("보상 12,480", style);
    Vec2 size = layout.PreferredSize();
    // A line is 1.22 times the type size high, and the default size is 20.
    EXPECT_NEAR(size.y, 20 * 1.22f, 0.01f);
    EXPECT_GT(size.x, 80);
    EXPECT_LT(size.x, 120);

    style.size = 40;
    layout.Set("보상 12,480", style);
    // Twice the default size, so twice the width.
    EXPECT_NEAR(layout.PreferredSize().x, size.x * 2, 0.01f);
    layout.Set("<color=red>보상</color> <b></b>12,480", style);
    EXPECT_NEAR(layout.PreferredSize().x, size.x * 2, 0.01f) << "tags take no room";
    layout.Set("보상\n12,480\n", style);
    // The line break at the end opens a third, empty line that counts too.
    EXPECT_NEAR(layout.PreferredSize().y, 3 * 40 * 1.22f, 0.01f);
    layout.Set("", style);
    EXPECT_EQ(layout.PreferredSize(), Vec2());

    style.characterSpacing = -15;
    layout.Set("ab", style);
    float tight = layout.PreferredSize().x;
    style.characterSpacing = 0;
    layout.Set("ab", style);
    // Spacing is in hundredths of the type size: 15 of 40 is 6. Two letters have a single gap, so
    // nothing is added after the last one.
    EXPECT_NEAR(layout.PreferredSize().x - tight, 40 * .15f, 0.01f);
}

TEST(TextLayout, FitsExactlyIntoTheSizeItAskedFor) {
    TextLayout layout;
    for (const char* text :
         {"이용약관에 동의합니다. (필수)", "Phần thưởng đã được gửi", "1.5 배!"}) {
        layout.Set(text, {});
        Vec2 size = layout.PreferredSize();
        // Gives back exactly the measured size; the slightest difference between measuring and
        // breaking would push the last word onto a second line.
        layout.Fit(size);
        EXPECT_EQ(layout.LineCount(), 1) << text;
    }
}

TEST(TextLayout, BreaksLinesWhereALanguageAllowsIt) {
    // The second line begins at the mark.
    for (const char* marked : {
             "Attack power |increases",
             "공격력이 |증가해",  // Korean words stay whole
             "รับรางวัลที่|กล่อง",     // Thai has no spaces between words
             "獎勵已發送至|信箱",
             "報酬をメールに|送りました",
         }) {
        std::string text = marked;
        // A byte index, which still fits after the mark is erased because only what follows moves
        // up.
        size_t mark = text.find('|');
        text.erase(mark, 1);
        TextLayout whole, layout;
        whole.Set(text.substr(0, mark), {});
        layout.Set(text, {});
        // Room for the first part and a little more, but not for the next piece.
        layout.Fit({whole.PreferredSize().x + 15, 200});
        ASSERT_EQ(layout.LineCount(), 2) << marked;
        // A point far to the right on the first line gives the byte where that line ends, and so
        // where the second begins.
        EXPECT_EQ(layout.ByteAt({1000, layout.CursorAt(0).y}), mark) << marked;
    }
}

TEST(TextLayout, ShortRemarksAndPoliteEndingsStayWhole) {
    // All but the last letter would fit, and yet the second line begins at the mark.
    for (const char* marked :
         {"레벨 한도 +21 |(최대 348)", "レベル上限 +21|（最大348）", "等級上限 +21|（最高348）",
          "装備を選んで|ください。", "スティックで|導きましょう。"}) {
        std::string text = marked;
        size_t mark = text.find('|');
        text.erase(mark, 1);
        TextLayout layout;
        layout.Set(text, {});
        // Only 5 units short of one line, so breaking as late as possible would leave a single
        // letter or bracket on the second line.
        layout.Fit({layout.PreferredSize().x - 5, 200});
        ASSERT_EQ(layout.LineCount(), 2) << marked;
        EXPECT_EQ(layout.ByteAt({1000, layout.CursorAt(0).y}), mark) << marked;
    }
}

TEST(TextLayout, LongWordsBreakOnlyWhereALineCantHoldThem) {
    EXPECT_GT(Fitted("Donaudampfschifffahrt", {}, {60, 300}).LineCount(), 2);
    TypeStyle style;
    style.wrapping = false;
    // Without wrapping the word runs out of its room instead of being cut.
    EXPECT_EQ(Fitted("Donaudampfschifffahrt", style, {60, 300}).LineCount(), 1);
}

TEST(TextLayout, AutomaticSizeNarrowsBeforeItShrinks) {
    TypeStyle style;
    style.autoSize = true;
    style.wrapping = false;
    style.minSize = 10;
    style.maxSize = 30;
    // With room to spare the largest size is taken, not a still larger one that would fit.
    EXPECT_EQ(Fitted("1,284", style, {500, 60}).Size(), 30);
    TextLayout plain;
    plain.Set("1,284,306,520", style);
    float width = plain.PreferredSize().x;
    float shrunk = Fitted("1,284,306,520", style, {width * .8f, 60}).Size();
    // The full width was measured at the largest size, 30, and 80 percent of the room leaves 30*.8
    // = 24.
    EXPECT_NEAR(shrunk, 24, .5f);
    // Narrowing by up to 25 percent covers the missing 20, so the size can stay at 30.
    style.maxCondense = 25;
    TextLayout narrow = Fitted("1,284,306,520", style, {width * .8f, 60});
    EXPECT_EQ(narrow.Size(), 30);
    const Rect& last = narrow.Glyphs().back().box;
    // A glyph's box has a margin around the letter, so its middle is compared and not its right
    // edge.
    EXPECT_LT(last.x + last.width / 2, width * .8f);
}

TEST(TextLayout, EllipsisKeepsTheTextInItsRoom) {
    TypeStyle style;
    style.overflow = TextOverflow::ellipsis;
    // A height of 25 holds just one line of 20*1.22 = 24.4.
    TextLayout layout = Fitted("A long sentence that goes on and on", style, {120, 25});
    EXPECT_EQ(layout.LineCount(), 1);
    const Rect& last = layout.Glyphs().back().box;
    EXPECT_LT(last.x + last.width / 2, 120);
}

TEST(TextLayout, AllEightLanguagesHaveTheirLetters) {
    // The set belongs to the shared fonts and keeps what other tests have missed, so only its
    // growth counts.
    size_t missing = Fonts::Shared().Missing().size();
    for (const char* text :
         {"뷁 믜 쀍", "Phần thưởng đã được gửi ỡ ặ", "รับรางวัลที่กล่องจดหมายได้แล้วครับ ๑๒฿",
          "獎勵已發送至信箱，請查收。", "¡Señor! ¿Añadir?", "Não há prêmios à disposição",
          "報酬をメールボックスに送りました。", "★ ♥ ♪ → ※ ① ™ …"})
        EXPECT_GE(Fitted(text).Glyphs().size(), 3u);
    EXPECT_EQ(Fonts::Shared().Missing().size(), missing);

    EXPECT_EQ(Fitted("\U0001F600").Glyphs().size(), 1u) << "an empty box stands for it";
    EXPECT_TRUE(Fonts::Shared().Missing().contains(U'\U0001F600'));
}

TEST(TextLayout, PlayersMayWriteInAnyLivingScript) {
    size_t missing = Fonts::Shared().Missing().size();
    for (const char* text : {"مَرحـبا", "שָׁלוֹם", "नमस्ते।", "বাংলা", "தமிழ்", "සිංහල", "မြန်မာ", "ខ្មែរ",
                             "ລາວ",    "བོད",   "Ґўқ",   "Ἑλλάς", "Հայ",  "ქართ", "አማር",   "ᏣᎳᎩ",
                             "ᐃᓄᒃ",    "ދިވެހި",  "ߒߞߏ",   "ⵜⴰⵎ",   "ᠮᠣᠩ",  "ꆈꌠ", "Şłəɛ"}) {
        Fitted(text);
        EXPECT_EQ(Fonts::Shared().Missing().size(), missing) << text;
    }
}

TEST(TextLayout, HebrewAndArabicRunFromRightToLeft) {
    auto leftToRight = [](const char* text, float width = 1000) {
        std::string order;
        TextLayout layout = Fitted(text, {}, {width, 100});
        // Turns each glyph's place in the source into a letter, 'a' for the first character. The
        // result shows the source order as seen from left to right; spaces have no glyph and leave
        // a gap in the alphabet.
        for (const GlyphQuad& glyph : layout.Glyphs())
            order += char('a' + glyph.character);
        return order;
    };
    // The Hebrew stretch runs backwards between x and y, so its last letter, h, comes first, but
    // the digits e and f inside it keep their order.
    EXPECT_EQ(leftToRight("xאב 12 גy"), "ahefcbi");
    // Each Hebrew word is turned round by itself while the brackets and the colon hold their
    // places.
    EXPECT_EQ(leftToRight("[אב] : גד"), "acbdfih") << "the name stays before the message";
    // Lines are broken in reading order first and only then turned round.
    EXPECT_EQ(leftToRight("אב גד", 36), "baed") << "the first word on the first line";
    // Three joined letters are narrower than three single ones.
    EXPECT_LT(Fitted("سسس").PreferredSize().x, Fitted("س").PreferredSize().x * 2.7f) << "joined";

    TextLayout layout = Fitted("אבג");
    // Each letter takes two bytes, so 2 and 4 are the places after the first and second letter;
    // the later one lies further left.
    EXPECT_GT(layout.CursorAt(2).x, layout.CursorAt(4).x);
    EXPECT_EQ(layout.ByteAt(layout.CursorAt(4) + Vec2{1, 0}), 4u);
}

TEST(TextLayout, PiledAccentsStayNearTheirLine) {
    std::string pile = "ก";
    for (int i = 0; i < 60; ++i)
        pile += "\u0E49";
    TextLayout layout = Fitted(pile);
    for (const GlyphQuad& glyph : layout.Glyphs())
        EXPECT_LT(glyph.box.y, layout.Glyphs()[0].box.y + layout.Size() * 1.5f);
}

TEST(TextLayout, ThaiMarksStandAboveTheirLetter) {
    TextLayout layout = Fitted("ที่");  // one letter with a vowel and a tone above it
    ASSERT_EQ(layout.Glyphs().size(), 3u);
    EXPECT_GT(layout.Glyphs()[2].box.y, layout.Glyphs()[0].box.y + 5);
    // The marks add no width of their own, so the whole is as wide as one letter.
    EXPECT_LT(layout.PreferredSize().x, 16);
}

TEST(TextLayout, JapaneseReadersGetTheirOwnSigns) {
    TextLayout layout = Fitted("直");
    // The same code point is drawn differently in Korea and Japan, so the place in the atlas tells
    // which shape was taken.
    Rect korean = layout.Glyphs()[0].uv;
    Fonts::Shared().SetMainFamily("Noto Sans CJK JP");
    // The text is unchanged, but Set returns true because the family has changed and the layout
    // must be made again.
    EXPECT_TRUE(layout.Set("直", {}));
    layout.Fit({1000, 100});
    EXPECT_NE(layout.Glyphs()[0].uv, korean);
    Fonts::Shared().SetMainFamily("Noto Sans CJK KR");
    EXPECT_TRUE(layout.Set("直", {}));
    layout.Fit({1000, 100});
    EXPECT_EQ(layout.Glyphs()[0].uv, korean);
    // Neither text, style nor family has changed, so there is nothing to do.
    EXPECT_FALSE(layout.Set("直", {}));
}

TEST(TextLayout, CursorFindsItsWayBack) {
    std::string text = "가나 abc\n다라";
    TypeStyle style;
    // Keeps the text as it is, so that its bytes and those of the layout agree.
    style.richText = false;
    style.verticalAlign = TextVerticalAlign::top;
    TextLayout layout = Fitted(text, style, {300, 100});
    // Visits the start of each character and then the end, at byte 17, where NextCodePoint has
    // nothing left to read and ++i ends the loop. Bytes 10 and 11 lie on either side of the line
    // break and must not be confused.
    for (size_t i = 0; i <= text.size(); i == text.size() ? ++i : (NextCodePoint(text, i), i))
        EXPECT_EQ(layout.ByteAt(layout.CursorAt(i)), i);
    EXPECT_EQ(Fitted("", style, {300, 100}).CursorAt(0).x, 0);
}

TEST(GlyphAtlas, FieldsRiseFromOutsideToInside) {
    TextLayout layout = Fitted("■");
    GlyphAtlas& atlas = GlyphAtlas::Shared();
    // Comes before the texels are read below.
    atlas.Finish();
    const GlyphQuad& glyph = layout.Glyphs()[0];
    const GlyphAtlas::Page& page = atlas.Pages()[size_t(glyph.page)];
    EXPECT_TRUE(page.HasChanged());
    // Takes x and y as shares of the glyph's box, from 0 to 1, and returns the texel there.
    auto texel = [&](float x, float y) {
        float u = (glyph.uv.x + glyph.uv.width * x) * GlyphAtlas::PageSize;
        float v = (glyph.uv.y + glyph.uv.height * y) * GlyphAtlas::PageSize;
        return int(page.texels[size_t(v) * GlyphAtlas::PageSize + size_t(u)]);
    };
    // The values run from 0 far outside to 255 deep inside; the solid square has both.
    EXPECT_LT(texel(0, .5f), 12);
    EXPECT_GT(texel(.5f, .5f), 243);
    // Eight texels in stands the edge.
    float edge = 8 / (glyph.uv.width * GlyphAtlas::PageSize);
    // From 0 to 128 in eight texels makes 16 for each, so the tolerance of 20 allows for little
    // more than one texel.
    EXPECT_NEAR(texel(edge, .5f), 128, 20);
}
