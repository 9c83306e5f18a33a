/*
 * Checks how the player's record follows the server's clock: attendance, seasons, purchase limits,
 * ad offers, hot times, research and settlements. The tests move the clock with Later or let time
 * run with Loop::Run, look at the open requests through Asked, and play the server by passing a
 * reply to Answer. What needs the server's consent is expected to change after the reply, not when
 * the clock passes midnight. An answered request leaves the list and others stay until cleared, so
 * the order of these steps matters.
 */
#include <gmock/gmock.h>

#include "core/io/FJson.h"
#include "data/tables/ShopCsvData.h"
#include "engine/loop/Loop.h"
#include "grounds/PlayerGround.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {
// Play begins on Monday, 5 January 2026, at noon.
class PlayersClock : public PlayerGround {
protected:
    void SetUp() override {
        PlayerGround::SetUp();
        Play();
    }
    // A day passes and the server counts it.
    void NextDay(std::string_view reply = R"({"success": true})") {
        Later(86400);
        // The record's date has to be moved before the reply is handled, because the day counts
        // here as served once this date has reached it.
        Player().lastAttendanceDate = Me().modServerTime;
        Answer("/checkAttendance", reply);
        Loop::Run(0.1);
        // Drops whatever else the day made the client ask, so that a later count in Asked starts
        // from zero.
        requests.clear();
    }
};
}  // namespace

TEST_F(PlayersClock, ADeviceThatIsOffFollowsTheServerAndAsksTenTimes) {
    // The text keeps its JSON quotes. 01:00 in UTC is 10:00 on the server's clock, which runs nine
    // hours ahead.
    Me().SetServerTime("\"2026-01-05T01:00:00Z\"");
    Loop::Run(9);
    EXPECT_EQ(Me().modServerTime.ToString("HH:mm"), "10:00");
    EXPECT_THAT(Asked(), IsEmpty());
    // 26 seconds have now passed and the unanswered question has been asked twice. The 8000
    // seconds that follow bring the total to ten and no further, although there would be time for
    // many more.
    Loop::Run(17);
    EXPECT_THAT(Asked(), ElementsAre("/checkServerTime", "/checkServerTime"));
    Loop::Run(8000);
    EXPECT_EQ(requests.size(), 10u);
    // Over two hours have run, yet the count stands at 30: the daily quest stops at its end.
    EXPECT_EQ(Me().GetQuestCount("daily_playTime"), 30);
}

TEST_F(PlayersClock, ANewDayIsCountedByTheServerAndThenRenewsWhatIsDaily) {
    // The pair is level and count, in the order in which the quest is saved below.
    Player().myQuests["daily_killMonster"] = {1, 300};
    Player().myQuests["normal_killMonster"] = {1, 1300};
    Player().guildBattleTicket = 5;
    // The first attendance takes this from -1 straight to 1, not to 0.
    Player().sevenDayNum = -1;
    Later(86400);
    Loop::Run(1);
    EXPECT_EQ(std::ranges::count(Asked(), "/checkAttendance"), 1);
    EXPECT_EQ(Me().GetQuestCount("daily_killMonster"), 300) << "not before the server agrees";
    size_t banners = 0;
    // The listener reads the banners at the moment of the event. Were the reply's pickUpInfos
    // stored after the event is raised, it would see none.
    Me().eventAttendance.Add(&Me(), [&] { banners = Player().pickUpInfos.size(); });
    // This moves the clock by another day before the question of the first day is answered, so two
    // midnights are counted as one attendance.
    NextDay(R"({"success": true, "pickUpInfos": [{"uniqueId1": "MageR"}]})");
    EXPECT_EQ(banners, 1u) << "there before the summons hear of the day";
    EXPECT_EQ(saved["quest_daily_killMonster"], R"({"level":0,"count":0})");
    EXPECT_EQ(Me().GetQuestCount("normal_killMonster"), 1300);
    EXPECT_EQ(saved["guildBattleTicket"], "5");
    EXPECT_EQ(saved["memoryMarbles"], "2");
    EXPECT_EQ(saved["lastAttendanceClientDate"], "stamped");
    EXPECT_EQ(Player().sevenDayNum, 1);
    // Eight more days make nine attendances in all. The seven-day number goes from 1 to 8 by the
    // eighth day and stays there on the ninth, while the attendance quest counts on.
    for (int day = 2; day <= 9; ++day)
        NextDay();
    EXPECT_EQ(Player().sevenDayNum, 8);
    EXPECT_EQ(Me().GetQuestCount("attendance"), 9);
}

TEST_F(PlayersClock, AfterARefusedAttendanceTheDayStandsStill) {
    Player().myQuests["daily_killMonster"] = {1, 300};
    NextDay(R"({"success": false})");
    Later(86400);
    // NextDay has emptied the list, so a zero means that the second midnight brought no new
    // question after the refusal.
    EXPECT_EQ(std::ranges::count(Asked(), "/checkAttendance"), 0);
    EXPECT_EQ(Me().GetQuestCount("daily_killMonster"), 300);
}

TEST_F(PlayersClock, WhoAskedForADayTooEarlyGetsItWhenItComes) {
    // The refusal carries the server's own time, and the client sets its clock by it.
    auto refuse = [&](const std::string& serverTime) {
        Answer("/checkAttendance", R"({"success": false, "serverTime": ")" + serverTime + "\"}");
    };
    auto asks = [&] { return std::ranges::count(Asked(), "/checkAttendance"); };
    // The device is 26 seconds ahead.
    Later(43200 + 6);
    refuse("2026-01-05T23:59:40+09:00");
    Loop::Run(15);
    EXPECT_EQ(asks(), 0);
    Loop::Run(15);
    EXPECT_EQ(asks(), 1);

    // A clock that was a day ahead is put right.
    Player().lastAttendanceDate = Me().modServerTime;
    Answer("/checkAttendance");
    NextDay();
    // The date of the last attendance now lies a day ahead of the clock. The refusal confirms the
    // earlier time, and the client must not go on asking because the two dates differ.
    Later(-86400);
    refuse("2026-01-06T00:00:16+09:00");
    Loop::Run(5);
    EXPECT_EQ(asks(), 0);
    // One day forward would only reach the date already attended, so it takes two to arrive at a
    // new one.
    Later(2 * 86400);
    EXPECT_EQ(asks(), 1);
}

// As when the lid is closed during the login: the answer of a day ago is taken for the present
// time.
TEST_F(PlayersClock, AClockThatIsADayOffIsPutRightBeforeAnotherDayIsCounted) {
    Player().sevenDayNum = 3;
    Later(86400);
    // The device believes it is Tuesday noon while the server has already served Wednesday noon.
    DateTimeOffset served = Me().modServerTime + TimeSpan::FromSeconds(86400);
    Player().lastAttendanceDate = served;
    Answer("/checkAttendance", R"({"success": true})");
    // The seven-day number moves from 3 to 4 with the reply, but the daily renewal waits, since
    // the local clock is still behind the date served.
    Loop::Run(5);
    EXPECT_EQ(Player().sevenDayNum, 4);
    EXPECT_EQ(std::ranges::count(Asked(), "/checkAttendance"), 0) << "once is enough";
    EXPECT_EQ(Me().GetQuestCount("attendance"), 0) << "the day has not come here yet";

    // The offset is written out with zzz, so the text names the same instant when it is read back.
    std::string time = served.ToString("yyyy-MM-ddTHH:mm:sszzz");
    Answer("/checkServerTime", R"({"success": true, "serverTime": ")" + time + "\"}");
    Loop::Run(1);
    // Correcting the clock completes the day that was held back. It must not raise the seven-day
    // number a second time.
    EXPECT_EQ(Player().sevenDayNum, 4);
    EXPECT_EQ(Me().GetQuestCount("attendance"), 1);
}

TEST_F(PlayersClock, ANewSeasonEmptiesItsQuestsOnce) {
    const char* seasons = R"({"success": true, "passSeason": {"season": 5},
                              "serverEvent": {"season": 3}})";
    // Gives both season quests level 2 and both currencies 9, so that a reset to zero can be told
    // from values that were never touched.
    auto earn = [&] {
        Player().myQuests["missionPassFree"] = Player().myQuests["starter"] = {2, 4};
        Player().missionCoin = Player().dice = 9;
    };
    auto left = [&] {
        return std::array{Me().GetQuestLevel("missionPassFree"), Me().GetQuestLevel("starter"),
                          Player().missionCoin, Player().dice};
    };
    earn();
    NextDay(seasons);
    EXPECT_THAT(left(), ElementsAre(0, 0, 0, 0));
    // The season is kept as the count of a quest of its own: season 3 is saved as count 3. This
    // mark shows later that the season has already been emptied.
    EXPECT_EQ(saved["quest_server_event"], R"({"level":0,"count":3})");
    EXPECT_THAT(log, IsEmpty());

    earn();
    NextDay(seasons);
    EXPECT_EQ(log.size(), 2u) << "a season that is no news is reported";
    // As after a crash: the quests were saved, but the server still has the season before.
    Player().passSeason.season = Player().serverEvent.season = 1;
    NextDay(seasons);
    EXPECT_THAT(left(), ElementsAre(2, 2, 9, 9));
}

TEST_F(PlayersClock, PurchasesCountUntilTheirLimitStartsAnew) {
    // The table keeps pointers to these rows. A deque leaves its elements in place when it grows
    // at the end, where a vector could move them.
    std::deque<ShopCsvData> rows;
    // The member pointer chooses which limit the row gets, so one helper serves daily, weekly,
    // monthly, lasting and weekday products.
    auto buy = [&](const char* id, int ShopCsvData::* limit, int value) {
        ShopCsvData& row = rows.emplace_back();
        row.productId = id;
        row.weeklyIntIdx = -1;
        row.priceType = ShopCsvData::PriceType::cash;
        // This must follow the -1 above, because for the weekday product the limit is weeklyIntIdx
        // itself and would be overwritten.
        row.*limit = value;
        ShopCsvData::dict[id] = &row;
        Me().PurchaseProduct(id, 3);
        Me().PurchaseProduct(id, 2);
    };
    buy("day", &ShopCsvData::dayLimit, 9);
    buy("week", &ShopCsvData::weeklyLimit, 9);
    buy("month", &ShopCsvData::monthlyLimit, 9);
    // A period of 2 is held as 1 however many were bought, falls to 0 after a day and is gone
    // after the next. The other products hold 3 + 2 = 5 pieces.
    buy("lasting", &ShopCsvData::period, 2);
    buy("friday", &ShopCsvData::weeklyIntIdx, 5);
    Me().PurchaseProduct("membership");
    auto held = [&] { return FJson::Serialize(Player().periodProducts); };
    EXPECT_EQ(held(), R"({"day":5,"week":5,"month":5,"lasting":1,"friday":5,"membership":1})");
    EXPECT_TRUE(Me().IsPurchasedWeeklyProduct(5));
    NextDay();
    EXPECT_EQ(held(), R"({"week":5,"month":5,"lasting":0,"membership":1})");
    EXPECT_FALSE(Me().IsPurchasedWeeklyProduct(5));
    NextDay(R"({"success": true, "isNewWeek": true})");
    EXPECT_EQ(held(), R"({"month":5,"membership":1})");
    NextDay(R"({"success": true, "isNewMonth": true})");
    EXPECT_EQ(held(), R"({"membership":1})");
    // The total of purchases is kept apart from the period's count and survives its removal.
    EXPECT_EQ(Me().GetPurchasedProductCount("day"), 5);
    EXPECT_TRUE(Me().IsPurchasedMembership(30));
    EXPECT_FALSE(Me().IsPurchasedMembership(31));
}

TEST_F(PlayersClock, AdOffersComeBackEverySixHours) {
    Me().SetServerTime(DateTimeOffset(2026, 1, 5, 18));
    // The day is cut at 0, 6, 12 and 18 o'clock. An ad seen at 17:59 belongs to the window before,
    // so nothing remains; one seen from 18:00 on waits until midnight, 21600 seconds away.
    for (auto [hour, minute, remain] : {std::array{17, 59, 0}, {18, 0, 21600}, {23, 59, 21600}}) {
        // The same instant is given at offset zero, where 18:00 reads 09:00. The windows must
        // follow the server's hours and not the hour as written.
        DateTimeOffset seen = DateTimeOffset(2026, 1, 5, hour, minute).ToOffset({});
        Me().SetLastRewardAdTime(seen);
        Me().SetMyDateTime("roulette_ad", seen);
        EXPECT_EQ(Me().GetRemainRewardAdTime(), remain) << hour;
        EXPECT_EQ(Me().GetRemainSeconds("roulette_ad", 100), remain) << hour;
    }
    Me().SetMyDateTimes({{"attack", DateTimeOffset(2026, 1, 5, 17)}});
    // An ordinary wait is start plus duration minus now: 17:00 and 100 seconds, seen at 18:00,
    // gives 100 - 3600. The result may be negative.
    EXPECT_EQ(Me().GetRemainSeconds("attack", 100), -3500);
    EXPECT_EQ(Me().GetRemainSeconds("roulette_ad"), 0);
}

TEST_F(PlayersClock, HotTimesOpenAndCloseAndGiveOnceAWindow) {
    Me().SetHotTimes(FJson::Deserialize<std::vector<HotTimeInfo>>(R"([
        {"type": 0, "fromTime": "13:00:00", "toTime": "14:00:00",
         "fromTime2": "19:00:00", "toTime2": "21:00:00"},
        {"type": 1, "fromTime": "13:30:00", "toTime": "14:00:00", "buff135": ["vr"],
         "buff246": ["boss"]}])"));
    auto at = [&](int hour, int minute) {
        // With the last saved fight at the target time, the jump does not count as time away;
        // otherwise a question about offline combat would join the list.
        Player().savedCombatDateTime = DateTimeOffset(2026, 1, 5, hour, minute);
        Later((Player().savedCombatDateTime - Me().modServerTime).TotalSeconds());
        Loop::Run(3);
    };
    at(12, 59);
    EXPECT_THAT(Asked(), IsEmpty());
    at(13, 0);
    ASSERT_THAT(Asked(), ElementsAre("/getHotTimeReward"));
    // 04:00:02 in UTC is 13:00:02 here, inside the first window. That stops further questions
    // until 19:00 opens the second.
    Answer("/getHotTimeReward", R"({"success": true, "lastGetHotTime": "2026-01-05T04:00:02Z"})");
    EXPECT_FALSE(Me().lastHotTimeBuff);
    at(13, 30);
    // Play began on a Monday, so the buffs come from buff135.
    EXPECT_THAT(Me().hotTimeBuffs, ElementsAre("vr"));
    at(14, 0);
    EXPECT_THAT(Me().hotTimeBuffs, IsEmpty());
    EXPECT_THAT(Asked(), IsEmpty());
    // The last minute of the second window still gives its reward.
    at(20, 59);
    EXPECT_THAT(Asked(), ElementsAre("/getHotTimeReward"));
}

TEST_F(PlayersClock, ADeviceThatSleptUntilTheNextHotTimeHasItsContents) {
    Me().SetHotTimes(FJson::Deserialize<std::vector<HotTimeInfo>>(R"([
        {"type": 1, "fromTime": "13:00:00", "toTime": "14:00:00", "buff135": ["vr"],
         "buff246": ["boss"]}])"));
    Later((DateTimeOffset(2026, 1, 5, 13, 30) - Me().modServerTime).TotalSeconds());
    Loop::Run(2);
    ASSERT_THAT(Me().hotTimeBuffs, ElementsAre("vr"));
    // The clock lands inside the window again, now on a Tuesday. Since the window looks open
    // before and after, a check for opening and closing alone would keep Monday's buff.
    Later(24 * 3600);
    Loop::Run(2);
    EXPECT_THAT(Me().hotTimeBuffs, ElementsAre("boss"));
}

TEST_F(PlayersClock, AResearchTakesItsTimeAndIsCompletedOnce) {
    Player().myUpgrades["arcade"].level = 3;
    EXPECT_EQ(Me().GetResearchDungeonRemainTime("arcade"), 720);
    EXPECT_EQ(Me().GetResearchDungeonCompleteNowPriceUnit("arcade"), 3);
    // 700 of 720 seconds are done, a share of 0.9722. After 19 more it is 719 and nothing is
    // asked; the next 3 pass the end.
    Me().SetMyDateTime("arcade", Me().modServerTime - TimeSpan::FromSeconds(700));
    EXPECT_NEAR(Me().GetResearchDungeonRemainRate("arcade"), 0.9722, 1e-4);
    Loop::Run(19);
    EXPECT_THAT(Asked(), IsEmpty());
    Loop::Run(3);
    ASSERT_THAT(Asked(), ElementsAre("/completeResearchDungeon"));
    EXPECT_EQ(Answer("/completeResearchDungeon")["uniqueId"], Json("arcade"));
    EXPECT_EQ(saved["upgrade_arcade"], "4");
    EXPECT_THAT(Asked(), ElementsAre("/rewardedResearchDungeon"));
    EXPECT_THAT(toasts, ElementsAre(testing::HasSubstr("Lv.4")));

    Me().SetMyDateTime("arcade", Me().modServerTime - TimeSpan::FromHours(1));
    Loop::Run(0.1);
    // A refused completion leaves the level at 4, although the time had run out.
    Answer("/completeResearchDungeon", R"({"success": false, "failReason": "No."})");
    EXPECT_EQ(Player().GetUpgrade("arcade"), 4);
    Player().myUpgrades["arcade"].level = 200;
    EXPECT_EQ(Me().GetResearchDungeonTime("arcade"), 82800);
}

TEST_F(PlayersClock, ASettlementIsAskedForOnceItsOwnDayHasChanged) {
    Player().bossDayNum = Player().chapterDayNum = 20260105;
    Me().SetServerTime(DateTimeOffset(2026, 1, 5, 22, 30));
    // Both are called on each of 200 frames, four seconds in all, so a question that repeats while
    // its answer is open would show up in the list.
    for (int frame = 0; frame < 200; ++frame) {
        Loop::Run(0.02);
        Me().CalcBoss();
        Me().CalcChapter();
    }
    // At 22:30 the chapter's day already bears the next date while the boss's does not, so only
    // the chapter is settled.
    ASSERT_THAT(Asked(), ElementsAre("/calcChapterRank"));
    EXPECT_EQ(Answer("/calcChapterRank")["chapterDayNum"], Json(20260106));
    EXPECT_EQ(Player().chapterDayNum, 20260106);
}
