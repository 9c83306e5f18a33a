/*
 * Checks what the server keeps of the data that a game sends: saves, mails and the log of summons.
 * A test sends a body, often restarts the server so that memory cannot help, and compares the
 * stored record or the next login with what should be there. Requests may be repeated, lost or out
 * of order, and the fixture's number tells the server which request it is looking at.
 */
#include "data/Currencies.h"
#include "server/ServerTest.h"

namespace server {
using Saving = ServerTest;

TEST_F(Saving, WhatWasSavedIsThereAfterARestartAndTheSameBodyAgainChangesNothing) {
    // The values under cu_ win over the ci_ object of the same hero, though that stands later in
    // the body: level 7 remains, not 1.
    const char* keys = R"({"cu_MageR_level": 7, "dia": 12, "upgrade_attack": 3,
        "teamCharacters": "{\"chapter\": [\"MageR\", null, \"PaladinR\"]}",
        "cu_MageR_abilities": "{\"life\": 2.5, \"attack\": 1.5}",
        "ci_MageR": "{\"characterIdx\": 0, \"level\": 1}",
        "quest_dia_1": "{\"level\": 2, \"count\": 4}",
        "ei_2": "{\"uniqueId\": \"sword2\", \"count\": 1, \"characterIdx\": 2}"})";
    // The game sends characterIdx 0 for a hero it has just got, and the server answers with the
    // number it gave. The same body after a restart must lead to number 2 again and not to a
    // second MageR.
    Json numbered = J(R"([{"uniqueId": "MageR", "characterIdx": 2}])");
    EXPECT_EQ(Save(ann, keys)["characters"], numbered);
    Json once = Record(ann);
    Restart();
    EXPECT_EQ(Save(ann, keys)["characters"], numbered);
    EXPECT_EQ(Record(ann), once);

    Json record = Login(ann)["userInfo"], mage = record["myCharacters"][size_t(1)];
    EXPECT_EQ(record["dia"], Json(12));
    EXPECT_EQ(mage["level"], Json(7));
    EXPECT_EQ(mage["abilities"].Text(), R"({"life":2.5,"attack":1.5})");
    // PaladinR is not among her heroes, so the place becomes null, and the team is filled up to
    // five.
    EXPECT_EQ(record["teamCharacters"], J(R"({"chapter": ["MageR", null, null, null, null]})"));
    EXPECT_EQ(record["myQuests"]["dia_1"], J(R"({"level": 2, "count": 4})"));
    EXPECT_EQ(record["myUpgrades"]["attack"]["level"], Json(3));
    // The key ei_2 is a position, so the list has three entries and those before it that hold
    // nothing have the count 0. The size is asserted because the next lines index into it.
    ASSERT_EQ(record["equipments"].Count(), 3u);
    EXPECT_EQ(record["equipments"][size_t(0)]["count"], Json(0));
    EXPECT_EQ(record["equipments"][size_t(2)]["uniqueId"], Json("sword2"));
}

TEST_F(Saving, NobodyHasFewerStarsThanARecruitOfTheSameRank) {
    // The grade 1 is raised to the 5 that TideR comes with, while the 7 of MageR is above that
    // limit and stays.
    Save(ann, R"({"ci_TideR": "{\"grade\": 1}", "ci_MageR": "{\"grade\": 7}"})");
    Json heroes = Login(ann)["userInfo"]["myCharacters"];
    EXPECT_EQ(heroes[size_t(1)]["grade"], Json(5));
    EXPECT_EQ(heroes[size_t(2)]["grade"], Json(7));
    EXPECT_EQ(Record(ann)["myCharacters"], heroes) << "it is saved";
}

TEST_F(Saving, EveryCurrencyIsStillOwnedAtTheNextLogin) {
    Json balances = Json::Object();
    // Each currency gets a different amount, so that two mixed up would be noticed. Those of the
    // purse shown are left out.
    for (int amount = 1; const Currency& currency : Currency::All())
        if (currency.purse != Currency::Purse::shown)
            balances.Set(EnumName(currency.type), amount++);
    Save(ann, balances.Text());
    Restart();
    Json record = Login(ann)["userInfo"];
    for (const auto& [key, amount] : balances.GetFields())
        EXPECT_EQ(record[key], amount) << key;
}

TEST_F(Saving, BadKeysAreSkippedAndTheRestIsKept) {
    // Two fields may differ in the end: gold, the one good key, and dia, where -5 is taken as 0.
    // The other keys fail one by one, for instance by an unknown name, a broken object, a position
    // out of range or a hero she does not have, and none of them may spoil the rest.
    Json expected = Record(ann);
    *expected.Find("gold") = 4;
    *expected.Find("dia") = 0;
    Save(ann, R"({"devGrade": 9, "guildIdx": 1, "userNickName": "x", "attendanceDay": 99,
        "totalPurchasedCash": 1, "dia": -5, "ingot": "many", "clearedChapterNum": 12345,
        "ci_Yeti": "{}", "ci_MageR": "{", "cu_MageR_level": 5, "cu_": 1, "upgrade_none": 1,
        "ei_0": "{\"uniqueId\": \"none\"}", "ei_-1": "{\"uniqueId\": \"sword1\"}",
        "ei_99999999": "{\"uniqueId\": \"sword1\"}", "teamCharacters": "{}",
        "quest_a": "{\"level\": [[[[[[[[[[[[[[[[[1]]]]]]]]]]]]]]]]]}",
        "profileImageId": "Yeti", "calledTitleKey": "<b>", "gold": 4})");
    EXPECT_EQ(Record(ann), expected);
}

TEST_F(Saving, NoAccountFillsTheDiskWithQuests) {
    Json quests = Json::Object();
    // Of these 6,000 the first 5,000 fit. The limit holds back new quests, not changes to those
    // already there.
    for (int i = 0; i < 6'000; ++i)
        quests.Set("quest_" + std::to_string(i), R"({"level": 1, "count": 1})");
    Save(ann, quests.Text());
    EXPECT_EQ(Record(ann)["myQuests"].Count(), 5'000u);
    Save(ann, R"({"quest_0": "{\"level\": 2}", "quest_7000": "{}"})");
    Json kept = Record(ann)["myQuests"];
    EXPECT_EQ(kept["0"]["level"], Json(2)) << "those it has still go on";
    EXPECT_FALSE(kept.Has("7000"));
}

TEST_F(Saving, AMailComesOncePerSessionUntilItIsClaimed) {
    Json mail = Do(ann, "/rewardCouponCode", J(R"({"couponCode": "BRANNIC"})"))["mail"];
    EXPECT_EQ(mail["rewards"][size_t(0)]["amount"], Json(1000));
    EXPECT_EQ(Do(ann, "/checkUpdate").Count(), 2u) << "only success and the time";
    // Which mails a session has seen is held in memory, so after the restart the unclaimed one is
    // sent again.
    Restart();
    EXPECT_EQ(Do(ann, "/checkUpdate")["allMails"][size_t(0)], mail);

    // The list of claimed mails is itself JSON text inside the body, hence the call of Text.
    Json claim = Json::Object({{"mails", Json::Array({mail["mailIdx"]}).Text()}});
    Do(NewGuest(), "/saveGameData", claim);
    EXPECT_EQ(Do(ann, "/getMails")["allMails"].Count(), 2u) << "nobody claims another's mail";
    Do(ann, "/saveGameData", claim);
    EXPECT_EQ(Do(ann, "/getMails")["allMails"].Count(), 1u);
    Later(30 * day);
    EXPECT_EQ(Do(ann, "/getMails")["allMails"], Json::Array());
    // The coupon stays used even when its mail is claimed and the rest have expired.
    EXPECT_EQ(Outcome(Ask(ann, "/rewardCouponCode", R"({"couponCode": "BRANNIC"})")),
              reasons::couponUsed);
}

TEST_F(Saving, AMailInAReplyThatWasLostComesAgain) {
    // With true the server learns that the reply was not delivered. With false it believes it was,
    // and the repeated request is its one sign of the loss; the coupon must then bring the mails
    // and not a refusal.
    for (bool noticed : {true, false}) {
        Guest guest = NewGuest();
        Ask(guest, "/rewardCouponCode", R"({"couponCode": "BRANNIC"})", noticed);
        EXPECT_EQ(
            Do(guest, "/rewardCouponCode", J(R"({"couponCode": "BRANNIC"})"))["allMails"].Count(),
            2u);
    }
}

TEST_F(Saving, AnIdleGameIsNotToldEverythingAgainAndAgain) {
    Do(ann, "/checkEventAndNotice");
    Later(20);
    EXPECT_EQ(Do(ann, "/checkEventAndNotice").Count(), 2u) << "only success and the time";
}

TEST_F(Saving, ACopyThatWasHeldUpOnItsWayChangesNothing) {
    Json attack = J(R"({"type": "attack"})");
    // The number stays set after the call, so the Record that follows goes out under it as well.
    auto ask = [&](const char* as, std::string_view path, const Json& body) {
        number = as;
        return Do(ann, path, body);
    };
    ask("1", "/saveGameData", J(R"({"gold": 1})"));
    Json end = ask("2", "/getBuff", attack)["myDateTime"];
    ask("5", "/saveGameData", J(R"({"gold": 2})"));
    Restart();
    // The copy is answered like a success, so that the game stops sending it, but the gold stays
    // 2. The second copy likewise must not lengthen the buff. Both hold after a restart, so the
    // handled numbers are not kept in memory alone.
    EXPECT_TRUE(ask("1", "/saveGameData", J(R"({"gold": 1})")).Has("savedDateTime"));
    EXPECT_EQ(ask("2", "/getBuff", attack)["myDateTime"], end);
    EXPECT_EQ(Record(ann)["gold"], Json(2));
    EXPECT_EQ(Record(ann)["myDateTimes"], end);
    // This one was overtaken, but never handled.
    ask("4", "/saveGameData", J(R"({"dia": 7})"));
    EXPECT_EQ(Record(ann)["dia"], Json(7));
    // A long queue that the last save of a session overtakes is handled to its first request.
    ask("200", "/saveGameData", J(R"({"gold": 9})"));
    // All hundred numbers below 200 are still open when it has been handled, so each of them
    // counts. Once done, 199 is a copy like any other.
    for (int next = 100; next < 200; ++next)
        ask(std::to_string(next).c_str(), "/saveGameData", Json::Object({{"ingot", next}}));
    EXPECT_EQ(Record(ann)["ingot"], Json(199));
    ask("199", "/saveGameData", J(R"({"ingot": 1})"));
    EXPECT_EQ(Record(ann)["ingot"], Json(199));

    // On leaving, a game says once more what has had no answer.
    ask("210", "/saveGameData", J(R"({"gold": 11, "logout": true})"));
    // Number 210 has already repeated what 209 wanted, so the late 209 must not put the older gold
    // back.
    ask("209", "/saveGameData", J(R"({"gold": 10})"));
    EXPECT_EQ(Record(ann)["gold"], Json(11));

    number = "300";
    Login(ann);
    for (int next = 301; next < 400; ++next)
        ask(std::to_string(next).c_str(), "/saveGameData", Json::Object({{"gold", next}}));
    // Still known as handled after 98 further requests, or gold would fall from 399 to 301.
    ask("301", "/saveGameData", J(R"({"gold": 301})"));
    EXPECT_EQ(Record(ann)["gold"], Json(399));
}

TEST_F(Saving, SummonsAreCountedFromTheLogOnceEach) {
    Do(ann, "/changeLanguage", J(R"({"language": "EN"})"));
    // The log names heroes in the language of the game, so the server has to find its own ids from
    // the English names.
    std::string heroes =
        Translate("토비", "EN") + ", " + Translate("레온", "EN") + ", " + Translate("토비", "EN");
    auto row = [](const char* type, const char* paid, const std::string& result) {
        return Json::Array({"1", "소환", type, "", "", paid, 0, -1, 1, 10, 0, 0, result, 0});
    };
    Json log = Json::Object(
        {{"array", Json::Array({row("영웅", "무료보석", heroes), row("영웅", "유료보석", heroes),
                                row("무기", "무료보석", Translate("단추 검", "EN"))})}});
    Do(ann, "/userLogArray", log);
    // The same log again must add nothing. The result holds one hero row's worth, 2 and 1; both
    // rows counted twice would give 8 and 4.
    Do(ann, "/userLogArray", log);
    Later(day);
    Json history =
        Do(ann, "/getSummonHistory", J(R"({"type": "yesterday"})"))["summonHistoryInfos"];
    EXPECT_EQ(history["equipmentSub1"], J(R"({"ArcherR": 2, "WarriorR": 1})"));
    EXPECT_EQ(history["equipmentSub2"], J(R"({"1": 1})"));
    // Without a type the present day is meant, and the summons belong to the day before.
    EXPECT_EQ(Do(ann, "/getSummonHistory")["summonHistoryInfos"]["equipmentSub1"], Json::Object());
}

}  // namespace server
