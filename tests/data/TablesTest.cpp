/*
 * Checks the game's own tables against each other and tries the rules that their rows compute. The
 * tables are static and loaded once for the whole suite, in Korean, so a test that reloads them in
 * another language has to load them back. The functions in DataPorts stand for the player's state;
 * tests replace them and TearDown puts plain ones in their place. Rules with awkward numbers are
 * tried on rows built by hand, relations between tables on the loaded ones.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <set>

#include "core/Error.h"
#include "data/DataPorts.h"
#include "data/DataTables.h"
#include "data/GameConst.h"
#include "data/csv/TableFiles.h"
#include "data/tables/ChangeEventCsvData.h"
#include "data/tables/ChapterCsvData.h"
#include "data/tables/CharacterCsvData.h"
#include "data/tables/CharacterUpgradeCsvData.h"
#include "data/tables/EquipmentCsvData.h"
#include "data/tables/GuildBonusCsvData.h"
#include "data/tables/LevelCsvData.h"
#include "data/tables/MissionPassCsvData.h"
#include "data/tables/QuestCsvData.h"
#include "data/tables/ShopCsvData.h"
#include "data/tables/SkillCsvData.h"
#include "data/tables/SummonRateCsvData.h"
#include "data/tables/TreasureBoxCsvData.h"
#include "data/text/LocalizeManager.h"

namespace {
// The tables of the game itself, loaded as the game loads them.
class GameTables : public testing::Test {
protected:
    // The texts come before the tables, because rows take their names in the language that is set
    // while they load.
    static void SetUpTestSuite() {
        LocalizeCsvData::LoadSync();
        DataTables::LoadAll();
    }
    // The ports are static too, so a level of 14 or a second battle set by one test would
    // otherwise reach the next.
    void TearDown() override {
        DataPorts::upgradeLevel = [](const std::string&) { return 0; };
        DataPorts::weaponSummonLevel = [] { return 1; };
        DataPorts::battleNum = [] { return 1; };
    }
};
}  // namespace

// Names the file, line and column of whatever a designer got wrong.
TEST_F(GameTables, EveryTableOfTheStartLoads) {
    DataTables::StaticInit();
    for (auto batch : {DataTables::FirstBatch(), DataTables::SecondBatch(), DataTables::Extras()})
        for (const DataTables::Table& table : batch)
            try {
                // The skills' rows are written with them.
                std::string name = table.name;
                // Loading has to yield rows for each table but Skill, which may be empty exactly
                // when no file of its own is found.
                bool written =
                    name != "Skill" || !ReadTableFiles("Tables/Brannic - " + name).empty();
                EXPECT_EQ(table.load(), written) << name << " has no rows";
            } catch (const std::exception& error) {
                // FAIL leaves the test, so the first table that throws is the last one looked at.
                FAIL() << table.name << ": " << error.what();
            }
}

TEST_F(GameTables, StagesHaveMonstersPowersAndNeighbours) {
    const auto& stages = ChapterCsvData::chapterNumDict;
    size_t fields = 0;
    // The power of the field stage before this one. A stage may be somewhat weaker than its
    // predecessor but has to keep more than 70% of its power: after 1000, 701 passes and 700 does
    // not.
    double easier = 0;
    for (const auto& [num, stage] : stages) {
        if (!stage->IsChapterField())
            continue;
        ++fields;
        EXPECT_EQ(stage->monsterDatas.size(), 5u) << stage->uniqueId;
        EXPECT_GT(stage->recommendPower, easier * 0.7) << stage->uniqueId;
        easier = stage->recommendPower;
        // An assertion that ends the test, because the next line reads through the pointer.
        ASSERT_TRUE(stage->prevData) << stage->uniqueId;
        EXPECT_EQ(stage->prevData->nextData, stage);
    }
    // Guards the loop above, which would pass without a word if no row counted as a field. Adding
    // or removing stages means changing this number.
    EXPECT_EQ(fields, 678u);
    for (int chapter = 1; chapter <= 18; ++chapter)
        EXPECT_TRUE(ChapterCsvData::dictList.at(chapter).back()->IsChapterBossField()) << chapter;
    // A place has one picture, which shows who lives there.
    std::map<std::string, std::set<std::string>> homes;
    for (const auto& [chapter, rows] : ChapterCsvData::dictList) {
        if (!rows.back()->IsChapterField())
            continue;
        std::set<std::string> crowd;
        // A set, so the order of the monsters within a stage and their repetition from stage to
        // stage make no difference.
        for (const ChapterCsvData* stage : rows)
            crowd.insert({stage->mobId1, stage->mobId2, stage->mobId3, stage->mobId4});
        // The first chapter with a picture settles its crowd. For a later chapter with the same
        // picture try_emplace changes nothing and returns the first crowd to compare with.
        auto [home, isFirst] = homes.try_emplace(rows.back()->prefab, crowd);
        EXPECT_EQ(home->second, crowd) << chapter;
    }
    EXPECT_TRUE(stages.at(10100)->prevData->IsChapterVillage());
    for (const char* mode : {"arcade", "vr", "labyrinth", "defense", "boss", "guild"})
        EXPECT_EQ(ChapterCsvData::dict.at(mode)->monsterDatas.size(), 5u) << mode;
}

TEST_F(GameTables, WhateverIsDrawnExists) {
    // A rank letter with a rate can be drawn, so there has to be a hero of that rank, and below an
    // item of it in each slot.
    for (const auto& [letter, row] :
         SummonRateCsvData::typeDictDict.at(SummonRateCsvData::Type::character))
        EXPECT_TRUE(CharacterCsvData::subRankDictList.contains(letter)) << letter;
    for (const auto& [letter, row] :
         SummonRateCsvData::typeDictDict.at(SummonRateCsvData::Type::equipment))
        for (const auto& slot : EquipmentCsvData::subRankEquipmentListDict)
            EXPECT_TRUE(slot.contains(letter)) << letter;
    // The first letter's row tells how many levels there are, so the rows of the other letters
    // must have at least as many rates. At each level the rates of one type are percentages that
    // add up to 100, with a little room for float sums.
    for (const auto& [type, letters] : SummonRateCsvData::typeDictDict)
        for (size_t level = 0; level < letters.begin()->second->summonRates.size(); ++level) {
            float sum = 0;
            for (const auto& [letter, row] : letters)
                sum += row->summonRates[level];
            EXPECT_NEAR(sum, 100, 0.001) << EnumName(type) << " " << level;
        }

    // Monsters, their dolls and their research share an id; heroes and their fragments too.
    for (const EquipmentCsvData* doll :
         EquipmentCsvData::typeListDict.at(EquipmentCsvData::Type::material)) {
        // Compares addresses: the character has to point at this very row, not at one with equal
        // contents.
        EXPECT_EQ(CharacterCsvData::dict.at(doll->uniqueId)->mobMaterialData, doll);
        EXPECT_TRUE(CharacterUpgradeCsvData::dict.contains(doll->uniqueId)) << doll->uniqueId;
    }
    for (const auto& [letter, heroes] : CharacterCsvData::subRankDictList)
        for (const CharacterCsvData* hero : heroes)
            EXPECT_EQ(EquipmentCsvData::dict.at(hero->uniqueId)->type,
                      EquipmentCsvData::Type::fragment);
    // The cast turns a negative index into a huge one, so this single comparison refuses both
    // ends.
    for (const EquipmentCsvData* box :
         EquipmentCsvData::typeListDict.at(EquipmentCsvData::Type::treasureBox))
        EXPECT_LT(size_t(box->tempIdx), TreasureBoxCsvData::list.size());

    // Rewards that name an item name one that exists, or a rank letter.
    auto check = [](const VEKReward& reward, const std::string& where) {
        // The id may be that of one item or a rank letter, which is why two tables are asked.
        if (reward.type == VEKReward::Type::equipment)
            EXPECT_TRUE(EquipmentCsvData::dict.contains(reward.id) ||
                        EquipmentCsvData::subRankEquipmentCount.contains(reward.id))
                << where << ": " << reward.id;
        EXPECT_TRUE(reward.type != RewardType::dice && reward.type != RewardType::rouletteTicket)
            << where << " may pay in a season that takes none";
    };
    for (const auto& [id, product] : ShopCsvData::dict)
        for (const VEKReward& reward : product->rewards)
            check(reward, id);
    for (const auto& [id, quest] : QuestCsvData::dict)
        check(quest->reward, id);
    for (const auto& [id, stage] : ChapterCsvData::dict)
        for (const VEKReward& reward : stage->rewards)
            check(reward, id);
    for (const TreasureBoxCsvData* box : TreasureBoxCsvData::list)
        for (const VEKReward& reward : box->rewards)
            check(reward, "box " + std::to_string(box->idx));
}

// After a week a monster pays a hundred times as much, and a row's amount stays as it is.
TEST_F(GameTables, GoldAndStonesAreSoldOnlyWhileTheyAreWorthSomething) {
    auto fades = [](const VEKReward& reward) {
        return reward.type == VEKReward::Type::gold || reward.type == VEKReward::Type::ingot;
    };
    // A product that pays gold or ingots needs both values above zero; one of them alone is not
    // enough. The pass and the events below may not pay them at all.
    for (const auto& [id, product] : ShopCsvData::dict)
        if (std::ranges::any_of(product->rewards, fades))
            EXPECT_TRUE(product->saleDay > 0 && product->needChapterNum > 0) << id;
    for (const auto& step : MissionPassCsvData::list)
        EXPECT_FALSE(fades(step->freeReward) || fades(step->cashReward)) << step->num;
    for (const auto& offer : ChangeEventCsvData::list)
        EXPECT_FALSE(fades(offer->reward)) << offer->num;
}

TEST_F(GameTables, IdsThatTheGameAsksFor) {
    for (const char* id : {"ArcherR", "WarriorR", "PriestR"})
        EXPECT_TRUE(CharacterCsvData::dict.contains(id)) << id;
    for (const char* id : {"DragonLight", "DragonFire", "DragonIce", "DragonPoison", "DragonDark"})
        EXPECT_TRUE(CharacterCsvData::dict.at(id)->IsWorldBoss()) << id;
    for (const char* id : {"attack", "life", "armor", "ep", "regenLife", "regenEp", "quantumJump",
                           "arcade", "vr", "labyrinth", "defense", "boss"})
        EXPECT_TRUE(CharacterUpgradeCsvData::dict.contains(id)) << id;
    for (const char* id : {"attendance", "membership", "starter", "starter2", "missionPassFree",
                           "missionPassCash", "main_getBuff4", "main_special", "normal_special"})
        EXPECT_TRUE(QuestCsvData::dict.contains(id)) << id;
    for (const char* id : {"dia_ad", "membership", "battle_pass", "starter", "starter2",
                           "etc_speed2x", "random_shop", "random0_0", "random5_31"})
        EXPECT_TRUE(ShopCsvData::dict.contains(id)) << id;
    // The quest for completing the dailies has to stay the last of its type, so new daily quests
    // go in front of it.
    EXPECT_EQ(QuestCsvData::typeListDict.at(QuestCsvData::Type::daily).back()->uniqueId,
              "daily_completeDaily");
    EXPECT_EQ(QuestCsvData::dict.at("missionPassFree")->GetCount(30),
              int(MissionPassCsvData::dictList.at(ServerEventType::battlePass).size()));
    EXPECT_GE(
        CharacterUpgradeCsvData::typeListDict.at(CharacterUpgradeCsvData::Type::ability).size(),
        11u);
    // The list needs at least two rows more than the highest level: for a maximum of 100 that is
    // 102 rows, with indexes 0 to 101.
    EXPECT_GT(int(LevelCsvData::list.size()), GameConst::MaxHunterLevel + 1);
}

TEST_F(GameTables, AnotherLanguageLeavesOldRowsReadable) {
    // Kept across the reload on purpose: loading makes new rows, and whoever still holds an old
    // one must be able to read it with its old name.
    const CharacterCsvData* old = CharacterCsvData::dict.at("ArcherR");
    const std::string korean = old->name;
    // Filled by hand first, so that the empty list further down shows that LoadAll cleared it and
    // not that it was never loaded.
    GuildBonusCsvData::Load();
    LocalizeManager::type = LocalizeManager::Type::EN;
    DataTables::LoadAll();
    EXPECT_TRUE(GuildBonusCsvData::list.empty()) << "in the old language";
    EXPECT_EQ(CharacterCsvData::dict.at("ArcherR")->name, "Tobi");
    EXPECT_EQ(ChapterCsvData::dict.at("chapter1_3")->name, "Felt Hill Woods 1-3");
    EXPECT_EQ(EquipmentCsvData::dict.at("sword1")->GetTooltipString(),
              "Cardboard Sword\nPhysical Attack +80\nMelee Damage x1.01");
    EXPECT_EQ(QuestCsvData::dict.at("main_clear1_11")->desc, "Clear Felt Hill Woods 1-11");
    EXPECT_EQ(old->name, korean);
    // Back to Korean, and loaded again, because the other tests of the suite read the same tables.
    LocalizeManager::type = LocalizeManager::Type::KO;
    DataTables::LoadAll();
}

TEST_F(GameTables, LevelsEndWithTheirLastRow) {
    // A level beyond the table gets the last row instead of an error.
    EXPECT_EQ(&LevelCsvData::At(1'000'000), LevelCsvData::list.back());
    // A copy, so that clearing its monsters leaves the loaded row alone.
    ChapterCsvData deep = *ChapterCsvData::dict.at("arcade");
    EXPECT_GT(ChapterCsvData::GetChapterPower(deep, 100'000), 0);
    deep.monsterDatas.clear();
    EXPECT_EQ(ChapterCsvData::GetChapterPower(deep, 1), 0);
    // The sum covers the rows before this one and leaves out its own: row 3 holds the experience
    // of rows 0, 1 and 2.
    EXPECT_EQ(LevelCsvData::list[3]->equipmentExpCum, LevelCsvData::list[0]->equipmentExp +
                                                          LevelCsvData::list[1]->equipmentExp +
                                                          LevelCsvData::list[2]->equipmentExp);
}

// The two rows differ only in their chapter, and that alone makes the arcade's monsters a level
// weaker in the first two battles. In the third both reach 14.
TEST_F(GameTables, StageRules) {
    ChapterCsvData field, arcade;
    field.chapter = 2;
    arcade.chapter = 100;
    field.mobLevel = arcade.mobLevel = 10;
    for (auto [battle, inField, inArcade] : {std::array{1, 10, 9}, {2, 12, 11}, {3, 14, 14}}) {
        EXPECT_EQ(field.GetMonsterLevel(battle), inField);
        EXPECT_EQ(arcade.GetMonsterLevel(battle), inArcade);
    }
    // In the first battle half of the waves are enough, 5 of 10; from the port's second battle the
    // full number is asked.
    arcade.needClearWave = 10;
    EXPECT_EQ(arcade.GetNeedClearWave(), 5);
    DataPorts::battleNum = [] { return 2; };
    EXPECT_EQ(arcade.GetNeedClearWave(), 10);

    // 1000 gold pay 239 ingots, and nothing pays by chance here.
    const ChapterCsvData& first = *ChapterCsvData::dict.at("chapter1_1");
    ASSERT_GT(first.rewards.size(), 2u);
    EXPECT_EQ(int64_t(1000 * GameConst::IngotRate), 239);
    // The ingots come last among the rewards. Their amount is a fraction kept in doubleAmount,
    // while the whole amount stays 0.
    EXPECT_EQ(first.rewards.back().doubleAmount, first.rewardGoldFirst * GameConst::IngotRate);
    EXPECT_EQ(first.rewards.back().amount, 0);
}

TEST_F(GameTables, PricesOfEquipment) {
    const EquipmentCsvData& sword = *EquipmentCsvData::dict.at("sword12");
    // Beyond 32 bits, where a level costs billions.
    int64_t price = sword.GetUpgradePrice(348);
    // The allowed error grows with the price, a hundred-thousandth of it, because a fixed one
    // would mean little among billions.
    EXPECT_NEAR(double(price), LevelCsvData::At(348).needExp * 0.258, price * 1e-5);
    EXPECT_GT(price, INT32_MAX);
    const std::vector<int64_t>& sums = EquipmentCsvData::subRankTotalSellPrice.at("SSS+");
    EXPECT_EQ(sums[0], 0);
    // Entry n is a running total: nothing at 0, then a fixed 478285 plus the price of the first
    // upgrade. A sum that overflowed would break the ascending order checked next.
    EXPECT_EQ(sums[1], 478285 + sword.GetUpgradePrice(0));
    EXPECT_TRUE(std::is_sorted(sums.begin(), sums.end()));

    // Level 10 still uses row 1 of the level table and level 11 already row 2. The product is cut
    // to a whole number, not rounded: a price of 55 would give 71.5 and so 71.
    EXPECT_EQ(EquipmentCsvData::GetEquipmentBreakthroughPrice("S", 10),
              int(LevelCsvData::At(1).breakthroughPrice * 0.01 * 130));
    EXPECT_EQ(EquipmentCsvData::GetEquipmentBreakthroughPrice("S", 11),
              int(LevelCsvData::At(2).breakthroughPrice * 0.01 * 130));
    EXPECT_EQ(EquipmentCsvData::GetEquipmentBreakthroughPrice("Z", 5), 10000);
    // A staff is drawn twice as often and counted once.
    EXPECT_EQ(EquipmentCsvData::subRankEquipmentCount.at("A"), 10);
    EXPECT_EQ(EquipmentCsvData::subRankEquipmentListDict[0].at("A").size(), 5u);
}

TEST_F(GameTables, PricesAndTextsOfUpgrades) {
    CharacterUpgradeCsvData upgrade;
    upgrade.upgradePrice = 100;
    upgrade.addPrice = 10;
    upgrade.increasePrice = 2;
    upgrade.jumpLevel = 10;
    // With level 14 from the port, GetPrice(1) prices level 15. Without a jump level that is 100 +
    // 10 * 15 = 250; a jump level of 10 lets increasePrice act and raises it to 400.
    DataPorts::upgradeLevel = [](const std::string&) { return 14; };
    EXPECT_EQ(upgrade.GetPrice(1), 400);
    upgrade.jumpLevel = 0;
    EXPECT_EQ(upgrade.GetPrice(1), 250);
    // A multiplier takes the place of the flat price: the result is three times the needed
    // experience alone, without the 100 or the steps of 10.
    upgrade.levelPriceMul = 3;
    EXPECT_EQ(upgrade.GetPrice(0), 3 * LevelCsvData::At(15).needExp);
    upgrade.minValue = 0.5;
    upgrade.maxValue = 2;
    // The first line gets a wider range at both ends: 0.5 falls to 0.4 and 2 rises to 2.5.
    EXPECT_DOUBLE_EQ(upgrade.GetFirstLineMinValue(), 0.4);
    EXPECT_DOUBLE_EQ(upgrade.GetFirstLineMaxValue(), 2.5);

    // The particle behind a name bends, the same letters inside a word do not.
    CharacterUpgradeCsvData& wolf = *CharacterUpgradeCsvData::dict.at("Wolf");
    EXPECT_NE(wolf.desc.find("회색 늑대와 싸울 때"), std::string::npos) << wolf.desc;
    // The row is changed in place so that the conversion finds this text. {8} becomes the
    // monster's name and the particle after it changes to fit its vowel, while the same letter at
    // the end of the first word and the other placeholder stay.
    wolf.desc = "효과 {0}, {8}과";
    CharacterUpgradeCsvData::ConvertMonsterName();
    EXPECT_EQ(wolf.desc, "효과 {0}, 회색 늑대와");
    EXPECT_NE(wolf.descGreenColored.find("<color=#00ff00>{4}%</color>"), std::string::npos);
}

TEST_F(GameTables, QuestsWithoutLoadedCostumesShowTheirId) {
    QuestCsvData quest;
    quest.mission = QuestMission::getCostume;
    quest.missionId = "hat_7";
    quest.desc = "{0}!";
    // The table holds a bare pointer to a local object, so the entry has to be erased before the
    // test returns.
    QuestCsvData::dict["test"] = &quest;
    QuestCsvData::FillDescriptions();
    QuestCsvData::dict.erase("test");
    EXPECT_EQ(quest.desc, "hat_7!");
}

TEST_F(GameTables, RewardsDrawOnlyWhenTheyAreGiven) {
    // Amounts with their chances in percent. Until Draw picks one, amount stays 0, in copies as
    // well.
    VEKReward reward(VEKReward::Type::gold, {10, 20, 30}, {50, 30, 20});
    VEKReward copy = reward;
    EXPECT_EQ(copy.amountArray.size(), 3u);
    EXPECT_EQ(copy.amount, 0);
    std::map<int, int> drawn;
    for (int i = 0; i < 2000; ++i)
        ++drawn[reward.Draw().amount];
    // Of 2000 draws 50% are 1000 and 20% are 400. The usual deviation is about 22 and 18, so the
    // margins of 120 and 100 leave chance hardly any room to fail the test.
    EXPECT_NEAR(drawn[10], 1000, 120);
    EXPECT_NEAR(drawn[30], 400, 100);
    // A drawn reward carries no more choices, so its amount is settled.
    EXPECT_TRUE(reward.Draw().amountArray.empty());
    // One rate of 50 for three amounts. The loop allows for an Error that only some of the draws
    // raise.
    reward.rateArray = {50};
    EXPECT_THROW(
        {
            for (int i = 0; i < 100; ++i)
                reward.Draw();
        },
        Error);
}

TEST_F(GameTables, SkillTexts) {
    SkillCsvData skill;
    skill.upgrade2 = "피해";
    // The first upgrade decides: without it the text is empty, even if there is a second.
    EXPECT_EQ(skill.GetUpgradeDesc(true), "");
    skill.upgrade1 = "생명력";
    EXPECT_EQ(skill.GetUpgradeDesc(true), "강화시 생명력, 피해 증가");
    skill.upgrade2 = "";
    EXPECT_EQ(skill.GetUpgradeDesc(false), "생명력 증가");
    // Summoned creatures get a verb of their own, "strengthen" instead of "increase".
    skill.upgrade1 = "소환수";
    EXPECT_EQ(skill.GetUpgradeDesc(false), "소환수 강화");
}
