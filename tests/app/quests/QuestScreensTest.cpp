/*
 * Plays the quest, event and reward screens against the scripted server and compares what is lit,
 * shown and paid with the tables. The fixture starts a day with season 1 of both the pass and the
 * events, and its helpers then move the clock, clear chapters, add counts and find rows. A new day
 * goes through the server: its answer is queued first, then the clock moves, and the test waits
 * until the record has taken the day over. The tests then press buttons through the screen or call
 * the handlers directly, letting game time run wherever something needs time to appear.
 */
#include <gmock/gmock.h>

#include <climits>
#include <fstream>
#include <random>
#include <sstream>

#include "app/net/NetworkGround.h"
#include "battle/stage/StageView.h"
#include "data/GameConst.h"
#include "data/tables/ChangeEventCsvData.h"
#include "data/tables/ChapterCsvData.h"
#include "data/tables/CharacterUpgradeCsvData.h"
#include "data/tables/MissionPassCsvData.h"
#include "engine/app/PlayerSight.h"
#include "engine/loop/SimulatedDate.h"
#include "player/AttributeContainer.h"
#include "player/PlayerView.h"
#include "player/SoldPiece.h"
#include "ui/framework/AlertUI.h"
#include "ui/framework/BackButtonManager.h"
#include "ui/framework/PopupWaitPanel.h"
#include "ui/framework/Tooltips.h"
#include "ui/heroes/HeroGrowth.h"
#include "ui/navigation/GotoUtil.h"
#include "ui/quests/AlertReward.h"
#include "ui/quests/PopupOffLineReward.h"
#include "ui/quests/QuestAttendancePanel.h"
#include "ui/quests/QuestDestination.h"
#include "ui/quests/QuestMissionPassPanel.h"
#include "ui/quests/QuestPanel.h"
#include "ui/shop/ShopItem.h"

using testing::HasSubstr;

namespace {
// Both frames name their inner parts alike, "TabButtons" and "Attendance" for example, so a helper
// such as Calendar works with either prefix.
const std::string quests = "FrameGroup/QuestFrame/Content/";
const std::string events = "FrameGroup/EventFrame/Content/";
const char* card = "SafeArea/Battle/MainQuest/Card";

// A player on the first day of the first seasons.
class QuestScreens : public NetworkGround {
protected:
    explicit QuestScreens(const char* record = "tutorial-done") : NetworkGround(record) {
        Record().sevenDayNum = -1;
        Player().attendanceRoutine.reset();  // it asked before there was a server
        // The first day comes with season 1 of the pass and of the events, which the tests take
        // for granted when they go on to season 2.
        NextDay(1, 1);
    }

    // The skipped time is static and would otherwise carry over into the next test.
    ~QuestScreens() override { SimulatedDate::skipped = 0; }

    // Midnight has come. The server counts the day, at once or late, and perhaps begins seasons
    // with it.
    DateTimeOffset BeginDay(int passSeason, int eventSeason, bool late = false) {
        DateTimeOffset day = Player().modServerTime.GameDay() + TimeSpan::FromHours(36);
        Json reply = Json::Object(
            {{"success", true},
             {"updateUserInfo",
              Json::Object({{"lastAttendanceDate", day.ToString("yyyy-MM-ddTHH:mm:sszzz")},
                            {"attendanceDay", Record().attendanceDay + 1}})}});
        // Season 0 leaves the key out, so the answer doesn't speak of a season and the running one
        // goes on.
        if (passSeason)
            reply.Set("passSeason", Json::Object({{"season", passSeason}}));
        if (eventSeason)
            reply.Set("serverEvent", Json::Object({{"season", eventSeason}}));
        // The answer has to be queued before the clock moves. A request that found the queue empty
        // would get the plain success, which holds no new attendance day.
        server.Script("/checkAttendance", {.reply = reply, .late = late});
        Record().adventureRewardTime = day;
        // The clock already contains what was skipped before, so only the distance still missing
        // is added.
        SimulatedDate::skipped += (day - DateTimeOffset::Now()).TotalSeconds();
        Player().SetServerTime(day);
        return day;
    }
    void NextDay(int passSeason = 0, int eventSeason = 0) {
        DateTimeOffset day = BeginDay(passSeason, eventSeason);
        // The day counts as begun only when the answer has reached the record. A late answer would
        // never get there without a Release, so tests that hold it back call BeginDay instead. A
        // failure here leaves this helper but doesn't stop the test that called it.
        ASSERT_TRUE(RunUntil([&] { return Record().lastAttendanceClientDate == day; }));
    }
    void Announce(ServerEventType type) {
        ServerEvent event;
        // The one event is the whole list that is handed over, so announcing another kind ends the
        // one before.
        event.type = type;
        Player().SetServerEvents({event});
    }
    void ClearUpTo(int chapterNum) {
        // Chapters already cleared are passed over, and the bound is read anew at each step
        // because clearing moves it. A number at or below what is cleared does nothing.
        for (const auto& [num, stage] : ChapterCsvData::chapterNumDict)
            if (stage->IsChapterField() && num > Record().clearedChapterNum && num <= chapterNum)
                Player().ClearChapter(*stage);
    }
    static void Give(VEKReward reward) { Player().GetReward(reward, {}); }
    // The difference is added instead of the field being written, so the change takes the same way
    // as gems won or spent. From 49 gems to 100 it adds 51.
    static void SetGems(int gems) { Player().AddInt("dia", gems - Record().dia); }
    static const QuestCsvData& Quest(const std::string& id) { return *QuestCsvData::dict.at(id); }
    // Adds the whole count that the first level asks for, on top of whatever was counted before.
    static void Reach(const std::string& id) { Player().AddQuestCount(id, Quest(id).GetCount(1)); }

    template <class T>
    T& Find(const std::string& path) {
        return Get<T>(path);
    }
    QuestItem& RowOf(const std::string& id) {
        // Hidden rows are searched as well, so a row is found without its tab being open. The
        // comparison is by address, which works because the rows point into the same table that
        // Quest reads.
        for (QuestItem* row : At("FrameGroup").GetComponentsInChildren<QuestItem>(true))
            if (row->csvData == &Quest(id))
                return *row;
        throw std::runtime_error("no row shows " + id);
    }
    bool IsLit(const std::string& path) { return Find<NoticeChild>(path).IsNotice(); }
    void Click(const std::string& path) {
        // Time passes before the tap for what the last step opened, and after it for what the tap
        // sets going.
        Run(0.4);
        Tap(path);
        Run(0.1);
    }
    void CloseAll() {
        BackButtonManager::instance->CloseAll();
        Run(0.3);
    }
    QuestMissionPassPanel& Pass() { return Find<QuestMissionPassPanel>(events + "BattlePass"); }
    QuestAttendancePanel& Calendar(const std::string& frame) {
        return Find<QuestAttendancePanel>(frame + "Attendance");
    }
};

class VeteransQuests : public QuestScreens {
protected:
    VeteransQuests() : QuestScreens("dungeons") {}

    // The topmost frame and its open tab.
    std::string Shown() {
        // Later children lie on top, so each active frame overwrites the one before and the last
        // one stays. The result reads "ResearchFrame Normal", or just the frame's name when it has
        // no open tab. Menus that are hidden don't count.
        std::string shown;
        for (SceneObject* frame : At("FrameGroup").Children()) {
            if (!frame->ActiveSelf())
                continue;
            shown = frame->name;
            for (TabMenu* menu : frame->GetComponentsInChildren<TabMenu>(false))
                if (menu->object->name == "TabButtons" && menu->currentItem)
                    shown += " " + menu->currentItem->object->name;
        }
        return shown;
    }
};
}  // namespace

TEST_F(QuestScreens, TheCardLeadsThroughTheWholeMainLine) {
    QuestItem& shown = Get<QuestItem>(card);
    for (const QuestCsvData* row : QuestCsvData::typeListDict.at(QuestType::main)) {
        ASSERT_EQ(shown.csvData, row);
        // Three ways to fulfil a row: chapters are really cleared up to its number, an arcade row
        // also raises the record's arcade number, and everything else just gets its count.
        if (row->mission == QuestMission::clearChapter)
            ClearUpTo(row->missionNum);
        else if (row->mission == QuestMission::clearArcade)
            Player().AddQuestCount(row->mission, Record().arcadeNum = row->missionNum, 1);
        else
            Player().AddQuestCount(row->mission, row->count);
        ASSERT_TRUE(IsLit(card)) << row->uniqueId;
        const int gems = Record().dia;
        shown.OnClickGet();
        // Rows that pay something other than gems must leave the gems as they were.
        EXPECT_EQ(Record().dia - gems, row->rewardType == RewardType::dia ? row->amount : 0);
    }
    CloseAll();
    EXPECT_EQ(shown.textTitle->text, "메인 퀘스트 완료");
    EXPECT_FALSE(IsLit(card));
}

// A kind that no screen counts would stop the main line for good.
TEST_F(QuestScreens, EveryKindOfQuestIsPlayedInASession) {
    std::stringstream session;
    // If the file can't be read the text stays empty, and every kind that is listed fails below
    // instead of passing unnoticed.
    session << std::ifstream("tests/played/quests/missions.txt").rdbuf();
    for (const auto& [mission, rows] : QuestCsvData::missionListDict) {
        bool listed = false, played = false;
        for (const QuestCsvData* row : rows) {
            // A kind matters only if one of its rows pays something or is a title. One row found
            // in the session is enough for the whole kind.
            listed |= row->rewardType != RewardType::none || row->type == QuestType::title;
            // The dot at the end keeps "title_clear1" from being found in "title_clear10".
            played |= session.str().find("myQuests." + row->uniqueId + ".") != std::string::npos;
        }
        EXPECT_TRUE(played || !listed) << EnumName(mission);
    }
}

TEST_F(VeteransQuests, EveryWayThereArrives) {
    using enum QuestMission;
    // Kinds that are missing here must show no button at all, so a new way there needs an entry
    // too.
    const std::map<QuestMission, std::string> places{
        {clearChapter, "Chapter"},
        {clearDungeon, "DungeonFrame"},
        {clearArcade, "DungeonFrame"},
        {clearVr, "DungeonFrame"},
        {clearLabyrinth, "DungeonFrame"},
        {clearDefense, "DungeonFrame"},
        {clearBoss, "DungeonFrame"},
        {researchNormal, "ResearchFrame Normal"},
        {researchHunter, "ResearchFrame Hunter"},
        {researchMonster, "ResearchFrame Monster"},
        {researchDungeon, "ResearchFrame Dungeon"},
        {startResearchDungeon, "ResearchFrame Dungeon"},
        {special, "ResearchFrame Special"},
        {levelUpHunter, "HunterFrame"},
        {upgradeStar, "HunterFrame"},
        {upgradeEquipment, "HunterFrame"},
        {modifyEquipment, "HunterFrame"},
        {equipEquipment, "HunterFrame Equipment"},
        {tryAbility, "HunterFrame Ability"},
        {attendanceDay, "QuestFrame Attendance"},
        {completeDaily, "QuestFrame Daily"},
        {summonEquipment, "SummonFrame"},
        {summonCharacter, "ScoutFrame"},
        {buyRandom, "ShopFrame Random"}};
    QuestItem& row = RowOf("daily_killMonster");
    for (const auto& [mission, rows] : QuestCsvData::missionListDict) {
        SCOPED_TRACE(EnumName(mission));
        // A copy under an id of its own that asks for a count of one, so that what this player has
        // long done for the real quest doesn't make it complete.
        QuestCsvData quest = *rows.back();
        quest.uniqueIdStr = "not begun";
        quest.count = 1;
        GotoUtil::Instance->Goto_QuestFrame_Daily();
        // The row keeps a pointer to the local copy, so it has to be emptied again before the copy
        // goes out of scope at the end of the round.
        row.SetQuest(&quest);
        Run(0.3);
        ASSERT_EQ(row.buttonGoto->object->ActiveInHierarchy(), places.contains(mission));
        if (places.contains(mission)) {
            TapAt(row.buttonGoto->object->rect->WorldBox().Center());
            Run(0.3);
            EXPECT_THAT(Shown(), HasSubstr(places.at(mission)));
        }
        row.SetQuest(nullptr);
        CloseAll();
    }
}

TEST_F(QuestScreens, TheDaysLastQuestAsksOnlyForThoseThatAreOpen) {
    QuestItem& last = RowOf("daily_completeDaily");
    EXPECT_EQ(last.GetTargetCount(1), 3);
    // Clearing up to here opens one more daily quest, which raises the target from 3 to 4.
    ClearUpTo(10300);
    EXPECT_EQ(last.GetTargetCount(1), 4);
    for (const char* id :
         {"daily_killMonster", "daily_modifyEquipment", "daily_playTime", "daily_clearArcade"})
        Reach(id);
    QuestPanel& list = Find<QuestPanel>(quests + "Daily");
    // One press settles the whole list, the last quest included: the four reached above just meet
    // its target of 4.
    list.OnClickGetAll();
    EXPECT_EQ(last.currentLevel, 1);
    EXPECT_FALSE(list.noticeGetAll->ActiveSelf()) << "extras for advertisements are left";
    list.OnClickGetAll();
    EXPECT_EQ(Toast(), "받을 수 있는 보상이 없습니다.");
}

TEST_F(QuestScreens, OnlyAnAdvertisementWatchedInTimePaysTheExtra) {
    Reach("daily_killMonster");
    QuestItem& row = RowOf("daily_killMonster");
    row.OnClickGet();
    const int gems = Record().dia;
    // The wait panel is not on, so even a success pays nothing.
    row.RewardAdResultCallback(true);  // nobody waits for it
    PopupWaitPanel::instance->SetOn();
    row.RewardAdResultCallback(false);
    EXPECT_EQ(Toast(), "광고 보기에 실패하였습니다.");

    MailInfo& mail = Player().mails.emplace_back();
    mail.state = 1;
    // While a mail holds the removal of advertisements, the next press leads to the mail instead
    // of to an advertisement.
    mail.rewards.emplace_back(RewardType::adRemove, 1);
    row.OnClickGet();
    Click("Popups/PopupNotice/Frame/ButtonConfirm");
    EXPECT_TRUE(IsOpen("FrameGroup/MailFrame"));
    // Neither the unasked success, nor the failure, nor the way to the mail has paid anything
    // since the first claim. The extra is still there to be had.
    EXPECT_EQ(Record().dia, gems);
    EXPECT_TRUE(row._isAdNotice);
}

TEST_F(QuestScreens, AStageClearedBeforeItsDayCountsWhenTheDayComes) {
    // The stage of the second day is cleared while it is still the first, so only the day is
    // missing.
    ClearUpTo(Quest("sevenDay2_clear").missionNum);
    EXPECT_FALSE(RowOf("sevenDay2_clear")._isNotice);
    NextDay();
    EXPECT_TRUE(RowOf("sevenDay2_clear")._isNotice);
    NextDay();
    // The day alone isn't enough either: the third day has come, but its stage is not cleared.
    EXPECT_FALSE(RowOf("sevenDay3_clear")._isNotice);
}

TEST_F(QuestScreens, ATitleHelpsAtOnce) {
    ClearUpTo(Quest("title_clear1").missionNum);
    AttributeContainer& hero = *Player().GetAttrByUniqueId("ArcherR");
    const double attack = hero.GetStatValue(AttributeType::physicalAttack);
    RowOf("title_clear1").OnClickGet();
    // No time runs between the claim and this look, so the claim itself has to renew the hero's
    // values.
    EXPECT_GT(hero.GetStatValue(AttributeType::physicalAttack), attack);
}

TEST_F(QuestScreens, TitlesClaimedTogetherHelpAtOnce) {
    ClearUpTo(Quest("title_clear2").missionNum);
    AttributeContainer& hero = *Player().GetAttrByUniqueId("ArcherR");
    const double life = hero.GetStatValue(AttributeType::life);
    Find<QuestPanel>(quests + "Titles").OnClickGetAll();
    Run(0.1);
    // The table holds the gain in percent: a value of 5 would ask for a ratio of 1.05.
    EXPECT_NEAR(hero.GetStatValue(AttributeType::life) / life,
                1 + Quest("title_clear2").stat1Value / 100, 0.002);
    EXPECT_EQ(PopupReward::instance->textRewardTitle->text, "숲의 새내기, 반딧불 친구");
}

TEST_F(QuestScreens, TheTitlesOpenAtTheOneThatWaits) {
    Reach("title_days30");
    Click("SafeArea/Battle/Side/Quests");
    Click(quests + "TabButtons/Titles");
    // Nothing is scrolled here, so the button is in reach only if the list has opened at its row.
    EXPECT_TRUE(PlayerSight::InReach(*RowOf("title_days30").buttonGet->object));
}

TEST_F(QuestScreens, AMemberIsPaidTwiceUntilThePageEnds) {
    Player().PurchaseProduct("membership");
    SetGems(0);
    const int keys = Record().arcadeTicket;
    for (int day = 1; day <= 32; ++day) {
        int claims = 0;
        // The limit of 5 turns a dot that never goes out into a wrong number of claims instead of
        // an endless loop.
        for (; IsLit(quests + "Attendance") && claims < 5; ++claims)
            Calendar(quests).OnClickGet();
        // Bought on the first day, the membership doubles days 1 to 30. On days 31 and 32 only the
        // plain claim is left.
        EXPECT_EQ(claims, day <= 30 ? 2 : 1) << day;
        NextDay();
    }
    EXPECT_EQ(Record().dia, 3150 + 9000 + 200);
    EXPECT_EQ(Record().arcadeTicket - keys, 3 + 6);
    // The page of thirty days has turned, and its first cell now holds day 31.
    EXPECT_EQ(Find<QuestAttendanceItem>(quests + "Attendance/Days/Day").itemDay, 31);
}

TEST_F(QuestScreens, NoGemsAreTakenForADayThatDoesNotOpen) {
    SetGems(49);
    Calendar(events).OnClickOpen();
    EXPECT_EQ(Toast(), "보석이 부족합니다.");
    SetGems(100);
    // A refusal and a bare success must both leave the gems alone, since the season is gone by the
    // time the purchase is confirmed.
    for (const char* reply :
         {R"({"success": false, "failReason": "no"})", R"({"success": true})"}) {
        // The question only opens while a season runs, so the second round has to bring it back
        // first.
        Record().serverEvent.season = 1;
        Calendar(events).OnClickOpen();
        Record().serverEvent.season = 0;  // it ends while the question is open
        server.Script("/buyProduct", {Json::Parse(reply)});
        Click("Popups/PopupConfirm/Board/ButtonConfirm");
        CloseAll();
    }
    // The loop has left the season at 0, so now it is turned down before any question appears.
    Calendar(events).OnClickOpen();
    EXPECT_EQ(Toast(), "더 이상 구입할 수 없습니다.");
    EXPECT_EQ(Record().dia, 100);
    EXPECT_EQ(Player().GetQuestCount("starter"), 1);
}

TEST_F(QuestScreens, WhatIsPaidForBeforeTheNewSeasonIsCountedIsOfThatSeason) {
    GotoUtil::Instance->Goto_EventFrame_BattlePass();
    SetGems(100);
    // The new day has begun here, but the answer that brings season 2 is held back until Release.
    BeginDay(2, 2, true);
    Run(0.1);
    Pass().OnConfirmOpen();
    Calendar(events).OnClickOpen();
    Click("Popups/PopupConfirm/Board/ButtonConfirm");
    EXPECT_EQ(Toast(), "시간이 더 지나야 할 수 있습니다.");
    EXPECT_EQ(Record().dia, 100);

    // A payment that was under way arrives. It doesn't end the advertisement that is watched by
    // then.
    ShopItem::PurchaseProduct("battle_pass", "receipt");
    PopupWaitPanel::instance->SetOn();
    Run(0.1);
    // The payment is kept waiting and not booked on the old season, as the new one isn't known
    // yet.
    EXPECT_EQ(Player().GetQuestLevel("battle_pass"), 0);
    server.Release();
    Run(2);
    EXPECT_FALSE(PopupWaitPanel::instance->IsHidden());
    PopupWaitPanel::instance->SetOff();
    ASSERT_TRUE(RunUntil([&] { return Player().GetQuestLevel("battle_pass") > 0; }));
    // The level tells the season paid for: 2, which the held answer began, and not 1, which was
    // still running when the payment came in.
    EXPECT_EQ(Player().GetQuestLevel("battle_pass"), 2);
}

TEST_F(QuestScreens, ANightsSalesAreListedWithWhatTheyPaid) {
    Player().EventOffLineReward(*ChapterCsvData::chapterNumDict.at(10100), 3600, 0,
                                {VEKReward(RewardType::ingot, 100.), SoldPiece::Of("sword1"),
                                 VEKReward(RewardType::equipment, 1, "ring2")});
    Run(1);
    const auto& slots = PopupOffLineReward::instance->rewardItems;
    const auto [ingots, stones] = EquipmentCsvData::dict.at("sword1")->GetSellPrice();
    // The ingots from the sold sword go into the slot of those that were gathered, while the
    // stones get a slot of their own.
    EXPECT_EQ(slots[0]->vekReward->doubleAmount, 100 + double(ingots));
    EXPECT_EQ(slots[2]->vekReward->amount, stones);
    // Slot 1 is a piece that was kept and bears no mark. The sold one stands behind the stones in
    // slot 3, marked as sold.
    for (size_t i : {1, 3})
        EXPECT_EQ(slots[i]->object->Find("Sold")->ActiveSelf(), i == 3);
}

TEST_F(QuestScreens, ACompletePassSellsNoLevelAndDarkensItsQuests) {
    GotoUtil::Instance->Goto_EventFrame_BattlePass();
    Reach("battlePass_kill");
    EXPECT_TRUE(IsLit(events + "BattlePass/Quests"));
    // At 100 coins a level this is 29 levels and a half. The first confirmation below opens the
    // thirtieth, the last one, for 30 gems; the second finds nothing left to open and takes
    // nothing.
    Give({RewardType::missionCoin, 2950});
    SetGems(100);
    Run(0.1);
    Pass().OnConfirmOpen();
    Pass().OnConfirmOpen();
    EXPECT_EQ(Toast(), "더 이상 열 수 없습니다.");
    EXPECT_EQ(Record().dia, 70);
    EXPECT_TRUE(Pass().textComplete->object->ActiveSelf());
    EXPECT_FALSE(Pass().textMissionCoin->object->ActiveSelf());

    Announce(ServerEventType::battlePass);
    // The quest was reached and lit before the pass was complete. Now its dots and its button have
    // to go dark although it was never claimed.
    EXPECT_FALSE(IsLit(events + "BattlePass/Quests"));
    EXPECT_FALSE(IsOpen(events + "BattlePass/Quests/GetAll/Dot"));
    EXPECT_FALSE(RowOf("battlePass_kill")._buttonGet_Interactable);
}

TEST_F(QuestScreens, AYearOfPassesPaysWhatWasOpenedAndBought) {
    SetGems(0);
    int due = 0;
    for (int season = 1; season <= 13; ++season) {
        // Runs through 5, 10 and so on to 30 in the sixth season and goes on with 4 in the
        // seventh, so it never passes the 30 levels there are.
        const int levels = season * 5 % 31;
        const bool bought = season % 3 == 0;
        Give({RewardType::missionCoin, levels * 100 + 60});  // what is left over ends with it
        Pass().OnClickGetAll();
        // Bought after the free side has been claimed, so the track must light again for levels
        // reached earlier. Without the purchase it stays dark.
        if (bought)
            Player().PurchaseProduct("battle_pass");
        EXPECT_EQ(IsLit(events + "BattlePass/Track"), bought);
        Pass().OnClickGetAll();
        auto gems = [](const VEKReward& reward) {
            return reward.type == RewardType::dia ? reward.amount : 0;
        };
        for (const auto* level : MissionPassCsvData::dictList.at(ServerEventType::battlePass))
            if (level->num <= levels)
                due += gems(level->freeReward) + (bought ? gems(level->cashReward) : 0);
        // Both sums run on over all the seasons, so coins or a purchase carried into the next one
        // would show here.
        EXPECT_EQ(Record().dia, due) << season;
        NextDay(season + 1);
    }
    // Keeps the comparison from holding merely because the table pays no gems.
    EXPECT_GT(due, 0);
}

TEST_F(QuestScreens, ANewSeasonChangesTabsAndQuests) {
    GotoUtil::Instance->Goto_EventFrame_Dice();
    Run(0.3);
    // The open tab belongs to the season that ends, so the frame has to move on to one that still
    // exists.
    NextDay(0, 2);
    EXPECT_FALSE(IsOpen(events + "Dice"));
    EXPECT_FALSE(IsOpen(events + "TabButtons/Dice"));
    EXPECT_TRUE(IsOpen(events + "TabButtons/Roulette"));
    EXPECT_TRUE(IsOpen(events + "BattlePass"));
    // Rows left without a quest must be hidden as well.
    for (QuestItem* row : Find<QuestPanel>(events + "MissionEvent").questItems)
        EXPECT_EQ(row->object->ActiveSelf(),
                  row->csvData && row->csvData->needEvent == ServerEventType::missionEvent2);
}

TEST_F(QuestScreens, QuestsForHeroesLevelsAreDoneWhenEverybodyHasTheLastOne) {
    // Upgrades that raise the level of the team come first, so that the heroes are allowed to
    // reach the last level.
    for (const auto& [id, row] : CharacterUpgradeCsvData::dict)
        if (row->addTeamLevel > 0)
            Player().AddUpgrade(id, GameConst::MaxHunterLevel);
    Give({RewardType::gold, 1e15});
    Record().mainQuestIdx = Quest("main_levelUp8_10").typeIdx;
    for (const auto& hero : Player().attrList)
        hero->SetLevel(GameConst::MaxHunterLevel - 1);
    for (const auto& hero : Player().attrList) {
        // Checked before each step, so the count may be full only after the very last hero.
        EXPECT_LT(Player().GetQuestCount("main_levelUp8_10"), 20);
        ASSERT_TRUE(HeroGrowth::LevelUp(*hero));
    }
    EXPECT_EQ(Player().GetQuestCount("main_levelUp8_10"), 20);
    EXPECT_EQ(Player().GetQuestCount("main_levelUp9_5"), 20) << "the line comes there later";
    EXPECT_EQ(Player().GetQuestCount("missionEvent_levelUp"), 200);
    // The event of season 2 isn't running yet and counts nothing. Once it begins it has the full
    // 200 without another level gained, so it goes by the levels the heroes have.
    EXPECT_EQ(Player().GetQuestCount("missionEvent2_levelUp"), 0);
    NextDay(0, 2);
    EXPECT_EQ(Player().GetQuestCount("missionEvent2_levelUp"), 200);
}

TEST_F(QuestScreens, ASeasonWithFewerQuestsLeavesNothingOfTheLastOne) {
    QuestPanel& list = Find<QuestPanel>(events + "MissionEvent");
    // Only the panel's own list gets shorter; the table keeps both quests. Season 2 then needs two
    // rows fewer than season 1.
    std::erase(list.csvDataList, &Quest("missionEvent2_kill"));
    std::erase(list.csvDataList, &Quest("missionEvent2_levelUp"));
    GotoUtil::Instance->Goto_EventFrame_MissionEvent();
    // A finished quest lights the tab, so a row that kept its old state into season 2 would leave
    // the dot on.
    Reach("missionEvent_levelUp");
    Run(0.3);
    auto rows = [&] { return list.questParent->GetComponentsInChildren<QuestItem>(false).size(); };
    const size_t all = rows();
    EXPECT_TRUE(IsLit(events + "TabButtons/MissionEvent"));
    NextDay(0, 2);
    EXPECT_EQ(rows(), all - 2);
    EXPECT_FALSE(IsLit(events + "TabButtons/MissionEvent"));
    // The two rows that were hidden have to come back when a season needs them again.
    NextDay(0, 3);
    EXPECT_EQ(rows(), all);
}

TEST_F(QuestScreens, DotsLeadToTokensAndCoinsWhileTheyCanBeSpent) {
    // The tabs with a dot, each of which the door on the battle screen has to tell of.
    auto lit = [&] {
        // The calendar is claimed first, so its dot doesn't mix with those of the tokens. The
        // names are then joined without a gap, and an empty text means no dot at all.
        while (IsLit(events + "Attendance"))
            Calendar(events).OnClickGet();
        std::string tabs;
        for (TabItem* tab : Find<TabMenu>(events + "TabButtons").tabItems)
            if (tab->object->ActiveSelf() && tab->GetComponent<NoticeChild>()->IsNotice())
                tabs += tab->object->name;
        EXPECT_EQ(IsLit("SafeArea/Battle/Side/Events"), !tabs.empty()) << tabs;
        return tabs;
    };
    EXPECT_EQ(lit(), "Dice") << "the first day's";
    Give({RewardType::rouletteTicket, 1});
    Player().AddInt("dice", -Record().dice);
    EXPECT_EQ(lit(), "") << "the roulette is out of season";
    // This die is left over when the season changes, and the dice tab must not be lit for it in
    // season 2.
    Give({RewardType::dice, 1});
    NextDay(0, 2);
    EXPECT_EQ(lit(), "Roulette");
    Player().AddInt("rouletteTicket", -Record().rouletteTicket);
    EXPECT_EQ(lit(), "");

    // What is sold without end lights no tab.
    int cheapest = INT_MAX;
    for (const ChangeEventCsvData* row : ChangeEventCsvData::list)
        if (row->limit != -1)
            cheapest = std::min(cheapest, row->price);
    // Exactly the price of the cheapest limited offer. One coin less further down puts the tab
    // out, and the same coin lights it again.
    Give({RewardType::eventCoin, cheapest});
    EXPECT_EQ(lit(), "") << "the server has announced no exchange";
    Announce(ServerEventType::changeEvent);
    EXPECT_EQ(lit(), "ChangeEvent");
    Player().AddInt("eventCoin", -1);
    EXPECT_EQ(lit(), "");
    Give({RewardType::eventCoin, 1});
    EXPECT_EQ(lit(), "ChangeEvent");
    Announce(ServerEventType::battlePass);
    EXPECT_EQ(lit(), "") << "the exchange has ended";
}

// Things happen at random. Now and then a player does what the dots ask for, and nothing else.
TEST_F(QuestScreens, DotsLeadToEveryRewardAndToNothingElse) {
    Announce(ServerEventType::battlePass);
    // The place in the main line plus the levels of all quests grows with a claim whatever it
    // pays, so rewards of every kind can be compared alike.
    auto claimed = [] {
        int levels = Record().mainQuestIdx;
        for (const auto& [id, quest] : Record().myQuests)
            levels += quest.level;
        return levels;
    };
    // Whatever would pay on a page, lit or not.
    auto claimOn = [&](SceneObject& page) {
        for (QuestItem* row : page.GetComponentsInChildren<QuestItem>(true)) {
            // The texts are renewed first, so the flags read next belong to the present state even
            // on a page that isn't open.
            row->RefreshText();
            if (row->_isNotice) {
                row->OnClickGet();
            } else if (row->_isAdNotice) {
                // Without the wait panel the result of an advertisement pays nothing.
                PopupWaitPanel::instance->SetOn();
                row->RewardAdResultCallback(true);
            }
        }
        if (auto* calendar = page.GetComponent<QuestAttendancePanel>())
            calendar->OnClickGet();
        for (auto* level : page.GetComponentsInChildren<QuestMissionPassItem>(true)) {
            // Both sides of each level are pressed without asking whether they pay; a level that
            // paid without a dot is then noticed below.
            level->OnClickGetFree();
            level->OnClickGetCash();
        }
    };
    const std::vector<QuestMission> missions = QuestCsvData::missionListDict.Keys();
    // A fixed seed, so a failure comes back at the same step in the next run.
    std::mt19937 random(3);
    int rewarded = 0, idle = 0;
    for (int step = 2; step < 200; ++step) {
        QuestMission mission = missions[random() % missions.size()];
        // Every tenth step is a new day. Steps 80 and 160 also begin a pass season with the step
        // as its number, and every thirtieth begins an event season: step 30 gives 2, step 60
        // gives 3.
        if (step % 10 == 0)
            NextDay(step % 80 ? 0 : step, step % 30 ? 0 : step / 30 + 1);
        else if (step % 45 == 0)
            Player().PurchaseProduct(step % 2 ? "battle_pass" : "membership");
        else if (mission == QuestMission::clearChapter || step % 7 == 0)
            ClearUpTo(Record().clearedChapterNum + 4000);
        else if (mission != QuestMission::attendance)
            Player().AddQuestCount(mission, int(random() % 400));

        for (auto [frame, door, name] : {std::tuple{quests, "Quests", "Daily"},
                                         {quests, "Quests", "SevenDays"},
                                         {quests, "Quests", "Normal"},
                                         {quests, "Quests", "Attendance"},
                                         {quests, "Quests", "Titles"},
                                         {events, "Events", "BattlePass"},
                                         {events, "Events", "MissionEvent"},
                                         {events, "Events", "Attendance"}}) {
            // About two visits in three are left out, so rewards also pile up over several steps
            // and days.
            if (random() % 3)
                continue;
            const bool lit = IsLit(frame + "TabButtons/" + name);
            ASSERT_TRUE(!lit || IsLit(std::string("SafeArea/Battle/Side/") + door)) << name;
            const int before = claimed();
            claimOn(At(frame + name));
            // Holds in both directions: a lit page has to pay something, and a dark one must pay
            // nothing. The light is read before the claims, which may put it out.
            ASSERT_EQ(claimed() > before, lit) << name << " at step " << step;
            ++(lit ? rewarded : idle);
        }
        // The door is lit exactly when one of its tabs is, also after the claims above have put
        // some of them out.
        ASSERT_EQ(IsLit("SafeArea/Battle/Side/Quests"),
                  std::ranges::any_of(Find<TabMenu>(quests + "TabButtons").tabItems, [](auto& tab) {
                      return tab->template GetComponent<NoticeChild>()->IsNotice();
                  }));
    }
    // Makes sure that lit and dark pages have both been met often enough for the comparison to
    // mean something.
    EXPECT_GT(std::min(rewarded, idle), 50);
}

TEST_F(QuestScreens, TheBannerOfAClearGoesThreeSecondsAfterTheLastOne) {
    AlertReward& banner = *AlertReward::instance;
    banner.ShowAlertRewards(std::string(1030, 'a'), "", "", {}, 3);
    EXPECT_EQ(banner.textAlert->text.size(), 1024u);
    // The three seconds are over and the banner is on its way out. The next call has to bring it
    // back to full strength.
    Run(3.2);  // it is fading
    banner.ShowAlertRewards("", "1-2", "", {{RewardType::dia, 5}, {RewardType::dia, 7}}, 3);
    Run(2);
    EXPECT_EQ(banner.GetComponent<CanvasGroup>()->alpha, 1);
    EXPECT_TRUE(banner.chapterText->object->ActiveInHierarchy());
    // Two rewards of the same kind stay two items and are not added up.
    EXPECT_EQ(banner.rewardItemParent->GetComponentsInChildren<Item>(false).size(), 2u);
    banner.ShowAlertRewardsTest();
    // With the 2 seconds before, 4.9 have passed since the second call, so the banner can still be
    // full only if this last call began the three seconds anew.
    Run(2.9);
    EXPECT_EQ(banner.GetComponent<CanvasGroup>()->alpha, 1);
    Run(0.7);
    EXPECT_FALSE(banner.imageAlert->ActiveSelf());
    // A chapter with more rewards than the banner has places couldn't be shown whole.
    for (const auto& [num, stage] : ChapterCsvData::chapterNumDict)
        EXPECT_LE(stage->rewards.size(), banner.rewardItems.size()) << num;
}

TEST_F(QuestScreens, EverythingGatheredAtRestFitsItsTray) {
    PopupOffLineReward& popup = *PopupOffLineReward::instance;
    for (size_t count : {0, 14, 22, 30, 31, 52}) {
        for (bool money : {false, true}) {
            std::vector<VEKReward> list;
            // Money takes two of the slots, so the total stays at count. An empty list stays empty
            // in both rounds.
            if (money && count > 0)
                list = {VEKReward(RewardType::gold, 1234567.0),
                        VEKReward(RewardType::ingot, 76543.0)};
            for (const auto& [id, row] : EquipmentCsvData::dict)
                if (list.size() < count && row->IsEquipable())
                    list.emplace_back(RewardType::equipment, 1, id);
            // 3725 seconds are 1 hour, 2 minutes and 5 seconds, the time expected below.
            Player().EventOffLineReward(*ChapterCsvData::chapterNumDict.at(10100), 3725, 0, list);
            Run(4);
            EXPECT_EQ(popup.textTime->text, "01:02:05");
            auto slots = popup.rewardItemParent->GetComponentsInChildren<Item>(false);
            ASSERT_EQ(slots.size(), count);
            const Rect tray = popup.rewardItemParent->Parent()->rect->WorldBox();
            std::vector<Rect> boxes;
            for (Item* slot : slots) {
                Rect box = slot->imageFrame->object->rect->WorldBox();
                EXPECT_TRUE(tray.Contains(box.Min()) && tray.Contains(box.Max())) << count;
                // Each box is compared with those before it, so every pair is checked once.
                for (const Rect& other : boxes)
                    EXPECT_FALSE(box.Overlaps(other)) << count << (money ? " with money" : "");
                boxes.push_back(box);
            }
        }
    }
}

namespace {
bool IsToldOfIncome() {
    auto bubbles = Tooltips::instance->tooltipBubblePool->Objects();
    // The pool may hold empty places, so each is checked before use. Any visible bubble counts,
    // whatever it says.
    return std::ranges::any_of(
        bubbles, [](const auto& bubble) { return bubble && bubble->ActiveInHierarchy(); });
}
}  // namespace

TEST_F(QuestScreens, WhatAdventuresBringIsToldOnceNoScreenIsOpen) {
    GotoUtil::Instance->Goto_QuestFrame_Daily();
    Run(1);
    PlayerView::eventAdventureIncome("earned");
    Run(1);
    // The news is held back while a screen is open, and appears once all are closed.
    EXPECT_FALSE(IsToldOfIncome());
    BackButtonManager::instance->CloseAll();
    Run(1);
    EXPECT_TRUE(IsToldOfIncome());

    // The next screen ends the news, and does not bring it back.
    Tap("SafeArea/Battle/Main/Row/Shop");
    Run(1);
    ASSERT_TRUE(IsOpen("FrameGroup/ShopFrame"));
    EXPECT_FALSE(IsToldOfIncome());
    BackButtonManager::instance->CloseAll();
    Run(1);
    EXPECT_FALSE(IsToldOfIncome());
}

// At the login the news comes both just before and just after the summary.
TEST_F(QuestScreens, NothingCoversWhatWasGatheredAtRest) {
    PlayerView::eventAdventureIncome("earned");
    Run(1);
    EXPECT_TRUE(IsToldOfIncome());
    // The summary comes while a bubble is visible and before the toast is sent. It has to hide the
    // one and hold back the other.
    Player().EventOffLineReward(*ChapterCsvData::chapterNumDict.at(10100), 3725, 0, {});
    StageView::eventToast({"researched", 3});
    Run(1);
    EXPECT_FALSE(IsToldOfIncome());
    EXPECT_FALSE(AlertUI::instance->imageAlert->object->ActiveInHierarchy());

    PopupOffLineReward::instance->OnClickClose();
    Run(1);
    EXPECT_TRUE(AlertUI::instance->imageAlert->object->ActiveInHierarchy());
    EXPECT_THAT(AlertUI::instance->textAlert->text, HasSubstr("researched"));
    // The toast is the first to come after closing. The bubble returns as well and is looked for
    // once the toast has had its time.
    Run(3);
    EXPECT_TRUE(IsToldOfIncome());
}

TEST_F(QuestScreens, AnHourInTheGameIsPaidInAPopupOfItsOwn) {
    const int gems = Record().dia;
    // Sixty counts of play time are the hour that the row asks for.
    Player().AddQuestCount(QuestMission::playTime, 60);
    RowOf("normal_playTime").OnClickGet();
    EXPECT_EQ(Record().dia, gems + Quest("normal_playTime").amount);
    // The ordinary reward popup must stay closed, as this reward is shown in the other one.
    EXPECT_FALSE(IsOpen("Popups/PopupReward"));
    ASSERT_TRUE(IsOpen("Popups/PopupConnectingReward/Board/Cells/Slot0"));
    EXPECT_EQ(TextAt("Popups/PopupConnectingReward/Board/Next"),
              "60분 접속 유지시 다음 보상 획득 가능");
}
