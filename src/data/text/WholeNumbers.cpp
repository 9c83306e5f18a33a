/*
 * Reads comma-separated cells into numbers and throws a format error at the first piece that is
 * none. The list functions share one splitter and differ in how they parse a piece.
 */
#include "data/text/WholeNumbers.h"

#include <charconv>
#include <string>

#include "core/Error.h"
#include "data/text/Digits.h"

namespace {
template <class Use>
void ForEachPiece(std::string_view text, Use use) {
    // Without this an empty text would count as one empty piece and be refused.
    if (text.empty())
        return;
    // The last piece has no comma behind it, so npos ends the loop after its use. "1," yields "1"
    // and an empty piece.
    for (size_t start = 0, comma = 0; comma != text.npos; start = comma + 1) {
        comma = text.find(',', start);
        use(text.substr(start, comma - start));
    }
}

[[noreturn]] void Refuse(std::string_view text) {
    throw Error(ErrorKind::format, "\"" + std::string(text) + "\" is no number");
}
}  // namespace

int WholeNumber(std::string_view text) {
    std::string_view digits = text;
    while (digits.starts_with(' '))
        digits.remove_prefix(1);
    while (digits.ends_with(' '))
        digits.remove_suffix(1);
    int value = 0;
    auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), value);
    // An overflow shows in the error, trailing characters in the end pointer: "12x" stops at the
    // x.
    if (digits.empty() || error != std::errc() || end != digits.data() + digits.size())
        Refuse(text);
    return value;
}

std::vector<int> WholeNumbers(std::string_view text) {
    std::vector<int> values;
    ForEachPiece(text, [&](std::string_view piece) { values.push_back(WholeNumber(piece)); });
    return values;
}

std::vector<float> Numbers(std::string_view text) {
    std::vector<float> values;
    ForEachPiece(text, [&](std::string_view piece) {
        auto value = ParsePlainNumber(piece);
        if (!value)
            Refuse(piece);
        values.push_back(float(*value));
    });
    return values;
}
