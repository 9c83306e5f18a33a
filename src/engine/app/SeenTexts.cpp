/*
 * Samples the texts on the screen and appends each new one that has stayed put to a file. Look is
 * meant to be called again and again; it works at most every 0.2 seconds and compares what is
 * shown now with what the last look found. A text that passes is judged by Blemish, checked
 * against the set of known ones and written as one line with tabs between its parts.
 */
#include "engine/app/SeenTexts.h"

#include <cctype>
#include <stdexcept>
#include <utility>

#include "engine/app/PlayerSight.h"
#include "engine/loop/Clock.h"
#include "engine/text/Unicode.h"
#include "engine/text/Utf.h"
#include "engine/ui/Label.h"

namespace {
// Letters of which two in a row belong to one word; Thai and Chinese words have no such borders.
bool IsWordLetter(char32_t c) {
    constexpr char32_t longVowel = 0x30FC;
    return (c < 0x80 && std::isalnum(int(c))) || (c >= 0xC0 && c < 0x250) ||
           (c >= 0x1EA0 && c < 0x1F00) || (c >= 0x30A1 && c <= 0x30FA) || c == longVowel ||
           (c >= 0xAC00 && c <= 0xD7A3);
}

// Blanks, and signs that are drawn as one with the letter before them.
bool DrawsNothing(char32_t c) {
    constexpr char32_t saraAm = 0xE33;
    return c == ' ' || c == '\n' || c == saraAm || Unicode::IsMark(c);
}

// Numbers that only count on are one text, but "1 day" and "2 days" are two.
std::string WithoutNumbers(const std::string& text) {
    // "15 coins" and "20 coins" both become "# coins", while "1 coin" stays as it is. Only a run
    // of digits that is exactly "1" is kept, so 10 or 01 turns into "#".
    std::string kind;
    for (size_t i = 0; i < text.size();) {
        size_t end = i;
        // The cast matters: isdigit is undefined for the negative chars that UTF-8 bytes can be.
        while (end < text.size() && std::isdigit(uint8_t(text[end])))
            ++end;
        if (end == i)
            kind += text[i++];
        else
            kind += text.substr(i, end - i) == "1" ? "1" : "#";
        i = std::max(i, end);
    }
    return kind;
}
}  // namespace

SeenTexts::SeenTexts(const std::string& name) : file(name, std::ios::app) {
    if (!file)
        throw std::runtime_error("can't write " + name);
}

void SeenTexts::Look() {
    constexpr double pause = 0.2;
    if (Clock::RealTime() < next)
        return;
    // The map is emptied at each look, so a label that was hidden for one look has to start over.
    // Its pointers only serve as keys and are not followed.
    next = Clock::RealTime() + pause;
    // What is still being written, or is gone at once, nobody reads.
    std::map<const Label*, std::string> before = std::exchange(shown, {});
    PlayerSight::VisitShown([&](SceneObject& object) {
        Label* label = object.GetComponent<Label>();
        if (!label || !label->enabled || !object.rect)
            return;
        std::string text = shown[label] = PlayerSight::TextOf(*label);
        if (text.empty() || !before.contains(label) || before[label] != text)
            return;
        std::string blemish = Blemish(*label);
        // The blemish is part of the key: a text that was fine in one place is written again where
        // it gets cut off.
        if (!known.insert(WithoutNumbers(text) + blemish).second)
            return;
        for (size_t at; (at = text.find('\n')) != text.npos;)
            text.replace(at, 1, " / ");
        file << text << '\t' << object.Path() << (blemish.empty() ? "" : "\t" + blemish)
             << std::endl;
    });
}

std::string SeenTexts::Blemish(Label& label) {
    const TextLayout& layout = label.Layout();
    std::u32string signs;
    std::string plain = label.richText ? RichText::Parse(label.text).text : label.text;
    for (size_t at = 0; at < plain.size();)
        signs += NextCodePoint(plain, at);
    auto isLetter = [&](size_t i) { return i < signs.size() && IsWordLetter(signs[i]); };
    const GlyphQuad* last = nullptr;
    for (const GlyphQuad& glyph : layout.Glyphs()) {
        // A new line starts further left and wholly below the last glyph, as y grows upwards. If
        // the two characters are also neighbours in the text, no blank or hyphen stood at the
        // break.
        bool nextLine = last && glyph.box.x < last->box.x && glyph.box.Max().y < last->box.y;
        if (nextLine && last->character + 1 == glyph.character && isLetter(last->character) &&
            isLetter(glyph.character))
            return "breaks a word";
        last = &glyph;
    }
    // Trailing blanks and marks have no glyph of their own and would otherwise count as cut off.
    while (!signs.empty() && DrawsNothing(signs.back()))
        signs.pop_back();
    if (last && label.overflow == TextOverflow::ellipsis && last->character + 1 < signs.size())
        return "is cut off";
    constexpr float small = 0.65f;
    float wanted = label.autoSize ? label.maxSize : label.size;
    // With a wanted size of 40, anything below 26 is small.
    return layout.Size() < small * wanted ? "is small" : "";
}
