#include "server/base/Names.h"

#include <unicode/normalizer2.h>
#include <unicode/uchar.h>
#include <unicode/uscript.h>
#include <unicode/uspoof.h>

#include <algorithm>
#include <memory>

namespace server {
namespace {

struct Look {
    icu::UnicodeString letters, shapes;
};

bool IsLatin(UChar32 c) {
    UErrorCode error = U_ZERO_ERROR;
    return uscript_getScript(c, &error) == USCRIPT_LATIN;
}

// The Latin letter that another script's letter looks like, else the letter itself. Letters of one
// script stay apart: Thai has several that differ by a stroke, in ordinary names.
UChar32 LatinTwin(UChar32 c) {
    static const std::unique_ptr<USpoofChecker, decltype(&uspoof_close)> checker(
        [error = U_ZERO_ERROR]() mutable { return uspoof_open(&error); }(), uspoof_close);
    if (c < 0x80 || !u_isalpha(c) || IsLatin(c))
        return c;
    icu::UnicodeString twin;
    UErrorCode error = U_ZERO_ERROR;
    uspoof_getSkeletonUnicodeString(checker.get(), 0, icu::UnicodeString(c), twin, &error);
    UChar32 first = twin.char32At(0);
    return U_SUCCESS(error) && twin.countChar32() == 1 && IsLatin(first) ? first : c;
}

icu::UnicodeString Folded(const icu::UnicodeString& text) {
    UErrorCode error = U_ZERO_ERROR;
    return icu::Normalizer2::getNFKCCasefoldInstance(error)->normalize(text, error);
}

Look LookOf(std::string_view name) {
    Look look;
    icu::UnicodeString text =
        icu::UnicodeString::fromUTF8(icu::StringPiece(name.data(), int32_t(name.size())));
    look.letters = Folded(text);
    UChar32 before = 0;
    for (int32_t at = 0; at < text.length(); at = text.moveIndex32(at, 1)) {
        UChar32 c = LatinTwin(text.char32At(at));
        // Within a word a capital I reads as an l, unless its neighbours are capitals too.
        bool isWithin = u_isalpha(before) &&
                        (u_islower(before) || u_islower(text.char32At(text.moveIndex32(at, 1))));
        look.shapes.append(c == 'I' && isWithin ? UChar32('l') : c);
        before = c;
    }
    look.shapes = Folded(look.shapes);
    return look;
}
}  // namespace

bool IsAnyLike(const Json::List& rows, std::string_view name) {
    Look look = LookOf(name);
    return std::ranges::any_of(rows, [&](const Json& row) {
        Look its = LookOf(row["name"].AsText());
        return its.letters == look.letters || its.shapes == look.shapes;
    });
}

bool LooksNumbered(std::string_view name, std::string_view word) {
    std::string shapes;
    LookOf(name).shapes.toUTF8String(shapes);
    return shapes.starts_with(word) && shapes.size() > word.size() &&
           shapes.find_first_not_of("0123456789", word.size()) == shapes.npos;
}

}  // namespace server
