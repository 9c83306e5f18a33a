#pragma once

#include <concepts>
#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <variant>

#include "engine/text/DateTime.h"
#include "engine/text/Utf.h"

// Numbers and filled texts as players read them, the same in every language: "," between groups
// of three digits, "." before decimals, exact halves rounded away from zero.

// One value to be written into a text.
class FormatValue {
public:
    FormatValue(bool value) : value(value) {}
    FormatValue(char value) : value(std::string(1, value)) {}
    FormatValue(std::integral auto number) : value(int64_t(number)) {}
    FormatValue(float number) : value(number) {}
    FormatValue(double number) : value(number) {}
    FormatValue(std::string text) : value(std::move(text)) {}
    FormatValue(std::string_view text) : value(std::string(text)) {}
    FormatValue(const char* text) : value(std::string(text ? text : "")) {}
    FormatValue(DateTimeOffset date) : value(date) {}
    FormatValue(TimeSpan span) : value(span) {}

    // Number formats: "N0" grouped, "F2" fixed, "P1" percent, "D2" and "X2" for whole numbers,
    // and pictures such as "#,##0.##". Dates and spans take their patterns. Without a format a
    // number is written plainly, never with an exponent: 15 significant digits for a double, the
    // shortest text that reads back the same for a float.
    std::string ToString(std::string_view format = {}) const;

private:
    std::variant<bool, int64_t, float, double, std::string, DateTimeOffset, TimeSpan> value;
};

// Fills "{0}", "{1:N2}", "{2,5}" in any order; "{{" and "}}" stand for single braces. A text that
// asks for a value that is not there, or is broken otherwise, comes back as it is and is logged
// once.
std::string FormatList(std::string_view text, std::span<const FormatValue> values);

template <class... Values>
std::string Format(std::string_view text, const Values&... values) {
    if constexpr (sizeof...(Values) == 0) {
        return FormatList(text, {});
    } else {
        const FormatValue list[] = {FormatValue(values)...};
        return FormatList(text, list);
    }
}

inline std::string NumberText(FormatValue number, std::string_view format = {}) {
    return number.ToString(format);
}

// Exact halves go to the even neighbour; the few rules that want it say so.
double RoundToEven(double value, int decimals = 0);
// Exact halves go away from zero, as all written numbers do.
double RoundAway(double value, int decimals = 0);
