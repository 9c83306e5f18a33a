#pragma once

#include <compare>
#include <cstdint>
#include <string>
#include <string_view>

// A number far beyond the range of a double: mantissa x 10^exponent. Texts of the server carry such
// numbers in letter notation, "12.34aa".
class BigDouble {
public:
    BigDouble() = default;
    BigDouble(double number) : BigDouble(number, 0) {}
    BigDouble(double mantissa, int64_t exponent);

    double Mantissa() const { return mantissa; }  // 1 to below 10, or 0
    int64_t Exponent() const { return exponent; }
    double ToDouble() const;
    std::string ToString() const;  // "1234.5"; "1.5e+400" when it is very large or small

    friend BigDouble operator*(const BigDouble& a, const BigDouble& b) {
        return {a.mantissa * b.mantissa, a.exponent + b.exponent};
    }
    friend BigDouble operator/(const BigDouble& a, const BigDouble& b) {
        return {a.mantissa / b.mantissa, a.exponent - b.exponent};
    }
    friend BigDouble operator+(const BigDouble& a, const BigDouble& b);
    friend BigDouble operator-(const BigDouble& a, const BigDouble& b) {
        return a + BigDouble(-b.mantissa, b.exponent);
    }
    friend bool operator==(const BigDouble&, const BigDouble&) = default;
    friend std::partial_ordering operator<=>(const BigDouble& a, const BigDouble& b);

    // A whole number with four digits and letters behind them; zero is "0".
    static std::string GetNumString(const BigDouble& num);
    static std::string IntToLetterNumStr(int64_t intValue);

    // Reads what GetNumString wrote, plain numbers and "1.5e+100". Fails with a format error.
    static BigDouble ParseAA(std::string_view numStr);
    static BigDouble Parse2(double number, int exp) { return {number, exp}; }

    // For exponents from 0 up.
    static BigDouble PowA(double value, int exponent);
    static const BigDouble PositiveInfinity;

private:
    double mantissa = 0;
    int64_t exponent = 0;
};
