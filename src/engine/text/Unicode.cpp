#include "engine/text/Unicode.h"

#include <unicode/ubrk.h>
#include <unicode/ucasemap.h>
#include <unicode/udat.h>
#include <unicode/utext.h>

#include <map>
#include <memory>

#include "engine/base/Log.h"
#include "engine/text/Utf.h"

namespace {
using CaseFunction = int32_t (*)(const UCaseMap*, char*, int32_t, const char*, int32_t,
                                 UErrorCode*);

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
}  // namespace

std::string ToUpper(std::string_view text) { return ChangeCase(text, ucasemap_utf8ToUpper); }
std::string ToLower(std::string_view text) { return ChangeCase(text, ucasemap_utf8ToLower); }

std::vector<uint32_t> Unicode::LineBreaks(std::string_view text) {
    // Opening the rules costs far more than using them, so each thread keeps its own.
    struct Breaker {
        UErrorCode error = U_ZERO_ERROR;
        UBreakIterator* rules = ubrk_open(UBRK_LINE, "", nullptr, 0, &error);
        ~Breaker() { ubrk_close(rules); }
    };
    thread_local Breaker breaker;

    std::vector<uint32_t> places;
    UErrorCode error = U_ZERO_ERROR;
    UText source = UTEXT_INITIALIZER;
    utext_openUTF8(&source, text.data(), int64_t(text.size()), &error);
    ubrk_setUText(breaker.rules, &source, &error);
    if (U_FAILURE(error)) {
        Log::Error("Line breaks: " + std::string(u_errorName(error)) + "; the text stays whole");
    } else {
        for (int32_t at = ubrk_next(breaker.rules); at != UBRK_DONE; at = ubrk_next(breaker.rules))
            places.push_back(uint32_t(at));
    }
    utext_close(&source);
    return places;
}

std::string Unicode::LongDate(int64_t day, std::string_view culture) {
    struct Close {
        void operator()(UDateFormat* format) const { udat_close(format); }
    };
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
    int32_t size = found->second ? udat_format(found->second.get(), double(day) * 86400000, text,
                                               128, nullptr, &error)
                                 : 0;
    if (U_FAILURE(error) || !found->second) {
        Log::Error("No long date for the culture \"" + std::string(culture) + "\"");
        return {};
    }
    return FromUtf16({text, size_t(size)});
}
