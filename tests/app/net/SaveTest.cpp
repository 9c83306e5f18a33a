/*
 * Checks when the game's changes are sent to the server, what a save holds and what follows when
 * one fails. Changes are gathered under their keys and go out together after eight seconds, while
 * gems, dates and leaving the window send them at once. The tests set values, let the game run and
 * compare the paths and bodies the server received. The last one covers what a wipe leaves on the
 * device.
 */
#include <gmock/gmock.h>

#include "app/net/NetworkGround.h"
#include "engine/input/Input.h"
#include "engine/res/Preferences.h"

using testing::ElementsAre;
using testing::HasSubstr;

using Saving = NetworkGround;

TEST_F(Saving, OneRequestCarriesTheChangesOfEightSeconds) {
    Saves().SetString("ei_3", "first");
    Saves().SetString("eu_3", "second");
    Run(7);
    // Setting a key again replaces its value but doesn't restart the wait: 7.9 seconds after the
    // first change nothing has been sent, at 8.2 it has.
    Saves().SetString("ei_3", "third");
    Saves().SetLong("gold", 1);
    // This is 2^53 + 1, which a double can't hold, so a detour through one would show.
    Saves().SetLong("gold", 9'007'199'254'740'993);
    Saves().SetInt("dice", 2);
    Network().ReqInfoUserLog({.eventName = "구매", .resourceType = "유료보석"});
    Run(0.9);
    EXPECT_EQ(server.TakePaths(), "");
    Run(0.3);
    auto sent = server.Take();
    ASSERT_EQ(sent.size(), 2u);
    std::vector<std::string> keys;
    for (const Json::Field& field : sent[0].body.GetFields())
        keys.push_back(field.name);
    // Only the first nine fields are compared. The changed keys stand in reverse order of their
    // first setting, so the second value for ei_3 didn't move it to the front.
    keys.resize(9);
    EXPECT_THAT(keys, ElementsAre("savedDateTime", "savedCombatDateTime", "powerAll", "power5",
                                  "power1", "dice", "gold", "eu_3", "ei_3"));
    EXPECT_EQ(sent[0].body["gold"].AsLong(), 9'007'199'254'740'993);
    EXPECT_GT(sent[0].body["power5"].AsNumber(), 0);
    EXPECT_EQ(sent[1].body["array"].Items()[0].Items()[13].AsInt(), Record().AllDia());
    EXPECT_EQ(Record().savedDateTime.ToString("HH:mm zzz"), "12:00 +09:00");
}

TEST_F(Saving, GemsDatesAndLeavingTheWindowDoNotWait) {
    for (const auto& change : std::vector<std::function<void()>>{
             [] { Saves().SetInt("dia", 1); }, [] { Saves().SetDateTime("day"); },
             [] {
                 Saves().SetInt("dice", 1);
                 // The shorter wait wins: asking for one second afterwards must not put off a save
                 // due in 0.01.
                 Saves().SetRemainSaveTime(0.01f);
                 Saves().SetRemainSaveTime(1);
             },
             [] {
                 Saves().SetInt("dice", 1);
                 AppEvents::eventPause(true);
             }}) {
        change();
        Run(0.06);
        EXPECT_EQ(server.TakePaths(), "/saveGameData");
    }
}

TEST_F(Saving, AQuietGameAsksForNewsEveryTwentySeconds) {
    Run(19.9);
    EXPECT_EQ(server.TakePaths(), "");
    // Brings the total to 40.2 seconds, enough for the second question but not for a third.
    Run(20.3);
    EXPECT_EQ(server.TakePaths(), "/checkEventAndNotice /checkEventAndNotice");
}

TEST_F(Saving, ARefusedSaveEndsTheGame) {
    server.Script("/saveGameData", {Json::Object({{"success", false}})});
    Saves().SetInt("dia", 1);
    Run(0.1);
    EXPECT_THAT(Notice(), HasSubstr("오류 발생으로"));
    // After the refusal a new change no longer leads to a save, not even one of gems.
    Saves().SetInt("dia", 2);
    EXPECT_FALSE(Saves().CheckSaveDataForServer());
}

// The reply must bring the date of the save; success alone is logged as an error and stops the
// game.
TEST_F(Saving, ASuccessWithoutItsDateEndsTheGame) {
    server.Script("/saveGameData", {Json::Object({{"success", true}})});
    Saves().SetInt("dia", 1);
    Run(0.1);
    EXPECT_THAT(TakeError(), HasSubstr("date"));
    EXPECT_THAT(Notice(), HasSubstr("오류 발생으로"));
}

TEST_F(Saving, AWipeKeepsWhatBelongsToTheDevice) {
    Record().adPushAgree = 1;
    // The consent to advertising is written back only when both flags are set. The save decides
    // alone whether the pending dice are sent before the wipe.
    for (auto [save, reserve] : {std::pair{false, true}, {true, false}, {true, true}}) {
        Preferences::DeleteAll();
        for (const char* key :
             {"__loginKey__", "__serverId__", "_FBUser_Email", "__formerAccounts__"})
            Preferences::SetString(key, "kept?");
        Preferences::SetFloat("__music__", 0.5f);
        Saves().SetInt("dice", 1);
        Saves().DeleteAll(save, reserve);
        Run(0.1);
        EXPECT_EQ(server.TakePaths(), save ? "/saveGameData" : "");
        EXPECT_EQ(Preferences::HasKey("__adPushAgree__"), save && reserve);
        EXPECT_EQ(Preferences::GetString("__serverId__"), "kept?");
        // 0.5 is the music volume that was kept, and the other 1 is the sound volume, which this
        // test never sets.
        EXPECT_EQ(Preferences::GetFloat("__music__") + Preferences::GetFloat("__sound__"), 1.5f);
        for (const char* key :
             {"__loginKey__", "_FBUser_Email", "__gdprAgree__", "__formerAccounts__"})
            EXPECT_FALSE(Preferences::HasKey(key)) << key;
    }
}
