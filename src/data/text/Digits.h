#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

// The significant digits of a positive number, and the power of ten of the first: 1200 is "12", 3.
struct Digits {
    explicit Digits(double number);

    // `whole` digits, a point and `decimals` more; missing digits are zeros, others are cut off.
    std::string Cut(int whole, int decimals) const;
    // The digits from `first` on, exactly `count`.
    std::string Part(int first, int count) const;

    std::string text;
    int64_t exponent = 0;
};

// A number as people write it: blanks around, a sign, "," between groups, ".", an exponent.
std::optional<double> ParsePlainNumber(std::string_view text);
