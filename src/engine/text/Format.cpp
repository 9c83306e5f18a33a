/*
 * Fills texts such as "{0:N2}" with values and writes numbers by format strings. FormatList copies
 * the text and hands each placeholder to FillPlaceholder, which calls FormatValue::ToString; that
 * picks a writer by the type held. Numbers pass through Decimal, so rounding, grouping and padding
 * work on decimal digits instead of binary fractions. A broken placeholder makes FormatList return
 * the whole text unfilled, with one warning per text. The two rounding functions at the end stand
 * apart and work on doubles directly.
 */
#include "engine/text/Format.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <mutex>
#include <set>

#include "engine/base/Log.h"

namespace {
// A number in decimal digits: 0.DIGITS times ten to the power of `point`.
struct Decimal {
    bool negative = false;
    std::string digits;
    // May lie outside the digits: 12.5 is "125" with point 2, and 0.05 is "5" with point -1.
    int point = 0;

    static Decimal FromInteger(int64_t value) {
        std::string digits = std::to_string(value);
        bool negative = value < 0;
        // Removes one character or none. Taking the sign off the text avoids negating the lowest
        // int64_t, which would overflow.
        digits.erase(0, negative);
        return {negative, digits, int(digits.size())};
    }

    // Needs a finite value. A float gets the shortest digits that read back as the same float, a
    // double 15 significant ones, so that 0.1 + 0.2 shows as 0.3.
    static Decimal FromReal(double value, bool single) {
        // Whole numbers that a double holds exactly keep all their digits.
        if (!single && std::abs(value) <= 9007199254740991 && value == std::trunc(value))
            return FromInteger(int64_t(value));
        char text[64];
        auto form = std::chars_format::scientific;
        char* end = single ? std::to_chars(text, text + 64, float(value), form).ptr
                           : std::to_chars(text, text + 64, value, form, 14).ptr;
        std::string_view all(text, size_t(end - text));
        Decimal result;
        result.negative = all.front() == '-';
        size_t exponent = all.find('e');
        for (char c : all.substr(0, exponent))
            if (c >= '0' && c <= '9')
                result.digits += c;
        bool small = all[exponent + 1] == '-';
        // Skips the 'e' and the sign, since from_chars takes no plus.
        std::from_chars(all.data() + exponent + 2, end, result.point);
        // Scientific form has one digit before its dot, Decimal none, hence the 1: 1.5e+03 is "15"
        // with point 4.
        result.point = (small ? -result.point : result.point) + 1;
        return result;
    }

    // Rounds halves away from zero by the decimal digits: 2.675 to two decimals keeps three
    // digits, sees the 5 and gives 2.68. A negative `keep` leaves no digits, which counts as zero.
    void Round(int decimals) {
        int keep = point + decimals;
        if (keep >= int(digits.size()))
            return;
        bool up = keep >= 0 && digits[size_t(keep)] >= '5';
        digits.resize(size_t(std::max(keep, 0)));
        if (!up)
            return;
        // Carries over nines: 9.99 to one decimal is cut to "99", loses both and becomes "1" with
        // the point moved from 1 to 2, so 10. Nines dropped behind another digit are read back as
        // zeros by At.
        while (!digits.empty() && digits.back() == '9')
            digits.pop_back();
        if (digits.empty()) {
            digits = "1";
            ++point;
        } else {
            ++digits.back();
        }
    }

    bool IsZero() const { return digits.find_first_not_of('0') == std::string::npos; }

    char At(int place) const {
        // Places outside the stored digits read as 0, which supplies leading and trailing zeros in
        // Write.
        return place >= 0 && place < int(digits.size()) ? digits[size_t(place)] : '0';
    }

    // Rounds and writes; decimals between `least` and `most` appear only when they are not zero.
    std::string Write(int wholeDigits, int least, int most, bool groups) {
        // Changes this number, so callers work on a copy of their own. It has to come first,
        // because a carry can add a whole digit and a small value can become zero.
        Round(most);
        int whole = std::max(IsZero() ? 0 : point, wholeDigits);
        // A number rounded to zero loses its minus: -0.4 without decimals is "0".
        std::string text = negative && !IsZero() ? "-" : "";
        for (int i = whole; i > 0; --i) {
            text += At(point - i);
            // `i` - 1 digits still follow, so a comma stands where that is a multiple of three:
            // 1234567 gets them after the 1 and the 4.
            if (groups && i > 1 && i % 3 == 1)
                text += ',';
        }
        while (most > least && At(point + most - 1) == '0')
            --most;
        if (most > 0)
            text += '.';
        for (int i = 0; i < most; ++i)
            text += At(point + i);
        return text;
    }
};

// Pictures such as "#,##0.00": 0 always shows a digit, # only where there is one.
std::string WritePicture(Decimal number, std::string_view picture) {
    size_t start = picture.find_first_of("0#.");
    // A picture without a place for digits comes back as it is, without the number.
    if (start == std::string_view::npos)
        return std::string(picture);
    size_t end = picture.find_last_of("0#.") + 1;
    std::string_view body = picture.substr(start, end - start);
    std::string_view whole = body.substr(0, body.find('.'));
    std::string_view part = whole.size() < body.size() ? body.substr(whole.size() + 1) : "";
    if (picture.find('%') != std::string_view::npos)
        number.point += 2;

    size_t firstZero = whole.find('0');
    // From the first 0 on, each 0 or # demands a digit, commas don't count: "#,##0" needs one,
    // "0,000" four.
    auto wholeDigits = firstZero == std::string_view::npos
                           ? 0
                           : std::count(whole.begin() + long(firstZero), whole.end(), '0') +
                                 std::count(whole.begin() + long(firstZero), whole.end(), '#');
    int least = int(part.find_last_of('0') + 1);  // none found wraps around to no digit
    bool groups = whole.find(',') != std::string_view::npos;
    std::string text = number.Write(int(wholeDigits), least, int(part.size()), groups);
    bool minus = text.starts_with('-');
    // The minus goes before the literal text in front of the digits, so -5 in "x0" is "-x5".
    return (minus ? "-" : "") + std::string(picture.substr(0, start)) + text.substr(minus) +
           std::string(picture.substr(end));
}

// `kind` is D, X or x. The width pads with zeros but never cuts, and the minus comes on top of it:
// -5 with D and width 3 is "-005".
std::string WriteWhole(int64_t value, char kind, int width) {
    std::string digits;
    if (kind == 'D') {
        digits = Decimal::FromInteger(value).digits;
    } else {
        // A negative number shows its two's complement, in 8 digits where those hold it.
        uint64_t bits = value < 0 && value >= INT32_MIN ? uint32_t(value) : uint64_t(value);
        char text[16];
        // Sixteen characters hold any 64 bits in hexadecimal. The letters come out small and are
        // raised, then lowered again for x.
        digits.assign(text, std::to_chars(text, text + 16, bits, 16).ptr);
        for (char& c : digits)
            c = c >= 'a' ? char(c - 32) : c;
        if (kind == 'x')
            for (char& c : digits)
                c = c >= 'A' ? char(c + 32) : c;
    }
    if (width > int(digits.size()))
        digits.insert(0, size_t(width) - digits.size(), '0');
    return kind == 'D' && value < 0 ? "-" + digits : digits;
}

std::string WriteNumber(const Decimal& decimal, std::string_view format) {
    Decimal number = decimal;
    int size = int(number.digits.size());
    if (format.empty() || format == "G" || format == "R")
        return number.Write(1, 0, std::max(size - number.point, 0), false);

    char kind = format.front() >= 'a' ? char(format.front() - 32) : format.front();
    int decimals = 2;
    const char* end = format.data() + format.size();
    // A single letter, or a letter with nothing but digits behind it; otherwise the format is a
    // picture. "N" keeps 2 decimals, "N0" has none.
    bool standard =
        std::string_view("NFPD").find(kind) != std::string_view::npos &&
        (format.size() == 1 || std::from_chars(format.data() + 1, end, decimals).ptr == end);
    if (!standard)
        return WritePicture(number, format);
    if (kind == 'P') {
        number.point += 2;
        return number.Write(1, decimals, decimals, true) + " %";
    }
    if (kind == 'D')
        return number.Write(format.size() == 1 ? 1 : decimals, 0, 0, false);
    return number.Write(1, decimals, decimals, kind == 'N');
}

std::string WriteReal(double value, bool single, std::string_view format) {
    if (std::isnan(value))
        return "NaN";
    if (std::isinf(value))
        return value < 0 ? "-Infinity" : "Infinity";
    return WriteNumber(Decimal::FromReal(value, single), format);
}

std::string WriteInteger(int64_t value, std::string_view format) {
    if (!format.empty() &&
        std::string_view("DdXx").find(format.front()) != std::string_view::npos) {
        // Stays 1 when no digits follow the letter.
        int width = 1;
        std::from_chars(format.data() + 1, format.data() + format.size(), width);
        return WriteWhole(value, format.front() == 'd' ? 'D' : format.front(), width);
    }
    return WriteNumber(Decimal::FromInteger(value), format);
}

void ReportOnce(std::string_view text) {
    // Texts may be filled on several threads, which share the set.
    static std::mutex mutex;
    static std::set<std::string, std::less<>> reported;
    std::lock_guard lock(mutex);
    if (reported.emplace(text).second)
        Log::Warning("Text can't be filled and is shown as it is: " + std::string(text));
}

// Writes the placeholder that begins at `i` and moves behind it; false when it is broken.
bool FillPlaceholder(std::string_view text, size_t& i, std::span<const FormatValue> values,
                     std::string& result) {
    // The first closing brace ends the placeholder, so a format can't contain one. Until all
    // checks are passed neither `i` nor `result` changes.
    size_t end = text.find('}', i);
    if (end == std::string_view::npos)
        return false;
    std::string_view inside = text.substr(i + 1, end - i - 1), format;
    // Only the first colon separates: "{0:HH:mm}" has the format "HH:mm".
    if (size_t colon = inside.find(':'); colon != std::string_view::npos) {
        format = inside.substr(colon + 1);
        inside = inside.substr(0, colon);
    }
    size_t index = 0;
    int width = 0;
    const char* last = inside.data() + inside.size();
    auto [at, error] = std::from_chars(inside.data(), last, index);
    // Names, spaces and minus signs fail to parse as an index, and one beyond the values is
    // refused too.
    if (error != std::errc() || index >= values.size())
        return false;
    if (at != last && *at == ',')
        at = std::from_chars(at + 1, last, width).ptr;
    if (at != last)
        return false;
    std::string value = values[index].ToString(format);
    // A value longer than the width is kept whole. "42" gets three spaces in front for a width of
    // 5 and three behind for -5.
    size_t gap = size_t(std::max(std::abs(width) - int(Utf16Length(value)), 0));
    result.append(width > 0 ? gap : 0, ' ').append(value).append(width < 0 ? gap : 0, ' ');
    i = end + 1;
    return true;
}
}  // namespace

std::string FormatValue::ToString(std::string_view format) const {
    struct Writer {
        std::string_view format;
        std::string operator()(bool yes) const { return yes ? "True" : "False"; }
        std::string operator()(int64_t number) const { return WriteInteger(number, format); }
        std::string operator()(float number) const { return WriteReal(number, true, format); }
        std::string operator()(double number) const { return WriteReal(number, false, format); }
        std::string operator()(const std::string& text) const { return text; }
        std::string operator()(DateTimeOffset date) const {
            // An empty pattern would take the place of ToString's default one, so it must not be
            // passed on.
            return format.empty() ? date.ToString() : date.ToString(format);
        }
        std::string operator()(TimeSpan span) const { return span.ToString(format); }
    };
    return std::visit(Writer{format}, value);
}

std::string FormatList(std::string_view text, std::span<const FormatValue> values) {
    std::string result;
    result.reserve(text.size() + values.size() * 8);
    for (size_t i = 0; i < text.size();) {
        char c = text[i];
        if (c != '{' && c != '}') {
            result += c;
            ++i;
        } else if (i + 1 < text.size() && text[i + 1] == c) {
            result += c;
            i += 2;
        } else if (c == '}' || !FillPlaceholder(text, i, values, result)) {
            ReportOnce(text);
            return std::string(text);
        }
    }
    return result;
}

// Halves go to the even neighbour in the default rounding mode: 2.5 becomes 2 and 3.5 becomes 4.
// From 1e15 on, a scaled double has hardly any fraction left, so the value returns unchanged, as
// do NaN and infinity, which fail the comparison.
double RoundToEven(double value, int decimals) {
    double scale = std::pow(10.0, decimals);
    double scaled = value * scale;
    return std::abs(scaled) < 1e15 ? std::nearbyint(scaled) / scale : value;
}

// Differs from RoundToEven only in the halves: 2.5 becomes 3 and -2.5 becomes -3.
double RoundAway(double value, int decimals) {
    double scale = std::pow(10.0, decimals);
    double scaled = value * scale;
    return std::abs(scaled) < 1e15 ? std::round(scaled) / scale : value;
}
