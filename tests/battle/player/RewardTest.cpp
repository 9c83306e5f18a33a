/*
 * Checks what reaches the player's record when something is gained: money, currencies, tickets,
 * items, heroes, quest counts and upgrades. Most rewards go through Get, which hands a VEKReward
 * to User::GetReward and keeps it afterwards, because random rewards are rewritten to what was
 * drawn. The ports for saving and logging are replaced by recorders, so the tests can also compare
 * which keys were saved and which rows were logged. The rules for a full bag and for heroes who
 * are already owned are checked here as well.
 */
#include <gmock/gmock.h>

#include "core/io/FJson.h"
#include "data/Currencies.h"
#include "data/GameConst.h"
#include "data/rules/BagRules.h"
#include "data/tables/CharacterUpgradeCsvData.h"
#include "data/tables/EquipmentCsvData.h"
#include "data/tables/QuestCsvData.h"
#include "engine/scene/SceneObject.h"
#include "grounds/StageGround.h"
#include "player/AttributeContainer.h"

using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;

// What the player gets, and what is told and saved of it.
class RewardTest : public StageGround {
protected:
    void SetUp() override {
        StageGround::SetUp();
        // The ports are replaced after the record is opened, so what opening it saves does not
        // appear among the recorded keys.
        Open();
        saved.clear();
        SavePort::setString = [this](const std::string& key, const std::string&) {
            saved.push_back(key);
        };
        SavePort::log = [this](const UserLogRow& row) { log.push_back(row); };
    }
    User& Me() { return *User::instance; }
    void Get(VEKReward reward, int level = 0) {
        UserLogRow row;
        row.level = level;
        // The reward is changed in place by this call; the copy kept in last shows the item or
        // ticket that was really given.
        Me().GetReward(reward, row);
        last = reward;
    }
    // Finds some wearable item or some material in the real table, so the tests do not depend on
    // particular ids.
    const EquipmentCsvData& Row(bool wearable) {
        for (const auto& [id, row] : EquipmentCsvData::dict)
            if (row->IsEquipable() == wearable)
                return *row;
        throw std::runtime_error("no such item");
    }

    std::vector<std::string> saved;
    std::vector<UserLogRow> log;
    VEKReward last;
};

TEST_F(RewardTest, MoneyBeyondThirtyTwoBitsStandsInTheWideField) {
    int64_t gold = Player().gold;
    // 3.5e12 does not fit into a 32-bit amount, so it has to be carried by doubleAmount.
    Get(VEKReward(RewardType::gold, 3.5e12));
    EXPECT_EQ(Player().gold, gold + 3500000000000);
    VEKReward both(RewardType::gold, 5);
    // With both fields filled, the whole amount is used: only 5 is added, not 9e9 and not the sum.
    both.doubleAmount = 9e9;
    Get(both);
    EXPECT_EQ(Player().gold, gold + 3500000000005);
    EXPECT_THAT(log, IsEmpty());
}

TEST_F(RewardTest, CurrenciesAreAddedToldAndLogged) {
    std::vector<std::pair<std::string, int>> told;
    Me().EventUpdateUserInfoInt.Add(
        &Me(), [&](const std::string& name, int value) { told.push_back({name, value}); });
    Get({RewardType::guildCoin, 7});
    Get({RewardType::abilityCoin, 3});
    // Experience is neither announced nor logged here. Ability coins are announced but leave no
    // row, so the log holds the guild coins alone.
    Get({RewardType::exp, 3});
    EXPECT_THAT(told, ElementsAre(std::pair("guildCoin", 7), std::pair("abilityCoin", 3)));
    ASSERT_EQ(log.size(), 1u);
    EXPECT_EQ(log[0].resourceType, "길드 코인");
    EXPECT_EQ(log[0].resource, 7);
}

TEST_F(RewardTest, EveryCurrencyIsPaidIntoItsFieldAndSaved) {
    SavePort::setInt = [this](const std::string& key, int) { saved.push_back(key); };
    SavePort::setLong = [this](const std::string& key, int64_t) { saved.push_back(key); };
    for (const Currency& currency : Currency::All()) {
        using enum Currency::Purse;
        // Only currencies held in a plain integer field are checked, narrow or wide; others have
        // no number that could be compared this way.
        if (currency.purse != counted && currency.purse != wide)
            continue;
        // The name of the type is also the name of the field and the key for saving. A new
        // currency of these kinds has to keep all three the same.
        const std::string key = EnumName(currency.type);
        auto owned = [&] {
            return currency.purse == wide ? Player().LongField(key) : Player().IntField(key);
        };
        int64_t before = owned();
        saved.clear();
        Get({currency.type, 3});
        EXPECT_EQ(owned(), before + 3) << key;
        EXPECT_THAT(saved, Contains(key));
    }
}

TEST_F(RewardTest, RandomRewardsBecomeWhatWasDrawn) {
    auto bag = [&] { return Player().equipments.size(); };
    size_t before = bag();
    // For equipment the id may name a sub-rank instead of an item. One of that sub-rank is drawn,
    // and its own id replaces "D" in the reward.
    Get({RewardType::equipment, 1, "D"});
    EXPECT_EQ(bag(), before + 1);
    EXPECT_EQ(EquipmentCsvData::dict.at(last.id)->subRank, "D");
    int tickets = 0;
    for (int i = 0; i < 50; ++i) {
        Get({RewardType::ticket, 1});
        EXPECT_NE(last.type, RewardType::ticket);
        ++tickets;
    }
    // The 50 draws may fall on any of the five kinds, so the sum is compared and not the single
    // counts.
    EXPECT_EQ(Player().arcadeTicket + Player().vrTicket + Player().dungeonTicket +
                  Player().defenseTicket + Player().bossTicket,
              tickets);
    // An id that fits neither an item nor a sub-rank gives nothing, and the bag stays as it was.
    Get({RewardType::equipment, 1, "nothing of this name"});
    EXPECT_EQ(bag(), before + 1);
}

TEST_F(RewardTest, MissionCoinsRaiseThePassAndEndWithIt) {
    Get({RewardType::missionCoin, 99});
    EXPECT_EQ(Player().missionCoin, 99);
    // Puts the pass at its end. The 251 new coins would make 350 with the 99 already held, but
    // none are kept once there is nothing left to raise.
    Player().myQuests["missionPassFree"].count = 1000;
    Get({RewardType::missionCoin, 251});
    EXPECT_EQ(Player().missionCoin, 0);
}

TEST_F(RewardTest, ItemsUseFreePlacesAndMaterialsPileUp) {
    const EquipmentCsvData &sword = Row(true), &stuff = Row(false);
    Me().PickEquipment(sword, 2);
    Me().PickEquipment(stuff, 3);
    Me().PickEquipment(stuff, 2);
    EXPECT_EQ(Me().GetNonEquipableEquipmentCount(stuff.uniqueId), 5);
    // Two swords take an entry each, while the material's 3 + 2 pieces share one. The pile is not
    // counted as unequipped equipment.
    ASSERT_EQ(Player().equipments.size(), 3u);
    EXPECT_EQ(Player().GetUnequippedEquipmentCount(), 2);
    Player().equipments[0]->modifies = {40};
    // Removing leaves the entry in the list as a free place, so the positions of the others, which
    // also serve as keys for saving, do not shift.
    Me().RemoveEquipableEquipment(*Player().equipments[0]);
    EXPECT_EQ(Player().GetUnequippedEquipmentCount(), 1);
    // Marks the free place. The next sword must take it over with its idx, but not with the old
    // piece's modifies. Only that one entry is saved, under its position 0.
    Player().equipments[0]->idx = 77;
    saved.clear();
    Me().PickEquipment(sword, 1);
    EXPECT_EQ(Player().GetUnequippedEquipmentCount(), 2);
    EXPECT_EQ(Player().equipments.size(), 3u);
    EXPECT_EQ(Player().equipments[0]->idx, 77);
    EXPECT_THAT(Player().equipments[0]->modifies, IsEmpty()) << "only the old one was reforged";
    EXPECT_THAT(saved, ElementsAre("er_0"));
}

TEST_F(RewardTest, PiecesThatTheServerWouldNotKeepAreSold) {
    Me().PickEquipment(Row(true), 1);
    // Fills the list to one below the limit. The entries share one piece, which is enough since
    // only their number matters.
    Player().equipments.assign(BagRules::mostPieces - 1, Player().equipments[0]);
    int64_t ingots = Player().ingot;
    int stones = Player().extraction;
    // One of the three takes the last place and the other two are sold, for ingots and extraction
    // at the price of each.
    Me().PickEquipment(Row(true), 3);
    EXPECT_EQ(Player().equipments.size(), size_t(BagRules::mostPieces));
    EXPECT_EQ(Player().ingot, ingots + 2 * Row(true).GetSellPrice().first);
    EXPECT_EQ(Player().extraction, stones + 2 * Row(true).GetSellPrice().second);
    Me().PickEquipment(Row(false), 1);
    EXPECT_EQ(Me().GetNonEquipableEquipmentCount(Row(false).uniqueId), 1);
}

TEST_F(RewardTest, AFullBagSellsWhatIsCommon) {
    // Twice the bag's limit is picked up directly, which does not stop at that limit; selling is
    // left to the drop below.
    for (int i = 0; i < 2 * GameConst::MaxEquipmentCount; ++i)
        Me().PickEquipment(Row(true), 1);
    size_t items = Player().equipments.size();
    int64_t ingots = Player().ingot;
    std::vector<VEKReward> gained;
    const EquipmentCsvData* row = StageSystem::GetDropEquipment(nullptr, &gained, 0);
    EXPECT_EQ(Player().equipments.size(), items);
    EXPECT_GT(Player().ingot, ingots);
    // The item is listed as gained even though it was turned into ingots at once, so the player
    // still sees what dropped.
    ASSERT_EQ(gained.size(), 1u);
    EXPECT_EQ(gained[0].id, row->uniqueId);
}

TEST_F(RewardTest, ASecondHeroOfAKindLeavesItems) {
    const CharacterCsvData& archer = *CharacterCsvData::dict.at("ArcherR");
    size_t heroes = Player().myCharacters.size();
    // The result tells the cases apart: 1 for a hero already owned, who becomes an item under the
    // hero's own id, and -1 for a new one.
    EXPECT_EQ(Me().PickCharacter(archer, -1), 1);
    EXPECT_EQ(Me().GetNonEquipableEquipmentCount("ArcherR"), 1);
    EXPECT_EQ(Me().PickCharacter(*CharacterCsvData::dict.at("MageR"), -1), -1);
    EXPECT_EQ(Player().myCharacters.size(), heroes + 1);
    EXPECT_EQ(Me().attrList.size(), heroes + 1);
    // A new hero gets attributes at once, but the object stays inactive until a team uses it.
    EXPECT_FALSE(Me().GetAttrByUniqueId("MageR")->object->ActiveInHierarchy());
}

TEST_F(RewardTest, TheChapterTeamTakesHeroesFromAdventures) {
    Player().adventures["1"] = {"PriestR", "ArcherR", "", "", ""};
    Player().adventures["3"] = {"WarriorR", "", "", "", ""};
    Player().teamCharacters["chapter"] = {"MageR", "", "", "", ""};
    Player().chapterStageLevel = 9;
    // The archer leaves the first adventure, where the priest stays in place. The third loses its
    // only hero and is removed. The change of team also sets the stage level from 9 back to 1.
    Me().SetTeamCharacters("chapter", {"WarriorR", "ArcherR"});
    EXPECT_EQ(Player().adventures.size(), 1u);
    EXPECT_THAT(Player().adventures["1"], ElementsAre("PriestR", "", "", "", ""));
    EXPECT_EQ(Player().chapterStageLevel, 1);
}

TEST_F(RewardTest, QuestsCountUpToTheirEnd) {
    QuestCsvData quest;
    quest.uniqueIdStr = "test";
    quest.type = QuestType::normal;
    quest.mission = QuestMission::useCpu;
    quest.count = 10;
    quest.maxLevel = 3;
    // Replaces the mission's whole list, so that only this quest counts and the numbers do not
    // depend on the real table.
    QuestCsvData::missionListDict[quest.mission] = {&quest};
    int told = 0;
    Me().EventChangeMyQuest.Add(&Me(), [&](QuestType, int) { ++told; });
    // The end is 10 for each of 3 levels, so 30. The calls lead to 25, then to 30 instead of 50,
    // and the third changes nothing and is not announced.
    Me().AddQuestCount(quest.mission, 25);
    Me().AddQuestCount(quest.mission, 25);
    Me().AddQuestCount(quest.mission, 25);
    EXPECT_EQ(Me().GetQuestCount("test"), 30);
    EXPECT_EQ(told, 2);
    quest.missionId = "WarriorR";
    // A highest level of 0 means no end, so the count can go past 30. The missionId now lets only
    // calls with the same id count.
    quest.maxLevel = 0;
    Me().AddQuestCount(quest.mission, 1, "ArcherR");
    EXPECT_EQ(Me().GetQuestCount("test"), 30);
    Me().AddQuestCount(quest.mission, 1, "WarriorR");
    EXPECT_EQ(Me().GetQuestCount("test"), 31);
    // The list points to a quest on this test's stack and must not outlive it.
    QuestCsvData::missionListDict.erase(quest.mission);
}

TEST_F(RewardTest, UpgradesGiveBonuses) {
    EXPECT_EQ(Me().GetMaxLevel(), 11);
    EXPECT_EQ(Me().GetLevelUpBonus(3), 1);
    for (const auto* row :
         CharacterUpgradeCsvData::typeListDict[CharacterUpgradeCsvData::Type::dungeon]) {
        // The values are read anew for each upgrade, since the bonuses of the earlier ones stay
        // and add up.
        double gold = Me().GetGoldBonus();
        int level = Me().GetTeamLevel();
        Me().AddUpgrade(row->uniqueId, 2);
        EXPECT_DOUBLE_EQ(Me().GetGoldBonus(), gold + 2 * row->goldBonus) << row->uniqueId;
        EXPECT_EQ(Me().GetTeamLevel(), level + 2 * row->addTeamLevel) << row->uniqueId;
    }
    Me().AddUpgrade("no such upgrade", 1);
    EXPECT_FALSE(Player().myUpgrades.contains("no such upgrade"));
    // The gain in ingots is not checked right after the upgrade but once the same record has been
    // opened again.
    Open(Me().userInfo);
    EXPECT_GT(Me().GetIngotBonus(), 0) << "after the next login";
}
