/*
 * Tries how numbers, times, particles and the choice of language turn into text, mostly as tables
 * of input and expected output. The language is one static setting that the helpers read at each
 * call, so a test sets it just before calling them. The fixture puts Korean back around each test.
 * Where a text can be read again, the test sends it through the matching parser too, so that
 * writer and reader agree.
 */
#include <gtest/gtest.h>

#include <cmath>

#include "core/Error.h"
#include "core/log/ValueText.h"
#include "data/GameConst.h"
#include "data/text/BigDouble.h"
#include "data/text/KoreanUtil.h"
#include "data/text/LocalizeManager.h"
#include "data/text/NumberHelper.h"
#include "data/text/TimeHelper.h"
#include "engine/res/Preferences.h"

namespace {
using Language = LocalizeManager::Type;

// The texts of the game, in Korean at first and again afterwards.
class Texts : public testing::Test {
protected:
    void SetUp() override {
        // The texts are static and outlive a test, so they are loaded only if nobody has done it
        // yet.
        if (LocalizeCsvData::dict.empty())
            LocalizeCsvData::LoadSync();
        LocalizeManager::type = Language::KO;
    }
    void TearDown() override { LocalizeManager::type = Language::KO; }
};

// One number with its Korean text and the text that the other languages share.
struct NumberCase {
    double number;
    const char *korean, *others;
};

// Tells three outcomes apart: the message of a format error, an Error of another kind, or "none"
// for a text that was accepted.
std::string FormatErrorOf(std::string_view text) {
    try {
        BigDouble::ParseAA(text);
    } catch (const Error& error) {
        return error.kind == ErrorKind::format ? error.what() : "another kind of error";
    }
    return "none";
}
}  // namespace

TEST_F(Texts, AmountsInMyriadsAndThousands) {
    // Korean groups by four digits and shows the two highest groups. The lower one is filled up
    // with zeros, as in 2억0001만, or left out if it is 0. The others show four digits and cut the
    // rest, so 1234567 is 1.234M. Past Y the units start again behind a letter: a stands for 1e24
    // and b for 1e48, so 2e68 is 200.0bE. Negative numbers become 0.
    for (const NumberCase& c :
         std::initializer_list<NumberCase>{{0, "0", "0"},
                                           {-5, "0", "0"},
                                           {0.4, "0", "0"},
                                           {99.7, "99", "99"},
                                           {999.4, "999", "999"},
                                           {999.6, "999", "1.000k"},
                                           {1000, "1000", "1.000k"},
                                           {9999.4, "9999", "9.999k"},
                                           {9999.6, "1만", "10.00k"},
                                           {12000, "1만2000", "12.00k"},
                                           {100000, "10만", "100.0k"},
                                           {1234567, "123만4567", "1.234M"},
                                           {999999.6, "100만", "1.000M"},
                                           {123456789, "1억2345만", "123.4M"},
                                           {1.2e8, "1억2000만", "120.0M"},
                                           {2e8 + 1e4, "2억0001만", "200.0M"},
                                           {999999999999999, "999조9999억", "999.9T"},
                                           {1.23456789e18, "123경4567조", "1.234E"},
                                           {2e24, "2자", "2.000Y"},
                                           {2e27, "2000자", "2.000ak"},
                                           {2e48, "2극", "2.000aY"},
                                           {2e51, "2000극", "2.000bk"},
                                           {2e68, "2무", "200.0bE"},
                                           {3e72, "3x", "3.000bY"},
                                           {NAN, "NaN", "NaN"},
                                           {INFINITY, "Infinity", "Infinity"},
                                           {-INFINITY, "0", "0"}})
        for (Language language : EnumValues<Language>()) {
            LocalizeManager::type = language;
            EXPECT_EQ(NumberHelper::GetNumString(c.number),
                      language == Language::KO ? c.korean : c.others)
                << c.number << " " << EnumName(language);
            // Below 1000 the cut-off fraction may weigh more than the tolerance, as 99.7 is
            // written 99. From there up to 1e27 the text has to read back within a thousandth.
            if (c.number >= 1000 && c.number < 1e27)
                EXPECT_NEAR(
                    *NumberHelper::ReadAmount(NumberHelper::GetNumString(c.number)) / c.number, 1,
                    .001)
                    << c.number << " " << EnumName(language);
        }
    EXPECT_EQ(NumberHelper::ReadAmount("12,345"), 12345);
    // Texts that may stand where an amount does but are none have to give no value, not 0.
    for (const char* text : {"", "-", "MAX", "₩3,300", "3/15"})
        EXPECT_FALSE(NumberHelper::ReadAmount(text)) << text;
    LocalizeManager::type = Language::EN;
    // With a number of decimals given, the sign stays and small numbers are rounded: 999.96
    // becomes 1,000.0 and not yet 1.000k, because the unit is chosen before the rounding.
    EXPECT_EQ(NumberHelper::GetNumString(999.96, 1), "1,000.0");
    EXPECT_EQ(NumberHelper::GetNumString(-2, 1), "-2.0");
    EXPECT_EQ(NumberHelper::GetNumString(1000, 1), "1.000k");
}

TEST_F(Texts, LetterNotation) {
    // Each letter is a factor of 1000, so x, the 24th, is 1e72. Unlike GetNumString this rounds,
    // drops zeros at the end and moves on to the next letter when rounding reaches 1000: 999999 is
    // 1b.
    for (auto [number, text] :
         std::initializer_list<std::pair<double, const char*>>{{999.4, "999"},
                                                               {1234567, "1.235b"},
                                                               {999949, "999.9a"},
                                                               {999999, "1b"},
                                                               {-2500, "-2.5a"},
                                                               {1e72, "1x"},
                                                               {2.5e75, "2.5y"}})
        EXPECT_EQ(NumberHelper::GetNumStr2(number), text) << number;

    // Counts in 26 letters without a zero, so z is followed by aa. For example aaa is 26 * 26 + 26
    // + 1 = 703.
    for (auto [number, text] :
         std::initializer_list<std::pair<int, const char*>>{{1, "a"},
                                                            {26, "z"},
                                                            {27, "aa"},
                                                            {52, "az"},
                                                            {702, "zz"},
                                                            {703, "aaa"},
                                                            {18279, "aaaa"}}) {
        EXPECT_EQ(NumberHelper::IntToLetterNumStr(number), text);
        EXPECT_EQ(NumberHelper::LetterNumStrToInt(text), number);
    }
    // There is no letter for zero.
    EXPECT_THROW(NumberHelper::IntToLetterNumStr(0), Error);

    // Upper and lower case matter here: M is a million and m a thousandth. Large numbers keep
    // three decimals, small ones lose their zeros at the end.
    for (auto [number, text] :
         std::initializer_list<std::pair<double, const char*>>{{1500, "1.500k"},
                                                               {-2.5e7, "-25.000M"},
                                                               {12, "12"},
                                                               {0, "0"},
                                                               {0.5, "500m"},
                                                               {0.0025, "2.5m"},
                                                               {3e-7, "300n"}})
        EXPECT_EQ(NumberHelper::ToEngineeringNotation(number), text) << number;
}

TEST_F(Texts, BigNumbersGoAndComeBack) {
    // The pairs in braces are mantissa and exponent, for numbers that a double can't hold.
    // {1.2345, 82} is 12.345 times 1e81, and aa is the 27th step of three digits, so the text
    // starts with 12.34.
    for (auto [number, text] :
         std::initializer_list<std::pair<BigDouble, const char*>>{{0, "0"},
                                                                  {-0.3, "0"},
                                                                  {-5, "-5"},
                                                                  {999.4, "999"},
                                                                  {999.6, "1.000a"},
                                                                  {1234, "1.234a"},
                                                                  {123456, "123.4a"},
                                                                  {-1234567, "-1.234b"},
                                                                  {{1, 78}, "1.000z"},
                                                                  {{1.2345, 82}, "12.34aa"},
                                                                  {{9.9996, 400}, "99.99ecc"}}) {
        std::string written = BigDouble::GetNumString(number);
        // Only the first five characters are compared with the list.
        EXPECT_EQ(written.substr(0, 5), std::string(text).substr(0, 5));
        // What was written has to survive parsing and writing unchanged, though the digits cut off
        // are lost to the number itself.
        EXPECT_EQ(BigDouble::GetNumString(BigDouble::ParseAA(written)), written);
    }
    // A bare E is the fifth letter and so 1e15. Only a sign after it makes it an exponent, which
    // is why "1e+" fails for want of digits.
    EXPECT_EQ(BigDouble::ParseAA("1.5E"), BigDouble(1.5e15));
    EXPECT_EQ(BigDouble::ParseAA("+15"), BigDouble(15));
    EXPECT_THROW(BigDouble::ParseAA("1e+"), Error);
    EXPECT_EQ(vn::I(BigDouble::PowA(10, 401) * 1.5), "Big(1.5e+401)");
    EXPECT_GT(BigDouble::PositiveInfinity, BigDouble(9, 999));
    EXPECT_EQ(BigDouble::ParseAA("1234"), BigDouble(1234));
    EXPECT_EQ(BigDouble::ParseAA("1.5e+400"), BigDouble(1.5, 400));
    EXPECT_EQ(BigDouble::GetNumString(BigDouble::ParseAA("9.999zzzz")), "9.999zzzz");

    // The message quotes the text in lower case, as the parser sees it.
    EXPECT_EQ(FormatErrorOf("1A2"), "잘못된 형식 (글자부 알파벳 아님): 1a2");
    EXPECT_EQ(FormatErrorOf("--"), "잘못된 형식 (알파벳 없음): --");
    EXPECT_NE(FormatErrorOf("abc"), "none");
    EXPECT_NE(FormatErrorOf("1aaaaaa"), "none");  // asks for hundreds of millions of digits

    // Starts at 1 so that the 0 at the end is seen to come from the failed call: a text without
    // digits returns false and also overwrites the caller's value.
    double value = 1;
    EXPECT_TRUE(NumberHelper::TryParseNumString("2b", value));
    EXPECT_EQ(value, 2e6);
    EXPECT_TRUE(NumberHelper::TryParseNumString(" 1,234.5 ", value));
    EXPECT_EQ(value, 1234.5);
    EXPECT_FALSE(NumberHelper::TryParseNumString("b", value));
    EXPECT_EQ(value, 0);
}

TEST_F(Texts, TimesInAllLanguages) {
    struct Case {
        // A plain function pointer. The lambdas below capture nothing, so they fit it, and they
        // supply the second argument that the table has no room for.
        std::string (*text)(int);
        int second;
        const char *korean, *english, *japanese;
    };
    auto simple = [](int s) { return TimeHelper::GetTimeLocalStringSimple(s, false); };
    auto hours = [](int s) { return TimeHelper::GetTimeLocalStringHourSimple(s, false); };
    // The clock leaves out the hours below one hour, and hours run on past 24 where no days are
    // shown. The simple form keeps the two largest units: 86399 seconds lose their 59 seconds, and
    // 90000 become one day and one hour. Its Japanese text is the same as the English one. Past
    // times are cut, so 7199 seconds are still one hour.
    for (const Case& c : std::initializer_list<Case>{
             {TimeHelper::GetTimeString, 59, "00:59", "00:59", "00:59"},
             {TimeHelper::GetTimeString, 3599, "59:59", "59:59", "59:59"},
             {TimeHelper::GetTimeString, 3723, "01:02:03", "01:02:03", "01:02:03"},
             {TimeHelper::GetTimeString, 360000, "100:00:00", "100:00:00", "100:00:00"},
             {TimeHelper::GetTimeLocalString, 59, "59초", "59s", "59秒"},
             {TimeHelper::GetTimeLocalString, 60, "01분00초", "01m 00s", "01分00秒"},
             {TimeHelper::GetTimeLocalString, 93600, "26시00분00초", "26h 00m 00s",
              "26時間00分00秒"},
             {simple, 59, "59초", "59s", "59s"},
             {simple, 61, "01분01초", "01m 01s", "01m 01s"},
             {simple, 86399, "23시59분", "23h 59m", "23h 59m"},
             {simple, 90000, "1일01시", "D-1, 01h", "D-1, 01h"},
             {hours, 90000, "25시00분", "25h 00m", "25h 00m"},
             {TimeHelper::GetPastTimeLocalString, 59, "1분 이내", "Under 1 min", "1分以内"},
             {TimeHelper::GetPastTimeLocalString, 7199, "1시간전", "1 h ago", "1時間前"},
             {TimeHelper::GetShortTimeLocalString, 86400, "1일", "1 d", "1日"}})
        for (auto [language, text] :
             {std::pair(Language::KO, c.korean), std::pair(Language::EN, c.english),
              std::pair(Language::JA, c.japanese)}) {
            LocalizeManager::type = language;
            EXPECT_EQ(c.text(c.second), text) << c.second;
        }
}

TEST_F(Texts, ParticlesFollowTheSound) {
    // The particle depends on whether the word ends in a consonant when spoken. A final L sound is
    // special: it takes 과 like other consonants but 로 like a vowel, as in 서울, L and 7. Letters and
    // digits go by their Korean names, so 10 ends in a consonant and 12 in a vowel. A closing
    // bracket is not taken for the last sound.
    for (auto [word, with, to] :
         std::initializer_list<std::array<const char*, 3>>{{"몬스터", "와", "로"},
                                                           {"골렘", "과", "으로"},
                                                           {"서울", "과", "로"},
                                                           {"A", "와", "로"},
                                                           {"L", "과", "로"},
                                                           {"N", "과", "으로"},
                                                           {"10", "과", "으로"},
                                                           {"12", "와", "로"},
                                                           {"7", "과", "로"},
                                                           {"골렘 (강)", "과", "으로"}}) {
        EXPECT_EQ(KoreanUtil::GetComleteWordByJongsung(word, "과", "와"), with) << word;
        EXPECT_EQ(KoreanUtil::GetComleteWordByJongsung(word, "으로", "로"), to) << word;
    }
    // Read aloud, 5 ends in a vowel and 3 in a consonant, so the object particle differs.
    EXPECT_EQ(KoreanUtil::MustClearFirst("3-5"), "먼저 3-5를 클리어해야 합니다.");
    EXPECT_EQ(KoreanUtil::MustClearFirst("2-3"), "먼저 2-3을 클리어해야 합니다.");
    LocalizeManager::type = Language::EN;
    // Other languages have no particles; the helper returns an empty text, and the sentence comes
    // from a translation of its own.
    EXPECT_EQ(KoreanUtil::GetComleteWordByJongsung("골렘", "과", "와"), "");
    EXPECT_EQ(KoreanUtil::MustClearFirst("3-5"), "Clear 3-5 first.");
}

TEST_F(Texts, LanguageIsChosenOnceAndStored) {
    // Both separators between language and country are understood. The language has to match as a
    // whole, since kok only begins like ko, and one that the game doesn't have becomes English.
    for (auto [system, language] :
         std::initializer_list<std::pair<const char*, Language>>{{"ko_KR", Language::KO},
                                                                 {"pt-BR", Language::PT},
                                                                 {"zh-Hans", Language::Zh_Hant},
                                                                 {"zh-Hant", Language::EN},
                                                                 {"kok_IN", Language::EN},
                                                                 {"de_DE", Language::EN}}) {
        // A stored choice wins over the system's language, so without this the first turn could
        // decide the rest.
        Preferences::DeleteKey("__language__");
        LocalizeManager::Start(system);
        EXPECT_EQ(LocalizeManager::type, language) << system;
    }
    LocalizeManager::ChangeLanguage(Language::JA);
    // The system says Korean, but the language chosen by hand was stored and stays.
    LocalizeManager::Start("ko_KR");
    EXPECT_EQ(LocalizeManager::type, Language::JA);
    EXPECT_EQ(GameConst::GuildRankStrs.at(0), "ギルドマスター");

    // A stored name that is no language is passed over, and the system's language counts again.
    Preferences::SetString("__language__", "Klingon");
    LocalizeManager::Start("th");
    EXPECT_EQ(LocalizeManager::type, Language::TH);
    // A key without a text comes back as it is, so a gap shows on screen instead of failing.
    EXPECT_EQ(LocalizeManager::GetString("no such text"), "no such text");
    // Leaves no stored language behind that would decide the next start.
    Preferences::DeleteKey("__language__");
}
