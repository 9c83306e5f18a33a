/*
 * Compares the text helpers and the regular expression wrappers with written-out results. The
 * tests use no fixture and hand nothing to each other, so their order doesn't matter. Stripping of
 * markup gets two broader checks on top of its table: random texts that must come out stable, and
 * a huge nested one that must be done in time. Input that can't be handled is expected to raise an
 * Error in some functions and to pass through unchanged in others, so both outcomes are part of
 * the contract.
 */
#include <gtest/gtest.h>

#include <chrono>
#include <random>
#include <set>

#include "core/Error.h"
#include "core/text/RegexConst.h"
#include "core/text/StringUtil.h"

using namespace StringUtil;

TEST(StringUtil, RemainingTimes) {
    // One length of time with its three texts: the usual one, the one that counts in hours without
    // days, and the one that shows the days even when there are none.
    struct Case {
        double seconds;
        const char *days, *hours, *always;
    };
    // 90061 s is 1 day, 1 hour, 1 minute and 1 second. Just the two largest units are shown, so it
    // reads "D-1, 01h", or "25h 01m" without days. Fractions are cut, not rounded, and a negative
    // time counts as zero.
    for (const Case& c : std::initializer_list<Case>{{0, "00s", "00s", "D-0, 00s"},
                                                     {59.9, "59s", "59s", "D-0, 59s"},
                                                     {60, "01m 00s", "01m 00s", "D-0, 01m 00s"},
                                                     {3725, "01h 02m", "01h 02m", "D-0, 01h 02m"},
                                                     {86399, "23h 59m", "23h 59m", "D-0, 23h 59m"},
                                                     {90061, "D-1, 01h", "25h 01m", "D-1, 01h"},
                                                     {-5, "00s", "00s", "D-0, 00s"}}) {
        EXPECT_EQ(GetRemainingTimeText(TimeSpan::FromSeconds(c.seconds)), c.days);
        EXPECT_EQ(GetRemainingHourTimeText(TimeSpan::FromSeconds(c.seconds)), c.hours);
        EXPECT_EQ(GetRemainingTimeText(TimeSpan::FromSeconds(c.seconds), true), c.always);
    }
    EXPECT_EQ(SecondsToTimeString(3661), "01:01:01");
    // Without an hour field the hour goes into the minutes: 60 + 1 = 61.
    EXPECT_EQ(SecondsToTimeMinString(3661), "61:01");
    EXPECT_EQ(GetPriceString("1234567"), "1,234,567");
    // The sign is no digit, so three digits after it need no comma.
    EXPECT_EQ(GetPriceString("-123"), "-123");
    EXPECT_EQ(GetPriceString("1.99"), "1.99");
    EXPECT_THROW(GetPriceString("free"), Error);
}

TEST(StringUtil, NoMarkupOrEmojiGetsThrough) {
    // Taking one piece out can join its neighbours into a new tag. In "<<b>size=900>big" the inner
    // "<b>" goes first, then "<size=900>" is a tag and goes too. Removed emoji can close such a
    // gap as well. A "<" before a space, or one that is never closed, is ordinary text.
    for (auto [typed, plain] : std::initializer_list<std::pair<const char*, const char*>>{
             {"hi😀", "hi"},
             {"<b>A</b>", "A"},
             {"a</", "a"},
             {"1\uFE0F\u20E3", ""},
             {"level 1 < 2 > 0", "level 1 < 2 > 0"},
             {"a <b and no end", "a <b and no end"},
             {"<size=9😀", "<size=9"},
             {"<<b>size=900>big", "big"},
             {"<<<i>b>size=900>big", "big"},
             {"<😀b>x", "x"},
             {"<<</b>/b>/b>x", "x"},
             {"<1\u20E3b>x", "x"},
             {"<$\u20E3b>x", "x"},
             {"<<//color=red", "color=red"},
             {"1</\u20E3", ""},
             {"가<색>나", "가나"},
             {"🇰🇷 <#f00>붉은</color> 이름", " 붉은 이름"}})
        EXPECT_EQ(StripEmoji(typed), plain) << typed;
    // StripTags leaves emoji and a loose "</" alone; StripEmoji removes those too.
    EXPECT_EQ(StripTags("<<b>size=900>big😀</"), "big😀</");
    EXPECT_EQ(StripEmoji("<b>☀</b>", false), "<b></b>");
    EXPECT_TRUE(CheckEmojiString("a☀"));
    // Digits and "#" can begin a keycap emoji, but on their own they are plain characters.
    EXPECT_FALSE(CheckEmojiString("a1#"));
}

// Whatever is typed, nothing that the patterns still find is left.
TEST(StringUtil, StrippedTextsStayAsTheyAre) {
    // "<" is listed twice to make it twice as likely, since nesting is the hard case.
    const char* pieces[] = {"<", "<",      "/",      ">", "b",  "#", "1",
                            " ", "\uFE0F", "\u20E3", "☀", "😀", "가"};
    // A fixed seed gives the same texts on each run, so a failure can be repeated.
    std::mt19937 chance(5);
    for (int run = 0; run < 3000; run++) {
        std::string typed;
        for (unsigned i = chance() % 12; i > 0; i--)
            typed += pieces[chance() % std::size(pieces)];
        std::string plain = StripEmoji(typed);
        ASSERT_FALSE(RegexConst::IsMatch(plain, R"(<[\w#][^>]*>|</|[☀😀]|[#-9]\uFE0F?\u20E3)"))
            << typed;
        // A second pass must find nothing to do, otherwise the first one stopped too early.
        ASSERT_EQ(StripEmoji(plain), plain) << typed;
        // Closing tags need their ">" here, because StripTags keeps a loose "</".
        ASSERT_FALSE(RegexConst::IsMatch(StripTags(typed), R"(<[\w#][^>]*>|</[^>]*>)")) << typed;
    }
}

TEST(StringUtil, NestedMarkupTakesLinearTime) {
    // Once each inner "<b>" is gone, 200000 "<" stand before 200000 "b>", and these collapse pair
    // by pair from the middle. Searching from the start again after each removal would take
    // quadratic time and miss the limit.
    std::string typed;
    for (int i = 0; i < 200000; i++)
        typed += "<<b>";
    for (int i = 0; i < 200000; i++)
        typed += "b>";
    auto begin = std::chrono::steady_clock::now();
    EXPECT_EQ(StripEmoji(typed), "");
    EXPECT_LT(std::chrono::steady_clock::now() - begin, std::chrono::seconds(2));
}

TEST(StringUtil, Escapes) {
    // A quote becomes three backslashes and the quote; a line break becomes one backslash and an
    // n.
    EXPECT_EQ(Escape("\"\n"), "\\\\\\\"\\n");
    EXPECT_EQ(Unescape(Escape("say \"hi\"\n\t\v가")), "say \"hi\"\n\t\v가");
    // Two backslashes before the n are not a line break, so the text stays as it is.
    EXPECT_EQ(Unescape("\\\\n"), "\\\\n");
    // A carriage return with its line feed becomes one line break, whether it is real or escaped.
    EXPECT_EQ(Unescape("a\r\n\\r\\n"), "a\n\n");
    EXPECT_EQ(Escape("\\"), "\\\\");
}

TEST(StringUtil, IdsAndNumbers) {
    EXPECT_EQ(IntToString(255, 16), "FF");
    EXPECT_EQ(IntToString(0, 16), "0");
    EXPECT_EQ(IntToString(62, DEFAULT_BASE_STR), "10");
    EXPECT_EQ(StringToInt("10", DEFAULT_BASE_STR), 62);
    // The digits end at 62 of them, and a base below 2 can't write numbers.
    for (int base : {63, 1, 0, -1})
        EXPECT_THROW(IntToString(1, base), Error) << base;
    std::set<std::string> ids;
    for (int i = 0; i < 3000; i++) {
        ids.insert(GetRandomIdString(10));
        ids.insert(GetUuidString());
    }
    // 3000 of each kind and no duplicate. The two kinds differ in length, so they can't meet each
    // other.
    EXPECT_EQ(ids.size(), 6000u);
    EXPECT_TRUE(
        RegexConst::IsMatch(GetUuidString(), "^[0-9A-F]{8}(-[0-9A-F]{4}){3}-[0-9A-F]{12}$"));
    EXPECT_EQ(GetMD5Hash(""), "d41d8cd98f00b204e9800998ecf8427e");
}

TEST(StringUtil, SmallForms) {
    // "*" takes the name, and a run of "#" takes the position counted from 1, padded with zeros to
    // the length of the run.
    EXPECT_EQ(RenameParseAll("Item_*_##", {"a", "b"}),
              (std::vector<std::string>{"Item_a_01", "Item_b_02"}));
    EXPECT_EQ(RenameParseAll("Slot#_$$", {"a", "b"}),
              (std::vector<std::string>{"Slot1_0A", "Slot2_0B"}));
    // Commas, colons and brackets inside a string must not break the line, and the escaped quote
    // must not end the string.
    EXPECT_EQ(FormatJson(R"({"a":[1,"x,:\"{"]})"),
              "{\n    \"a\": [\n        1,\n        \"x,:\\\"{\"\n    ]\n}");
    EXPECT_THROW(FormatJson("]"), Error);
    EXPECT_EQ(PascalCaseString("éCOLE"), "École");
    EXPECT_TRUE(CheckProperKey("이름"));
    EXPECT_FALSE(CheckProperKey("|이름"));
    EXPECT_FALSE(CheckProperKey("name"));
    EXPECT_TRUE(IsNullOrWhiteSpace(" \u3000\t"));
}

TEST(RegexConst, MatchesAndExtracts) {
    using namespace RegexConst;
    EXPECT_EQ(MatchGlobal("a1b22c333", IntNumber), (std::vector<std::string>{"1", "22", "333"}));
    // Starts filled to show that a failed search empties it and doesn't leave old matches behind.
    std::vector<std::string> none{"old"};
    EXPECT_FALSE(TryMatchGlobal("abc", IntNumber, none));
    EXPECT_TRUE(none.empty());
    EXPECT_TRUE(IsMatchIgnoreCase("MainCanvas", "canvas"));
    EXPECT_FALSE(IsMatch("MainCanvas", "canvas"));
    EXPECT_EQ(MatchAllGlobal("안녕, world", Word)[0].Groups[1], "안녕");
    // With this option the blanks and the part after "#" don't count, so the pattern is just "ab".
    EXPECT_TRUE(IsMatch("ab", "a b  # both", RegexOptions::IgnorePatternWhitespace));
    EXPECT_FALSE(IsMatch("12.5", ExponentNumber));
    EXPECT_TRUE(IsMatch("1.5e3", ExponentNumber));
    EXPECT_EQ(ReplaceRegexAll("a1b2", "([a-z])([0-9])", "$2$1"), "1a2b");
    EXPECT_THROW(IsMatch("a", "("), Error);

    using Hit = std::tuple<std::string, int, float>;
    // The groups fill the tuple in order, each converted to the type in its place.
    EXPECT_EQ(Extract<Hit>("Ana hit 12 for 3.5", R"((\w+) hit (\d+) for ([\d.]+))"),
              Hit("Ana", 12, 3.5f));
    EXPECT_EQ(Extract<int>("level 7", IntNumber), 7);
    std::vector<std::string> texts{"a1", "b2"};
    EXPECT_EQ(Extract(texts, ExtractPlan<int>(IntNumber)).ToList(), (std::vector{1, 2}));
    EXPECT_THROW(Extract<int>("no level", IntNumber), Error);
    // The pattern matches, but its two groups can't fill three values.
    EXPECT_THROW(Extract<Hit>("a 1", R"((\w) (\d))"), Error);
}
