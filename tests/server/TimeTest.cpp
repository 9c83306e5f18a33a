/*
 * Moves the simulated clock forward, backward and across midnight and checks what the server makes
 * of days, waits, mails and accounts. The run starts at noon on 5 January 2026, a Monday, in
 * Korean time (+09:00). Attendance and rest take two steps: a question whose reply tells what is
 * due, and a later save that takes it. Deleting what is over needs more than a jump of the clock,
 * so tests that expect it also run through whole days with RunForDays.
 */
#include "server/ServerTest.h"
#include "server/store/ChatLines.h"
#include "server/store/SureClock.h"

namespace server {
class Clockwork : public ServerTest {
protected:
    // Plays the clock minute by minute straight into the database while the server is closed, then
    // reopens it and ticks once. The inner block has to commit and close its connection before
    // Restart opens the server again. The loop includes both ends, 1441 calls for one day, and
    // leaves now a minute past the end.
    void RunForDays(int days) {
        game.reset();
        {
            Database db(folder.path / "server.db");
            Database::Transaction running(db);
            for (Time end = now + days * day; now <= end; now += minute)
                SurelyPast(db, now);
            running.Commit();
        }
        Restart();
        game->Tick();
    }
    Time LatestClock() {
        Database db(folder.path / "server.db");
        return server::LatestClock(db, 0);
    }
};

TEST_F(Clockwork, ADayIsTakenOverOnlyWhenTheGameHasResetItsOwn) {
    Json first = Do(ann, "/checkAttendance");
    EXPECT_EQ(first["passSeason"]["season"], Json(14));
    EXPECT_EQ(first["serverEvent"]["season"], Json(27));
    // The day has been offered but no save has taken it, so a login still shows the old season,
    // and the same question gets the same answer.
    EXPECT_EQ(Login(ann)["userInfo"]["passSeason"]["season"], Json(0)) << "after a crash";
    EXPECT_EQ(Attend(ann)["updateUserInfo"], first["updateUserInfo"]);
    Save(ann, R"({"dateTime_lastAttendanceClientDate": 1})");
    EXPECT_EQ(Record(ann)["attendanceDay"], Json(1));
    EXPECT_NE(Outcome(Ask(ann, "/checkAttendance")), "ok");

    // The game's clock is a little ahead.
    Later(12 * hour - 5);
    // It is 23:59:55 on 5 January, yet the answer is already the day that begins at midnight.
    Json second = Attend(ann);
    EXPECT_EQ(second["updateUserInfo"],
              J(R"({"lastAttendanceDate": "2026-01-06T00:00:00+09:00", "attendanceDay": 2})"));
    for (const char* absent : {"passSeason", "serverEvent", "isNewWeek", "isNewMonth"})
        EXPECT_FALSE(second.Has(absent)) << absent;
    EXPECT_EQ(Record(ann)["sevenDayNum"], Json(2));

    Later(14 * day);
    Json third = Attend(ann);
    EXPECT_EQ(third["serverEvent"]["season"], Json(28));
    EXPECT_THAT(third["serverEvents"].Text(), testing::HasSubstr("roulette"));
    EXPECT_TRUE(third.Has("isNewWeek") && !third.Has("passSeason") && !third.Has("isNewMonth"));
}

TEST_F(Clockwork, ADayCountsThoughTheNextBeginsBeforeItIsSaved) {
    Do(ann, "/checkAttendance");
    // Two separate questions with no save between them count as two days. In the next test the
    // second question repeats the number of the first, and the result is one day.
    Later(day);
    Attend(ann);
    Save(ann, R"({"dateTime_lastAttendanceClientDate": 1})");
    EXPECT_EQ(Record(ann)["attendanceDay"], Json(2));
    EXPECT_EQ(Record(ann)["sevenDayNum"], Json(2));
}

TEST_F(Clockwork, ADayThatTheGameNeverHeardOfDoesNotCount) {
    // Asking again under the same number a day later means that the first answer did not arrive,
    // so the save accounts for one day.
    number = "1";
    Do(ann, "/checkAttendance");
    Later(day);
    Do(ann, "/checkAttendance");
    number = "2";
    Save(ann, R"({"dateTime_lastAttendanceClientDate": 1})");
    EXPECT_EQ(Record(ann)["attendanceDay"], Json(1));
}

TEST_F(Clockwork, APurchaseBetweenTheNewDayAndItsSaveCountsForTheNewDay) {
    Attend(ann);
    Save(ann, R"({"dateTime_lastAttendanceClientDate": 1})");
    Later(day);
    Do(ann, "/buyProduct", J(R"({"productId": "hot_gold"})"));
    Attend(ann);
    // hot_gold was bought before the new day was taken and goes with the old one. The save after
    // this purchase must not begin the day again, or random0_0 would be lost as well.
    Do(ann, "/buyProduct", J(R"({"productId": "random0_0"})"));
    Save(ann, R"({"dateTime_lastAttendanceClientDate": 1})");
    EXPECT_EQ(Record(ann)["periodProducts"], J(R"({"random0_0": 1})"));
}

TEST_F(Clockwork, EveryDayButTheFirstBringsAKeyForEachDungeon) {
    auto mails = [&] { return Do(ann, "/getMails")["allMails"]; };
    Attend(ann);
    size_t before = mails().Count();
    Later(day);
    Attend(ann);
    Save(ann, R"({"dateTime_lastAttendanceClientDate": 1})");
    ASSERT_EQ(mails().Count(), before + 1);
    for (const char* key :
         {"arcadeTicket", "vrTicket", "dungeonTicket", "defenseTicket", "bossTicket"})
        EXPECT_THAT(mails()[size_t(0)].Text(), testing::HasSubstr(key));
}

TEST_F(Clockwork, ASaveAcrossMidnightDoesNotSwallowTheNewDay) {
    Later(12 * hour - 20);
    Do(ann, "/checkAttendance");
    // Asked at 23:59:40 and saved at 00:00:10, the day is dated by the question. Dated by the
    // save, it would use up 6 January, and the next attendance could not be day 2.
    Later(30);
    Save(ann, R"({"dateTime_lastAttendanceClientDate": 1})");
    EXPECT_EQ(Record(ann)["lastAttendanceClientDate"], Json("2026-01-05T23:59:40+09:00"));
    EXPECT_EQ(Attend(ann)["updateUserInfo"]["attendanceDay"], Json(2));
}

TEST_F(Clockwork, RestIsOwedUntilTheSaveThatPaysIt) {
    auto owed = [&] { return Do(ann, "/getOffLineCombatTime")["elapsedTime"].AsNumber(); };
    Later(hour);
    EXPECT_EQ(owed(), 0) << "before the first stage is cleared";
    Save(ann, R"({"clearedChapterNum": 10100})");
    Later(2 * hour);
    EXPECT_EQ(Login(ann)["userInfo"]["savedCombatDateTime"], Json(DateText(now - 2 * hour)));
    Save(ann, R"({"gold": 1})");  // overtakes the question
    EXPECT_EQ(owed(), 2 * hour);
    // A login cancels the answer given before it, so the next save pays nothing and the two hours
    // are still owed. The save after the following answer takes them.
    Login(ann);  // after a crash
    Save(ann, R"({"gold": 1})");
    EXPECT_EQ(owed(), 2 * hour);
    Save(ann, R"({"gold": 500})");
    EXPECT_EQ(owed(), 0);
    Later(2 * hour);
    number = "7";
    EXPECT_EQ(owed(), 2 * hour);
    // heard names the last reply that the game has received. A save that has heard 6 cannot
    // include the rest told in reply 7, so the debt stays. The one that has heard 9 settles it.
    number = "8", heard = "6";
    Save(ann, R"({"gold": 501})");  // while the game still waits for the answer
    number = "9", heard = "8";
    EXPECT_EQ(owed(), 2 * hour);
    number = "10", heard = "9";
    Save(ann, R"({"gold": 900})");
    number = heard = "";
    EXPECT_EQ(owed(), 0);
    Later(3 * day);
    EXPECT_EQ(owed(), 12 * hour);
    EXPECT_EQ(Do(ann, "/getAdventureTime")["elapsedTime"].AsNumber(), 12 * hour);
    Save(ann, R"({"adventureRewardTime": 1})");
    // The start of the adventure now lies a day ahead. It is moved to the present, so the elapsed
    // time is 0 and not negative.
    Later(-day);
    EXPECT_EQ(Do(ann, "/getAdventureTime")["elapsedTime"].AsNumber(), 0);
    EXPECT_EQ(Login(ann)["userInfo"]["adventureRewardTime"], Json(DateText(now)));
}

TEST_F(Clockwork, AResearchGivesItsLevelNeitherEarlyNorTwiceNorNever) {
    Json arcade = J(R"({"uniqueId": "arcade", "unit": 0})");
    Json start = Do(ann, "/startResearchDungeon", arcade)["myDateTime"];
    // This research takes 88 seconds. At 87 a second start returns the time of the running one and
    // completion is refused; a second later it succeeds.
    Later(87);
    EXPECT_EQ(Do(ann, "/startResearchDungeon", arcade)["myDateTime"], start);
    Json early = Ask(ann, "/completeResearchDungeon", arcade);
    EXPECT_TRUE(Outcome(early) != "ok" && early["myDateTime"] == start);
    Later(1);
    Do(ann, "/completeResearchDungeon", arcade);
    Save(ann, R"({"upgrade_arcade": 1})");
    EXPECT_NE(Outcome(Ask(ann, "/completeResearchDungeon", arcade)), "ok");

    Do(ann, "/startResearchDungeon", arcade);
    // With unit 1 the research ends without a wait. No save has brought the level when the server
    // restarts, so it can be completed again after the login.
    Do(ann, "/completeResearchDungeon", Json(arcade).Set("unit", 1));
    Restart();
    Login(ann);
    Do(ann, "/completeResearchDungeon", arcade);
    EXPECT_EQ(Outcome(Ask(ann, "/startResearchDungeon", R"({"uniqueId": "attack"})")),
              reasons::bad);
}

TEST_F(Clockwork, NoResearchBeginsWhileTheLastOneWaitsForItsLevel) {
    Json arcade = J(R"({"uniqueId": "arcade", "unit": 0})");
    Do(ann, "/startResearchDungeon", arcade);
    Later(90);
    // Two things hold the next start back: first the missing completion, then the missing save
    // with the new level.
    EXPECT_EQ(Outcome(Ask(ann, "/startResearchDungeon", arcade)), reasons::tooEarly);
    Do(ann, "/completeResearchDungeon", arcade);
    EXPECT_EQ(Outcome(Ask(ann, "/startResearchDungeon", arcade)), reasons::tooEarly);
    Save(ann, R"({"upgrade_arcade": 1})");
    Do(ann, "/startResearchDungeon", arcade);
}

TEST_F(Clockwork, AResearchCostsWhatItsLevelDoes) {
    // The item is a string that itself holds JSON. At level 12 the start takes 608 of the 2000
    // pieces, which leaves 1392.
    Save(ann, R"({"ei_0": "{\"uniqueId\": \"arcade\", \"count\": 2000}", "upgrade_arcade": 12})");
    Do(ann, "/startResearchDungeon", J(R"({"uniqueId": "arcade"})"));
    EXPECT_EQ(Record(ann)["equipments"][size_t(0)]["count"], Json(2000 - 608));
}

TEST_F(Clockwork, TheVillagesWheelIsTakenWithTheSaveOfItsPrizes) {
    number = "1";
    Json before = Record(ann)["lastVillageRewardDate"];
    Do(ann, "/processVillageReward");
    // Without dateTime_lastVillageRewardDate a save does not take the reward. With that key the
    // record gets the date told in the reply, not the 1 that was sent.
    Save(ann, R"({"gold": 5})");  // had left before the answer came
    EXPECT_EQ(Record(ann)["lastVillageRewardDate"], before);
    Json taken = Do(ann, "/processVillageReward")["lastVillageRewardDate"];
    Save(ann, R"({"dia": 500, "dateTime_lastVillageRewardDate": 1})");
    EXPECT_EQ(Record(ann)["lastVillageRewardDate"], taken);
}

TEST_F(Clockwork, HotTimesBeginAfterTheTutorialAndPayOnceAWindow) {
    EXPECT_NE(Outcome(Ask(ann, "/getHotTimeReward")), "ok");
    EXPECT_FALSE(Save(ann, R"({"guideQuestIdx": 14})").Has("hotTimes"));
    EXPECT_EQ(Save(ann, R"({"clearedChapterNum": 10900})")["hotTimes"].Count(), 1u);
    // Each list that is not empty opens the popup.
    std::string mailed, told;
    for (int hours = 12; hours < 24; ++hours, Later(hour)) {
        if (Do(ann, "/checkUpdate")["hotTimes"].Count() > 0)
            told += std::to_string(hours) + ' ';
        if (Ask(ann, "/getHotTimeReward").Has("mail"))
            mailed += std::to_string(hours) + ' ';
        EXPECT_EQ(Login(ann)["userInfo"]["hotTimes"].Count(), hours == 20 || hours == 21) << hours;
        Do(ann, "/checkEventAndNotice");
    }
    EXPECT_EQ(mailed, "12 19 ");
    EXPECT_EQ(told, "19 20 ");
}

TEST_F(Clockwork, HotTimesLieInThePlayersOwnAfternoonAndEvening) {
    Save(ann, R"({"guideQuestIdx": 14, "clearedChapterNum": 10900})");
    // In Berlin, New York, Honolulu, Mumbai, Adelaide and St. John's. That of Mumbai's evening is
    // shifted so as not to cross midnight.
    for (auto [offset, minutes, expected] : {std::tuple{1, 0, "12 19 "},
                                             {-5, 0, "12 19 "},
                                             {-10, 0, "12 19 "},
                                             {5, 30, "12 19 "},
                                             {9, 30, "12 19 "},
                                             {-3, -30, "12 19 "}}) {
        // The wait below leads to the next midnight of the zone. With now at 03:00 UTC and offset
        // 1 it is 48 - 3 - 1 = 44 hours, and 44 % 24 leaves 20, which is 23:00 UTC and midnight
        // there. The two added days keep the difference positive for zones far to the east.
        Json zone = Json::Object({{"timeOffsetHours", offset}, {"timeOffsetMinutes", minutes}});
        // Midnight there.
        Later((2 * day - now % day - offset * hour - minutes * minute) % day);
        std::string mailed;
        for (int hours = 0; hours < 24; ++hours, Later(hour)) {
            Login(ann, zone);
            Do(ann, "/checkEventAndNotice");
            if (Ask(ann, "/getHotTimeReward")["success"].AsBool())
                mailed += std::to_string(hours) + ' ';
        }
        EXPECT_EQ(mailed, expected) << offset;
    }
}

TEST_F(Clockwork, BuffsAddUpToADay) {
    Json attack = J(R"({"type": "attack"})");
    // The lost request and its repetition give one buff of 1800 seconds. Another 47 make 48 * 1800
    // = 86400, a whole day, and the next is refused. The 99 ends the loop should the limit fail.
    Ask(ann, "/getBuff", attack, true);
    EXPECT_EQ(Do(ann, "/getBuff", attack)["myDateTime"]["attack"], Json(DateText(now + 1800)));
    int more = 0;
    while (more < 99 && Outcome(Ask(ann, "/getBuff", attack)) == "ok")
        ++more;
    EXPECT_EQ(more, 47);
    EXPECT_EQ(Record(ann)["myDateTimes"]["attack"], Json(DateText(now + day)));
}

TEST_F(Clockwork, WhatIsGivenWhileTheClockIsBehindLastsAsLongAsEver) {
    // The server sees the right time once and then a clock that is 400 days behind. The mail and
    // the removal are made during that time. When the clock is 429 days further on, just 29 days
    // have really passed, and both must still be there.
    game->Tick();
    Later(-400 * day);
    game->Tick();
    Guest leaving = NewGuest();
    Do(leaving, "/linkFirebaseIdSetting", J(R"({"firebaseId": "f"})"));
    Do(leaving, "/removeAccount");
    Do(ann, "/rewardCouponCode", J(R"({"couponCode": "BRANNIC"})"));
    Later(400 * day + 29 * day);
    Login(ann);
    EXPECT_THAT(Do(ann, "/checkEventAndNotice")["allMails"].Text(),
                testing::HasSubstr("쿠폰 보상"));
    Database db(folder.path / "server.db");
    EXPECT_GT(db.Value("SELECT dropAt FROM players WHERE firebaseId = 'f'").AsLong(), now);
}

TEST_F(Clockwork, AMomentInAnotherCenturyMakesNoMailLastForEver) {
    Later(20000 * day);
    // One tick in a wrong century must not stick: after four steady days the kept clock is no
    // later than now. It does not follow a clock that falls back, though.
    game->Tick();
    Later(-20000 * day);
    RunForDays(4);
    EXPECT_LE(LatestClock(), now);
    // A clock that stays behind is no proof against what has been sure.
    Time reached = now;
    now -= 10000 * day;
    RunForDays(4);
    EXPECT_GT(LatestClock(), reached - 4 * day);
}

TEST_F(Clockwork, WhoTriesEveryDayToBeginAnewWithTheSameSignInCanInTheEnd) {
    Json link = J(R"({"firebaseId": "f"})");
    Do(ann, "/linkFirebaseIdSetting", link);
    Do(ann, "/removeAccount");
    Later(32 * day);
    int tries = 0;
    // A fresh device for each try, so that nothing but the sign-in can lead to the old account.
    // tries counts the logins that still met it, each followed by a day of running clock.
    for (Guest device; tries < 9 && !Login(device, link)["first"].AsBool(); ++tries, device = {})
        RunForDays(1);
    EXPECT_GE(tries, 3);
    EXPECT_LE(tries, 5);
}

TEST_F(Clockwork, WhatRunsGoesOnInARunningGameWhenTheClockIsPutBack) {
    Json arcade = J(R"({"uniqueId": "arcade", "unit": 0})");
    Later(3 * hour);
    Save(ann, R"({"adventureRewardTime": 1})");
    Do(ann, "/startResearchDungeon", arcade);
    Later(minute);
    Do(ann, "/getBuff", J(R"({"type": "attack"})"));
    Later(-3 * hour);
    Json told = Do(ann, "/checkEventAndNotice");
    // The times move with the clock: the research keeps its elapsed minute and the buff its 1800
    // seconds. The correction is told once, so the next reply has none.
    EXPECT_EQ(told["myDateTime"],
              Json::Object({{"arcade", DateText(now - minute)}, {"attack", DateText(now + 1800)}}));
    EXPECT_EQ(told["updateUserInfo"],
              Json::Object({{"adventureRewardTime", DateText(now - minute)}}));
    EXPECT_FALSE(Do(ann, "/checkEventAndNotice").Has("myDateTime"));
    Later(minute);
    EXPECT_EQ(Do(ann, "/getAdventureTime")["elapsedTime"], Json(2.0 * minute));
    Do(ann, "/completeResearchDungeon", arcade);
}

TEST_F(Clockwork, ABuffThatIsOverDoesNotBeginAgainWhenTheClockIsPutBack) {
    Later(3 * day);
    Do(ann, "/getBuff", J(R"({"type": "attack"})"));
    // The buff lasted 1800 of these 3600 seconds. Left unchanged, its end would lie almost three
    // days ahead once the clock goes back; it is told as ending now instead.
    Later(hour);
    Do(ann, "/checkUpdate");
    Later(-3 * day);
    EXPECT_EQ(Do(ann, "/checkUpdate")["myDateTime"]["attack"], Json(DateText(now)));
}

TEST_F(Clockwork, TheWholeChatStaysInItsOrderWhenTheClockIsPutBack) {
    Database db(folder.path / "server.db");
    auto say = [&](const std::string& channel, Time time) {
        chatLines::Add(db, channel, {.message = "hi"}, time);
        return chatLines::Last(db, channel, 1).GetFields()[0].value["time"].AsLong();
    };
    int64_t early = say(chatLines::PublicChannel("EN"), now + 3 * hour);
    // The time given is three hours earlier and the channel is another one, but the line is stored
    // with a later time than the one before.
    EXPECT_GT(say(chatLines::GuildChannel(1), now), early);
}

TEST_F(Clockwork, WhatIsOverGoesOnlyWhenTheClockHasSaidSoForDays) {
    Guest leaving = NewGuest(), neverHeardOfAgain;
    Do(leaving, "/removeAccount", J(R"({"gdpr": true})"));
    Login(neverHeardOfAgain);
    auto mails = [&] {
        Login(ann);
        return Do(ann, "/checkEventAndNotice")["allMails"].Count();
    };
    size_t before = mails();
    EXPECT_GT(before, 0u);

    // A jump of a year that lasts for one tick must delete nothing, neither the mails nor the
    // account waiting for removal. The buff taken during the jump is moved back with the clock.
    Later(365 * day);
    game->Tick();
    Do(ann, "/getBuff", J(R"({"type": "attack"})"));
    Later(-365 * day + minute);
    game->Tick();
    EXPECT_EQ(mails(), before);
    EXPECT_EQ(Record(ann)["myDateTimes"]["attack"], Json(DateText(now + 1800)));
    EXPECT_EQ(Login(leaving)["userInfo"]["removeAccountState"], Json(1));

    // Forty days, and then three run through minute by minute, are enough for the mails and the
    // two other guests to go. The count leaves out ids up to 1000, and the one player it finds is
    // Ann.
    Later(40 * day);
    RunForDays(3);
    EXPECT_EQ(Login(ann)["first"], Json(false));
    Database db(folder.path / "server.db");
    EXPECT_EQ(db.Value("SELECT count(*) FROM mails"), Json(0));
    EXPECT_EQ(db.Value("SELECT count(*) FROM players WHERE userIdx > 1000"), Json(1));
}

TEST_F(Clockwork, ARestoredAccountOutlivesItsDaysOfGrace) {
    Do(ann, "/removeAccount", J(R"({"gdpr": true})"));
    Do(ann, "/restoreAccount");
    Later(40 * day);
    RunForDays(3);
    EXPECT_EQ(Login(ann)["first"], Json(false));
}

}  // namespace server
