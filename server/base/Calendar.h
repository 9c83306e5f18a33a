#pragma once

#include <algorithm>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "engine/base/Fields.h"
#include "engine/text/DateTime.h"

namespace server {

// A moment in whole seconds since 1970. Days, weeks and months are those of the game, at UTC+9.
using Time = int64_t;

constexpr Time minute = 60, hour = 60 * minute, day = 24 * hour, week = 7 * day;
constexpr int serverOffset = 9;       // of that clock, in hours
constexpr Time never = 946652400;     // the first of January 2000: it has not happened yet
constexpr Time forever = 4102412400;  // the first of January 2100: it has no end

// Seasons follow one another, each with the next number.
struct Season {
    FIELDS(Season, number, from, until)
    int number = 0;
    Time from = never, until = never;  // its last second
};

// How many whole periods lie between two moments; negative before `origin`.
int64_t PeriodsSince(Time origin, Time time, Time period);

Time DayStart(Time time);
Time WeekStart(Time time);  // Monday
int MonthNumber(Time time);
int Weekday(Time time);  // Sunday is 0

// A clock that was set back gives 0.
inline Time Elapsed(Time from, Time until) { return std::max<Time>(0, until - from); }

DateTimeOffset DateOf(Time time);                      // as the game has it
std::string DateText(Time time);                       // "2026-01-05T12:00:00+09:00"
std::optional<Time> ParseDate(std::string_view text);  // without an offset: UTC+9
int64_t ChatTicks(Time time);                          // 100 ns since the year 1

}  // namespace server
