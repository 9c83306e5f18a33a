/*
 * Cleans and checks text from outside. CleanText first drops or blanks what can't be seen, then
 * strips and cuts until nothing changes, and IsProperName accepts only names that this leaves as
 * they are. NestedJson scans a text before it parses it.
 */
#include "server/base/Input.h"

#include <unicode/uchar.h>

#include <algorithm>

#include "core/text/StringUtil.h"
#include "engine/text/Utf.h"

namespace server {
namespace {

// What leaves no trace on the screen, or turns the direction of writing.
bool IsInvisible(char32_t c) {
    constexpr uint32_t unseen = U_GC_C_MASK | U_GC_ZL_MASK | U_GC_ZP_MASK;
    constexpr char32_t placeOfAnObject = 0xFFFC;  // counts as a symbol
    return U_GET_GC_MASK(UChar32(c)) & unseen || c == placeOfAnObject ||
           u_hasBinaryProperty(UChar32(c), UCHAR_DEFAULT_IGNORABLE_CODE_POINT);
}

bool IsBlank(char32_t c) {
    // 0x2800 is the empty Braille pattern, a symbol to Unicode, so the test for spaces would miss
    // it.
    return c == '\n' || c == '\t' || c == 0x2800 || U_GET_GC_MASK(UChar32(c)) & U_GC_ZS_MASK;
}

// An accent that stands on no letter.
bool HasLooseAccent(std::string_view text) {
    // Starts as a blank so that an accent at the very beginning counts as loose. Other blanks
    // needn't be known here, as IsProperName asks only after CleanText has left the name
    // unchanged.
    char32_t before = ' ';
    for (size_t place = 0; place < text.size();) {
        char32_t c = NextCodePoint(text, place);
        if (before == ' ' && U_GET_GC_MASK(UChar32(c)) & U_GC_M_MASK)
            return true;
        before = c;
    }
    return false;
}

std::string Visible(std::string_view text) {
    std::string kept;
    for (size_t place = 0; place < text.size();) {
        char32_t c = NextCodePoint(text, place);
        // Has to be asked before IsInvisible: a tab is also a control character and would be
        // dropped, making "ab" of "a\tb" instead of "a b".
        if (IsBlank(c))
            kept += ' ';
        else if (!IsInvisible(c))
            AppendUtf8(kept, c);
    }
    return kept;
}

// Looks before anything is built: hundreds of thousands of empty lists in one text would hold up
// everybody.
bool IsSimple(std::string_view json) {
    constexpr int deepest = 16;
    constexpr size_t mostValues = 100'000;
    int depth = 0;
    size_t values = 0;
    for (size_t i = 0; i < json.size(); ++i) {
        char c = json[i];
        if (c == '"') {
            while (++i < json.size() && json[i] != '"')
                i += json[i] == '\\';
        } else if (c == '[' || c == '{') {
            if (++depth > deepest)
                return false;
        } else if (c == ']' || c == '}') {
            --depth;
        }
        // Openings and commas stand in for values: [[],[]] counts as 4.
        if ((c == ',' || c == '[' || c == '{') && ++values > mostValues)
            return false;
    }
    return true;
}
}  // namespace

std::string Trimmed(std::string_view text) {
    constexpr std::string_view blanks = " \t\r\n";
    size_t first = text.find_first_not_of(blanks);
    if (first == text.npos)
        return {};
    return std::string(text.substr(first, text.find_last_not_of(blanks) + 1 - first));
}

std::string CleanText(std::string_view text, size_t maxUnits) {
    // Markup takes up room that is given back, but nobody types pages of it.
    std::string clean = Visible(CutUtf16(text, maxUnits * 16)), before;
    // What one pass removes may bring together something the next must remove, so it ends only
    // when a pass changes nothing.
    do {
        before = clean;
        clean = Trimmed(CutUtf16(Trimmed(StringUtil::StripEmoji(clean)), maxUnits));
    } while (clean != before);
    return clean;
}

bool IsProperName(std::string_view name, size_t maxUnits) {
    return !name.empty() && name.find_first_of("[]<>{}()") == name.npos &&
           CleanText(name, maxUnits) == name && !HasLooseAccent(name);
}

bool IsPlainId(std::string_view text) {
    return !text.empty() && text.size() <= 64 && std::ranges::all_of(text, [](char c) {
        return StringUtil::DEFAULT_BASE_STR.find(c) != std::string_view::npos || c == '_' ||
               c == '-' || c == '.';
    });
}

Json NestedJson(std::string_view text) {
    Json json;
    return IsSimple(text) && Json::TryParse(text, json) ? json : Json();
}

}  // namespace server
