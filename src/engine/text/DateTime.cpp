/*
 * Dates and time spans as counts of ticks, with their reading from and writing to text. A date
 * holds the ticks its local clock shows since the start of year 1, and beside them its offset from
 * UTC; calendar fields are worked out from the ticks when asked for. FromClock keeps results
 * between year 1 and the end of 9999, and sums, offset changes and parsing all end in it. Both
 * ToString methods hand a pattern to FillPattern and supply the meaning of its letters.
 */
#include "engine/text/DateTime.h"

#include <algorithm>
#include <chrono>
#include <cmath>

#include "engine/loop/Clock.h"
#include "engine/loop/SimulatedDate.h"
#include "engine/text/Unicode.h"

namespace {
using namespace std::chrono;

// Days from 1 January of year 1 to 1 January 1970, where the day count of std::chrono begins.
constexpr int64_t DaysBefore1970 = 719162;
constexpr int64_t LastClockTick = 3652059 * TimeSpan::TicksPerDay - 1;  // the end of year 9999

// The division drops the time of day. It rounds towards zero, so the ticks must not be negative.
year_month_day Civil(int64_t clockTicks) {
    return sys_days(days(clockTicks / TimeSpan::TicksPerDay - DaysBefore1970));
}

int64_t DayTicks(year_month_day date) {
    int64_t day = sys_days(date).time_since_epoch().count() + DaysBefore1970;
    return day * TimeSpan::TicksPerDay;
}

// Pads with zeros but never cuts: 5 in width 2 gives "05", 123 gives "123". The sign is dropped
// and is the caller's to write.
void AppendNumber(std::string& text, int64_t number, size_t width) {
    std::string digits = std::to_string(number < 0 ? -number : number);
    text.append(width > digits.size() ? width - digits.size() : 0, '0').append(digits);
}

// Cuts and doesn't round: a quarter second is 2500000 ticks, and width 3 gives "250". A width
// above 7 adds nothing.
void AppendFraction(std::string& text, int64_t ticks, size_t width) {
    std::string digits;
    AppendNumber(digits, ticks % TimeSpan::TicksPerSecond, 7);
    text += digits.substr(0, std::min<size_t>(width, 7));
}

// Walks through a pattern; `write` gets each letter with how often it stands in a row, and says
// whether it knows it.
template <class Write>
std::string FillPattern(std::string_view pattern, Write write) {
    std::string text;
    for (size_t i = 0; i < pattern.size();) {
        char c = pattern[i];
        // The character after a backslash is taken literally. A backslash at the very end falls
        // through to the last branch and stands for itself.
        if (c == '\\' && i + 1 < pattern.size()) {
            text += pattern[i + 1];
            i += 2;
        } else if (c == '\'' || c == '"') {
            // Quoted text is copied without its quotes; when the closing one is absent, it reaches
            // to the end of the pattern.
            size_t end = std::min(pattern.find(c, i + 1), pattern.size());
            text += pattern.substr(i + 1, end - i - 1);
            i = end + 1;
        } else {
            // A run of one letter is a single field: "dd.MM" gives "dd", "." and "MM". What
            // `write` doesn't know, such as the dot, is copied.
            size_t end = std::min(pattern.find_first_not_of(c, i), pattern.size());
            if (!write(text, c, end - i))
                text += pattern.substr(i, end - i);
            i = end;
        }
    }
    return text;
}

// Reads a date text from left to right.
struct Reader {
    std::string_view rest;

    bool Skip(char c) {
        if (rest.empty() || rest.front() != c)
            return false;
        rest.remove_prefix(1);
        return true;
    }
    void SkipSpaces() {
        while (Skip(' ')) {
        }
    }
    // -1 when there is no number of that many digits.
    int Number(size_t least, size_t most) {
        // Stops after `most` digits even if more follow, which lets "0530" be read as 05 and 30.
        // On failure nothing is consumed.
        int value = 0;
        size_t count = 0;
        while (count < most && count < rest.size() && rest[count] >= '0' && rest[count] <= '9')
            value = value * 10 + (rest[count++] - '0');
        if (count < least)
            return -1;
        rest.remove_prefix(count);
        return value;
    }
};
}  // namespace

TimeSpan TimeSpan::FromSeconds(double seconds) {
    // Just below the largest 64-bit number, since converting a greater double would be undefined.
    // NaN counts as no time.
    constexpr double most = 9.2e18;
    double ticks = seconds * TicksPerSecond;
    return FromTicks(std::isnan(ticks) ? 0 : int64_t(std::round(std::clamp(ticks, -most, most))));
}

std::string TimeSpan::ToString(std::string_view pattern) const {
    // Without a pattern, days and fraction appear only when they aren't zero: minus 5.25 seconds
    // gives "-00:00:05.2500000". A given pattern writes no sign.
    if (pattern.empty()) {
        std::string text = ticks < 0 ? "-" : "";
        if (Days())
            text += ToString("d.");
        return text + ToString(ticks % TicksPerSecond ? "hh:mm:ss.fffffff" : "hh:mm:ss");
    }
    return FillPattern(pattern, [this](std::string& text, char letter, size_t count) {
        switch (letter) {
            case 'd':
                AppendNumber(text, Days(), count);
                return true;
            case 'h':
                AppendNumber(text, Hours(), count);
                return true;
            case 'm':
                AppendNumber(text, Minutes(), count);
                return true;
            case 's':
                AppendNumber(text, Seconds(), count);
                return true;
            case 'f':
                AppendFraction(text, ticks, count);
                return true;
            default:
                return false;
        }
    });
}

DateTimeOffset::DateTimeOffset(int year, int month, int day, int hour, int minute, int second,
                               TimeSpan offset)
    : offset(offset) {
    // The parts are summed as they stand, without checks or clamping, so the caller has to give a
    // real date.
    int64_t seconds = hour * 3600 + minute * 60 + second;
    clockTicks =
        DayTicks(std::chrono::year(year) / month / day) + seconds * TimeSpan::TicksPerSecond;
}

DateTimeOffset DateTimeOffset::FromClock(int64_t clockTicks, TimeSpan offset) {
    DateTimeOffset date;
    date.clockTicks = std::clamp<int64_t>(clockTicks, 0, LastClockTick);
    date.offset = offset;
    return date;
}

DateTimeOffset DateTimeOffset::Now() {
    // A simulated run starts at a fixed noon and moves on by the skipped and the elapsed time,
    // independent of the computer's date.
    if (Clock::simulated)
        return DateTimeOffset(2026, 1, 5, 12) +
               TimeSpan::FromSeconds(SimulatedDate::skipped + Clock::RealTime());
    return FromUnixSeconds(duration<double>(system_clock::now().time_since_epoch()).count());
}

DateTimeOffset DateTimeOffset::FromUnixSeconds(double seconds, TimeSpan offset) {
    // Counts from 1970 in UTC, then moves the clock: 0 seconds at offset +2 hours is 02:00 on 1
    // January 1970.
    DateTimeOffset start = FromClock(DaysBefore1970 * TimeSpan::TicksPerDay, {});
    return (start + TimeSpan::FromSeconds(seconds)).ToOffset(offset);
}

std::optional<DateTimeOffset> DateTimeOffset::Parse(std::string_view text,
                                                    TimeSpan offsetWhenAbsent) {
    Reader reader{text};
    reader.SkipSpaces();
    int first = reader.Number(1, 4);
    char separator = reader.rest.empty() ? '\0' : reader.rest.front();
    if (first < 0 || (separator != '-' && separator != '/'))
        return {};
    // A first number above 12 that ends at the fourth character or later is the year, as in
    // 2026-01-05. Otherwise the month leads, as in 01/05/2026.
    bool yearFirst = text.size() - reader.rest.size() >= 4 && first > 12;
    reader.Skip(separator);
    int second = reader.Number(1, 2);
    if (!reader.Skip(separator))
        return {};
    // A short year is taken literally, so 1/5/26 lies in the year 26.
    int third = reader.Number(1, yearFirst ? 2 : 4);
    year_month_day date = yearFirst ? year(first) / second / third : year(third) / first / second;
    // A number that wasn't found is -1, and ok() refuses days such as 30 February. Year 0 is valid
    // for std::chrono but lies before the first tick.
    if (second < 0 || third < 0 || !date.ok() || int(date.year()) < 1)
        return {};

    int64_t ticks = DayTicks(date);
    if (!reader.Skip('T'))
        reader.SkipSpaces();
    // The time may be absent and is then midnight. An hour needs its minutes, while seconds may be
    // left out.
    if (!reader.rest.empty() && reader.rest.front() >= '0' && reader.rest.front() <= '9') {
        int hour = reader.Number(1, 2);
        int minute = reader.Skip(':') ? reader.Number(1, 2) : -1;
        int seconds = reader.Skip(':') ? reader.Number(1, 2) : 0;
        if (hour > 23 || minute < 0 || minute > 59 || seconds < 0 || seconds > 59)
            return {};
        ticks += (hour * 3600 + minute * 60 + seconds) * TimeSpan::TicksPerSecond;
        if (reader.Skip('.')) {
            int64_t unit = TimeSpan::TicksPerSecond;
            // Each digit weighs a tenth of the one before: ".25" adds 2 * 1000000 + 5 * 100000
            // ticks. From the eighth digit on, the unit is 0 and nothing is added.
            for (int digit; (digit = reader.Number(1, 1)) >= 0;)
                ticks += digit * (unit /= 10);
        }
        reader.SkipSpaces();
    }

    TimeSpan offset = offsetWhenAbsent;
    bool ahead = reader.Skip('+');
    if (reader.Skip('Z') || reader.Skip('z')) {
        offset = {};
    } else if (ahead || reader.Skip('-')) {
        // Reads "+05:30", "+0530" and "+05" alike, with minutes 0 in the last. The sign covers
        // hours and minutes together: "-03:30" is -210 minutes.
        int hours = reader.Number(1, 2);
        reader.Skip(':');
        int minutes = reader.rest.empty() ? 0 : reader.Number(2, 2);
        if (hours < 0 || hours > 14 || minutes < 0 || minutes > 59)
            return {};
        offset = TimeSpan::FromMinutes((ahead ? 1 : -1) * (hours * 60 + minutes));
    }
    reader.SkipSpaces();
    if (!reader.rest.empty())
        return {};
    // The ticks are already local time at this offset, so nothing is converted.
    return FromClock(ticks, offset);
}

int DateTimeOffset::Year() const { return int(Civil(clockTicks).year()); }
int DateTimeOffset::Month() const { return int(unsigned(Civil(clockTicks).month())); }
int DateTimeOffset::Day() const { return int(unsigned(Civil(clockTicks).day())); }
// Sunday is 0. Day 0 of the count was a Monday, hence the 1 added.
int DateTimeOffset::DayOfWeek() const { return int((clockTicks / TimeSpan::TicksPerDay + 1) % 7); }

DateTimeOffset DateTimeOffset::Date() const {
    return FromClock(clockTicks - clockTicks % TimeSpan::TicksPerDay, offset);
}

// The same moment on another clock: 12:00 at +0 becomes 14:00 at +2 hours. WithOffset keeps 12:00
// and so names another moment.
DateTimeOffset DateTimeOffset::ToOffset(TimeSpan newOffset) const {
    return FromClock(UtcTicks() + newOffset.Ticks(), newOffset);
}

DateTimeOffset DateTimeOffset::WithOffset(TimeSpan newOffset) const {
    return FromClock(clockTicks, newOffset);
}

DateTimeOffset DateTimeOffset::AddMonths(int months) const {
    year_month_day date = Civil(clockTicks);
    year_month target = year_month(date.year(), date.month()) + std::chrono::months(months);
    if (target.year() < year(1))
        return FromClock(0, offset);
    if (target.year() > year(9999))
        return FromClock(LastClockTick, offset);
    // A day the target month lacks becomes its last one: 31 January plus one month is 28 or 29
    // February. The time of day stays.
    day last = (target / std::chrono::last).day();
    return FromClock(DayTicks(target / std::min(date.day(), last)) + TimeOfDay().Ticks(), offset);
}

double DateTimeOffset::UnixSeconds() const {
    // Subtracts as whole numbers first, so that precision is lost only in the final conversion.
    return double(UtcTicks() - DaysBefore1970 * TimeSpan::TicksPerDay) / TimeSpan::TicksPerSecond;
}

int64_t DateTimeOffset::UnixMilliseconds() const {
    return (UtcTicks() - DaysBefore1970 * TimeSpan::TicksPerDay) / 10000;
}

std::string DateTimeOffset::ToString(std::string_view pattern) const {
    return FillPattern(pattern, [this](std::string& text, char letter, size_t count) {
        switch (letter) {
            case 'y':
                // One or two letters give the year within its century: 2026 is "26" with "yy" and
                // "2026" with "yyyy".
                AppendNumber(text, count <= 2 ? Year() % 100 : Year(), count);
                return true;
            case 'M':
                AppendNumber(text, Month(), count);
                return true;
            case 'd':
                AppendNumber(text, Day(), count);
                return true;
            case 'H':
                AppendNumber(text, Hour(), count);
                return true;
            case 'h':
                // Hours from 1 to 12: 0 gives 12, 12 stays 12 and 13 gives 1.
                AppendNumber(text, (Hour() + 11) % 12 + 1, count);
                return true;
            case 'm':
                AppendNumber(text, Minute(), count);
                return true;
            case 's':
                AppendNumber(text, Second(), count);
                return true;
            case 'f':
                AppendFraction(text, clockTicks, count);
                return true;
            case 't':
                text += Hour() < 12 ? "AM" : "PM";
                return true;
            case 'z':
                // The sign is written here because AppendNumber drops it. For +2 hours, "z" gives
                // "+2", "zz" gives "+02" and "zzz" gives "+02:00".
                text += offset < TimeSpan() ? '-' : '+';
                AppendNumber(text, offset.Hours(), std::min<size_t>(count, 2));
                if (count > 2) {
                    text += ':';
                    AppendNumber(text, offset.Minutes(), 2);
                }
                return true;
            default:
                return false;
        }
    });
}

std::string DateTimeOffset::LongDate(std::string_view culture) const {
    return Unicode::LongDate(clockTicks / TimeSpan::TicksPerDay - DaysBefore1970, culture);
}

DateTimeOffset operator+(DateTimeOffset date, TimeSpan span) {
    // Both ends of the calendar are far from the ends of 64 bits, an endless span is not.
    int64_t ticks = std::clamp(span.Ticks(), -LastClockTick, LastClockTick);
    // The sum stays below twice LastClockTick, which still fits 64 bits, so FromClock can clamp a
    // correct number.
    return DateTimeOffset::FromClock(date.clockTicks + ticks, date.offset);
}
