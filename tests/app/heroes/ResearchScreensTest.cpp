/*
 * Exercises the research pages for monsters, dungeons and trainings by tapping their widgets and
 * comparing the player's holdings, the levels in the record and the texts shown. Material or
 * levels go into the record first, because notices and prices follow from them. ResearchScreens
 * supplies the shared steps: giving and counting material, building paths below the research page,
 * and starting a dungeon research against a scripted answer. The price rules are also called
 * directly, without a screen.
 */
#include "app/net/NetworkGround.h"
#include "data/rules/ResearchRules.h"
#include "data/tables/CharacterUpgradeCsvData.h"
#include "data/text/LocalizeManager.h"
#include "engine/app/PlayerSight.h"
#include "ui/heroes/research/CharacterMonsterPanel.h"
#include "ui/heroes/research/ResearchDungeonItem.h"
#include "ui/heroes/research/ResearchHunterItem.h"
#include "ui/navigation/GotoUtil.h"

namespace {
using Monster = CharacterMonsterItem;

class ResearchScreens : public NetworkGround {
protected:
    static void Give(const char* id, int count) {
        Player().PickEquipment(*EquipmentCsvData::dict.at(id), count);
    }
    static int Held(const char* id) { return Player().GetNonEquipableEquipmentCount(id); }
    static std::string In(const char* path) {
        return std::string("FrameGroup/ResearchFrame/Content/") + path;
    }
    // Waits .4 seconds before the tap so that a page just opened can settle, and .1 after it so
    // that the tap can take effect.
    void TapIn(const char* path) {
        Run(.4);
        Tap(In(path));
        Run(.1);
    }
    // Starts the research of the arcade, which costs 90 and takes 90 seconds.
    void StartArcade() {
        GotoUtil::Instance->Goto_ResearchFrame_Dungeon();
        // The answer names the current server time as the start, so the whole 90 seconds still lie
        // ahead. It is queued before the tap that sends the request.
        std::string now = Player().modServerTime.ToString("yyyy-MM-dd HH:mm:ss");
        server.Script(
            "/startResearchDungeon",
            {Json::Object({{"success", true}, {"myDateTime", Json::Object({{"arcade", now}})}})});
        TapIn("Dungeon/Items/arcade/ButtonStart");
    }
};
}  // namespace

TEST(MonsterResearch, PricesAndHowFarMaterialGoes) {
    for (auto [level, price] : {std::pair(0, 10), {7, 750}, {8, 1000}, {11, 4000}, {17, 14089}})
        EXPECT_EQ(Monster::GetPrice(level), price) << level;
    EXPECT_NEAR(Monster::GetPrice(12), 5935, 1);
    // Three levels from 0 cost 80 together, so 79 buys two. From 98 only two levels remain up to
    // the limit of 100, however much is held.
    EXPECT_EQ(Monster::Affordable(0, 79, 100).levels, 2);
    EXPECT_EQ(Monster::Affordable(0, 80, 100).price, 80);
    EXPECT_EQ(Monster::Affordable(98, INT32_MAX, 100).levels, 2);
}

TEST_F(ResearchScreens, ATapBuysOneLevelOfAMonsterAndResearchAllTheRest) {
    EXPECT_FALSE(Get<NoticeChild>(In("Monster")).IsNotice());
    Give("SproutSlime", 85);
    // The Yeti's chapter is put out of the player's reach, so its material must count neither for
    // the notice nor for the purchase of everything.
    CharacterUpgradeCsvData::dict.at("Yeti")->needChapter = 80900;
    Give("Yeti", 10);
    EXPECT_TRUE(Get<NoticeChild>(In("Monster")).IsNotice());
    double power = Player().GetCharacterPowers().all;

    GotoUtil::Instance->Goto_ResearchFrame_Monster();
    TapIn("Monster/Items/View/Content/SproutSlime/Button");
    // The first level costs 10 and leaves 75. The next two cost 70 together and leave 5, too
    // little for a fourth, so the notice goes out as well.
    EXPECT_EQ(Held("SproutSlime"), 75);
    TapIn("Monster/ButtonUpgradeAll");
    EXPECT_EQ(Held("SproutSlime"), 5);
    EXPECT_EQ(TextAt("Popups/PopupMonsterResult/Board/List/View/Content/Row/Title"),
              "새싹 슬라임 Lv.1 → Lv.3");
    EXPECT_EQ(Held("Yeti"), 10);
    EXPECT_GT(Player().GetCharacterPowers().all, power);
    EXPECT_FALSE(Get<NoticeChild>(In("Monster")).IsNotice());
}

TEST_F(GameGround, InJapaneseEveryMonsterGetsItsEntryWhileThePageIsClosed) {
    LocalizeManager::Start("ko_KR");
    // The language changes before Open, and the ASSERT below makes sure that opening has kept it.
    // No step goes to the page, so the entries must exist without it being shown.
    LocalizeManager::ChangeLanguage(LocalizeManager::Type::JA);
    Open();
    ASSERT_EQ(LocalizeManager::type, LocalizeManager::Type::JA);
    using Row = CharacterUpgradeCsvData;
    EXPECT_EQ(CharacterMonsterPanel::Instance->monsterItems.size(),
              Row::typeListDict.at(Row::Type::monster).size());
}

TEST_F(ResearchScreens, ADungeonResearchIsPaidOnlyWhenTheServerAgrees) {
    Give("arcade", 100);
    GotoUtil::Instance->Goto_ResearchFrame_Dungeon();
    // A refusal must leave the 100 untouched. The agreed start then takes 90, and finishing at
    // once takes 1 of the remaining 10.
    server.Script("/startResearchDungeon",
                  {Json::Object({{"success", false}, {"failReason", "no"}})});
    TapIn("Dungeon/Items/arcade/ButtonStart");
    EXPECT_EQ(Toast(), "no");
    EXPECT_EQ(Held("arcade"), 100);

    StartArcade();
    EXPECT_EQ(Held("arcade"), 10);
    EXPECT_FALSE(Get<Button>(In("Dungeon/Items/arcade/ButtonCompleteNow")).pale);
    TapIn("Dungeon/Items/arcade/ButtonCompleteNow");
    Confirm("Popups/PopupConfirm/Board/ButtonConfirm");
    Run(.2);
    EXPECT_EQ(Held("arcade"), 9);
    EXPECT_EQ(Record().GetUpgrade("arcade"), 1);
    EXPECT_TRUE(IsOpen(In("Dungeon/Items/arcade/ButtonStart")));
    EXPECT_EQ(ResearchRules::CompleteNowPrice(277, 1000), 5540);
}

TEST_F(ResearchScreens, AResearchThatEndsBehindTheQuestionIsNotFinishedAgain) {
    Give("arcade", 100);
    StartArcade();
    TapIn("Dungeon/Items/arcade/ButtonCompleteNow");
    // Moving the start back 91 seconds lets the research run out while the question is still open.
    // It completes by itself, and the late confirmation must neither add a second level nor take
    // any of the 10 left.
    Record().myDateTimes["arcade"] = Player().modServerTime - TimeSpan::FromSeconds(91);
    Run(1.5);
    ASSERT_EQ(Record().GetUpgrade("arcade"), 1);
    Confirm("Popups/PopupConfirm/Board/ButtonConfirm");
    Run(.2);
    EXPECT_EQ(Record().GetUpgrade("arcade"), 1);
    EXPECT_EQ(Held("arcade"), 10);
}

TEST_F(ResearchScreens, EachLevelOfATrainingNeedsMoreHeroes) {
    auto& entry = Get<ResearchHunterItem>(In("Hunter/Levels/Items/View/Content/hunter_level1"));
    entry.baseHunterResearchCount = 2;
    // The heroes get levels 9, 10 and 11. These are written straight into the record, so the event
    // is raised by hand for the notice to look again.
    for (size_t i = 0; i < 3; ++i)
        Record().myCharacters[i]->level = 9 + int(i);
    Player().eventChangeCharacter(*Record().myCharacters[0]);
    EXPECT_TRUE(Get<NoticeChild>(In("Hunter")).IsNotice());

    GotoUtil::Instance->Goto_ResearchFrame_Hunter();
    // The first tap succeeds and raises the need from 2 heroes to 4. The second is therefore
    // refused with the counter at 2/4, and the bonus stays at that of one level.
    for (int taps = 0; taps < 2; ++taps)
        TapIn("Hunter/Levels/Items/View/Content/hunter_level1/Card/Button");
    EXPECT_EQ(Toast(), "연구 조건이 부족합니다.");
    EXPECT_EQ(entry.textConditionCount->text, "2/4");
    EXPECT_DOUBLE_EQ(Player().GetLevelUpBonus(0), .95);
}

TEST_F(ResearchScreens, TheTrainingsOpenWhereThereIsSomethingToDo) {
    auto isInSight = [this](int number) {
        std::string key = "Hunter/Levels/Items/View/Content/hunter_level" + std::to_string(number) +
                          "/Card/Button";
        return PlayerSight::InReach(*Get<Button>(In(key.c_str()).c_str()).object);
    };
    // Twenty trainings at level 4 have nothing left to do, so the list must open scrolled down to
    // the twenty-first.
    for (int number = 1; number <= 20; ++number)
        Record().myUpgrades["hunter_level" + std::to_string(number)].level = 4;
    GotoUtil::Instance->Goto_ResearchFrame_Hunter();
    Run(.4);
    EXPECT_FALSE(isInSight(1));
    EXPECT_TRUE(isInSight(21));
}
