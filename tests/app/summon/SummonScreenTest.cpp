/*
 * Drives the summon, dice, roulette, history and village reward screens through the scene and
 * checks what the player sees against what Record() holds. A test opens a page, sends a request
 * through the panel or a tapped button, lets time pass with Run and then compares fields, texts
 * and popups. Answers queued with server.Script steer the refusals and odd dates. State changed
 * between a request and the following Run stands for things that happen while the answer is on its
 * way, so the order of those lines is part of the test.
 */
#include "app/net/NetworkGround.h"
#include "data/GameConst.h"
#include "data/tables/CharacterCsvData.h"
#include "engine/app/Screen.h"
#include "ui/framework/PopupWaitPanel.h"
#include "ui/framework/widgets/NoticeObject.h"
#include "ui/items/PopupReward.h"
#include "ui/luck/DicePanel.h"
#include "ui/luck/PopupVillageReward.h"
#include "ui/luck/RoulettePanel.h"
#include "ui/summon/PopupSummonResult.h"
#include "ui/summon/PopupSummonReward.h"
#include "ui/summon/SummonPanel.h"
#include "ui/summon/SummonedCharacters.h"

// Amounts that a test expects without setting them, such as 6000 dia or 36 dice, come from what
// the base class prepares, so a change there shifts many expectations here.
class SummonScreen : public NetworkGround {
protected:
    SummonScreen() : NetworkGround("summoner") {}

    // Time passes before the panel is handed out, so a caller can use it at once.
    SummonPanel& OpenScout() {
        Get<BaseFrame>("FrameGroup/ScoutFrame").SetOn();
        Run(.6);
        return Get<SummonPanel>("FrameGroup/ScoutFrame/Content/Panel");
    }

    // Unlike OpenScout this lets no time pass, and it activates the page itself because the frame
    // holds several pages under Content.
    template <class Game>
    Game& OpenGame(const std::string& page) {
        Get<BaseFrame>("FrameGroup/EventFrame").SetOn();
        Game& game = Get<Game>("FrameGroup/EventFrame/Content/" + page);
        game.object->SetActive(true);
        return game;
    }

    // The reward popup lists it first.
    static void ExpectListed(const Item& cell) {
        // The call to value() throws if a reward is absent, which ends the test with a clear
        // error. Only the first listed reward is compared.
        const VEKReward& listed = PopupReward::instance->rewardItems[0]->vekReward.value();
        EXPECT_EQ(listed.type, cell.vekReward.value().type);
        EXPECT_EQ(listed.amount, cell.vekReward->amount);
    }
};

// Two ways to fail: first the server refuses, then the gems vanish before the answer is handled.
// Neither may cost gems or give experience, and the button must be usable again afterwards.
TEST_F(SummonScreen, NothingIsDrawnWhenTheServerRefusesOrTheGemsAreGone) {
    SummonPanel& panel = OpenScout();
    server.Script("/checkUpdate", {Json::Parse(R"({"success":false,"failReason":"no"})")});
    panel.ReqSummon(0);
    Run(.2);
    EXPECT_EQ(Record().dia, 6000);

    panel.ReqSummon(0);
    // The request is already out when the purse is emptied. The 99 paid gems are too few for the
    // pull, and they must not be taken in part.
    Record().dia = 0;
    Record().cashDia = 99;
    Run(.2);
    EXPECT_EQ(Toast(), "보석이 부족합니다.");
    EXPECT_EQ(Record().cashDia, 99);
    EXPECT_EQ(Record().summonExpCharacter, 0);
    EXPECT_TRUE(panel.buttonSummon1->interactable);
}

TEST_F(SummonScreen, TheDoorHasItsDotWhenTheAnswerComesAfterTheScreenWasLeft) {
    const auto& door = Get<NoticeObject>("SafeArea/Battle/Main/Row/Scout");
    SummonPanel& panel = OpenScout();
    // Without this check a dot that was lit from the start would let the test pass.
    ASSERT_FALSE(door.IsNotice());
    Record().summonLevelCharacter = 1;
    // One point short of what level 1 needs, so a single pull is enough to reach level 2.
    Record().summonExpCharacter = GameConst::SummonCharacterNeedExps[1] - 1;
    panel.ReqSummon(0);
    // The frame is hidden while the request is under way, so the dot cannot depend on the panel
    // being active when the answer comes.
    Get<BaseFrame>("FrameGroup/ScoutFrame").object->SetActive(false);
    Run(.5);
    ASSERT_EQ(Record().summonLevelCharacter, 2);
    EXPECT_TRUE(door.IsNotice());
}

TEST_F(SummonScreen, TheRewardOfALevelShinesWhenItCanBeClaimed) {
    auto& popup = Get<PopupSummonReward>("Popups/PopupSummonReward");
    // Gives the name of the sprite on the claim button for a type. Comparing the types with each
    // other spares the test from naming the sprite itself.
    auto look = [&](SummonType type) {
        popup.SetType(type);
        Run(.1);
        return popup.buttonGetReward->GetComponent<Image>()->sprite->name;
    };
    const std::string ready = look(SummonType::armor);  // level 25, of which 23 were claimed
    EXPECT_NE(look(SummonType::weapon), ready);
    EXPECT_EQ(look(SummonType::accessory), ready);
}

// No tab leads there yet, and its keys only say so.
TEST_F(SummonScreen, DronesComeOutOfTheirOwnBoxes) {
    Get<BaseFrame>("FrameGroup/SummonFrame").SetOn();
    Run(.6);
    auto& panel = Get<SummonPanel>("FrameGroup/SummonFrame/Content/Panel");
    panel.type = SummonType::drone;
    Record().summonBox11Drone = 1;
    // The button only shows the toast and leaves the box alone, which is why the request is then
    // made on the panel directly.
    panel.buttonSummon11->Click();
    EXPECT_EQ(Toast(), "준비중입니다.");
    EXPECT_EQ(Record().summonBox11Drone, 1);

    // The one box pays for the ten drones: the count of boxes falls from 1 to 0, experience rises
    // by 10 and the gems stay at 6000.
    panel.ReqSummon(1);
    Run(.3);
    EXPECT_EQ(panel.idxList.size(), 10u);
    EXPECT_EQ(Record().summonBox11Drone, 0);
    EXPECT_EQ(Record().summonExpDrone, 10);
    EXPECT_EQ(Record().dia, 6000);
}

TEST_F(SummonScreen, WhatIsSoldAtOnceSaysSo) {
    Get<BaseFrame>("FrameGroup/SummonFrame").SetOn();
    Run(.6);
    auto& result = Get<PopupSummonResult>("Popups/PopupSummonResult");
    for (int sells : {1, 0}) {
        // All options get the same value, so the outcome doesn't depend on which rank is drawn.
        std::ranges::fill(Record().autoSellOption, sells);
        size_t owned = Record().equipments.size();
        Get<SummonPanel>("FrameGroup/SummonFrame/Content/Panel").ReqSummon(0);
        Run(1);
        // A sold piece adds no entry (1 gives 0), a kept one adds exactly one (0 gives 1).
        EXPECT_EQ(Record().equipments.size() - owned, size_t(!sells));
        EXPECT_EQ(result.resultItems[0]->object->Find("Cell/Sold")->ActiveInHierarchy(),
                  bool(sells));
    }
}

TEST_F(SummonScreen, ABannerThatHasEndedGivesWay) {
    SummonPanel& panel = OpenScout();
    // One and a half days are shown as 2, so the remaining time is rounded up.
    Record().pickUpInfos = {{"ArcherR", "MageR", User::ServerNow() + TimeSpan::FromDays(1.5)}};
    Player().eventAttendance();
    Run(.1);
    Tap("FrameGroup/ScoutFrame/Content/Banners/First");
    EXPECT_EQ(panel.textRemainDay->text, "<color=#00ff00>2</color>일 남음");

    // An end date equal to the present already counts as over. No Run follows the event, so the
    // panel has to change tabs within the event call itself.
    Record().pickUpInfos[0].untilDate = User::ServerNow();
    Player().eventAttendance();
    EXPECT_EQ(panel.currentTabButton->Name(), "Regular");
    EXPECT_FALSE(panel.currentTabButton->pickUpInfo);
}

TEST_F(SummonScreen, AutomaticPullsEndWithAHeroOfTheChosenRank) {
    Record().summonExpCharacter = 1;
    OpenScout().ReqSummon(0);
    Run(1);
    Tap("Popups/PopupSummonResult/Reveal/Skip");
    Run(1);
    // With the count at 199 the first automatic pull must bring the hero that ends the run. In
    // total 6000 - 5800 = 200 gems are spent: one pull by hand and one automatic, at 100 each.
    Record().ceilingCount = 199;
    Tap("Popups/PopupSummonResult/Frame/Auto/Next");
    Tap("Popups/PopupSummonResult/Frame/Auto/Next");
    Tap("Popups/PopupSummonResult/Frame/Auto/Switch");
    Run(4);
    EXPECT_EQ(Record().dia, 5800);
    EXPECT_TRUE(IsOpen("Popups/PopupSummonResult/Reveal"));
    EXPECT_FALSE(Get<PopupSummonResult>("Popups/PopupSummonResult").toggleAuto->IsOn());
}

// The result popup serves both heroes and equipment, and each side has its own list of options.
// Switching between them must bring back the choice made for heroes, except for the fastest pace,
// which falls back to plain never stopping.
TEST_F(SummonScreen, WhatHeroesStopAtOutlastsThePaceOfEquipment) {
    const std::string popup = "Popups/PopupSummonResult/", option = popup + "Frame/Auto/Option";
    SummonPanel& scout = OpenScout();
    Record().summonExpCharacter = 1;
    // The reveal covers a hero's result, so it is skipped before the options in the frame are
    // used.
    auto recruit = [&] {
        scout.ReqSummon(0);
        Run(1);
        Tap(popup + "Reveal/Skip");
        Run(1);
    };
    auto summonGear = [&] {
        Get<SummonPanel>("FrameGroup/SummonFrame/Content/Panel").ReqSummon(0);
        Run(1);
    };
    recruit();
    Tap(popup + "Frame/Auto/Prev");
    Tap(popup + "Frame/Auto/Prev");
    summonGear();
    EXPECT_EQ(TextAt(option), "보통 속도");
    Tap(popup + "Frame/Auto/Next");
    EXPECT_EQ(TextAt(option), "빠른 속도");
    recruit();
    EXPECT_EQ(TextAt(option), "<color=#C56CFF>A급</color> 이상이면 멈춤");

    Tap(popup + "Frame/Auto/Next");
    EXPECT_EQ(TextAt(option), "멈추지 않음 (가장 빠름)");
    // At 100 gems a pull, more than 500 gems in 4.5 seconds means at least six pulls.
    int gems = Record().dia;
    Tap(popup + "Frame/Auto/Switch");
    Run(4.5);
    EXPECT_GT(gems - Record().dia, 500) << "with half the durations";
    Tap(popup + "Frame/Auto/Switch");
    // Leaves time for a pull that was under way when the switch was turned off, before the next
    // request is made.
    Run(2);
    summonGear();
    recruit();
    EXPECT_EQ(TextAt(option), "멈추지 않음") << "equipment has no such pace";
}

TEST_F(SummonScreen, TheResultNamesTheCubeThatCameAfterIt) {
    Get<SummonPanel>("FrameGroup/SummonFrame/Content/Panel").ReqSummon(1);
    Run(1);
    const char* price = "Popups/PopupSummonResult/Frame/Ten/Price/Count";
    EXPECT_EQ(TextAt(price), "200");
    // The label is read again without a Run, so it must follow the change of the field at once. It
    // turns from 200 gems to 1 box.
    Player().AddInt("summonBox11Equipment", 1);
    EXPECT_EQ(TextAt(price), "1");
}

TEST_F(SummonScreen, AHeroWhoComesAfterAQuickTapHasTheColourOfTheRightRank) {
    OpenScout().ReqSummon(1);
    Run(.5);
    auto& result = Get<PopupSummonResult>("Popups/PopupSummonResult");
    // Replaces the drawn result with a known hero, so the expected colour doesn't depend on
    // chance. The lookup with at() throws if the table has no such row.
    result.SetResultCharacter(*CharacterCsvData::dict.at("TideR"), -1, 1);
    result.summonedCharacters->Next();
    Run(1.5);
    Color shown = result.summonedCharacters->textSubRankForCharacter->color;
    EXPECT_NEAR(shown.b, GameConst::SimpleRankColors[5].b, .01);
    EXPECT_NEAR(shown.r, GameConst::SimpleRankColors[5].r, .01);
}

TEST_F(SummonScreen, OnlyARareHeroComesWithAStrongFlashAndNoneFillsTheScreen) {
    OpenScout().ReqSummon(1);
    Run(.5);
    auto& result = Get<PopupSummonResult>("Popups/PopupSummonResult");
    SummonedCharacters& reveal = *result.summonedCharacters;
    // Both heroes pass through the same popup in turn, so the weak flash also shows that the
    // strong one leaves nothing behind.
    for (auto [hero, strength] : {std::pair("TideR", .6f), std::pair("ArcherR", .15f)}) {
        result.SetResultCharacter(*CharacterCsvData::dict.at(hero), -1, 1);
        reveal.ShowSummonedCharsAni();
        reveal.Next();
        ASSERT_TRUE(reveal.whiteImage->object->ActiveInHierarchy());
        // Exact comparison works because no time passes between Next and this line, so no fade has
        // touched the alpha yet.
        EXPECT_EQ(reveal.whiteGroup->alpha, strength) << hero;
        Rect flash = reveal.whiteImage->object->rect->WorldBox();
        EXPECT_LT(flash.width, Screen::size.x * .7f);
        EXPECT_TRUE(reveal.whiteImage->sprite) << "it has a soft edge";
    }
}

TEST_F(SummonScreen, ABatchOfDiceGoesOnAfterItsPageWasHiddenAndEndsWithTheDice) {
    DicePanel& panel = OpenGame<DicePanel>("Dice");
    panel.OnClickStart(30);
    Run(2);
    panel.object->SetActive(false);
    Run(2);
    // Lowered while the page is hidden, so the batch of 30 has to end because the dice run out,
    // not because it reached its number.
    Record().dice = 2;
    panel.object->SetActive(true);
    Run(3);
    EXPECT_EQ(Record().dice, 0);
    EXPECT_TRUE(IsOpen("Popups/PopupReward"));
    EXPECT_TRUE(Get<Button>("FrameGroup/EventFrame/Content/ButtonClose").interactable);
}

TEST_F(SummonScreen, TheMarkerWalksWhatTheDieShowsAndItsCellPays) {
    DicePanel& panel = OpenGame<DicePanel>("Dice");
    auto answerAd = [&](bool result) {
        PopupWaitPanel::instance->SetOn();
        panel.StartDiceByAd(result);
    };
    answerAd(false);
    // The failed answer has already closed the matter. A success that follows must not start a
    // roll, and the toast still tells of the failure.
    panel.StartDiceByAd(true);  // late
    EXPECT_EQ(Toast(), "광고 보기에 실패하였습니다.");

    for (int roll = 0; roll < 4; ++roll) {
        UserInfo& record = Record();
        // Adds up the currencies a cell may pay, so the gain can be compared with the cell's
        // amount without knowing which one it was.
        auto wealth = [&record] { return record.eventCoin + record.dia + record.extraction; };
        int from = record.dicePosIdx, before = wealth();
        roll == 0 ? answerAd(true) : panel.OnClickStart(1);
        Run(2.2);
        // The roll for the ad costs no die: 36 remain after it, then 35, 34 and 33.
        EXPECT_EQ(record.dice, 36 - roll);
        // The board has 16 cells and wraps around. Going from 14 to 2 gives (2 - 14 + 32) % 16 =
        // 4, and the added 32 keeps the difference positive.
        std::string face = std::to_string((record.dicePosIdx - from + 32) % 16);
        Image& die = *Dice::Instance->img;
        // Remembered before SetSprite replaces it. Loading the expected face into the same image
        // then lets the two pointers be compared.
        const Sprite* shown = die.sprite;
        die.SetSprite("UI/UI_Icon/dice_" + face);
        EXPECT_EQ(shown, die.sprite);

        SceneObject& cell = *panel.itemParent->Child(record.dicePosIdx);
        EXPECT_TRUE(cell.Find("Select")->ActiveSelf());
        EXPECT_EQ(wealth() - before, cell.GetComponent<Item>()->vekReward->amount);
        ExpectListed(*cell.GetComponent<Item>());
    }
}

TEST_F(SummonScreen, TheWheelStopsWithWhatItPaysUnderThePointer) {
    RoulettePanel& panel = OpenGame<RoulettePanel>("Roulette");
    for (int spin = 0; spin < 8; ++spin) {
        panel.OnClickStart(1);
        Run(2.8);
        // The pointer is at the top of the wheel, so the winning cell is the one whose position
        // has the greatest y once the wheel has stopped.
        auto cells = panel.wheel->itemParent->GetComponentsInChildren<Item>();
        const Item& top =
            *std::ranges::max(cells, {}, [](Item* cell) { return cell->object->Position().y; });
        ExpectListed(top);
        EXPECT_TRUE(top.fxResult->ActiveSelf());
        // Only a lower bound, since the player may have owned some of that currency before the
        // spin.
        EXPECT_GE(Record().IntField(EnumName(top.vekReward->type)), top.vekReward->amount);
    }
    panel.OnClickGotoCostume();
    EXPECT_TRUE(IsOpen("FrameGroup/InventoryFrame"));
}

TEST_F(SummonScreen, TheHistoryShowsTheKindsThatCameAndDropsWhatIsLeftOfALongerDay) {
    const std::string rows = "Popups/PopupSummonHistory/Board/Today/View/Content/";
    auto show = [this](const std::string& infos) {
        server.Script("/getSummonHistory",
                      {Json::Parse(R"({"success":true,"summonHistoryInfos":)" + infos + "}")});
        // Makes the popup ask the server again instead of keeping the answer it has.
        Player().needReqTodaySummonHistory = true;
        Get<BaseFrame>("Popups/PopupSummonHistory").SetOn();
        Run(.3);
    };
    // Three keys are sent for the weapon row but only two cells are expected, so a key can be left
    // out without disturbing the others.
    show(R"({"equipmentSub2":{"0":7,"bow2":1,"99":1},"skill":{"1":2}})");
    EXPECT_FALSE(IsOpen(rows + "Heroes"));
    EXPECT_EQ(TextAt(rows + "Weapon/Cells/Item/Cell/TextLevel"), "×7");
    EXPECT_EQ(TextAt(rows + "Skill/Cells/Item/Cell/TextLevel"), "×2");
    SceneObject& cells = *canvas->Find(rows + "Weapon/Cells");
    EXPECT_EQ(cells.GetComponentsInChildren<Item>().size(), 2u);

    // The popup reuses its rows, so a shorter answer must remove the surplus cell and hide the
    // skill row.
    show(R"({"equipmentSub2":{"3":1}})");
    EXPECT_EQ(cells.GetComponentsInChildren<Item>().size(), 1u);
    EXPECT_FALSE(IsOpen(rows + "Skill"));

    // The popup is still open here, so it has to notice the flag by itself. After a refusal the
    // waiting text stays in place.
    server.Script("/getSummonHistory", {Json::Parse(R"({"success":false,"failReason":"busy"})")});
    Player().needReqTodaySummonHistory = true;
    Run(.3);
    EXPECT_EQ(Toast(), "busy");
    EXPECT_EQ(TextAt("Popups/PopupSummonHistory/Board/Today/Empty"),
              "소환 내역을 가져오는 중입니다.");
}

TEST_F(SummonScreen, TheVillagePaysThirtySpinsAtMostAndNoneWhenRefused) {
    UserInfo& record = Record();
    // Counts each possible prize as one, with 100 dia as a single prize, so the number of spins
    // can be read from the difference.
    auto prizes = [&record] {
        int count = record.dia / 100 + record.summonBox11Equipment + record.summonBox34Equipment +
                    record.summonBox34Drone + record.summonBox34Character;
        for (const auto& box : record.equipments)
            count += box->count;
        return count;
    };
    int before = prizes();
    // After 45 days the payout is capped at 30.
    record.lastVillageRewardDate = User::ServerNow() - TimeSpan::FromDays(45);
    auto& popup = Get<PopupVillageReward>("Popups/PopupVillageReward");
    popup.SetOn();
    server.Script("/processVillageReward", {Json::Parse(R"({"success":false})")});
    Confirm("Popups/PopupVillageReward/Board/Start");
    Run(.2);
    EXPECT_EQ(prizes(), before);

    // The date far ahead would make the days since the last reward negative, yet the remaining
    // count must read 0.
    server.Script(
        "/processVillageReward",
        {Json::Parse(R"({"success":true,"lastVillageRewardDate":"2099-01-01T00:00:00+09:00"})")});
    Confirm("Popups/PopupVillageReward/Board/Start");
    server.Take();
    Run(.2);
    EXPECT_EQ(prizes(), before + 30);
    EXPECT_EQ(PopupVillageReward::GetRemainCount(), 0);
    EXPECT_NE(server.TakePaths().find("/saveGameData"), std::string::npos);
}

TEST_F(SummonScreen, TheVillagesKeyCanBeReadOnTheNextDay) {
    auto& popup = Get<PopupVillageReward>("Popups/PopupVillageReward");
    // Opens the popup on a day with nothing left to claim, then again a day later. The start text
    // must be fully opaque once more.
    Record().lastVillageRewardDate = User::ServerNow();
    popup.SetOn();
    Run(.5);
    popup.SetOff();
    Run(.5);
    Record().lastVillageRewardDate = User::ServerNow() - TimeSpan::FromDays(1);
    Player().eventAttendance();
    popup.SetOn();
    Run(.1);
    EXPECT_EQ(popup.textStart->color.a, 1);
}

TEST_F(SummonScreen, TheVillagePaysForADayThatBeganBeforeTheServerAnswered) {
    Record().lastVillageRewardDate = User::ServerNow() - TimeSpan::FromDays(3);
    Get<PopupVillageReward>("Popups/PopupVillageReward").SetOn();
    // The count follows the date in the server's answer: from three days ago to tomorrow makes 4
    // spins, although only 3 were due when the popup opened.
    DateTimeOffset tomorrow = User::ServerNow() + TimeSpan::FromDays(1);
    server.Script(
        "/processVillageReward",
        {Json::Object({{"success", true}, {"lastVillageRewardDate", tomorrow.ToString()}})});
    Confirm("Popups/PopupVillageReward/Board/Start");
    Run(4);
    EXPECT_EQ(TextAt("Popups/PopupReward/All/Banner/Title"), "룰렛 결과 4회");
}
