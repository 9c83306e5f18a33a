/*
 * Works out the game's days, weeks and months and turns moments into text and back. Day and week
 * starts count whole periods from an anchor that is itself a midnight at UTC+9, so they need no
 * time zone arithmetic.
 */
#include "server/base/Calendar.h"

#include <cmath>

namespace server {
namespace {
constexpr Time aMonday = never + 2 * day;
}

DateTimeOffset DateOf(Time time) { return DateTimeOffset::FromUnixSeconds(double(time)); }

int64_t PeriodsSince(Time origin, Time time, Time period) {
    Time span = time - origin;
    // Division rounds towards zero, so a negative remainder takes one more off: a second before
    // the origin gives 0 - 1 = -1.
    return span / period - (span % period < 0);
}

Time DayStart(Time time) { return never + PeriodsSince(never, time, day) * day; }
Time WeekStart(Time time) { return aMonday + PeriodsSince(aMonday, time, week) * week; }
int MonthNumber(Time time) { return DateOf(time).Year() * 12 + DateOf(time).Month(); }
int Weekday(Time time) { return DateOf(time).DayOfWeek(); }

std::string DateText(Time time) {
    std::string text = DateOf(time).ToString("yyyy-MM-dd HH:mm:ss") + "+09:00";
    text[text.find(' ')] = 'T';
    return text;
}

std::optional<Time> ParseDate(std::string_view text) {
    auto date = DateTimeOffset::Parse(text);
    return date ? std::optional(Time(std::floor(date->UnixSeconds()))) : std::nullopt;
}

int64_t ChatTicks(Time time) { return DateOf(time).ClockTicks(); }

}  // namespace server
