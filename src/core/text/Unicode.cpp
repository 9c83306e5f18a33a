#include "core/text/Unicode.h"

#include <unicode/locid.h>
#include <unicode/uchar.h>
#include <unicode/unistr.h>
#include <unicode/utf8.h>

namespace Unicode {

char32_t Take(std::string_view& text) {
    if (text.empty())
        return 0;
    int32_t next = 0;
    UChar32 character;
    U8_NEXT_OR_FFFD(text.data(), next, int32_t(text.size()), character);
    text.remove_prefix(size_t(next));
    return char32_t(character);
}

void Append(std::string& text, char32_t character) {
    char bytes[U8_MAX_LENGTH];
    int32_t length = 0;
    U8_APPEND_UNSAFE(bytes, length, character);
    text.append(bytes, size_t(length));
}

bool IsWordCharacter(char32_t character) {
    UChar32 c = UChar32(character);
    return u_hasBinaryProperty(c, UCHAR_ALPHABETIC) || c == 0x200C || c == 0x200D ||
           U_GET_GC_MASK(c) & (U_GC_M_MASK | U_GC_ND_MASK | U_GC_PC_MASK);
}

bool IsWhiteSpace(char32_t character) { return u_isUWhiteSpace(UChar32(character)); }

static icu::UnicodeString Wide(std::string_view text) {
    return icu::UnicodeString::fromUTF8({text.data(), int32_t(text.size())});
}

std::string ToUpper(std::string_view text) {
    std::string result;
    return Wide(text).toUpper(icu::Locale::getRoot()).toUTF8String(result);
}

std::string ToLower(std::string_view text) {
    std::string result;
    return Wide(text).toLower(icu::Locale::getRoot()).toUTF8String(result);
}

int Length(std::string_view text) {
    int length = 0;
    while (!text.empty())
        length += Take(text) > 0xFFFF ? 2 : 1;
    return length;
}

}  // namespace Unicode
