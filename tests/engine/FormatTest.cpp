/*
 * Checks how values become text and texts become values: numbers, placeholders, rounding, UTF-16
 * lengths, dates and time spans. Most tests run through a table of inputs and expected texts, so a
 * new case is usually one more row. Formats follow the patterns known from .NET, and dates without
 * an offset are taken as Korean time, +09:00. Where the log is watched, the sink is removed before
 * the counter it refers to goes away.
 */
#include "engine/text/Format.h"

#include <gtest/gtest.h>

#include <limits>

#include "engine/base/Log.h"

TEST(Format, WritesNumbersByTheirFormat) {
    struct Case {
        FormatValue value;
        const char* format;
        const char* text;
    };
    // Halves are rounded away from zero, judged by the decimal digits: 1.005 gives 1.01 although
    // the double lies slightly below it. A value rounded to zero loses its minus. The number after
    // X is a least width, so -1 keeps its eight digits. The smallest 64-bit integer has no
    // positive counterpart, so it cannot simply be negated before writing.
    for (const Case& c : std::initializer_list<Case>{
             {2.5, "N0", "3"},
             {-2.5, "N0", "-3"},
             {12.25, "F1", "12.3"},
             {0.125, "N2", "0.13"},
             {1.005, "N2", "1.01"},
             {999.96, "N1", "1,000.0"},
             {-0.3, "N0", "0"},
             {1234567.891, "N2", "1,234,567.89"},
             {9007199254740991.0, "N0", "9,007,199,254,740,991"},
             {1e23, "", "100000000000000000000000"},
             {0.1 * 3, "", "0.3"},
             {1e-7, "", "0.0000001"},
             {0.1f, "", "0.1"},
             {2.5f, "", "2.5"},
             {16777216.0f, "N0", "16,777,216"},
             {0.0, "", "0"},
             {0.99999, "F2", "1.00"},
             {0.004, "F2", "0.00"},
             {std::numeric_limits<double>::infinity(), "N0", "Infinity"},
             {7, "D2", "07"},
             {-7, "D2", "-07"},
             {10, "X2", "0A"},
             {-1, "X4", "FFFFFFFF"},
             {std::numeric_limits<int64_t>::min(), "N0", "-9,223,372,036,854,775,808"},
             {1234, "#,##0", "1,234"},
             {0, "#,##0", "0"},
             {0, "#", ""},
             {5.5, "00.##", "05.5"},
             {0.256, "0%", "26%"},
             {0.1234, "P1", "12.3 %"},
             {true, "", "True"}})
        EXPECT_EQ(c.value.ToString(c.format), c.text) << c.format;
}

TEST(Format, FillsPlaceholdersInAnyOrder) {
    EXPECT_EQ(Format("{1}의 {0:N0}골드, {1}", 12345, "곰"), "곰의 12,345골드, 곰");
    // Doubled braces stand for one, so the first group becomes 1 in braces. A positive width fills
    // up on the left, a negative one on the right, and a Korean letter counts as one.
    EXPECT_EQ(Format("{{{0}}} {1,4}|{1,-4}|", 1, "가"), "{1}    가|가   |");
    EXPECT_EQ(Format("{0:yy-MM-dd}", DateTimeOffset(2026, 1, 5)), "26-01-05");
}

TEST(Format, BrokenTranslationsComeBackAsTheyAreAndAreLoggedOnce) {
    int lines = 0;
    Log::SetSink([&](LogLevel, std::string_view) { ++lines; });
    // In turn: an index without an argument, a missing end, a name instead of a number, and a lone
    // closing brace. Each is formatted twice but logged once, which makes four lines.
    for (const char* text : {"{0} of {1}", "{0", "{name}", "a } b"})
        for (int i = 0; i < 2; ++i)
            EXPECT_EQ(Format(text, 1), text);
    Log::SetSink({});
    EXPECT_EQ(lines, 4);
}

TEST(Format, HalvesGoToTheEvenNeighbourWhereARuleWantsIt) {
    EXPECT_EQ(RoundToEven(2.5), 2);
    EXPECT_EQ(RoundToEven(3.5), 4);
    // 0.125 is exact in binary, so this is a true half and goes to the even 2.
    EXPECT_EQ(RoundToEven(0.125, 2), 0.12);
    EXPECT_EQ(RoundAway(-2.5), -3);
}

TEST(Utf, LengthsCountSixteenBitUnits) {
    // The emoji lies outside the basic plane and takes two units: 1 + 1 + 2.
    EXPECT_EQ(Utf16Length("가a😀"), 4u);
    // A cut at 3 would split the emoji's pair of units, so it is left out entirely and two units
    // remain.
    EXPECT_EQ(CutUtf16("가a😀b", 3), "가a");
    EXPECT_EQ(CutUtf16("가a😀b", 4), "가a😀");
    EXPECT_EQ(FromUtf16(ToUtf16("ไทย😀é")), "ไทย😀é");
    EXPECT_EQ(Utf16Length("\xE0\x80x"), 3u);  // broken bytes count one each
    // The upper case of ß is two letters, so the result can be longer than the text.
    EXPECT_EQ(ToUpper("ñandú ß"), "ÑANDÚ SS");
    EXPECT_EQ(ToLower("ÉTÉ"), "été");
}

TEST(DateTimeOffset, ReadsTextsWithAndWithoutOffset) {
    struct Case {
        const char* text;
        const char* written;
    };
    for (auto [text, written] : std::initializer_list<Case>{
             {"2026-01-05", "2026-01-05 00:00:00.000 +09:00"},
             {"2026-01-05 12:30", "2026-01-05 12:30:00.000 +09:00"},
             {"2024-02-29T03:00:00.25Z", "2024-02-29 03:00:00.250 +00:00"},
             {"2026-1-5 1:02:03 -05:30", "2026-01-05 01:02:03.000 -05:30"},
             {"12/17/2026 16:05:09 +09:00", "2026-12-17 16:05:09.000 +09:00"}}) {
        auto date = DateTimeOffset::Parse(text);
        ASSERT_TRUE(date) << text;
        EXPECT_EQ(date->ToString("yyyy-MM-dd HH:mm:ss.fff zzz"), written);
    }
    // Days and hours out of range, anything after the offset and a date without a day are refused,
    // not corrected.
    for (const char* text : {"", "soon", "2026-02-30", "2026-13-01", "2026-01-05 25:00",
                             "2026-01-05 12:00:00 +09:00x", "2026-01"})
        EXPECT_FALSE(DateTimeOffset::Parse(text)) << text;
}

TEST(DateTimeOffset, ComparesInstantsAndCountsDaysInKorea) {
    // This is half past midnight on the 5th in Korea. Equality compares the instant, GameDay
    // counts in Korean time, and Date keeps the offset of the value itself, where it is still the
    // 4th.
    DateTimeOffset evening = *DateTimeOffset::Parse("2026-01-04T15:30:00Z");
    EXPECT_EQ(evening, DateTimeOffset(2026, 1, 5, 0, 30));
    EXPECT_EQ(evening.GameDay().ToString("MM/dd"), "01/05");
    EXPECT_EQ(evening.Date().Day(), 4);
    EXPECT_EQ((DateTimeOffset(2026, 3, 1) - DateTimeOffset(2026, 2, 1)).Days(), 28);
    // February has no 31st, so the day falls back to the month's last.
    EXPECT_EQ(DateTimeOffset(2026, 1, 31).AddMonths(1).Day(), 28);
    EXPECT_EQ(DateTimeOffset(2026, 1, 5).DayOfWeek(), 1);
    EXPECT_EQ(DateTimeOffset::FromUnixSeconds(0).ToString("yyyy-MM-dd HH"), "1970-01-01 09");
    // A span far beyond the calendar stops at its last year instead of overflowing.
    EXPECT_EQ((evening + TimeSpan::FromDays(1e30)).Year(), 9999);
    EXPECT_LT(DateTimeOffset(), evening);
}

TEST(DateTimeOffset, LongDatesSpeakEightLanguages) {
    DateTimeOffset date(2026, 1, 5, 23);
    for (auto [culture, text] : std::initializer_list<std::pair<const char*, const char*>>{
             {"ko", "2026년 1월 5일 월요일"},
             {"en", "Monday, January 5, 2026"},
             {"vi", "Thứ Hai, 5 tháng 1, 2026"},
             {"th", "วันจันทร์ที่ 5 มกราคม พ.ศ. 2569"},
             {"zh-hant", "2026年1月5日 星期一"},
             {"es", "lunes, 5 de enero de 2026"},
             {"pt", "segunda-feira, 5 de janeiro de 2026"},
             {"ja", "2026年1月5日月曜日"}})
        EXPECT_EQ(date.LongDate(culture), text);
}

TEST(TimeSpan, WritesPatterns) {
    // One day, one hour, one minute and 1.5 seconds: 86400 + 3600 + 60 + 1.5. A pattern shows just
    // the parts it names, so the first one drops the day and the fraction.
    TimeSpan span = TimeSpan::FromSeconds(90061.5);
    EXPECT_EQ(span.ToString("hh:mm:ss"), "01:01:01");
    EXPECT_EQ(span.ToString("d\\d h'h' mm"), "1d 1h 01");
    EXPECT_EQ(span.ToString(), "1.01:01:01.5000000");
    EXPECT_EQ(TimeSpan::FromMinutes(-5).ToString(), "-00:05:00");
}
