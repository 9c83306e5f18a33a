#include "engine/res/Resources.h"
#include "server/ServerTest.h"

namespace server {
using Account = ServerTest;

TEST_F(Account, OnlyItsKeyOpensItAndOnlyTheLastLoginPlays) {
    Save(ann, R"({"gold": 9007199254740993})");
    Guest thief = ann, before = ann;
    thief.loginKey = NewGuest().loginKey;
    EXPECT_EQ(Outcome(Login(thief)), reasons::loginBad);
    EXPECT_EQ(Outcome(Login(thief, J(R"({"language": "JA"})"))),
              "ログイン情報が正しくありません。");

    FakePeer device;
    Connect(ann, device);
    Json reply = Login(ann);
    EXPECT_EQ(reply["first"], Json(false));
    EXPECT_EQ(reply["userInfo"]["gold"].AsLong(), 9007199254740993);
    EXPECT_THAT(device.frames, testing::Contains(R"(42/game,["duplicateConnect"])"));
    EXPECT_TRUE(device.closed);
    EXPECT_EQ(Outcome(Ask(before, "/saveGameData", R"({"gold": 1})")), "duplicateConnect");
    // Made-up players have no token, and an empty one is not theirs either.
    EXPECT_EQ(Outcome(Ask({.userIdx = 5, .token = "", .userId = "", .loginKey = ""}, "/chat")),
              "duplicateConnect");

    game.reset();
    std::string stored = ReadWholeFile(folder.path / "server.db").value();
    EXPECT_NE(stored.find(ann.userId), stored.npos);
    EXPECT_EQ(stored.find(ann.token), stored.npos);
    EXPECT_EQ(stored.find(ann.loginKey), stored.npos);
}

TEST_F(Account, ASignInBelongsToOneAccountAndAPublicIdDoesNotGiveItAway) {
    Json link = J(R"({"firebaseId": "f-ann", "loginType": "AppleId"})");
    Do(ann, "/linkFirebaseIdSetting", link);
    Do(ann, "/linkFirebaseIdSetting", link);
    EXPECT_EQ(Outcome(Ask(NewGuest(), "/linkFirebaseIdSetting", link)), reasons::linked);

    Json who = Json::Object({{"userId", ann.userId}, {"language", "KO"}});
    EXPECT_EQ(Do({}, "/getFirebaseUser", who)["accountExist"], Json(false));
    EXPECT_EQ(Outcome(Ask({}, "/linkFirebaseIdTitle", Json(who).Set("firebaseId", "f-thief"))),
              reasons::loginBad);
    EXPECT_EQ(Do({}, "/getFirebaseUser", who.Set("loginKey", ann.loginKey))["_FBUser_ProviderId"],
              Json("apple.com"));
    EXPECT_EQ(Do({}, "/checkFirebaseId", link)["loginKey"], Json(ann.loginKey));
    Guest otherDevice;
    Login(otherDevice, link);
    EXPECT_EQ(otherDevice.userIdx, ann.userIdx);
}

TEST_F(Account, OnlyTheLatestKeyMovesItAndGuessingIsSlowedDown) {
    Json oldKey = Do(ann, "/getAuthKey"), key = Do(ann, "/getAuthKey");
    EXPECT_EQ(Record(ann)["authKey"], key["authKey"]);
    Guest bob = NewGuest();
    EXPECT_EQ(Outcome(Ask(bob, "/loadData", R"({"authKey": ""})")), reasons::keyBad);
    for (int i = 0; i < 4; ++i)
        EXPECT_EQ(Outcome(Ask(bob, "/loadData", oldKey)), reasons::keyBad);
    EXPECT_EQ(Outcome(Ask(bob, "/loadData", key)), reasons::tooEarly);
    Later(minute);
    EXPECT_EQ(Do(bob, "/loadData", key)["loginKey"], Json(ann.loginKey));
}

TEST_F(Account, NamesAreTakenAsTypedOrNotAtAll) {
    Do(NewGuest(), "/changeNick", J(R"({"newNickName": "Bob"})"));
    EXPECT_EQ(
        Do(ann, "/changeNick", J(R"({"newNickName": " 열두 글자까지 됩니다! "})"))["mail"]["title"],
        Json("창단 선물"));
    for (auto [name, outcome] : std::initializer_list<std::pair<const char*, std::string_view>>{
             {"열두 글자까지 됩니다!", "ok"},
             {"열두 글자까지 됩니다! ", reasons::nameSame},
             {"  ", reasons::nameEmpty},
             {"bOB", reasons::nameTaken},
             {"1234567890123", reasons::nameBad},
             {"<b>Ann", reasons::nameBad},
             {"[GM]Ann", reasons::nameBad},
             {"Ann😀", reasons::nameBad},
             {"B\u200bob", reasons::nameBad},
             {"\uFFFC", reasons::nameBad},
             {"Player1003", reasons::nameBad},
             {"PIayer1003", reasons::nameBad}})
        EXPECT_EQ(Outcome(Ask(ann, "/changeNick", Json::Object({{"newNickName", name}}))), outcome)
            << name;
    EXPECT_EQ(Record(ann)["nickChangeCount"], Json(1));
}

TEST_F(Account, AGuestGoesAtOnceAndOthersWhenTheirDaysOfGraceAreOver) {
    Do(ann, "/removeAccount", J(R"({"gdpr": false})"));
    EXPECT_TRUE(Save(ann, R"({"gold": 5})").Has("savedDateTime"));
    EXPECT_EQ(Login(ann, J(R"({"gdprAgree": 1})"))["first"], Json(true));

    // The European rules leave nothing to restore.
    Do(ann, "/removeAccount", J(R"({"gdpr": true})"));
    Later(7 * day + 12 * hour - 1);
    EXPECT_EQ(Login(ann)["userInfo"]["removeAccountState"], Json(1));
    Later(1);
    EXPECT_EQ(Login(ann)["first"], Json(true));

    Do(ann, "/linkFirebaseIdSetting", J(R"({"firebaseId": "f"})"));
    Do(ann, "/removeAccount");
    Do(ann, "/restoreAccount");
    Later(40 * day);
    EXPECT_EQ(Login(ann)["userInfo"]["removeAccountState"], Json(0));
}

TEST_F(Account, AGuestsGameThatWasGivenUpIsGoneWithTheNextLogin) {
    for (Guest next : {ann, Guest()}) {
        Guest guest = NewGuest();
        Login(next, Json::Object({{"givenUpGuest", Json::Object({{"userId", guest.userId},
                                                                 {"loginKey", guest.loginKey}})}}));
        EXPECT_EQ(Login(guest)["first"], Json(true));
    }
}

TEST_F(Account, AClockThatRunsAheadTakesNoCharacterFromWhoAskedForItsRemoval) {
    Json link = J(R"({"firebaseId": "f"})");
    Do(ann, "/linkFirebaseIdSetting", link);
    Do(ann, "/removeAccount");
    const Guest before = ann;
    for (Time ahead : {31 * day, 31 * day, 3650 * day}) {
        Later(ahead);
        game->Tick();
        EXPECT_EQ(Outcome(Ask(NewGuest(), "/linkFirebaseIdSetting", link)), reasons::linked);
        Guest otherDevice;
        Login(otherDevice, link);
        EXPECT_EQ(otherDevice.userId, before.userId);
        Json record = Login(ann)["userInfo"];
        EXPECT_EQ(record["userId"], Json(before.userId));
        // Else the game shows a removal that is complete, and no way back.
        EXPECT_GT(ParseDate(record["removeAccountTime"].AsText()).value() + 31 * day, now);
    }
    Later(-3712 * day);
    EXPECT_EQ(Login(ann)["userInfo"]["removeAccountTime"], Json(DateText(now)));
    Do(ann, "/restoreAccount");
    EXPECT_EQ(Login(ann)["userInfo"]["removeAccountState"], Json(0));
    EXPECT_EQ(ann.userId, before.userId);
}

TEST_F(Account, ComesBackWithTheNewerCopyOfTheDatabase) {
    auto file = folder.path / "server.db";
    auto exchange = [&](const std::string& copy) {
        game.reset();
        std::string now = ReadWholeFile(file).value();
        if (!copy.empty())
            WriteWholeFile(file, copy);
        Restart();
        return now;
    };
    std::string older = exchange("");
    Guest bob = NewGuest(), other = NewGuest();
    Save(bob, R"({"gold": 5})");
    auto accounts = [](const Guest& guest, const std::string& key) {
        return Json::Object(
            {{"formerAccounts",
              Json::Array({Json::Object({{"userId", guest.userId}, {"loginKey", key}})})}});
    };

    std::string newer = exchange(older);
    Guest meanwhile = bob;
    EXPECT_EQ(Login(meanwhile, accounts(bob, bob.loginKey))["first"], Json(true));
    exchange(newer);
    Guest back = meanwhile, thief = meanwhile;
    EXPECT_EQ(Login(back, accounts(bob, bob.loginKey))["userInfo"]["gold"], Json(5));
    EXPECT_EQ(back.userId, bob.userId);
    EXPECT_EQ(Login(thief, accounts(other, bob.loginKey))["first"], Json(true));

    // The old copy has given his number to this one, and the key must not come with it.
    EXPECT_EQ(meanwhile.userIdx, bob.userIdx);
    Guest neighbour = bob;
    neighbour.loginKey = meanwhile.loginKey;
    EXPECT_EQ(Outcome(Login(neighbour)), reasons::loginBad);
}

TEST(FirstRecord, BecomesTheFirstAccountOnlyAndOnlyOnce) {
    ServerGround ground;
    ground.options.records = {"assets/records/tutorial-done.json"};
    ground.Restart();
    Guest tobi = ground.NewGuest();
    EXPECT_EQ(ground.Record(tobi)["myCharacters"].Count(), 3u);
    ground.Ask(tobi, "/saveGameData", R"({"gold": 1})");
    ground.Restart();
    EXPECT_EQ(ground.Login(tobi)["userInfo"]["gold"], Json(1));
    EXPECT_EQ(ground.Record(ground.NewGuest())["myCharacters"].Count(), 1u);
}

TEST(FirstRecord, MayLeadAMadeUpGuildAndHaveBeenAway) {
    ServerGround ground;
    ground.options.records = {ground.folder.path / "record.json"};
    WriteWholeFile(ground.options.records[0],
                   R"({"guildRank": 0, "userInfo": {"userNickName": "Tobi",
        "guildIdx": 2, "clearedChapterNum": 10100, "savedCombatDateTime": "2026-01-05 09:00:00"}})");
    ground.Restart();
    Guest tobi = ground.NewGuest();
    EXPECT_EQ(ground.Ask(tobi, "/getGuildInfo")["guildInfo"]["masterName"], Json("Tobi"));
    EXPECT_EQ(ground.Ask(tobi, "/getOffLineCombatTime")["elapsedTime"].AsNumber(), 3 * hour);
}

}  // namespace server
