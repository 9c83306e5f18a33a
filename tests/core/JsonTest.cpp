/*
 * Checks how Json values are parsed, changed and written, largely by comparing the written text
 * with the exact text expected. Values are read back through members, the GetField functions or
 * FJson, so a change on either the reading or the writing side shows. The tests share no state.
 */
#include "core/io/Json.h"

#include <gtest/gtest.h>

#include "core/Error.h"
#include "core/io/Formatter.h"

TEST(Json, KeepsOrderAndMovesASetFieldToTheEnd) {
    // A repeated name leaves one field with the later value, at the place of the later one: b ends
    // up as 2, behind a. The comment inside the text is skipped.
    Json json = Json::Parse(R"({"b": 1, /* the first counts */ "a": [true, null, "x\n"], "b": 2})");
    EXPECT_EQ(json.Text(), R"({"a":[true,null,"x\n"],"b":2})");
    json.Set("a", 0.5).Set("c", Json::Object({{"d", "é"}}));
    EXPECT_EQ(json.Text(), R"({"b":2,"a":0.5,"c":{"d":"é"}})");
    EXPECT_EQ(Json::Parse(json.Text()), json);
    EXPECT_TRUE(json.Remove("b"));
    EXPECT_FALSE(json.Has("b"));
    // A field may be set by its own name, as one reads it from the object.
    Json one = Json::Object({{"a name too long to be kept inside its text", 1}});
    one.Set(one.GetFields().front().name, 2);
    EXPECT_EQ(one.Text(), R"({"a name too long to be kept inside its text":2})");
}

TEST(Json, FieldsOfAnotherKindReadAsNothing) {
    Json json = Json::Parse(
        R"({"n": 2.9, "m": -2.9, "text": "7", "big": 9007199254740993, "odd": 16777217,
            "huge": 1e300})");
    EXPECT_EQ(GetFieldInt(json, "n"), 2);
    EXPECT_EQ(GetFieldInt(json, "m"), -2);
    // The default stands in for an absent field only; a field of the wrong kind gives 0 or an
    // empty text instead.
    EXPECT_EQ(GetFieldInt(json, "text", 5), 0);
    EXPECT_EQ(GetFieldInt(json, "absent", 5), 5);
    EXPECT_EQ(GetFieldInt(json, "huge"), 2147483647);
    EXPECT_EQ(GetFieldInt(json, "odd"), 16777217);
    EXPECT_EQ(GetFieldNumber(json, "odd"), 16777217);
    // 9007199254740993 is 2^53 + 1, which a double cannot hold, so the number must not pass
    // through one on its way.
    EXPECT_EQ(GetFieldLong(json, "big"), 9007199254740993);
    EXPECT_EQ(GetFieldString(json, "n", "none"), "");
    EXPECT_EQ(GetFieldString(json, "absent", "none"), "none");
    EXPECT_TRUE(GetFieldArray(json, "absent").empty());
    EXPECT_EQ(GetFieldArray(json, "absent", false), nullptr);
}

TEST(Json, ANumberComesBackToTheLastDigit) {
    for (double number : {210537.54238043778, 915412.7735439303, -1.2345678901234567e-89}) {
        EXPECT_EQ(Json::Parse(Json(number).Text()).AsNumber(), number);
        EXPECT_EQ(Json::Parse(Json::Array({number}).Text()), Json::Array({number}));
    }
}

// The names of some computers are no UTF-8, and their players want to log in as well.
TEST(Json, WhatItWritesCanAlwaysBeRead) {
    // Each bad byte becomes a U+FFFD of its own, so the cut-off pair EC 95 gives two.
    for (auto [text, read] : {std::pair("caf\xE9 \xFF\xFF", "caf\uFFFD \uFFFD\uFFFD"),
                              {"half \xEC\x95", "half \uFFFD\uFFFD"},
                              {"안녕, 𠮷 \x01\"\\", "안녕, 𠮷 \x01\"\\"}}) {
        Json written = Json::Object({{"deviceModel", text}});
        EXPECT_EQ(Json::Parse(written.Text())["deviceModel"].AsText(), read);
    }
}

namespace {
struct Visit : PacketData<Visit> {
    FIELDS(Visit, day)
    DateTime day;
};
}  // namespace

TEST(Json, APlainDateKeepsWhatItsClockShows) {
    const char* text = R"({"day":"2026-01-05 12:00:00"})";
    const auto visit = FJson::Deserialize<Visit>(text);
    // A date without a zone gets offset zero, not that of the machine.
    EXPECT_EQ(visit.day.Offset(), TimeSpan());
    EXPECT_EQ(visit.ToString(), text);
}

TEST(Json, SaysWhereATextIsBroken) {
    for (const char* text : {"", "{", "{\"a\":}", "[1] 2", "nul"})
        EXPECT_THROW(Json::Parse(text), Error) << text;
    Json json = 1;
    // A failed TryParse leaves the caller's value as it was.
    EXPECT_FALSE(Json::TryParse("[1,", json));
    EXPECT_EQ(json, Json(1));
}
