/*
 * Writes amounts in the notations players see and reads them back. GetNumString splits the rounded
 * amount into Digits and hands it to the Korean or the metric notation; Korean amounts beyond the
 * last sign go on to the letter notation of GetNumStr2. The parsers try a plain number first and
 * take trailing letters as a power of 1000 after that. Errors of the kind "format" mean unreadable
 * text, and the TryParse methods turn just these into false.
 */
#include "data/text/NumberHelper.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "core/Error.h"
#include "data/text/BigDouble.h"
#include "data/text/Digits.h"
#include "data/text/LocalizeManager.h"
#include "engine/text/Format.h"

namespace {
// Signs for 10^4, 10^8 and so on.
constexpr std::array KrNumUnits{"만", "억", "조", "경", "해", "자", "양", "구", "간",
                                "정", "재", "극", "항", "아", "나", "불", "무"};
// Signs for 10^3, 10^6 and so on; beyond the last they start again behind a letter.
constexpr std::array DigitUnits{"k", "M", "G", "T", "P", "E", "Z", "Y"};
// Four letters reach at most "zzzz" = 475254, so the group and three times it fit an int.
constexpr int longestLetters = 4;

std::string WholePart(double num) { return NumberText(std::trunc(num) + 0.0, "F0"); }

// The text of a number that cannot be written with digits, or nothing.
const char* Unwritable(double num) {
    return std::isnan(num) ? "NaN" : std::isinf(num) ? (num > 0 ? "Infinity" : "0") : nullptr;
}

std::string KoreanNotation(double num, const Digits& digits) {
    // 123456789 has exponent 8, so group 2 with one whole digit: "1" + "억", then the next four
    // digits "2345" + "만".
    int64_t group = digits.exponent / 4;
    if (digits.exponent < 4)
        return WholePart(num);
    // The last sign stands for 10^68, so from 10^72 on there is none left.
    if (group > int64_t(KrNumUnits.size()))
        return NumberHelper::GetNumStr2(num);
    int whole = int(digits.exponent - 4 * group) + 1;
    std::string text = digits.Part(0, whole) + KrNumUnits[group - 1];
    // When all significant digits fit in front of the sign, nothing follows it: 120000 is "12만".
    if (int(digits.text.size()) > whole) {
        text += digits.Part(whole, 4);
        if (digits.exponent >= 8)
            text += KrNumUnits[group - 2];
    }
    return text;
}

std::string MetricNotation(double num, const Digits& digits) {
    if (digits.exponent < 3)
        return WholePart(num);
    // One to three digits stand before the point and the rest of four behind it: 45600 has
    // exponent 4, so two digits, "45.60k".
    int whole = int(digits.exponent % 3) + 1;
    std::string text = digits.Cut(whole, 4 - whole);
    if (LocalizeManager::IsUseEuropeComma())
        std::ranges::replace(text, '.', LocalizeManager::pointChar);
    // 10^27 gives unit 8, one past the table: the letter is 'a' + 0 and the sign starts over,
    // "ak"; 10^51 gives "bk". The largest double, near 10^308, gets no further than the letter
    // 'l'.
    int units = int(DigitUnits.size()), unit = int(digits.exponent / 3) - 1;
    if (unit >= units)
        text += char('a' + (unit - units) / units);
    return text + DigitUnits[unit % units];
}

struct LetterNumber {
    std::string head;
    int group;
};

// Splits "1.5ab" into "1.5" and 28. The text must be in lower case already, since a capital is not
// taken for a letter here.
LetterNumber SplitLetters(const std::string& text) {
    size_t first =
        std::ranges::find_if(text, [](char c) { return c >= 'a' && c <= 'z'; }) - text.begin();
    if (first == text.size())
        throw Error(ErrorKind::format, "잘못된 형식 (알파벳 없음): " + text);
    std::string letters = text.substr(first);
    if (!std::ranges::all_of(letters, [](char c) { return c >= 'a' && c <= 'z'; }))
        throw Error(ErrorKind::format, "잘못된 형식 (글자부 알파벳 아님): " + text);
    if (letters.size() > longestLetters)
        throw Error(ErrorKind::format, "잘못된 형식 (글자가 너무 많음): " + text);
    return {text.substr(0, first), NumberHelper::LetterNumStrToInt(letters)};
}

Error NotANumber(const std::string& text) {
    return {ErrorKind::format, "잘못된 형식 (지수형식 변환 실패): " + text};
}
}  // namespace

std::string NumberHelper::GetNumString(double num, int pointNum) {
    if (const char* text = Unwritable(num))
        return text;
    if (pointNum > 0 && num < 1000)
        return NumberText(num, "N1");
    double rounded = std::trunc(num + 0.5);
    // Digits expects a positive number, so whatever rounds to zero or less ends here.
    if (rounded <= 0)
        return "0";
    return LocalizeManager::IsKorean() ? KoreanNotation(num, Digits(rounded))
                                       : MetricNotation(num, Digits(rounded));
}

// Adds up pieces of a number and its unit: "1억2345만" is 1 * 10^8 + 2345 * 10^4 = 123450000.
std::optional<double> NumberHelper::ReadAmount(std::string_view text) {
    double amount = 0;
    if (text.empty())
        return {};
    while (!text.empty()) {
        size_t end = std::min(text.find_first_not_of("0123456789.,"), text.size());
        std::string number(text.substr(0, end));
        text.remove_prefix(end);
        double factor = 1;
        auto take = [&](const auto& units, double step) {
            double size = 1;
            for (std::string_view unit : units) {
                size *= step;
                // A factor other than 1 means that a unit was found, so each number takes one at
                // most and the rest is left for the next round.
                if (factor == 1 && text.starts_with(unit)) {
                    factor = size;
                    text.remove_prefix(unit.size());
                }
            }
        };
        take(DigitUnits, 1000);
        // A mark before such a unit is the decimal one; all others part thousands.
        if (factor > 1)
            std::ranges::replace(number, ',', '.');
        else
            std::erase_if(number, [](char c) { return c == ',' || c == '.'; });
        take(KrNumUnits, 10000);
        auto value = ParsePlainNumber(number);
        // A number without a unit may stand only at the end, as in "1만2345"; "12 345" fails. A
        // text that does not begin with a digit or mark leaves the number empty and fails too.
        if (!value || (factor == 1 && !text.empty()))
            return {};
        amount += *value * factor;
    }
    return amount;
}

std::string NumberHelper::GetNumString(const BigDouble& num) {
    return BigDouble::GetNumString(num);
}

std::string NumberHelper::GetNumStr2(double num) {
    if (const char* text = Unwritable(num))
        return text;
    Digits digits(std::abs(num));
    // Adding 0.0 turns a negative zero, which small negative numbers round to, into a plain one.
    if (digits.exponent < 3)
        return NumberText(RoundAway(num) + 0.0, "F0");
    // The fifth digit rounds the first four: 1234567 gives 1234 + 1, then 1235 / 10^3 and group 2,
    // "1.235b".
    int four = std::stoi(digits.Part(0, 4)) + (digits.Part(4, 1) >= "5");
    // 999960 rounds to 10000; without this step it would read 1000 with the letter "a" instead of
    // 1 with "b".
    if (four == 10000) {
        four = 1000;
        ++digits.exponent;
    }
    double value = four / std::pow(10.0, 3 - digits.exponent % 3);
    return NumberText(num < 0 ? -value : value) + IntToLetterNumStr(digits.exponent / 3);
}

std::string NumberHelper::IntToLetterNumStr(int64_t intValue) {
    if (intValue < 1)
        throw Error(ErrorKind::argument, "1이상만 값이 들어온다고 가정.");
    std::string letters;
    // There is no letter for zero, so one is taken off before each division: 28 becomes 27, which
    // gives 'b' and leaves 1, which gives 'a': "ab".
    for (int64_t n = intValue; n > 0; n /= 26) {
        --n;
        letters.insert(letters.begin(), char('a' + n % 26));
    }
    return letters;
}

int NumberHelper::LetterNumStrToInt(std::string_view letterNumStr) {
    if (letterNumStr.empty())
        return 1;
    // The letters must be 'a' to 'z'; SplitLetters has checked that before it calls.
    int value = 0;
    for (char letter : letterNumStr)
        value = value * 26 + (letter - 'a' + 1);
    return value;
}

std::string NumberHelper::ToEngineeringNotation(double d) {
    if (d == 0 || std::isnan(d))
        return "0";
    constexpr std::string_view large[] = {"", "k", "M", "G", "T", "P", "E", "Z", "Y"};
    constexpr std::string_view small[] = {"m", "μ", "n", "p", "f", "a", "z", "y"};
    if (std::isinf(d))
        return NumberText(d, "F3") + "Y";
    int64_t exponent = Digits(std::abs(d)).exponent;
    if (exponent >= 0) {
        int group = int(std::min<int64_t>(exponent / 3, std::size(large) - 1));
        return NumberText(d / std::pow(10.0, 3 * group), group ? "F3" : "F0") +
               std::string(large[group]);
    }
    // Rounds the group up so that the number shown is at least 1: 0.0001 has exponent -4, group 2,
    // and is 100μ. Below the last sign the group stays at 8.
    int group = int(std::min<int64_t>((-exponent + 2) / 3, std::size(small)));
    return NumberText(d * std::pow(10.0, 3 * group)) + std::string(small[group - 1]);
}

double NumberHelper::ParseNumString(std::string_view numStr) {
    std::string text = ToLower(numStr);
    // The plain form has to be tried first because "e" is also a letter: "1e5" is 100000, whereas
    // "1.5e" is no plain number and means group 5, 1.5 * 10^15.
    if (auto number = ParsePlainNumber(text))
        return *number;
    auto [head, group] = SplitLetters(text);
    // The group becomes an exponent in the text, so the number is converted in one step. A result
    // too large for a double, as from "1zzz", is refused as a format error.
    auto number = ParsePlainNumber(head + "e" + std::to_string(3 * group));
    if (!number)
        throw NotANumber(text);
    return *number;
}

bool NumberHelper::TryParseNumString(std::string_view numStr, double& value) {
    try {
        value = ParseNumString(numStr);
        return true;
    } catch (const Error& error) {
        // Other kinds of error are no matter of the text and go on to the caller.
        if (error.kind != ErrorKind::format)
            throw;
        value = 0;
        return false;
    }
}

bool NumberHelper::TryParseNumString(std::string_view numStr, BigDouble& value) {
    double number = 0;
    bool read = TryParseNumString(numStr, number);
    value = number;
    return read;
}

BigDouble NumberHelper::ParseQuadNumString(std::string_view numStr) {
    std::string text = ToLower(numStr);
    if (auto number = ParsePlainNumber(text))
        return *number;
    auto [head, group] = SplitLetters(text);
    auto number = ParsePlainNumber(head);
    if (!number)
        throw NotANumber(text);
    // The power of ten is handed over beside the number instead of being parsed with it, so "1zzz"
    // does not meet the limit of a double here.
    return {*number, 3 * int64_t(group)};
}
