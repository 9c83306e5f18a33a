#include "server/base/Input.h"

#include <algorithm>

#include "core/text/StringUtil.h"
#include "engine/text/Utf.h"

namespace server {
namespace {

// Control characters, fillers and the marks that turn the direction of writing.
bool IsInvisible(char32_t c) {
    return c < 0x20 || (c >= 0x7F && c <= 0xA0) || c == 0xAD || c == 0x34F || c == 0x61C ||
           c == 0x115F || c == 0x1160 || c == 0x180E || (c >= 0x200B && c <= 0x200F) ||
           (c >= 0x2028 && c <= 0x202E) || (c >= 0x2060 && c <= 0x206F) || c == 0x3164 ||
           c == 0xFEFF || c == 0xFFA0 || (c >= 0xE0000 && c <= 0xE007F);
}

bool IsBlank(char32_t c) {
    return c == '\n' || c == '\t' || c == 0x1680 || (c >= 0x2000 && c <= 0x200A) || c == 0x202F ||
           c == 0x205F || c == 0x2800 || c == 0x3000;
}

std::string Visible(std::string_view text) {
    std::string kept;
    for (size_t place = 0; place < text.size();) {
        char32_t c = NextCodePoint(text, place);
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
    do {
        before = clean;
        clean = Trimmed(CutUtf16(Trimmed(StringUtil::StripEmoji(clean)), maxUnits));
    } while (clean != before);
    return clean;
}

bool IsProperName(std::string_view name, size_t maxUnits) {
    return !name.empty() && name.find_first_of("[]<>{}()") == name.npos &&
           CleanText(name, maxUnits) == name;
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
