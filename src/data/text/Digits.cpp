/*
 * Splits a double into its significant decimal digits and a power of ten, and reads numbers that
 * people typed back into doubles. Both ways use the charconv functions, so the process locale has
 * no influence. Callers cut the digit string at any place without arithmetic that could round.
 */
#include "data/text/Digits.h"

#include <algorithm>
#include <charconv>
#include <cmath>

Digits::Digits(double number) {
    char buffer[32];
    // With no precision given this writes the shortest digits that read back as the same double:
    // 1200 becomes "1.2e+03", so "12" and 3.
    auto [end, error] =
        std::to_chars(buffer, buffer + sizeof buffer, number, std::chars_format::scientific);
    std::string_view written(buffer, end);
    size_t e = written.find('e');
    for (char c : written.substr(0, e))
        if (c != '.')
            text += c;
    std::string_view power = written.substr(e + 1);
    if (power.starts_with('+'))
        power.remove_prefix(1);
    std::from_chars(power.data(), power.data() + power.size(), exponent);
}

std::string Digits::Part(int first, int count) const {
    // substr throws when it starts beyond the end, hence the test.
    std::string part = size_t(first) < text.size() ? text.substr(first, count) : std::string();
    part.resize(count, '0');
    return part;
}

std::string Digits::Cut(int whole, int decimals) const {
    return Part(0, whole) + "." + Part(whole, decimals);
}

std::optional<double> ParsePlainNumber(std::string_view text) {
    constexpr std::string_view white = " \t\r\n\v\f";
    while (!text.empty() && white.find(text.front()) != white.npos)
        text.remove_prefix(1);
    while (!text.empty() && white.find(text.back()) != white.npos)
        text.remove_suffix(1);
    // from_chars takes no plus sign. "+-5" keeps its plus and so fails.
    if (text.size() > 1 && text[0] == '+' && text[1] != '-')
        text.remove_prefix(1);
    // Keeps out "inf" and "nan", which from_chars would accept.
    if (text.find_first_not_of("0123456789.,-+eE") != text.npos)
        return std::nullopt;
    std::string plain;
    if (size_t comma = text.rfind(','); comma != text.npos) {
        // "1,234.5" passes and "1.234,5" does not; without a point find returns npos, which no
        // comma exceeds.
        if (comma > text.find('.'))
            return std::nullopt;
        std::ranges::copy_if(text, std::back_inserter(plain), [](char c) { return c != ','; });
        text = plain;
    }
    double value = 0;
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    if (text.empty() || error != std::errc() || end != text.data() + text.size())
        return std::nullopt;
    return value;
}
