/*
 * Puts pieces of equipment on heroes and checks what the stats, the listeners and the saved record
 * make of it, then how well the game chooses pieces by itself. The first fixture keeps the latest
 * report of changed stats and hands out pieces, of a row made up for the test or of one in the
 * game's table. The second builds a company at three stages of the game, fills its bag by seeded
 * draws and judges choices by the hero's power. A piece with characterIdx 0 is worn by nobody;
 * slot 0 is the weapon, 1 the armor, 2 the accessory.
 */
#include <gmock/gmock.h>

#include <functional>

#include "data/tables/CharacterCsvData.h"
#include "data/tables/SummonRateCsvData.h"
#include "engine/base/Random.h"
#include "grounds/PlayerGround.h"
#include "player/AttributeContainer.h"
#include "player/Wardrobe.h"

using enum AttributeType;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::Pair;
using Slot = EquipmentCsvData::Slot;

namespace {
class Wearing : public PlayerGround {
protected:
    void SetUp() override {
        PlayerGround::SetUp();
        Play();
        // Each report overwrites the one before, so a test sees just the latest. An empty list
        // after a filled one means that a report came and had nothing to tell.
        Me().eventChangeStat.Add(&Me(), [this](const auto& c, auto*, auto*) { changes = c; });
    }
    // An item of a kind of its own comes into the bag.
    EquipmentInfo& Find(Slot slot, OrderedMap<AttributeType, float> stats, int subRankIdx = 0) {
        EquipmentCsvData& row = rows.emplace_back();
        row.uniqueId = "test" + std::to_string(rows.size());
        row.slot = slot;
        row.subRankIdx = subRankIdx;
        row.valueDict = stats;
        row.life = stats[life];
        row.physicalAttack = stats[physicalAttack];
        row.healBonus = stats[healBonus];
        row.receivedDamage = stats[receivedDamage];
        row.rangeDamage = stats[rangeDamage];
        row.meleeDamage = stats[meleeDamage];
        EquipmentCsvData::dict[row.uniqueId] = &row;
        Me().PickEquipment(row, 1);
        return *Player().equipments.back();
    }
    // A piece of the game's own comes into the bag.
    EquipmentInfo* Pick(const char* kind) {
        Me().PickEquipment(*EquipmentCsvData::dict.at(kind), 1);
        return Player().equipments.back().get();
    }

    // A deque, because growing at its end does not move the rows already there. The shared dict
    // keeps their addresses, which a growing vector would leave dangling.
    std::deque<EquipmentCsvData> rows;
    StatChanges changes;
};
}  // namespace

TEST_F(Wearing, ASwapIsToldSavedAndReportedAndLeavesNoTrace) {
    AttributeContainer& hero = Hero("PriestR");
    double bareLife = hero.GetStatValue(life), bareHeal = hero.GetStatValue(healBonus);
    EquipmentInfo& old = Find(Slot::weapon, {{life, 100}, {healBonus, 1.1f}});
    EquipmentInfo& better = Find(Slot::weapon, {{healBonus, 1.2f}});
    EXPECT_EQ(Me().EquipEquipment(hero, old), 0);
    EXPECT_EQ(hero.GetStatValue(life), bareLife + 100);
    EXPECT_EQ(Player().GetUnequippedEquipmentCount(), 1);

    std::vector<std::pair<int, bool>> told;
    Me().eventChangeEquipOrUnEquip.Add(
        &Me(), [&](EquipmentInfo& item, int64_t, bool on) { told.emplace_back(item.myIdx, on); });
    Me().EquipEquipment(hero, better);
    EXPECT_THAT(told, ElementsAre(Pair(0, false), Pair(1, true)));
    // A stat that multiplies is told as a factor, 1.2 / 1.1 = 1.0909 for healing, and one that
    // adds as a difference, 0 - 100 = -100 for life.
    EXPECT_THAT(changes,
                ElementsAre(Pair(healBonus, testing::DoubleNear(1.0909, 1e-4)), Pair(life, -100)));
    EXPECT_EQ(Json::Parse(saved["eu_0"])["characterIdx"], Json(0));
    EXPECT_EQ(Json::Parse(saved["eu_1"])["characterIdx"], Json(3));
    EXPECT_EQ(Me().UnequipEquipment(hero, old), -1);

    // The priest still has it on, so handing it to the archer has to take it off there.
    Me().EquipEquipment(Hero("ArcherR"), better);
    EXPECT_NEAR(hero.GetStatValue(healBonus), bareHeal, 1e-9) << "no item counts for two";
    Me().UnequipEquipmentAll(Hero("ArcherR"));
    EXPECT_THAT(changes, ElementsAre(Pair(healBonus, testing::DoubleNear(1 / 1.2, 1e-6))));
    EXPECT_EQ(Player().GetUnequippedEquipmentCount(), 2);
}

TEST_F(Wearing, AWornItemGrowsOnItsHeroAndLeavesWithItsStats) {
    AttributeContainer& hero = Hero("ArcherR");
    double bare = hero.GetStatValue(life);
    EquipmentInfo& item = Find(Slot::armor, {{life, 100}, {healBonus, 1.1f}});
    // Each upgrade is handed its price: 70 - 30 - 30 leaves the 10 that is saved below.
    Player().ingot = 70;
    Me().UpgradeEquipment(item, 30);
    EXPECT_THAT(changes, IsEmpty()) << "nobody wears it";
    Me().EquipEquipment(hero, item);
    // Read once the item is on, so that the difference is the upgrade's own. The report names life
    // alone: the factor for healing does not grow.
    double before = hero.GetStatValue(life);
    Me().UpgradeEquipment(item, 30);
    EXPECT_GT(hero.GetStatValue(life), before);
    EXPECT_THAT(changes, ElementsAre(Pair(
                             life, testing::DoubleNear(hero.GetStatValue(life) - before, 1e-6))));
    EXPECT_EQ(saved["ingot"], "10");
    EXPECT_EQ(Me().GetQuestCount("normal_upgradeEquipment"), 2);

    Me().ModifyEquipment(item, {40});
    EXPECT_THAT(changes, ElementsAre(Pair(life, testing::DoubleNear(40, 1e-6))));
    Me().BreakthroughEquipment(item, 0);
    EXPECT_THAT(saved["eu_0"], testing::HasSubstr(R"("level":3,"modifies":[40],"breakthrough":1)"));
    // The item is still worn, so removing it has to undo its stats and empty the armor slot as
    // well. Its saved entry stays, with a count of 0.
    Me().RemoveEquipableEquipment(item);
    EXPECT_NEAR(hero.GetStatValue(life), bare, 1e-6);
    EXPECT_FALSE(hero.equippedEquipments[1]);
    EXPECT_EQ(Json::Parse(saved["eu_0"])["count"], Json(0));
}

// The stats asked for are tried in turn: receivedDamage, where less is better, then
// physicalAttack, where more is. A piece with neither is judged by its letter. The value goes
// before the level, so attack 11 at level 1 beats 10 at level 9, and level settles the last step,
// where both have 0.8.
TEST_F(Wearing, TheBestItemIsTheBestInTheFirstStatThatAnyHas) {
    auto best = [&] {
        return Me().GetEquipableBestEquipment(Slot::armor, receivedDamage, physicalAttack);
    };
    Find(Slot::weapon, {{receivedDamage, 0.1f}});
    Find(Slot::armor, {{life, 5}});
    EXPECT_EQ(best(), nullptr) << "the lowest letter is never chosen for its letter";
    // Each is better than all before it.
    for (auto [stat, value, level] : {std::tuple{life, 1.f, 1},
                                      {physicalAttack, 10.f, 9},
                                      {physicalAttack, 11.f, 1},
                                      {receivedDamage, 0.9f, 1},
                                      {receivedDamage, 0.8f, 1},
                                      {receivedDamage, 0.8f, 2}}) {
        EquipmentInfo& item = Find(Slot::armor, {{stat, value}}, 3);
        item.level = level;
        // A twin of level 1 follows each item and must not displace it, being lower in level or
        // equal but later.
        Find(Slot::armor, {{stat, value}}, 3);
        EXPECT_EQ(best(), &item) << EnumName(stat) << value;
    }
}

TEST_F(Wearing, ABetterKindOfPieceIsPointedOutOnceItCanCatchUp) {
    AttributeContainer& hero = Hero("ArcherR");
    auto better = [&] { return Wardrobe::BetterPiece(hero, Slot::weapon); };
    EquipmentInfo* worn = Pick("bow4");
    Pick("bow4")->level = 9;
    EXPECT_EQ(better(), nullptr) << "auto-equip fills the slot";
    Me().EquipEquipment(hero, *worn);
    EXPECT_EQ(better(), nullptr);
    worn->SetLevel(42);
    worn->breakthrough = 4;
    EquipmentInfo* dear = Pick("bow7");
    EXPECT_EQ(better(), nullptr) << "what the old one brings lasts for half of its level";
    EquipmentInfo* cheap = Pick("bow5");
    EXPECT_EQ(better(), cheap);
    Player().ingot = 1000000;
    EXPECT_EQ(better(), cheap) << "no stones";
    // Levels cost ingots and breakthroughs cost extraction, so bow7 gets far enough only with both
    // at hand.
    Player().extraction = 10000;
    EXPECT_EQ(better(), dear);
}

// Plate suits the warrior better than leather, yet plate2 is below the worn leather4 and is passed
// over. plate4 is level with the worn piece, which is enough to go before leather6.
TEST_F(Wearing, NoPieceOfALowerLetterIsPointedOutAsBetter) {
    AttributeContainer& guard = Hero("WarriorR");
    Me().EquipEquipment(guard, *Pick("leather4"));
    Pick("plate2");
    EXPECT_EQ(Wardrobe::BetterPiece(guard, Slot::armor), nullptr);
    EquipmentInfo* vest = Pick("leather6");
    EXPECT_EQ(Wardrobe::BetterPiece(guard, Slot::armor), vest);
    EquipmentInfo* plate = Pick("plate4");
    EXPECT_EQ(Wardrobe::BetterPiece(guard, Slot::armor), plate);
}

TEST_F(Wearing, EvenThePoorestPiecesOfTheGameFindTheRightHero) {
    // Three copies of each kind, one for each hero, so that none goes without because another was
    // dressed first. An empty slot would show up as "nothing" in the outfit.
    for (const char* kind :
         {"staff", "bow", "sword", "clothes", "leather", "plate", "necklace", "ring", "shield"})
        for (int copy = 0; copy < 3; ++copy)
            Me().PickEquipment(*EquipmentCsvData::dict.at(kind + std::string("1")), 1);
    for (auto [id, outfit] : {std::pair("WarriorR", "sword1 plate1 shield1 "),
                              std::pair("ArcherR", "bow1 leather1 ring1 "),
                              std::pair("PriestR", "staff1 clothes1 necklace1 ")}) {
        Me().AutoEquipEquipment(Hero(id));
        std::string worn;
        for (const auto& piece : Hero(id).equippedEquipments)
            worn += piece ? piece->uniqueId + " " : "nothing ";
        EXPECT_EQ(worn, outfit);
    }
}

TEST_F(Wearing, AutoEquipFillsEmptySlotsWithWhatSuitsTheHero) {
    EquipmentInfo& melee = Find(Slot::accessory, {{meleeDamage, 1.5f}});
    EquipmentInfo& range = Find(Slot::accessory, {{rangeDamage, 1.1f}});
    EquipmentInfo& heal = Find(Slot::accessory, {{healBonus, 1.1f}});
    EquipmentInfo& bow = Find(Slot::weapon, {{rangeDamage, 2.f}});
    Me().AutoEquipEquipment(Hero("ArcherR"));
    EXPECT_EQ(std::pair(range.characterIdx, bow.characterIdx), std::pair(int64_t(1), int64_t(1)));
    EXPECT_THAT(changes, ElementsAre(Pair(rangeDamage, testing::DoubleNear(2.2, 1e-6))));
    Me().AutoEquipEquipment(Hero("PriestR"));
    EXPECT_EQ(heal.characterIdx, 3);
    // A far stronger bow, but the archer's weapon slot is already filled, and auto-equip does not
    // swap. The report comes out empty in place of the priest's.
    Find(Slot::weapon, {{rangeDamage, 9.f}});
    Me().AutoEquipEquipment(Hero("ArcherR"));
    EXPECT_THAT(changes, IsEmpty());
    EXPECT_EQ(melee.characterIdx, 0);
}

namespace {
// The whole company, with a bag of what a summons of that level gives. Every piece has grown alike,
// as the ingots in a molten one go into the next.
class DressingRoom : public PlayerGround {
protected:
    struct Evening {
        int heroLevel, stars, pieceLevel, summonLevel;
    };

    void Enter(const Evening& evening) {
        auto record = TodaysRecord();
        record->myCharacters.clear();
        for (const auto& [id, row] : CharacterCsvData::dict)
            if (row->subRank != "N") {
                auto hero = std::make_shared<CharacterInfo>(*row, evening.heroLevel);
                // Counted from 1, because 0 on a piece means that nobody wears it.
                hero->characterIdx = int64_t(record->myCharacters.size()) + 1;
                hero->grade = std::max(hero->grade, evening.stars);
                record->myCharacters.push_back(hero);
            }
        Play(record);
    }

    // Three times in the game, with every hero in turn wearing what it chooses.
    void DressEach(const std::function<void(const Evening&, AttributeContainer&)>& then) {
        for (const Evening& evening :
             {Evening{40, 4, 42, 4}, {118, 5, 101, 10}, {167, 6, 137, 15}}) {
            Enter(evening);
            // Seeded once an evening: a run can be repeated, while the heroes of one evening draw
            // on along the same sequence.
            Random::rules.Seed(1);
            for (const auto& hero : Me().attrList) {
                FillBag(evening);
                Me().AutoEquipEquipment(*hero);
                then(evening, *hero);
                // Has to come before the next FillBag, which sets the counts to 0 and would leave
                // this hero wearing emptied entries.
                Me().UnequipEquipmentAll(*hero);
            }
        }
    }

    void FillBag(const Evening& evening) {
        for (const auto& piece : Player().equipments)
            piece->count = 0;
        Summon(60, evening.summonLevel);
        for (const auto& piece : Player().equipments) {
            piece->level = evening.pieceLevel;
            // Whole division: level 42 has 4 breakthroughs behind it and 101 has 10, while 40
            // would have 3, as the one at 40 is still due.
            piece->breakthrough = (evening.pieceLevel - 1) / 10;
        }
    }

    void Summon(int count, int level) {
        for (int i = 0; i < count; ++i) {
            std::string letter =
                SummonRateCsvData::GetSummonSubRank(SummonRateCsvData::Type::equipment, level - 1);
            // Range leaves out its upper end, as the index into rows below needs, so this picks
            // list 0, 1 or 2.
            const auto& kinds =
                EquipmentCsvData::subRankEquipmentListDict[size_t(Random::rules.Range(0, 3))];
            const auto& rows = kinds.at(letter);
            Me().PickEquipment(*rows[size_t(Random::rules.Range(0, int(rows.size())))], 1);
        }
    }

    // Puts it on, melts the old one, and raises it for as long as there is anything to pay with.
    void Replace(AttributeContainer& hero, EquipmentInfo& piece) {
        // The slot must be filled. The old piece and its level are noted first, because the slot
        // holds the new one after the swap and the old one is gone before the loop that needs its
        // level.
        EquipmentInfo& old = *hero.equippedEquipments[size_t(piece.csvData->slot)];
        const int most = old.level;
        Me().EquipEquipment(hero, piece);
        auto [ingots, stones] = old.GetSellPrice();
        Player().ingot += ingots;
        Player().extraction += stones;
        Me().RemoveEquipableEquipment(old);
        while (piece.level < most && Player().ingot >= piece.GetUpgradePrice()) {
            // At its cap a piece must break through before it can rise. Without enough extraction
            // it stays there, even with ingots left.
            if (piece.level == piece.GetBreakthroughMaxLevel()) {
                int price = EquipmentCsvData::GetEquipmentBreakthroughPrice(piece.csvData->subRank,
                                                                            piece.level);
                if (Player().extraction < price)
                    return;
                Me().BreakthroughEquipment(piece, price);
            }
            Me().UpgradeEquipment(piece, piece.GetUpgradePrice());
        }
    }

    // The best piece for one slot after the other, and again beside what the others now hold.
    double BestPower(AttributeContainer& hero) {
        // At first the weapon is judged beside empty slots, so the second round tries it again
        // with armor and accessory on. This climbs slot by slot and does not try every
        // combination.
        for (int round = 0; round < 2; ++round)
            for (int slot = 0; slot < 3; ++slot) {
                std::shared_ptr<EquipmentInfo> best, taken;
                double most = 0;
                for (const auto& piece : Player().equipments) {
                    if (piece->count == 0 || int(piece->csvData->slot) != slot)
                        continue;
                    hero.EquipEquipment(piece, taken);
                    if (hero.GetPower() > most)
                        most = hero.GetPower(), best = piece;
                }
                // Trying leaves the last piece on, so the best has to be put back. If the bag has
                // nothing for the slot, best is null and the slot is left alone.
                if (best)
                    hero.EquipEquipment(best, taken);
            }
        return hero.GetPower();
    }
};
}  // namespace

TEST_F(DressingRoom, WhatAHeroPutsOnByItselfIsNearlyTheBestInTheBag) {
    DressEach([&](const Evening& evening, AttributeContainer& hero) {
        double chosen = hero.GetPower();
        Me().UnequipEquipmentAll(hero);
        EXPECT_GE(chosen / BestPower(hero), 0.9)
            << hero.UniqueId() << " at level " << evening.heroLevel;
    });
}

TEST_F(DressingRoom, WhoPutsOnWhatIsPointedOutEndsUpStronger) {
    int replaced = 0;
    DressEach([&](const Evening& evening, AttributeContainer& hero) {
        for (const auto& worn : hero.equippedEquipments) {
            AttributeType stat = worn->csvData->valueDict.begin()->first;
            double extra = worn->GetEquipmentValue(stat, worn->level, false) * 0.2;
            Me().ModifyEquipment(*worn, {extra});
        }
        Summon(60, evening.summonLevel + 2);
        // Set, not added, so nothing is carried over from the hero before. The three slots share
        // this purse, along with what the replaced pieces sell for.
        Player().ingot = hero.equippedEquipments[0]->GetUpgradePrice() * 5;
        Player().extraction = 200;
        for (int slot = 0; slot < 3; ++slot)
            while (EquipmentInfo* piece = Wardrobe::BetterPiece(hero, Slot(slot))) {
                double before = hero.GetPower();
                Replace(hero, *piece);
                // A failed ASSERT leaves just this lambda: DressEach goes on with the next hero.
                ASSERT_GT(hero.GetPower(), before) << hero.UniqueId() << " at level "
                                                   << evening.heroLevel << ": " << piece->uniqueId;
                ++replaced;
            }
    });
    // Without this the test would also pass if no piece were ever pointed out.
    EXPECT_GT(replaced, 50);
}
