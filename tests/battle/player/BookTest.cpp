// Lists and counts that the player's state keeps for the screens.

#include <gmock/gmock.h>

#include "core/io/FJson.h"
#include "data/tables/GuildBonusCsvData.h"
#include "grounds/PlayerGround.h"
#include "player/PlayerView.h"

using testing::ElementsAre;

namespace {
// Play runs after the base has been set up, so each test starts with a player already in the game.
class Book : public PlayerGround {
protected:
    void SetUp() override {
        PlayerGround::SetUp();
        Play();
    }
};
}  // namespace

TEST_F(Book, NumbersByNameAreCheckedAndStopAtTheirLimit) {
    // The name has to exist and fit the width of the number: gold is a long, dia an int, and
    // "diamonds" is no number at all.
    EXPECT_THROW(Me().AddInt("gold", 1), std::invalid_argument);
    EXPECT_THROW(Me().AddLong("dia", 1), std::invalid_argument);
    EXPECT_THROW(Me().AddInt("diamonds", 1), std::invalid_argument);
    // The second round goes past the limits: 4,000,000,000 is more than an int can hold, and gold
    // would pass INT64_MAX. Values stop at the limit instead of wrapping around to negative ones.
    // AllDia has to stop as well, because dia at its limit plus 10 cashDia would overflow the sum.
    for (int twice = 0; twice < 2; ++twice) {
        Me().AddInt("dia", 2'000'000'000);
        Me().AddInt("cashDia", 5);
        Me().AddLong("gold", INT64_MAX - 1);
    }
    EXPECT_EQ(Player().AllDia(), INT32_MAX);
    EXPECT_EQ(saved["gold"], std::to_string(INT64_MAX));
}

TEST_F(Book, PassGemPacksAndAdRemovalAreRemembered) {
    // The purchase of the pass is tied to the season in which it was made, so moving on to season
    // 5 makes it count as not bought.
    Player().passSeason.season = 4;
    EXPECT_FALSE(Me().IsPurchasedCurrentSeasonPass());
    for (const char* id : {"battle_pass", "dia_1", "dia_1", "random0_1", "unknown"})
        Me().PurchaseProduct(id);
    EXPECT_TRUE(Me().IsPurchasedCurrentSeasonPass());
    Player().passSeason.season = 5;
    EXPECT_FALSE(Me().IsPurchasedCurrentSeasonPass());
    // Bought twice, yet the count stays 1: the record says that the pack was bought, not how
    // often. The unknown id is passed over without an error.
    EXPECT_EQ(saved["quest_dia_1"], R"({"level":0,"count":1})");
    EXPECT_EQ(Me().GetPeriodProduct("dia_1"), -1) << "it has no limit";
    EXPECT_EQ(Me().GetPeriodProduct("random0_1"), 1);
    Me().ResetRandomShopItems();
    // After the reset the product reads -1 again, not 0.
    EXPECT_EQ(Me().GetPeriodProduct("random0_1"), -1);

    VEKReward reward(RewardType::adRemove, 1);
    Me().GetReward(reward, {});
    EXPECT_TRUE(Me().HasAdRemoveItem());
    EXPECT_EQ(Me().GetQuestCount("main_getBuff4"), 1) << "all four are on from now on";
}

TEST_F(Book, ASummonGainsOneLevelAtATime) {
    struct Case {
        SummonType type;
        std::string kind;
        int level, exp;
        const char* after;
    };
    // The third number is the experience added to an empty bar, and the text is the level and the
    // rest. From level 1, 250 pays 100 for the step and leaves 150. At level 12, 2000 is just
    // enough for a character, while 1199 for armor stays in the bar.
    for (const Case& c : {Case{SummonType::character, "Character", 1, 250, "2 150"},
                          {SummonType::character, "Character", 12, 2000, "13 0"},
                          {SummonType::armor, "Armor", 12, 1199, "12 1199"},
                          {SummonType::drone, "Drone", 30, 2001, "31 1"}}) {
        Player().IntField("summonLevel" + c.kind) = c.level;
        Player().IntField("summonExp" + c.kind) = 0;
        Me().AddSummonExp(c.type, c.exp);
        EXPECT_EQ(saved["summonLevel" + c.kind] + " " + saved["summonExp" + c.kind], c.after);
    }
}

TEST_F(Book, NewMailsAndTheMaintenanceStandInFront) {
    auto mails = [](const char* text) { return FJson::Deserialize<std::vector<MailInfo>>(text); };
    Me().SetMails(mails(R"([{"mailIdx": 1, "state": 1}])"));
    // New mails go in front of the old one, giving 2, 3, 4, 1. Mail 3 is deleted by its index, and
    // mail 2, whose text carries no state, goes with the confirmed ones.
    Me().AddMails(
        mails(R"([{"mailIdx": 2}, {"mailIdx": 3, "state": 1}, {"mailIdx": 4, "state": 1}])"));
    Me().DeleteMail(3);
    Me().DeleteAllConfirmMails();
    EXPECT_THAT(Me().mails, ElementsAre(testing::Field(&MailInfo::mailIdx, 4),
                                        testing::Field(&MailInfo::mailIdx, 1)));
    VEKNotice notice;
    notice.message = "soon";
    Me().SetMaintenanceNotice(notice);
    // The maintenance notice was set first, and still stands before the new ones that arrive
    // later.
    Me().SetNewNotices({VEKNotice()});
    EXPECT_THAT(Player().notices, ElementsAre(testing::Field(&VEKNotice::message, "soon"),
                                              testing::Field(&VEKNotice::message, "")));
}

TEST_F(Book, OnlyAMailThatCanStillBeClaimedHoldsAnAdRemoval) {
    MailInfo mail;
    // The ad removal is the second reward, so looking at the first one would not find it.
    mail.rewards = {{RewardType::gold, 5}, {RewardType::adRemove, 1}};
    for (int state : {0, 1}) {
        mail.state = state;
        Me().SetMails({mail});
        EXPECT_EQ(Me().HasAdRemovalInMail(), state == 1);
    }
}

TEST_F(Book, ARefusedLookForNewsEndsTheGame) {
    std::string report;
    // Keeps the place given by the caller and the reason from the answer, joined into one text:
    // "Here" and "No." become "HereNo.".
    RequestPort::setNeedRestart = [&](auto&, auto& where, auto& why) { report = where + why; };
    Me().CheckEventAndNotice("Here");
    Answer("/checkEventAndNotice", R"({"success": false, "failReason": "No."})");
    EXPECT_EQ(report, "HereNo.");
}

TEST_F(Book, MembersOfTheGuildAreSortedAndKeepTheirOrderWhenEqual) {
    Me().SetGuildInfo(std::make_shared<GuildInfo>());
    Me().SetGuildMemberInfos(FJson::Deserialize<std::vector<GuildMemberInfo>>(R"([
        {"userIdx": 1, "point": 100, "rank": 2, "power": 5, "lastTime": "2026-01-01 00:00:00"},
        {"userIdx": 2, "point": 300, "rank": 2, "power": 1, "lastTime": "2026-01-04 00:00:00"},
        {"userIdx": 3, "point": 300, "rank": 0, "power": 3, "isLogin": 1}])"));
    using enum GuildMemeberSortType;
    // The order is written as digits: 231 means users 2, 3, 1. By points 2 and 3 are equal and
    // keep the order of the list; by rank the lowest number leads, and 1 stays before 2. By last
    // time user 3 comes first for being logged in. The join dates are missing, so nothing moves.
    for (auto [type, order] : {std::pair{SortByPoint, 231},
                               {SortByRank, 312},
                               {SortByPower, 132},
                               {SortByLastTime, 321},
                               {SortByJoinDate, 123}}) {
        auto sorted = Me().GetGuildMemberInfosSorted(type);
        EXPECT_EQ(sorted[0].userIdx * 100 + sorted[1].userIdx * 10 + sorted[2].userIdx, order);
    }
    Player().guildIdx = 9;
    Player().userIdx = 3;
    EXPECT_EQ(Me().GetMyGuildRank(), 0);
    // Without a guild the index reads 0 although the player's record still says 9, and the rank is
    // -1 because 0 is a real rank.
    Me().SetGuildInfo(nullptr);
    EXPECT_EQ(std::pair(Me().GetGuildIdx(), Me().GetMyGuildRank()), std::pair(0, -1));
    PlayerView::guildMarkCount = [] { return 12; };
    // With 12 marks the last one is 11, so 99 is brought down to it. A mark of -1 leaves the
    // sprite out.
    EXPECT_EQ(User::GuildNameStr("Lid", 99, "(", ")"), R"(<sprite name="GuildMarks_11">(Lid))");
    EXPECT_EQ(User::GuildNameStr("Lid", -1), "[Lid]");
}

TEST_F(Book, AGuildBonusHoldsByVotesOrByTheOwnTime) {
    Me().SetGuildInfo(std::make_shared<GuildInfo>());
    Me().guildInfo->buffs = {0, 0};
    GuildBonusCsvData bonus;
    bonus.idx = 1;
    // Two ways lead to an active bonus. With 71999 votes it is one short of the limit, so the
    // player's own time of 30 s has to carry it; 31 s later that has run out, and 72000 votes
    // carry it alone.
    Me().ChangeGuildBuff(1, 71999);
    EXPECT_FALSE(Me().IsActiveGuildBuff(bonus));
    Me().SetMyDateTime("gbuff_1", Me().modServerTime + TimeSpan::FromSeconds(30));
    EXPECT_TRUE(Me().IsActiveGuildBuff(bonus));
    Later(31);
    EXPECT_FALSE(Me().IsActiveGuildBuff(bonus));
    Me().ChangeGuildBuff(1, 72000);
    EXPECT_TRUE(Me().IsActiveGuildBuff(bonus));
    EXPECT_EQ(User::GetGuildBuffMaxCount(16), 251999) << "as the server counts";
}
