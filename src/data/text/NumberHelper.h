#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

class BigDouble;

// Amounts as players read them.
class NumberHelper {
public:
    // Korean groups four digits ("1억2345만"), all other languages three with four digits shown
    // ("1.234M"); digits are cut off, never rounded up. With `pointNum` amounts below 1000 show one
    // decimal.
    static std::string GetNumString(double num, int pointNum = 0);
    static std::string GetNumString(const BigDouble& num);

    // The amount that such a text or a plain "1,284" stands for, but for the digits that were cut
    // off; nothing for texts that are no amount.
    static std::optional<double> ReadAmount(std::string_view text);

    // Letters for groups of three digits, rounded to four: "1.235b".
    static std::string GetNumStr2(double num);

    // 1 "a", 26 "z", 27 "aa", and back.
    static std::string IntToLetterNumStr(int64_t intValue);
    static int LetterNumStrToInt(std::string_view letterNumStr);

    // "1.5a" is 1500, "1e5" is 100000. Fails with a format error on anything else, also on more
    // than four letters.
    static double ParseNumString(std::string_view numStr);
    static bool TryParseNumString(std::string_view numStr, double& value);
    static bool TryParseNumString(std::string_view numStr, BigDouble& value);
    static BigDouble ParseQuadNumString(std::string_view numStr);

    // --- no caller in the game yet
    // "1.500k", "500m".
    static std::string ToEngineeringNotation(double d);
};
