/*
 * Answers questions about text with ICU and gives the results in terms of UTF-8: places and levels
 * are counted in bytes of the caller's text. LineBreaks reads the UTF-8 directly, while Directions
 * works on a UTF-16 copy and maps the levels back. ICU reports through an error code that must
 * start at zero and that later calls pass on, so one check after several calls is enough. The
 * costly objects for line breaks and dates are kept between calls.
 */
#include "engine/text/Unicode.h"

#include <unicode/ubidi.h>
#include <unicode/ubrk.h>
#include <unicode/ucasemap.h>
#include <unicode/uchar.h>
#include <unicode/udat.h>
#include <unicode/uscript.h>
#include <unicode/utext.h>

#include <algorithm>
#include <map>
#include <memory>

#include "engine/base/Log.h"
#include "engine/text/Utf.h"

namespace {
using CaseFunction = int32_t (*)(const UCaseMap*, char*, int32_t, const char*, int32_t,
                                 UErrorCode*);

// Changing case can make UTF-8 up to three times as long, hence the buffer; on failure the text
// comes back unchanged.
std::string ChangeCase(std::string_view text, CaseFunction change) {
    UErrorCode error = U_ZERO_ERROR;
    UCaseMap* map = ucasemap_open("", 0, &error);
    std::string result(text.size() * 3, '\0');
    int32_t size = change(map, result.data(), int32_t(result.size()), text.data(),
                          int32_t(text.size()), &error);
    ucasemap_close(map);
    if (U_FAILURE(error))
        return std::string(text);
    result.resize(size_t(size));
    return result;
}

// Spares most texts the UTF-16 copy and the work in Directions. Only letters of strong direction
// count, not Arabic digits.
bool HasRightToLeft(std::string_view text) {
    constexpr char32_t firstOfThem = 0x590;
    for (size_t i = 0; i < text.size();)
        if (char32_t c = NextCodePoint(text, i); c >= firstOfThem) {
            UCharDirection direction = u_charDirection(UChar32(c));
            if (direction == U_RIGHT_TO_LEFT || direction == U_RIGHT_TO_LEFT_ARABIC)
                return true;
        }
    return false;
}

// The rules take "ください" and "ましょう" for two phrases each.
bool IsInsidePoliteEnding(std::string_view text, size_t place) {
    // At the end of the text `after` is empty, so the break there is always kept.
    std::string_view before = text.substr(0, place), after = text.substr(place);
    return (before.ends_with("くだ") && after.starts_with("さい")) ||
           (before.ends_with("ま") && after.starts_with("しょう"));
}
}  // namespace

std::string ToUpper(std::string_view text) { return ChangeCase(text, ucasemap_utf8ToUpper); }
std::string ToLower(std::string_view text) { return ChangeCase(text, ucasemap_utf8ToLower); }

std::vector<uint32_t> Unicode::LineBreaks(std::string_view text) {
    // Opening the rules costs far more than using them, so each thread keeps its own. Those for
    // Japanese phrases keep Korean and Chinese words whole too.
    struct Breaker {
        UErrorCode error = U_ZERO_ERROR;
        UBreakIterator* rules = ubrk_open(UBRK_LINE, "ja@lw=phrase", nullptr, 0, &error);
        ~Breaker() { ubrk_close(rules); }
    };
    // The iterator still refers to the last text after the return, which does no harm because each
    // call sets a new one before reading.
    thread_local Breaker breaker;

    std::vector<uint32_t> places;
    UErrorCode error = U_ZERO_ERROR;
    UText source = UTEXT_INITIALIZER;
    utext_openUTF8(&source, text.data(), int64_t(text.size()), &error);
    ubrk_setUText(breaker.rules, &source, &error);
    if (U_FAILURE(error)) {
        Log::Error("Line breaks: " + std::string(u_errorName(error)) + "; the text stays whole");
    } else {
        // The first ubrk_next already moves past the start, so 0 is not among the places, but the
        // end of the text is.
        for (int32_t at = ubrk_next(breaker.rules); at != UBRK_DONE; at = ubrk_next(breaker.rules))
            if (!IsInsidePoliteEnding(text, size_t(at)))
                places.push_back(uint32_t(at));
    }
    utext_close(&source);
    return places;
}

std::vector<uint8_t> Unicode::Directions(std::string_view text) {
    if (!HasRightToLeft(text))
        return {};
    // ubidi_setPara keeps a pointer to these units, so they have to outlive `rules`.
    std::u16string units = ToUtf16(text);
    icu::LocalUBiDiPointer rules(ubidi_open());
    UErrorCode error = U_ZERO_ERROR;
    ubidi_setPara(rules.getAlias(), units.data(), int32_t(units.size()), UBIDI_LTR, nullptr,
                  &error);
    if (U_FAILURE(error))
        return {};
    std::vector<uint8_t> levels;
    int32_t unit = 0;
    // Walks bytes and UTF-16 units side by side. Both sides decode with NextCodePoint, so broken
    // bytes keep them in step too. For "aא" the level 0 fills byte 0 and the level 1 fills bytes 1
    // and 2, though the letter is one unit.
    for (size_t i = 0; i < text.size();) {
        uint8_t level = ubidi_getLevelAt(rules.getAlias(), unit);
        unit += U16_LENGTH(NextCodePoint(text, i));
        levels.resize(i, level);
    }
    return levels;
}

std::vector<std::string> Unicode::ScriptsOf(char32_t character) {
    UScriptCode codes[32];
    UErrorCode error = U_ZERO_ERROR;
    int32_t count = uscript_getScriptExtensions(UChar32(character), codes, 32, &error);
    std::vector<std::string> names;
    // Common and inherited come first in ICU's list and name no script of their own. Should the
    // codes not fit, the error ends the loop before it starts.
    for (int32_t i = 0; i < count && U_SUCCESS(error); ++i)
        if (codes[i] > USCRIPT_INHERITED && codes[i] != USCRIPT_UNKNOWN)
            std::ranges::replace(names.emplace_back(uscript_getName(codes[i])), '_', ' ');
    return names;
}

// Takes in all three kinds of mark: nonspacing, spacing and enclosing.
bool Unicode::IsMark(char32_t character) { return U_GET_GC_MASK(UChar32(character)) & U_GC_M_MASK; }

// Tabs and line feeds are control characters to Unicode, and "+" or "$" are symbols, so neither
// kind counts here.
bool Unicode::IsBlankOrPunctuation(char32_t character) {
    return U_GET_GC_MASK(UChar32(character)) & (U_GC_Z_MASK | U_GC_P_MASK);
}

std::string Unicode::LongDate(int64_t day, std::string_view culture) {
    struct Close {
        void operator()(UDateFormat* format) const { udat_close(format); }
    };
    // A culture that could not be opened stays in the map with a null format, so it is not tried
    // again.
    static std::map<std::string, std::unique_ptr<UDateFormat, Close>, std::less<>> formats;
    auto found = formats.find(culture);
    UErrorCode error = U_ZERO_ERROR;
    if (found == formats.end()) {
        std::string name(culture);
        found = formats.try_emplace(name).first;
        found->second.reset(
            udat_open(UDAT_NONE, UDAT_FULL, name.c_str(), u"UTC", -1, nullptr, 0, &error));
    }
    UChar text[128];
    // ICU wants milliseconds since 1970: day 1 becomes 86400000. The format is set to UTC as well,
    // or the local time zone could shift the date by a day.
    int32_t size = found->second ? udat_format(found->second.get(), double(day) * 86400000, text,
                                               128, nullptr, &error)
                                 : 0;
    // The null check is needed besides the error, which is zero again when a culture fails a
    // second time.
    if (U_FAILURE(error) || !found->second) {
        Log::Error("No long date for the culture \"" + std::string(culture) + "\"");
        return {};
    }
    return FromUtf16({text, size_t(size)});
}
