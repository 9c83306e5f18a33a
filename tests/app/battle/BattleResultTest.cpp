/*
 * Fights dungeon battles or fires their result by hand, then checks that the result window shows
 * what the player's record gained. Most checks compare name-to-count maps: one built from the
 * record, one read off the window's slots. Sweeps, the paid shortcut for repeating a run, are held
 * to the same measure and must take their tickets. The later tests cover what surrounds a result:
 * when it closes, what a late tap or key may do, how loot gathers while power saving is on, and
 * how the boss panels react to runs, damage and room events.
 */
#include <gmock/gmock.h>

#include "app/battle/DungeonGround.h"
#include "battle/stage/AutoSwitch.h"
#include "data/tables/EquipmentCsvData.h"
#include "engine/input/Input.h"
#include "engine/ui/InputField.h"
#include "ui/battle/BattleBossPanel.h"
#include "ui/battle/BattleMode.h"
#include "ui/battle/CombatRewardPanel.h"
#include "ui/battle/PadComponent.h"
#include "ui/items/Item.h"
#include "ui/power/PowerSaving.h"
#include "ui/social/GuildBattleMemberItem.h"

using testing::HasSubstr;
using namespace std::literals;

namespace {
using Goods = std::map<std::string, int64_t>;

// Owned, GainedSince and Shown speak the same names, so what was granted and what was displayed
// can be compared with a plain ==.
class BattleResults : public DungeonGround {
protected:
    // Counts currencies and equipment by name; pieces with the same uniqueId add up. Tickets are
    // not included, so tests check them separately.
    static Goods Owned() {
        Goods owned{{"gold", Record().gold},
                    {"ingot", Record().ingot},
                    {"extraction", Record().extraction},
                    {"abilityCoin", Record().abilityCoin}};
        for (const auto& item : Record().equipments)
            owned[item->uniqueId] += item->count;
        return owned;
    }
    // Takes its argument by value because before[name] inserts a zero for goods that were not held
    // earlier. Unchanged goods are left out, since a zero entry would spoil the comparison with
    // Shown. With gold at 100 before and 150 now, the answer is {gold: 50}; a loss comes out
    // negative.
    static Goods GainedSince(Goods before) {
        Goods gained;
        for (const auto& [name, count] : Owned())
            if (count != before[name])
                gained[name] = count - before[name];
        return gained;
    }
    // Adds up the slots by name. A reward counts with its amount, or with doubleAmount if amount
    // isn't positive. An equipable piece counts as one per slot, and for other rows the number is
    // read from the slot's text. Slots with neither a reward nor a row add nothing.
    Goods Shown() {
        Goods shown;
        for (Item* slot : Result().object->GetComponentsInChildren<Item>()) {
            if (const auto& reward = slot->vekReward)
                shown[EnumName(reward->type)] +=
                    reward->amount > 0 ? reward->amount : int64_t(reward->doubleAmount);
            else if (const EquipmentCsvData* row = slot->equipmentCsvData)
                shown[row->uniqueId] += row->IsEquipable() ? 1 : Digits(slot->textCount->text);
        }
        return shown;
    }
    // Drops everything but digits, so "x1,234" gives 1234. Signs and decimal points go too: "1.5"
    // would give 15. A text without digits makes std::stoll throw, which fails the test.
    static int64_t Digits(std::string text) {
        std::erase_if(text, [](char sign) { return sign < '0' || sign > '9'; });
        return std::stoll(text);
    }

    // Lets a moment pass between opening the frame and choosing its fifth tab, index 4, before the
    // panel is looked up.
    BattleBossPanel& OpenGuildBoss() {
        GotoUtil::OpenOrSetAsLastSibling(GotoUtil::Instance->guildFrame);
        Run(0.1);
        GotoUtil::Instance->guildFrame_TabMenu->tabItems[4]->Activate();
        return Get<BattleBossPanel>("FrameGroup/GuildFrame/Content/Battle");
    }
};

// Five modes, each with and without bonuses, make ten runs of the test.
class EveryMode : public BattleResults,
                  public testing::WithParamInterface<std::tuple<BattleType, bool>> {};
INSTANTIATE_TEST_SUITE_P(Dungeons, EveryMode,
                         testing::Combine(testing::Values(BattleType::arcade, BattleType::vr,
                                                          BattleType::labyrinth,
                                                          BattleType::defense, BattleType::boss),
                                          testing::Bool()),
                         [](const auto& mode) {
                             // GoogleTest wants unique names, and the suffix keeps the two runs of
                             // a mode apart.
                             return EnumName(std::get<0>(mode.param)) +
                                    (std::get<1>(mode.param) ? "WithBonuses" : "");
                         });
}  // namespace

TEST_P(EveryMode, ShowsWhatItGrantsAfterARunAndAfterSweeps) {
    auto [type, bonuses] = GetParam();
    const BattleMode& mode = *BattleMode::Find(type);
    // Eleven tickets are just enough: one for the run and ten for the sweep, which leaves the 0
    // checked at the end. The ticket and cleared members are pointers to members of the record, so
    // one body serves each mode.
    Record().*mode.ticket = 11;
    Record().*mode.cleared = 0;
    if (bonuses) {
        Player().goldBonus = 37;
        Player().ingotBonus = 13;
        // 9000 seconds ahead of the server's time, so this date still lies in the future during
        // the run and the sweep.
        Record().myDateTimes["reward"] = Player().modServerTime + TimeSpan::FromSeconds(9000);
        Record().memoryMarbles = 1;
    }
    Enter(EnumName(type), 1);
    // Taken after entering, so that only what happens from here on counts as gained.
    Goods before = Owned();
    FightToTheResult();
    EXPECT_EQ(Result().textResult->text, "몬스터 처치 완료!");
    // Without this, an empty window and a run that granted nothing would agree with each other and
    // pass.
    EXPECT_GT(Shown()["gold"], 0);
    EXPECT_EQ(Shown(), GainedSince(before));
    Push(Result().buttonConfirm);
    Run(1);

    // Counted afresh, or the goods of the run would be taken for the sweep's.
    before = Owned();
    Sweep().SetType(type);
    // Item 1 sweeps ten times at once, item 0 a single time.
    Push(Sweep().battleSweepItems[1]->buttonSweep);
    EXPECT_EQ(Result().textResult->text, "소탕 완료 10회");
    EXPECT_EQ(Shown(), GainedSince(before));
    EXPECT_EQ(Record().*mode.ticket, 0);
    EXPECT_EQ(Sweep().textTicket->text, "0");
}

class EachKey : public BattleResults,
                public testing::WithParamInterface<std::tuple<BattleType, int>> {};
INSTANTIATE_TEST_SUITE_P(Dungeons, EachKey,
                         testing::Combine(testing::Values(BattleType::arcade, BattleType::vr,
                                                          BattleType::labyrinth,
                                                          BattleType::defense, BattleType::boss),
                                          testing::Values(1, 15)),
                         [](const auto& run) {
                             return EnumName(std::get<0>(run.param)) +
                                    std::to_string(std::get<1>(run.param));
                         });

// Fights and sweeps the same level with two tickets, one for each, and compares what the window
// shows for both.
TEST_P(EachKey, PaysInAFightWhatItPaysInASweep) {
    auto [type, level] = GetParam();
    const BattleMode& mode = *BattleMode::Find(type);
    Record().*mode.ticket = 2;
    Enter(EnumName(type), level);
    FightToTheResult();
    Goods fought = Shown();
    Push(Result().buttonConfirm);
    Run(1);

    // Set by hand to the level just fought, so that the sweep is measured against the same level,
    // 15 as well as 1.
    Record().*mode.cleared = level;
    Sweep().SetType(type);
    Push(Sweep().battleSweepItems[0]->buttonSweep);
    // The ratio may be off by a tenth: 95 fought against 100 swept passes, 85 against 100 doesn't.
    // A kind missing on either side fails as well, as the ratio is then 0, infinite or not a
    // number. So each mode has to pay all four kinds, the last being named after the mode itself.
    for (const std::string& kind : {"gold"s, "ingot"s, "abilityCoin"s, EnumName(type)})
        EXPECT_NEAR(double(fought[kind]) / double(Shown()[kind]), 1, 0.1) << kind;
}

TEST_F(BattleResults, ARefusedSweepCostsAndBringsNothing) {
    Record().arcadeTicket = 11;
    Record().arcadeNum = 1;
    Sweep().SetType(BattleType::arcade);
    Goods before = Owned();
    // The refusal has to be scripted before the push that asks for it.
    server.Script("/checkUpdate", {Json::Parse(R"({"success":false,"failReason":"no"})")});
    Push(Sweep().battleSweepItems[0]->buttonSweep);
    EXPECT_EQ(Owned(), before);
    EXPECT_EQ(Record().arcadeTicket, 11);
    // After a refusal the key must be ready for another try.
    EXPECT_TRUE(Sweep().battleSweepItems[0]->buttonSweep->interactable);
}

TEST_F(BattleResults, SweepsStandForTheMonstersOfTheirLevel) {
    using Table = std::map<std::string, int>;
    // Copied into an ordered map so that it compares with the tables written below.
    auto kills = [](BattleType type, int level) {
        auto table = SweepKills(type, level);
        return Table(table.begin(), table.end());
    };
    EXPECT_EQ(kills(BattleType::arcade, 1),
              (Table{{"JackBox", 27}, {"LampSnake", 9}, {"Tyre", 9}, {"PipeWorm", 1}}));
    EXPECT_EQ(kills(BattleType::defense, 7),
              (Table{{"JackBox", 181}, {"LampSnake", 60}, {"Tyre", 60}, {"PipeWorm", 6}}));
    // From level 8 on this mode counts other monsters than at level 7, so the two levels guard
    // both sides of the change.
    EXPECT_EQ(kills(BattleType::defense, 8),
              (Table{{"MarbleBug", 181}, {"LampSnake", 120}, {"GlassSphinx", 6}}));
    // A guild battle has no monsters to stand for, and the answer is an empty table rather than an
    // error.
    EXPECT_EQ(kills(BattleType::guild, 1), Table());
}

// The record starts with two tickets here, enough for one sweep but not for ten. The key for ten
// is pale but still answers a push, with a toast that tells why nothing happens.
TEST_F(BattleResults, ASweepWithTooFewTicketsAsksNobody) {
    Sweep().SetType(BattleType::vr);
    Run(.1);
    EXPECT_TRUE(Sweep().battleSweepItems[1]->buttonSweep->pale);
    EXPECT_FALSE(Sweep().battleSweepItems[0]->buttonSweep->pale);
    // Empties the list of requests made so far, so that the check below sees those of the push
    // alone.
    server.Take();
    Push(Sweep().battleSweepItems[1]->buttonSweep);
    EXPECT_EQ(Toast(), "입장권이 부족합니다.");
    EXPECT_THAT(server.TakePaths(), testing::Not(HasSubstr("/checkUpdate")));
    EXPECT_EQ(Record().vrTicket, 2);
}

TEST_F(BattleResults, ARunAndASweepNeverShareAKey) {
    Sweep().SetType(BattleType::vr);
    Run(0.3);
    // The sweep window was opened before the run began, so the refusal has to come from the push
    // and not from the opening.
    Stage().TeleportByUI(*ChapterCsvData::dict.at("vr"), 1);
    Push(Sweep().battleSweepItems[0]->buttonSweep);
    EXPECT_EQ(Toast(), "먼저 진행중인 던전 전투를 종료해야 합니다.");
    // Still two: neither the start of the run nor the refused sweep has taken a ticket by now.
    EXPECT_EQ(Record().vrTicket, 2);
}

TEST_F(BattleResults, RepeatGoesOnOnlyAfterAVictoryWithTicketAndPower) {
    // Each row holds the result (1 is a victory), the tickets left, the level, the words on the
    // window and the place afterwards. The first row goes on; the others each lack one thing: a
    // ticket, power or the victory.
    for (auto [result, tickets, level, says, place] :
         {std::tuple(1, 1, 4, "3초후 다음 단계로", "vr"),
          {1, 0, 4, "10초후 자동으로 결과창을 닫습니다.(입장권 부족)", "chapter3_5"},
          {1, 1, 200, "(전투력 부족)", "chapter3_5"},
          {0, 1, 4, "10초후 자동으로 결과창을 닫습니다.", "chapter3_5"}}) {
        // Enough to get in; the count that the row is about is set just before the result.
        Record().vrTicket = 5;
        Enter("vr", level);
        // The switch keeps its state from row to row, so a blind toggle would turn it off every
        // second time.
        if (!AutoSwitch::nextDungeon.IsOn())
            AutoSwitch::nextDungeon.Toggle();
        Record().vrTicket = tickets;
        Player().EventBattleResult(*Stage().currentChapterData, {}, result, 30, 9);
        EXPECT_THAT(Result().textCloseInfo->text, HasSubstr(says));
        int starts = Stage().totals.starts;
        // Longer than both countdowns, the 3 seconds to the next level and the 10 to closing.
        Run(12);
        EXPECT_EQ(Place(), place);
        // A repeat leads from level 4 to 5, while a return to the field begins at 1. One start
        // more, neither none nor two, shows that the move happened once.
        EXPECT_EQ(Stage().battleNum, Stage().currentChapterData->IsChapterDungeon() ? 5 : 1);
        EXPECT_EQ(Stage().totals.starts, starts + 1);
    }
}

TEST_F(BattleResults, ARunOfNoSecondsStillLetsTheClockGoOn) {
    // Power saving begins in the second pass and lasts to the end of the test, so the pass without
    // it has to come first.
    for (bool savesPower : {false, true}) {
        Enter("arcade", 1);
        if (savesPower)
            PowerSaving::Instance->StartPowerSaving();
        Clock::Pause("battle result");
        Player().EventBattleResult(*Stage().currentChapterData, {}, 1, 0, 3);
        // With power saving on, the window stays hidden and there is no key to push; the pause has
        // to end by itself.
        EXPECT_EQ(Result().IsHidden(), savesPower);
        if (!savesPower)
            Push(Result().buttonConfirm);
        Run(1);
        EXPECT_FALSE(IsFrozen());
        EXPECT_EQ(Place(), "chapter3_5");
    }
    PowerSaving::Instance->EndPowerSaving();
}

TEST_F(BattleResults, ATapThatWasMeantForTheFieldLeavesItOpen) {
    Enter("arcade", 1);
    Player().EventBattleResult(*Stage().currentChapterData, {}, 1, 30, 9);
    // The same tap twice: the first comes at once and is ignored, the second comes half a second
    // later and closes the window.
    for (bool closes : {false, true}) {
        TapAt({150, 160});
        EXPECT_EQ(Result().offing, closes);
        Run(0.5);
    }
}

TEST_F(BattleResults, AClickOrKeyTooLateForItMeansNothingBeneath) {
    Enter("arcade", 1);
    auto& message = Get<InputField>("SafeArea/Battle/Chat/Frame/Input");
    Tap("SafeArea/Battle/Chat/Toggle");
    message.OnText("half a line");
    Player().EventBattleResult(*Stage().currentChapterData, {}, 1, 30, 9);
    // Small steps, to act as soon as the window has gone; a longer one could skip the short time
    // in which input is still held back.
    while (!Result().IsHidden())
        Run(0.02);
    // Neither key may reach the chat: Return would send the half line and Escape would close the
    // frame.
    Press(Key::Return);
    Press(Key::Escape);
    EXPECT_EQ(message.Text(), "half a line");
    EXPECT_TRUE(IsOpen("SafeArea/Battle/Chat/Frame"));
    // The stick is the exception and takes a press at once, so that the player can steer right
    // away.
    const PadComponent& pad = *PadComponent::instance;
    Hold(pad.padOut->rect->WorldBox().Center(), true);
    EXPECT_TRUE(pad.isPointerDown) << "nobody steers a result";
    // Lets go of the stick again before the taps that follow.
    Hold({}, false);
    auto tapRecruit = [&] {
        Rect key = Get<Button>("SafeArea/Battle/Main/Row/Scout").object->rect->WorldBox();
        TapAt(key.Center());
        Run(0.1);
        return IsOpen("FrameGroup/ScoutFrame");
    };
    // The taps are 0.1 seconds apart and all three are swallowed. After another 0.3 seconds the
    // same tap opens the frame.
    for (int click = 0; click < 3; ++click)  // by somebody who clicks twice
        EXPECT_FALSE(tapRecruit()) << click;
    Run(0.3);
    EXPECT_TRUE(tapRecruit());
}

TEST_F(BattleResults, ARunThatEndsBehindAnAdvertisementShowsItsResultAfterwards) {
    Enter("arcade", 1);
    // The mute stands for the advertisement. While it is on, the window's closing time must not
    // run down.
    PowerSaving::SetInstantVomuleMute(true);
    Player().EventBattleResult(*Stage().currentChapterData, {}, 1, 30, 3);
    Run(30);
    PowerSaving::SetInstantVomuleMute(false);
    // Had the 30 seconds behind the advertisement counted, the window would be gone already. It is
    // still there after 9 seconds and closed after 11, in keeping with its countdown of 10.
    Run(9);
    EXPECT_FALSE(Result().IsHidden());
    Run(2);
    EXPECT_TRUE(Result().IsHidden());
    EXPECT_EQ(Place(), "chapter3_5");
}

TEST_F(BattleResults, RepeatedRunsInTheDarkGatherTheirLoot) {
    Record().vrTicket = 5;
    Enter("vr", 4);
    AutoSwitch::nextDungeon.Toggle();
    PowerSaving::Instance->StartPowerSaving();
    for (int run = 1; run <= 2; ++run) {
        Player().EventBattleResult(*Stage().currentChapterData, {{RewardType::gold, 100.0}}, 1, 30,
                                   9);
        // One second is enough here, though the visible window counts down 3 before it goes on.
        Run(1);
        EXPECT_EQ(Stage().battleNum, 4 + run);
        // The sum goes on from run to run, 100 and then 200, until the field is entered and it
        // starts again from 0.
        EXPECT_EQ(CombatRewardPanel::instance->gold, 100 * run);
    }
    PowerSaving::Instance->EndPowerSaving();
    Enter("chapter3_5", 1);
    EXPECT_EQ(CombatRewardPanel::instance->gold, 0);
}

TEST_F(BattleResults, WhatARunSoldIsGatheredAsItsPrice) {
    Enter("vr", 4);
    const EquipmentCsvData& sword = *EquipmentCsvData::dict.at("sword1");
    std::vector<VEKReward> gained;
    // Fills the list with what the sword turns into, and that list is then handed over as the loot
    // of the run.
    Player().GetIngotAndExtractionByEquipment(sword, nullptr, &gained);
    Player().EventBattleResult(*Stage().currentChapterData, gained, 1, 30, 9);
    const auto& loot = CombatRewardPanel::instance->rewardDict;
    EXPECT_FALSE(loot.contains("sword1"));
    // An assertion, because at() on the next line would throw without this entry.
    ASSERT_TRUE(loot.contains("ingot"));
    EXPECT_EQ(loot.at("ingot").doubleAmount, double(sword.GetSellPrice().first));
}

TEST_F(BattleResults, TheBossPanelStartsItsOwnBattleAndSweepsOutsideRunsOnly) {
    BattleBossPanel& panel = Get<BattleBossPanel>("FrameGroup/WorldBossFrame/Content/Boss");
    // Leaves another battle's data in the start window, which the panel has to replace with its
    // own. With two bosses beaten, the third is next.
    Start().SetBattleInfo(BattleType::arcade, 3);
    Record().bossNum = 2;
    panel.OnClickStart();
    EXPECT_EQ(Start().textTitle->text, "월드 보스 3");

    // The same panel now meets a run in progress and has to refuse the sweep with a toast.
    Enter("arcade", 1);
    panel.OnClickComplete();
    EXPECT_EQ(Toast(), "먼저 진행중인 던전 전투를 종료해야 합니다.");
    EXPECT_TRUE(Sweep().IsHidden());
}

TEST_F(BattleResults, AWorldBossIsSweptOnlyAfterAVictory) {
    BattleBossPanel& panel = Get<BattleBossPanel>("FrameGroup/WorldBossFrame/Content/Boss");
    // No boss is beaten yet, so the refusal names the first one.
    panel.OnClickComplete();
    EXPECT_EQ(Toast(), "먼저 월드 보스 1을 클리어해야 합니다.");
    EXPECT_TRUE(Sweep().IsHidden());

    Record().bossNum = 1;
    panel.OnClickComplete();
    EXPECT_FALSE(Sweep().IsHidden());
}

TEST_F(BattleResults, TheRankIsAskedForOnlyWithDamage) {
    BattleBossPanel& panel = Get<BattleBossPanel>("FrameGroup/WorldBossFrame/Content/Boss");
    At("FrameGroup/WorldBossFrame").SetActive(true);
    Run(0.2);
    EXPECT_THAT(server.TakePaths(), testing::Not(HasSubstr("/bossMyRank")));
    // The order matters: the second reply has no rank, and the text must keep the 27 of the first.
    // A rank of 0 means not listed.
    for (auto [reply, text] : {std::pair(R"({"success":true,"myRank":27})", "27위"),
                               {R"({"success":true})", "27위"},
                               {R"({"success":true,"myRank":0})", "미등록"}}) {
        server.Script("/bossMyRank", {Json::Parse(reply)});
        // The record is written first and the event fired by hand afterwards, which makes the
        // panel ask for the rank.
        Record().bossTodayDamage = 500;
        Player().InvokeEventUpdateUserInfoDouble("bossTodayDamage", 500, false);
        Run(0.2);
        EXPECT_EQ(panel.textMyRank->text, text) << reply;
    }
}

TEST_F(BattleResults, AGuildSweepTakesItsTickets) {
    Record().guildBattleTicket = 2;
    int64_t gold = Record().gold;
    Push(OpenGuildBoss().buttonComplete);
    // Drops earlier requests, so that the text gathered below comes from the sweep alone.
    server.Take();
    Push(Sweep().battleSweepItems[0]->buttonSweep);
    EXPECT_GT(Record().gold, gold);
    EXPECT_EQ(Record().guildBattleTicket, 1);
    EXPECT_EQ(Sweep().textTicket->text, "1");
    std::string sent;
    for (const auto& request : server.Take())
        sent += request.body.Text();
    // The server has to be told the count after the sweep, 1, and not the 2 it began with.
    EXPECT_THAT(sent, HasSubstr("\"guildBattleTicket\":1"));
}

TEST_F(BattleResults, TheGuildsRoomIsHeardOnlyWhileItsPanelIsOpen) {
    SocketIOManager& channel = *SocketIOManager::instance;
    GotoUtil::Instance->Goto_MailFrame();
    Player().InvokeEventUpdateUserInfoInt("bossBestReward", 1, false);
    channel.eventGuildBattleRoomStart(7, "room");
    // As long as an open panel would need to close its frames, so a start that was wrongly heard
    // would show here.
    Run(1.5);
    EXPECT_TRUE(IsOpen("FrameGroup/MailFrame"));

    BattleBossPanel& panel = OpenGuildBoss();
    // The key waits for the room's members and is released by the message below.
    EXPECT_FALSE(panel.buttonStart->interactable);
    channel.eventGuildBattleRoomInfo(
        Json::Parse(R"({"members":[{"userNickName":"Mira"},{"userNickName":"Tobi"}]})"));
    EXPECT_TRUE(panel.buttonStart->interactable);
    EXPECT_EQ(panel.guildBattleMemberItems[0]->textName->text, "Mira");
    EXPECT_FALSE(panel.guildBattleMemberItems[0]->imageMe->enabled);
    // The second member bears the player's own name, so the mark belongs there and not on the
    // first.
    EXPECT_TRUE(panel.guildBattleMemberItems[1]->imageMe->enabled);

    channel.eventGuildBattleRoomCountDown(0);
    EXPECT_EQ(panel.textCountDown->text, "0");
    channel.eventGuildBattleRoomStart(7, "room");
    // The start clears the countdown at once but leaves the frames open for a while: they are
    // still there after 0.5 seconds and closed after 1.5.
    Run(0.5);
    EXPECT_EQ(panel.textCountDown->text, "");
    EXPECT_TRUE(IsOpen("FrameGroup/GuildFrame"));
    Run(1);
    EXPECT_FALSE(IsOpen("FrameGroup/GuildFrame") || IsOpen("FrameGroup/MailFrame"));
}
