#include "data/text/BigDouble.h"

#include <charconv>
#include <cmath>

#include "data/text/Digits.h"
#include "data/text/NumberHelper.h"
#include "engine/text/Format.h"

BigDouble::BigDouble(double number, int64_t power) {
    if (number == 0 || !std::isfinite(number)) {
        mantissa = number;
        return;
    }
    Digits digits(std::abs(number));
    std::string text = digits.text.substr(0, 1) + "." + digits.text.substr(1);
    std::from_chars(text.data(), text.data() + text.size(), mantissa);
    if (number < 0)
        mantissa = -mantissa;
    exponent = power + digits.exponent;
}

double BigDouble::ToDouble() const {
    return exponent > 400 ? mantissa * INFINITY : mantissa * std::pow(10.0, double(exponent));
}

BigDouble operator+(const BigDouble& a, const BigDouble& b) {
    if (a.mantissa == 0 || (b.mantissa != 0 && a.exponent < b.exponent))
        return b.mantissa == 0 ? a : b + a;
    return {a.mantissa + b.mantissa * std::pow(10.0, double(b.exponent - a.exponent)), a.exponent};
}

std::partial_ordering operator<=>(const BigDouble& a, const BigDouble& b) {
    bool sameSign = a.mantissa * b.mantissa > 0;
    if (!sameSign || a.exponent == b.exponent)
        return a.mantissa <=> b.mantissa;
    return a.mantissa > 0 ? a.exponent <=> b.exponent : b.exponent <=> a.exponent;
}

std::string BigDouble::GetNumString(const BigDouble& num) {
    BigDouble rounded = num.exponent < 15 ? BigDouble(std::round(std::abs(num.ToDouble())))
                                          : BigDouble(std::abs(num.mantissa), num.exponent);
    if (rounded.mantissa == 0)
        return "0";
    std::string sign = num.mantissa < 0 ? "-" : "";
    if (rounded.exponent < 3 || !std::isfinite(rounded.mantissa))
        return sign + NumberText(rounded.ToDouble());
    int whole = int(rounded.exponent % 3) + 1;
    return sign + Digits(rounded.mantissa).Cut(whole, 4 - whole) +
           IntToLetterNumStr(rounded.exponent / 3);
}

std::string BigDouble::IntToLetterNumStr(int64_t intValue) {
    return NumberHelper::IntToLetterNumStr(intValue);
}

BigDouble BigDouble::ParseAA(std::string_view numStr) {
    // "1.5e+400" is beyond a double, so the exponent is read apart.
    if (size_t e = numStr.find_first_of("eE"); e + 1 < numStr.size() && numStr[e + 1] == '+') {
        auto head = ParsePlainNumber(numStr.substr(0, e));
        int64_t power = 0;
        const char* end = numStr.data() + numStr.size();
        if (head && std::from_chars(numStr.data() + e + 2, end, power).ptr == end)
            return {*head, power};
    }
    return NumberHelper::ParseQuadNumString(numStr);
}
