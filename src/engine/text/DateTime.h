#pragma once

#include <compare>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

// A length of time in ticks of 100 ns, which may be negative.
class TimeSpan {
public:
    static constexpr int64_t TicksPerSecond = 10'000'000;
    static constexpr int64_t TicksPerDay = 86400 * TicksPerSecond;

    constexpr TimeSpan() = default;
    static constexpr TimeSpan FromTicks(int64_t ticks) {
        TimeSpan span;
        span.ticks = ticks;
        return span;
    }
    static TimeSpan FromMilliseconds(double milliseconds) {
        return FromSeconds(milliseconds / 1e3);
    }
    static TimeSpan FromSeconds(double seconds);
    static TimeSpan FromMinutes(double minutes) { return FromSeconds(minutes * 60); }
    static TimeSpan FromHours(double hours) { return FromSeconds(hours * 3600); }
    static TimeSpan FromDays(double days) { return FromSeconds(days * 86400); }

    constexpr int64_t Ticks() const { return ticks; }
    double TotalMilliseconds() const { return double(ticks) / 1e4; }
    double TotalSeconds() const { return double(ticks) / 1e7; }
    double TotalMinutes() const { return TotalSeconds() / 60; }
    double TotalHours() const { return TotalSeconds() / 3600; }
    double TotalDays() const { return TotalSeconds() / 86400; }

    // The parts that a clock shows; all have the sign of the whole.
    int Days() const { return int(ticks / TicksPerDay); }
    int Hours() const { return int(ticks / (3600 * TicksPerSecond) % 24); }
    int Minutes() const { return int(ticks / (60 * TicksPerSecond) % 60); }
    int Seconds() const { return int(ticks / TicksPerSecond % 60); }
    int Milliseconds() const { return int(ticks / 10000 % 1000); }

    // Pattern letters d, h, m, s and f ("hh:mm:ss"); a backslash or quotes keep letters as they
    // are. Without a pattern "[-][d.]hh:mm:ss[.fffffff]".
    std::string ToString(std::string_view pattern = {}) const;

    constexpr TimeSpan operator-() const { return FromTicks(-ticks); }
    friend constexpr TimeSpan operator+(TimeSpan a, TimeSpan b) {
        return FromTicks(a.ticks + b.ticks);
    }
    friend constexpr TimeSpan operator-(TimeSpan a, TimeSpan b) {
        return FromTicks(a.ticks - b.ticks);
    }
    friend constexpr auto operator<=>(TimeSpan, TimeSpan) = default;

private:
    int64_t ticks = 0;
};

// The game's day, and every time without an offset of its own, is read at UTC+9.
constexpr TimeSpan GameOffset = TimeSpan::FromTicks(9 * 3600 * TimeSpan::TicksPerSecond);

// What a clock shows somewhere, and how far that clock is ahead of UTC. Two of them compare by
// the instant they mean. The years run from 1 to 9999; sums beyond stay at the ends.
class DateTimeOffset {
public:
    constexpr DateTimeOffset() = default;  // the first of January of the year 1: no date set
    DateTimeOffset(int year, int month, int day, int hour = 0, int minute = 0, int second = 0,
                   TimeSpan offset = GameOffset);

    // The wall clock, at the game's offset. A simulated run has a date of its own, so it repeats.
    static DateTimeOffset Now();
    static DateTimeOffset FromClock(int64_t clockTicks, TimeSpan offset);
    static DateTimeOffset FromUnixSeconds(double seconds, TimeSpan offset = GameOffset);

    // "2026-01-05", "2026-01-05 12:00", "2026-01-05T12:00:00.5Z", "... +09:00", and the default
    // form of ToString. A text without an offset gets the given one.
    static std::optional<DateTimeOffset> Parse(std::string_view text,
                                               TimeSpan offsetWhenAbsent = GameOffset);

    int Year() const;
    int Month() const;
    int Day() const;
    int Hour() const { return TimeOfDay().Hours(); }
    int Minute() const { return TimeOfDay().Minutes(); }
    int Second() const { return TimeOfDay().Seconds(); }
    int Millisecond() const { return TimeOfDay().Milliseconds(); }
    int DayOfWeek() const;  // Sunday is 0
    TimeSpan TimeOfDay() const { return TimeSpan::FromTicks(clockTicks % TimeSpan::TicksPerDay); }
    int64_t ClockTicks() const { return clockTicks; }
    TimeSpan Offset() const { return offset; }

    DateTimeOffset Date() const;                          // midnight of its day, the same offset
    DateTimeOffset ToOffset(TimeSpan newOffset) const;    // the same instant on another clock
    DateTimeOffset WithOffset(TimeSpan newOffset) const;  // the same reading of another clock
    DateTimeOffset GameDay() const { return ToOffset(GameOffset).Date(); }
    DateTimeOffset AddMonths(int months) const;  // ends on the month's last day when it is shorter

    double UnixSeconds() const;
    int64_t UnixMilliseconds() const;

    // Pattern letters y, M, d, H, h, m, s, f, t and z ("yy-MM-dd HH:mm:ss.fff").
    std::string ToString(std::string_view pattern = "MM/dd/yyyy HH:mm:ss zzz") const;

    // The long date of ko, en, vi, th, zh-hant, es, pt or ja.
    std::string LongDate(std::string_view culture) const;

    friend DateTimeOffset operator+(DateTimeOffset date, TimeSpan span);
    friend DateTimeOffset operator-(DateTimeOffset date, TimeSpan span) { return date + -span; }
    friend TimeSpan operator-(DateTimeOffset a, DateTimeOffset b) {
        return TimeSpan::FromTicks(a.UtcTicks() - b.UtcTicks());
    }
    friend bool operator==(DateTimeOffset a, DateTimeOffset b) {
        return a.UtcTicks() == b.UtcTicks();
    }
    friend std::strong_ordering operator<=>(DateTimeOffset a, DateTimeOffset b) {
        return a.UtcTicks() <=> b.UtcTicks();
    }

private:
    int64_t UtcTicks() const { return clockTicks - offset.Ticks(); }

    int64_t clockTicks = 0;  // since the start of the year 1
    TimeSpan offset;
};

// What a clock shows, wherever it hangs.
class DateTime : public DateTimeOffset {
public:
    constexpr DateTime() = default;
    DateTime(DateTimeOffset clock) : DateTimeOffset(clock.WithOffset({})) {}
};
