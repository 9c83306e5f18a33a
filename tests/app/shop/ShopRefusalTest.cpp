/*
 * Drives the shop's cards and popups through refusals and edge cases: server denials, daily
 * limits, exact prices, advertisements, sold out offers and the hot time popup. The tests start
 * from the "shopper" record, script a server reply with Answer where the case depends on one,
 * press the button and let time run where the result needs it. They then look at the toast, the
 * record and the widgets. The product tables are reached through static members, so a test that
 * changes a row puts it back at its end.
 */
#include "app/net/NetworkGround.h"
#include "ui/items/PopupReward.h"
#include "ui/shop/ChangeEventItem.h"
#include "ui/shop/PopupHotTime.h"
#include "ui/shop/PopupShopConfirm.h"
#include "ui/shop/PopupTreasureBox.h"
#include "ui/shop/ShopItem.h"
#include "ui/shop/ShopWidgets.h"

class ShopRefusals : public NetworkGround {
protected:
    ShopRefusals() : NetworkGround("shopper") {}

    void Answer(const char* action, const char* reply) {
        server.Script(action, {Json::Parse(reply)});
    }
    ShopItem& Card(const std::string& path) {
        return Get<ShopItem>("FrameGroup/ShopFrame/Content/" + path);
    }
};

TEST_F(ShopRefusals, ARefusedPurchaseCostsNothingAndCanBeTriedAgain) {
    const char* confirm = "Popups/PopupShopConfirm/Board/ButtonConfirm";
    Card("Normal/List/View/Content/normal_arcadeTicket").OnClickBuy();
    int keys = Record().arcadeTicket;
    // The popup must stay open after the refusal, because the second Confirm below presses the
    // same button without another OnClickBuy.
    Answer("/buyProduct", R"({"success": false, "failReason": "closed today"})");
    Confirm(confirm);
    Run(0.2);
    EXPECT_EQ(Toast(), "closed today");
    EXPECT_EQ(Record().dia, 1000);
    EXPECT_EQ(Record().arcadeTicket, keys);

    Answer("/buyProduct", R"({"success": true})");
    Confirm(confirm);
    Run(0.6);
    EXPECT_EQ(Record().dia, 960);
    EXPECT_EQ(Record().arcadeTicket, keys + 1);
    EXPECT_FALSE(IsOpen("Popups/PopupShopConfirm"));
}

TEST_F(ShopRefusals, WhoHasExactlyThePriceCanPay) {
    // The key costs 40, so nothing may remain, and a strict comparison with the price would refuse
    // the sale.
    Record().dia = 40;
    Record().cashDia = 0;
    Card("Normal/List/View/Content/normal_arcadeTicket").OnClickBuy();
    Answer("/buyProduct", R"({"success": true})");
    Confirm("Popups/PopupShopConfirm/Board/ButtonConfirm");
    Run(0.2);
    EXPECT_EQ(Record().dia, 0);
}

TEST_F(ShopRefusals, AnAdvertisementCountsAfterAGameThatEndedDuringAnothersPurchase) {
    // Each round leaves the wait up and opens a new game over it. The second round checks that the
    // wait left behind by the first game does not keep the next result from being accepted.
    for (int game = 0; game < 2; ++game) {
        ShopWidgets::ShowWait();
        EXPECT_TRUE(ShopWidgets::AcceptAdResult(true));
        Open("shopper");
    }
}

TEST_F(ShopRefusals, PaidGemsAloneBuyOneUnit) {
    Record().dia = 0;
    Card("Normal/List/View/Content/normal_arcadeTicket").OnClickBuy();
    PopupShopConfirm& picker = *PopupShopConfirm::instance;
    // With dia at 0 the slider is locked, and even a value of .9 set by code leaves the count at
    // 1.
    picker.sliderCount->Set(.9f);
    EXPECT_EQ(picker.count, 1);
    EXPECT_FALSE(picker.sliderCount->IsInteractable());

    Record().dia = 1000;
    Card("Normal/List/View/Content/normal_arcadeTicket").OnClickBuy();
    EXPECT_TRUE(picker.sliderCount->IsInteractable());
}

// Buying growth1 hides its card and brings up growth2. The card of growth4 can be pressed through
// its path but is refused for lack of battle power.
TEST_F(ShopRefusals, ASetOpensProductByProductAndWhatMoneyBoughtGoes) {
    ShopItem& first = Card("Package/List/View/Content/package_growth1");
    ShopItem& second = Card("Package/List/View/Content/package_growth2");
    EXPECT_TRUE(first.object->ActiveSelf());
    EXPECT_FALSE(second.object->ActiveSelf());
    Player().PurchaseProduct("package_growth1");
    EXPECT_FALSE(first.object->ActiveSelf());
    EXPECT_TRUE(second.object->ActiveSelf());

    Card("Package/List/View/Content/package_growth4").OnClickBuy();
    EXPECT_EQ(Toast(), "전투력이 부족합니다.");
}

TEST_F(ShopRefusals, BoxesStayShutWhenTheServerSaysNo) {
    Get<PopupTreasureBox>("Popups/PopupTreasureBox")
        .SetItemAndPrice(*EquipmentCsvData::dict.at("treasureBox_38"), 3, nullptr);
    Answer("/checkUpdate", R"({"success": false})");
    Confirm("Popups/PopupTreasureBox/Board/ButtonConfirm");
    Run(0.6);
    EXPECT_EQ(Player().GetNonEquipableEquipmentCount("treasureBox_38"), 3);
    EXPECT_EQ(Record().dia, 1000);
    EXPECT_TRUE(Get<Button>("Popups/PopupTreasureBox/Board/ButtonConfirm").interactable);
}

TEST_F(ShopRefusals, TheServerHoldsAnAdvertisementBack) {
    Answer("/checkRewardAd", R"({"success": false})");
    Card("Dia/List/View/Content/dia_ad").OnClickBuy();
    Run(0.6);
    EXPECT_EQ(Toast(), "광고를 보려면 시간이 더 지나야 합니다.");
    EXPECT_FALSE(ShopWidgets::IsWaiting());
    EXPECT_EQ(Record().dia, 1000);
}

TEST_F(ShopRefusals, AnAdvertisementThatIsNotDueHasAPaleKey) {
    ShopItem& card = Card("Dia/List/View/Content/dia_ad");
    Ref<Image> key = card.buttonBuy->GetComponent<Image>();
    // Both times are measured from this one instant. At 0 hours the next ad is not due, at 7 hours
    // it is, so the interval ends somewhere between.
    DateTimeOffset now = Player().modServerTime;
    for (auto [hoursAgo, look] : {std::pair{0, card.nextAdButton}, {7, card.adButton}}) {
        Player().SetLastRewardAdTime(now - TimeSpan::FromSeconds(hoursAgo * 3600));
        card.OnFrame();
        EXPECT_EQ(key->sprite, look) << hoursAgo;
    }
}

TEST_F(ShopRefusals, ADaysLimitEndsThePriceAndTheSale) {
    // The five units use up the day's limit, after which the card has no price left to name.
    Player().PurchaseProduct("hot_gold", 5);
    ShopItem& card = Card("HotNew/List/View/Content/hot_gold");
    card.OnClickBuy();
    EXPECT_EQ(Toast(), "오늘은 더 이상 구입할 수 없습니다.");
    EXPECT_EQ(std::string(card.textPrice->text), "-");
}

TEST_F(ShopRefusals, WhatGemsBoughtForGoodStaysUnderACover) {
    // This is the table's own row, not a copy, so the old value is put back at the end. The checks
    // are EXPECT ones, which let the test run on to that line.
    int& days = ShopCsvData::dict.at("hot_season")->saleDay;
    int kept = std::exchange(days, 0);
    Player().PurchaseProduct("hot_season", 3);
    ShopItem& card = Card("HotNew/List/View/Content/hot_season");
    EXPECT_TRUE(card.object->ActiveSelf() && card.darkCover->ActiveSelf());
    EXPECT_EQ(std::string(card.textRemainDay->text), "구입 완료");
    days = kept;
}

// As no product of the table does.
TEST_F(ShopRefusals, APriceThatRisesIsTheSameForAllThatAreBoughtAtOnce) {
    std::vector<int>& prices = ShopCsvData::dict.at("hot_gold")->intPrices;
    const std::vector<int> kept = std::exchange(prices, {50, 100, 200});
    ShopItem& card = Card("HotNew/List/View/Content/hot_gold");
    // The price follows from the units bought earlier and holds for the whole purchase. 1 at 50
    // leaves 950; with 1 bought, 3 at 100 leave 650; with 4 bought the last price holds, and 1 at
    // 200 leaves 450.
    for (auto [price, units, gems] : {std::tuple{"50", 1, 950}, {"100", 3, 650}, {"200", 1, 450}}) {
        card.OnEnabled();
        EXPECT_EQ(std::string(card.textPrice->text), price);
        card.OnClickBuy();
        PopupShopConfirm::instance->count = units;
        Confirm("Popups/PopupShopConfirm/Board/ButtonConfirm");
        Run(.6);
        EXPECT_EQ(Record().dia, gems);
        PopupReward::instance->SetOff();
        Run(.6);
    }
    prices = kept;
}

// No product of the table has these prices.
TEST_F(ShopRefusals, CoinsThatTheDeviceDoesNotKeepAreNotTakenThere) {
    using enum ShopCsvData::PriceType;
    ShopCsvData& row = *ShopCsvData::dict.at("normal_vrTicket");
    for (auto [type, keys] : {std::pair{powerCoin, 1}, {quantum, 1}, {moonTicket, 0}}) {
        row.priceType = type;
        int before = Record().vrTicket;
        Card("Normal/List/View/Content/normal_vrTicket").OnClickBuy();
        if (IsOpen("Popups/PopupConfirm"))
            Confirm("Popups/PopupConfirm/Board/ButtonConfirm");
        Run(0.6);
        EXPECT_EQ(Record().vrTicket - before, keys) << EnumName(type);
        EXPECT_EQ(Record().AllDia(), 4500);
        PopupReward::instance->SetOff();
        Run(0.6);
    }
    // Writes dia rather than a saved value, which fits as long as the table prices this row in
    // dia.
    row.priceType = dia;
}

TEST_F(ShopRefusals, ASingleExchangeIsAskedForPaidOnlyWhenCountedAndThenSoldOut) {
    auto& offer = *canvas->GetComponentInChildren<ChangeEventItem>(true);
    ChangeEventCsvData row = *ChangeEventCsvData::list.at(2);  // 100 gems for 60 coins
    // row is a copy, so these changes don't reach the table.
    row.limit = 0;
    row.dayLimit = 1;
    row.linkedShopId = "random0_0";  // any row that counts by the day and grants nothing
    offer.SetCsvData(row, row.needEvent);
    // The refusal must leave the single use of the day open. The accepted try then takes 60 coins,
    // 500 to 440, and adds 100 gems, 1000 to 1100.
    for (auto [reply, coins, gems, uses] :
         {std::tuple{R"({"success": false})", 500, 1000, "일일 0/1회"},
          {R"({"success": true})", 440, 1100, "일일 1/1회"}}) {
        EXPECT_TRUE(offer.buttonGet->interactable);
        Answer("/buyProduct", reply);
        offer.OnClickGet();
        Confirm("Popups/PopupConfirm/Board/ButtonConfirm");
        Run(0.6);
        EXPECT_EQ(Record().eventCoin, coins);
        EXPECT_EQ(Record().dia, gems);
        EXPECT_EQ(std::string(offer.textCount->text), uses);
    }
    EXPECT_FALSE(offer.buttonGet->interactable);
    EXPECT_TRUE(offer.textSoldOut->ActiveSelf());
    offer.OnClickGet();
    EXPECT_EQ(Toast(), "더 이상 구입할 수 없습니다.");
    // The widget gets a table row again, because the local row ends with this test.
    offer.SetCsvData(*ChangeEventCsvData::list.at(0), row.needEvent);
}

using HotTimes = ShopRefusals;

TEST_F(HotTimes, BuffsShowByGroupsOfDaysOrAsTodaysWindows) {
    HotTimeInfo week;
    week.type = 1;
    week.fromTime = "10:00:00";
    week.toTime = "12:00:00";
    week.buff246 = {"Gold", "Equipment"};
    week.buff0 = {"arcade", "vr", "boss"};
    HotTimeInfo days = week;
    // There is one list per weekday with Sunday at 0, so index 4 is Thursday. Filling it makes the
    // entry list today's buffs instead of the week table.
    days.buffs = {{}, {}, {}, {}, {"boss"}, {}, {}};
    Record().hotTimes = {week, days};
    Player().modServerTime = {2026, 1, 8};  // a Thursday
    Player().eventHotTimes();

    ASSERT_TRUE(IsOpen("Popups/PopupHotTime"));
    auto& entries = Get<PopupHotTime>("Popups/PopupHotTime").hotTimeItems;
    EXPECT_EQ(std::string(entries[0]->textBuff[1]->text), "돈, 장비 드랍율 2배");
    EXPECT_EQ(std::string(entries[0]->textBuff[2]->text), "없음");
    for (int group = 0; group < 3; ++group)
        EXPECT_EQ(entries[0]->objectTodayBuff[group]->ActiveInHierarchy(), group == 1);
    EXPECT_EQ(std::string(entries[1]->textTime->text), "10:00 ~ 12:00");
    EXPECT_EQ(std::string(entries[1]->textBuffs->text), "월드 보스 드랍율 2배");
    EXPECT_FALSE(entries[1]->weekTable->ActiveSelf() || entries[1]->secondWindow->ActiveSelf());
}

TEST_F(HotTimes, TheHoursAreThoseOfThePlayersClock) {
    HotTimeInfo gifts;
    gifts.fromTime = "20:00:00";
    gifts.toTime = "22:00:00";
    gifts.fromTime2 = "03:00:00";
    gifts.toTime2 = "05:00:00";
    gifts.rewards = gifts.rewards2 = {VEKReward{}};
    Record().hotTimes = {gifts};
    Player().modServerTime = {2026, 1, 8};
    HotTimeItem& entry = *Get<PopupHotTime>("Popups/PopupHotTime").hotTimeItems[0];
    const char* before = std::getenv("TZ");
    // Copied because setenv may invalidate the pointer from getenv, which is later used just to
    // tell an unset TZ from a set one.
    std::string usual = before ? before : "";
    bool simulated = std::exchange(Clock::simulated, false);
    // POSIX signs are reversed: CET-1 is one hour ahead of UTC. The hours in the record are UTC+9,
    // eight further ahead, so 20:00 becomes 12:00 and 03:00 becomes 19:00 of the day before.
    setenv("TZ", "CET-1", 1);
    tzset();
    Player().eventHotTimes();
    EXPECT_EQ(entry.textLocalTime->text, "12:00 ~ 14:00");
    EXPECT_EQ(entry.textLocalTime2->text, "19:00 ~ 21:00");
    EXPECT_EQ(entry.textTime->text, "20:00 ~ 22:00");
    EXPECT_TRUE(entry.textTime->object->ActiveInHierarchy());
    Clock::simulated = simulated;
    before ? setenv("TZ", usual.c_str(), 1) : unsetenv("TZ");
    tzset();

    // When nothing is left, the popup closes by itself.
    Record().hotTimes.clear();
    Player().eventHotTimes();
    Run(0.6);
    EXPECT_FALSE(IsOpen("Popups/PopupHotTime"));
}
