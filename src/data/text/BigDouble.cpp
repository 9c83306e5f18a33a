/*
 * Calculates with numbers beyond a double by keeping mantissa and exponent apart, and converts
 * them to and from text. Results of arithmetic pass through the two-argument constructor, which
 * brings the mantissa back to one digit before the point. Comparing and adding rely on that form.
 */
#include "data/text/BigDouble.h"

#include <charconv>
#include <cmath>

#include "data/text/Digits.h"
#include "data/text/NumberHelper.h"
#include "engine/text/Format.h"
#include "engine/text/Utf.h"

BigDouble::BigDouble(double number, int64_t power) {
    // Zero, infinity and NaN have no leading digit; they keep exponent 0, whatever power was
    // passed.
    if (number == 0 || !std::isfinite(number)) {
        mantissa = number;
        return;
    }
    Digits digits(std::abs(number));
    // 1234.5 has the digits 12345 and becomes 1.2345 with exponent 3. Going through text avoids
    // the rounding of a division.
    std::string text = digits.text.substr(0, 1) + "." + digits.text.substr(1);
    std::from_chars(text.data(), text.data() + text.size(), mantissa);
    if (number < 0)
        mantissa = -mantissa;
    exponent = power + digits.exponent;
}

double BigDouble::ToDouble() const {
    return exponent > 400 ? mantissa * INFINITY : mantissa * std::pow(10.0, double(exponent));
}

std::string BigDouble::ToString() const {
    if (std::abs(exponent) < 15)
        return NumberText(ToDouble());
    return NumberText(mantissa) + (exponent > 0 ? "e+" : "e") + std::to_string(exponent);
}

const BigDouble BigDouble::PositiveInfinity(INFINITY);

// By squaring: a few dozen multiplications at most, so no power has to be kept.
BigDouble BigDouble::PowA(double value, int exponent) {
    if (std::isinf(value))
        return PositiveInfinity;
    BigDouble power = 1;
    // For 3 to the 5th, the odd steps multiply in 3 and then 81, giving 243.
    for (BigDouble square = value; exponent > 0; exponent /= 2, square = square * square)
        if (exponent % 2 != 0)
            power = power * square;
    return power;
}

BigDouble operator+(const BigDouble& a, const BigDouble& b) {
    // Puts the larger exponent first, so the scaling below can only shrink b.
    if (a.mantissa == 0 || (b.mantissa != 0 && a.exponent < b.exponent))
        return b.mantissa == 0 ? a : b + a;
    // 5e3 + 2e2 becomes 5 + 0.2 at exponent 3; a much smaller b vanishes.
    return {a.mantissa + b.mantissa * std::pow(10.0, double(b.exponent - a.exponent)), a.exponent};
}

std::partial_ordering operator<=>(const BigDouble& a, const BigDouble& b) {
    bool sameSign = a.mantissa * b.mantissa > 0;
    // With unlike signs, a zero, an infinity or equal exponents, the mantissas alone decide.
    if (!sameSign || std::isinf(a.mantissa * b.mantissa) || a.exponent == b.exponent)
        return a.mantissa <=> b.mantissa;
    // Among negative numbers the larger exponent is the smaller number: -1e5 is below -1e3.
    return a.mantissa > 0 ? a.exponent <=> b.exponent : b.exponent <=> a.exponent;
}

std::string BigDouble::GetNumString(const BigDouble& num) {
    BigDouble rounded = num.exponent < 15 ? BigDouble(std::round(std::abs(num.ToDouble())))
                                          : BigDouble(std::abs(num.mantissa), num.exponent);
    // Tested after rounding, so -0.4 gives "0" without a sign.
    if (rounded.mantissa == 0)
        return "0";
    std::string sign = num.mantissa < 0 ? "-" : "";
    if (rounded.exponent < 3 || !std::isfinite(rounded.mantissa))
        return sign + NumberText(rounded.ToDouble());
    // 12345 has exponent 4: two whole digits, two decimals and letter group 1.
    int whole = int(rounded.exponent % 3) + 1;
    return sign + Digits(rounded.mantissa).Cut(whole, 4 - whole) +
           IntToLetterNumStr(rounded.exponent / 3);
}

std::string BigDouble::IntToLetterNumStr(int64_t intValue) {
    return NumberHelper::IntToLetterNumStr(intValue);
}

BigDouble BigDouble::ParseAA(std::string_view numStr) {
    // "1.5e+400" is beyond a double, so the exponent is read apart.
    if (size_t e = ToLower(numStr).find("e+"); e < numStr.size()) {
        auto head = ParsePlainNumber(numStr.substr(0, e));
        int64_t power = 0;
        const char* end = numStr.data() + numStr.size();
        auto [stop, error] =
            std::from_chars(numStr.data() + std::min(e + 2, numStr.size()), end, power);
        if (head && error == std::errc() && stop == end)
            return {*head, power};
    }
    return NumberHelper::ParseQuadNumString(numStr);
}
