/*
 * Buys from the shop as one player and checks what is counted, refused, mailed and paid. The
 * results are read back from the reply, the player's record, the mailbox or a frame pushed to a
 * device. Buy gives the outcome as text, so that a test can expect a refusal, while Do fails the
 * test on one. Where a limit depends on the date, the test moves the clock and attends before it
 * buys again.
 */
#include <map>

#include "data/tables/ShopCsvData.h"
#include "server/ServerTest.h"

namespace server {
class Shop : public ServerTest {
protected:
    static Json Order(const char* product, int count = 1, const char* receipt = "") {
        return Json::Object({{"productId", product}, {"count", count}, {"rawreceipt", receipt}});
    }
    std::string Buy(const char* product, int count = 1, const char* receipt = "") {
        return Outcome(Ask(ann, "/buyProduct", Order(product, count, receipt)));
    }
};

TEST_F(Shop, ALostReplyCountsOnceEvenAcrossARestartButADoubleTapMeetsTheLimit) {
    // The last argument loses the reply, and the server notices. The Buy after the restart is
    // taken for a repetition, so the record counts one piece and the Buy after that meets the
    // limit.
    Ask(ann, "/buyProduct", Order("random0_0"), true);
    Restart();
    EXPECT_EQ(Buy("random0_0"), "ok");
    EXPECT_EQ(Buy("random0_0"), reasons::soldToday);
    EXPECT_EQ(Record(ann)["purchasedProducts"], J(R"({"random0_0": 1})"));
    // Buying random_shop opens the random0_0 offer again, which had just been refused.
    EXPECT_EQ(Buy("random_shop"), "ok");
    EXPECT_EQ(Buy("random0_0"), "ok");
}

TEST_F(Shop, ANumberTellsARepeatedRequestFromASecondOneHoweverItsReplyWasLost) {
    for (bool noticed : {true, false}) {
        Ask(ann, "/buyProduct", Order("random_shop"));
        // The three purchases under one number count as one, whether or not the server noticed the
        // loss. The next number makes the same request a new one, which the limit refuses.
        number = noticed ? "1" : "3";
        Ask(ann, "/buyProduct", Order("random0_0"), noticed);
        EXPECT_EQ(Buy("random0_0"), "ok");
        EXPECT_EQ(Buy("random0_0"), "ok");
        number = noticed ? "2" : "4";
        EXPECT_EQ(Buy("random0_0"), reasons::soldToday);
    }
    // Number 5 sent twice is one request and succeeds twice. Number 6 is a new one, and its code
    // counts as the same coupon although the case and the surrounding blanks differ.
    for (auto [next, code, outcome] : {std::tuple{"5", " brannic\t", std::string_view("ok")},
                                       {"5", " brannic\t", "ok"},
                                       {"6", "Brannic", reasons::couponUsed}}) {
        number = next;
        EXPECT_EQ(Outcome(Ask(ann, "/rewardCouponCode", Json::Object({{"couponCode", code}}))),
                  outcome);
    }
    EXPECT_EQ(Do(ann, "/getMails")["allMails"].Count(), 2u);
}

TEST_F(Shop, LimitsEndWithTheirDayWeekOrMonth) {
    Attend(ann);
    EXPECT_EQ(Buy("nothing"), reasons::bad);
    EXPECT_EQ(Buy("mileage_abilityCoin", -1), reasons::bad);
    EXPECT_EQ(Buy("mileage_abilityCoin", 6), reasons::soldToday);
    EXPECT_EQ(Buy("normal_vrTicket"), reasons::sold) << "its stage is not cleared";
    EXPECT_EQ(Buy("hot_saturday", 2), reasons::soldToday) << "a weekday's offer is one piece";
    // Asking is buying: an x uses up the offer, so a second call at once gives four dashes.
    auto whatCanBeBought = [&] {
        std::string bought;
        for (const char* id : {"random0_0", "package_week", "package_month", "package_start"})
            bought += Buy(id) == "ok" ? 'x' : '-';
        return bought;
    };
    EXPECT_EQ(whatCanBeBought(), "xxxx");
    EXPECT_EQ(whatCanBeBought(), "----");
    // The run begins on Monday, 5 January 2026. Six days later it is Sunday of the same week, one
    // more day starts a new week, and twenty more reach 1 February and a new month. package_start
    // does not come back.
    for (auto [days, expected] : {std::pair{6, "x---"}, {1, "xx--"}, {20, "xxx-"}}) {
        Later(days * day);
        Attend(ann);
        EXPECT_EQ(whatCanBeBought(), expected) << DateText(now);
    }
}

TEST_F(Shop, AReceiptPaysOnceForAnybodyAndTheFirstPackIsDouble) {
    EXPECT_EQ(Buy("dia_1", 5, "r1"), reasons::bad);
    EXPECT_EQ(Do(ann, "/buyProduct", Order("dia_1", 1, "r1"))["mail"]["rewards"].Count(), 3u);
    EXPECT_EQ(Buy("dia_6", 1, "r1"), "alreadyUsed");
    EXPECT_EQ(Outcome(Ask(NewGuest(), "/buyProduct", Order("dia_1", 1, "r1"))), "alreadyUsed");
    EXPECT_EQ(Do(ann, "/buyProduct", Order("dia_1", 1, "r2"))["mail"]["rewards"].Count(), 2u);
    // A purchase that is refused leaves its receipt good.
    EXPECT_EQ(Buy("package_fox", 1, "r3"), reasons::sold);
    Attend(ann);
    EXPECT_EQ(Buy("battle_pass", 1, "r3"), "ok");
    Json record = Record(ann);
    EXPECT_EQ(record["myQuests"]["battle_pass"]["level"], Json(14));
    EXPECT_EQ(record["totalPurchasedCash"], Json(14400));
    EXPECT_EQ(record["cashDia"], Json(0)) << "only the game adds to a purse";

    FakePeer device;
    // The device has to be connected before the settings change, or it would miss the pushed
    // frame. The new round makes the next dia_1 bring three rewards again instead of two.
    Connect(ann, device);
    WriteSettings("[shop]\ngemBonusRound = 1");
    EXPECT_THAT(device.frames, testing::Contains(R"(42/game,["resetShopDia"])"));
    EXPECT_EQ(Do(ann, "/buyProduct", Order("dia_1", 1, "r4"))["mail"]["rewards"].Count(), 3u);
}

TEST_F(Shop, WhatMoneyHasPaidWaitsInTheMailboxForAsLongAsItTakes) {
    Json mail = Do(ann, "/buyProduct", Order("dia_1", 1, "r1"))["mail"];
    EXPECT_EQ(mail["untilDate"], Json(""));
    // One tick a day gives the server a hundred chances to clear the mailbox. The loop variable
    // hides the constant day, hence the server:: prefix.
    for (int day = 0; day < 100; ++day) {
        Later(server::day);
        game->Tick();
    }
    EXPECT_EQ(Do(ann, "/getMails")["allMails"], Json::Array({mail}));
}

TEST_F(Shop, WhatIsPaidTwiceBringsItsGoodsTwiceOrWaitsUntilItIsWorthItsMoney) {
    Attend(ann);
    // In the test of the limits a second package_start or package_week is refused at once. With a
    // receipt of its own it is delivered.
    for (const char* receipt : {"r1", "r2"})
        for (const char* id : {"package_start", "package_week"})
            EXPECT_NE(Do(ann, "/buyProduct",
                         Order(id, 1, (std::string(id) + receipt).c_str()))["mail"]["rewards"]
                          .Count(),
                      0u);
    for (const char* id : {"adRemove", "battle_pass", "membership"}) {
        EXPECT_EQ(Buy(id, 1, (std::string(id) + "r1").c_str()), "ok");
        EXPECT_EQ(Buy(id, 1, (std::string(id) + "r2").c_str()), reasons::sold);
    }
    // The refusal above left battle_passr2 unspent, so it still pays thirty days later, when the
    // pass can be bought again.
    Later(30 * day);
    Attend(ann);
    EXPECT_EQ(Buy("battle_pass", 1, "battle_passr2"), "ok");
}

TEST_F(Shop, AnAdComesOnceInAQuarterOfADay) {
    auto isDue = [&](const char* id) {
        return Outcome(Ask(ann, "/checkRewardAd", Order(id))) == "ok";
    };
    EXPECT_TRUE(isDue("dia_ad"));
    EXPECT_EQ(Do(ann, "/buyProduct", Order("dia_ad"))["lastRewardAdTime"], Json(DateText(now)));
    // The run begins at noon, so this is 17:59:59, and one more second starts the quarter at
    // 18:00.
    Later(6 * hour - 1);
    EXPECT_FALSE(isDue("dia_ad") || isDue("dia_1"));
    EXPECT_TRUE(isDue("random_shop"));
    Later(1);
    EXPECT_TRUE(isDue("dia_ad"));
    // One that lasts into the next quarter leaves that one's offer.
    Later(6 * hour - 5);
    // Asked for at 23:59:55 and bought at 00:00:15, the first ad uses up the offer of the old
    // quarter. That of the new quarter is still there for the second purchase.
    EXPECT_TRUE(isDue("dia_ad"));
    Later(20);
    EXPECT_EQ(Buy("dia_ad"), "ok");
    EXPECT_TRUE(isDue("dia_ad"));
    EXPECT_EQ(Buy("dia_ad"), "ok");
    EXPECT_FALSE(isDue("dia_ad"));
}

// A card shows all that its row holds. The mail has to bring as much, and the first gems twice.
TEST_F(Shop, EveryPackForMoneyIsMailedWhole) {
    Attend(ann);
    Save(ann, R"({"clearedChapterNum": 184100})");
    int packs = 0;
    for (const auto& [id, product] : ShopCsvData::dict) {
        if (product->priceType != ShopCsvData::PriceType::cash || product->rewards.empty())
            continue;
        for (bool isFirst : {true, false}) {
            if (!isFirst && product->category == ShopCsvData::Category::etc)
                continue;  // one membership at a time
            bool isDouble = isFirst && !product->rewardsOnePlusOneForDia.empty();
            // Amounts are added up by type and id, so the mail may split a reward over several
            // entries.
            std::map<std::string, int> told, mailed;
            for (const VEKReward& reward : product->rewards)
                told[EnumName(reward.type) + reward.id] += reward.amount;
            if (isDouble)
                told["cashDia"] *= 2;
            Json mail = Do(ann, "/buyProduct",
                           Order(id.c_str(), 1, (id + (isFirst ? "1" : "2")).c_str()))["mail"];
            for (const Json& reward : mail["rewards"].Items())
                mailed[reward["type"].AsText() + reward["id"].AsText()] +=
                    int(reward["amount"].AsNumber());
            EXPECT_EQ(mailed, told) << id;
            ++packs;
        }
    }
    EXPECT_GT(packs, 20);
}

}  // namespace server
