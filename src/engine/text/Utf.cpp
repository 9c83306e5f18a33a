/*
 * Converts between UTF-8, UTF-16 and code points. All reading of UTF-8 goes through NextCodePoint,
 * so lengths, cuts and conversions agree even on broken text, where each rejected byte counts as
 * one U+FFFD.
 */
#include "engine/text/Utf.h"

// Needs `position` to be inside the text. On a broken sequence it moves by one byte only, so
// reading resumes at the very next byte.
char32_t NextCodePoint(std::string_view text, size_t& position) {
    constexpr char32_t broken = 0xFFFD;
    auto first = static_cast<unsigned char>(text[position++]);
    if (first < 0x80)
        return first;
    // 0xC0 and 0xC1 could only begin overlong forms and get 0, like stray following bytes. 0xF5
    // and above fall through to 2 here, so the next line rejects them by themselves.
    int more = first >= 0xF0 && first < 0xF5 ? 3 : first >= 0xE0 ? 2 : first >= 0xC2 ? 1 : 0;
    if (!more || first >= 0xF5 || position + more > text.size())
        return broken;
    // Keeps the payload of the first byte: for C3 A9 the mask is 0x1F, leaving 3, and the loop
    // makes it 0xE9.
    char32_t code = first & (0x3F >> more);
    for (int i = 0; i < more; ++i) {
        auto next = static_cast<unsigned char>(text[position + i]);
        if ((next & 0xC0) != 0x80)
            return broken;
        code = code << 6 | (next & 0x3F);
    }
    bool tooLong = code < (more == 3 ? 0x10000u : more == 2 ? 0x800u : 0x80u);
    if (tooLong || code > 0x10FFFF || (code >= 0xD800 && code < 0xE000))
        return broken;
    position += more;
    return code;
}

// Does not check the code; surrogates have to be replaced before, as FromUtf16 does.
void AppendUtf8(std::string& text, char32_t code) {
    if (code < 0x80) {
        text += char(code);
    } else if (code < 0x800) {
        text += char(0xC0 | code >> 6);
        text += char(0x80 | (code & 0x3F));
    } else if (code < 0x10000) {
        text += char(0xE0 | code >> 12);
        text += char(0x80 | (code >> 6 & 0x3F));
        text += char(0x80 | (code & 0x3F));
    } else {
        text += char(0xF0 | code >> 18);
        text += char(0x80 | (code >> 12 & 0x3F));
        text += char(0x80 | (code >> 6 & 0x3F));
        text += char(0x80 | (code & 0x3F));
    }
}

size_t Utf16Length(std::string_view text) {
    size_t units = 0;
    for (size_t i = 0; i < text.size();)
        units += NextCodePoint(text, i) >= 0x10000 ? 2 : 1;
    return units;
}

std::string CutUtf16(std::string_view text, size_t units) {
    size_t used = 0, end = 0;
    // `end` follows only after a character has fitted, so a pair is never split: "a😀" cut to 2
    // units gives "a".
    for (size_t i = 0; i < text.size(); end = i) {
        used += NextCodePoint(text, i) >= 0x10000 ? 2 : 1;
        if (used > units)
            break;
    }
    return std::string(text.substr(0, end));
}

std::u16string ToUtf16(std::string_view text) {
    std::u16string result;
    result.reserve(text.size());
    for (size_t i = 0; i < text.size();) {
        char32_t code = NextCodePoint(text, i);
        if (code >= 0x10000) {
            // 0xD7C0 is 0xD800 less the 0x40 that 0x10000 adds after the shift: 0x1F600 gives D83D
            // DE00.
            result += char16_t(0xD7C0 + (code >> 10));
            result += char16_t(0xDC00 + (code & 0x3FF));
        } else {
            result += char16_t(code);
        }
    }
    return result;
}

std::string FromUtf16(std::u16string_view text) {
    std::string result;
    result.reserve(text.size());
    for (size_t i = 0; i < text.size(); ++i) {
        char32_t code = text[i];
        bool high = code >= 0xD800 && code < 0xDC00;
        // A valid pair uses up both units; a surrogate without its partner becomes U+FFFD.
        if (high && i + 1 < text.size() && text[i + 1] >= 0xDC00 && text[i + 1] < 0xE000)
            code = 0x10000 + ((code - 0xD800) << 10) + (text[++i] - 0xDC00);
        else if (code >= 0xD800 && code < 0xE000)
            code = 0xFFFD;
        AppendUtf8(result, code);
    }
    return result;
}
