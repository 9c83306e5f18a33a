/*
 * Checks that the numbers on a hero's stat sheet hold in a real fight. One group of helpers works
 * out what the stats predict, the other lets a blow, a heal or a hit happen and returns the
 * measured change. The tests put on one piece of gear or one ability at a time and compare how far
 * both sides moved. Since ratios are compared, constant factors cancel out and need not be known
 * here. A measurement that goes through an effect needs a Loop::Run step before the result can be
 * read.
 */
#include <gtest/gtest.h>

#include <map>

#include "battle/effects/HitRules.h"
#include "battle/effects/SkillEffectCharacterInstant.h"
#include "battle/effects/SkillEffectSystem.h"
#include "battle/skills/Skill.h"
#include "battle/units/CreatedStuff.h"
#include "battle/units/Life.h"
#include "battle/units/SkillUser.h"
#include "data/DataTables.h"
#include "data/tables/CharacterCsvData.h"
#include "data/tables/CharacterUpgradeCsvData.h"
#include "data/tables/EquipmentCsvData.h"
#include "engine/loop/Loop.h"
#include "engine/scene/SceneFile.h"
#include "grounds/BattleGround.h"
#include "player/AttributeContainer.h"
#include "player/CharacterInfo.h"
#include "player/EquipmentInfo.h"

using enum AttributeType;

namespace {
// A hero, and somebody without armour who takes its blows.
class Sheet : public testing::Test {
protected:
    // The target must outlive thousands of blows, as nothing refills its life between them. The
    // high critical resistance keeps random critical hits out of the ratios; the test about
    // critical hits sets it back to 0.
    Sheet() {
        DataTables::LoadAll();
        target.SetStatValue(ValueType::Base, life, 1e15);
        target.SetStatValue(ValueType::Base, criticalResist, 1000);
    }
    // The hero's skillUser is switched off, so the only damage and healing measured is what the
    // helpers cause. UpdateAttributes has to follow the changes to characterInfo, as the stats are
    // worked out from it.
    AttributeContainer& Add(const char* id) {
        AttributeContainer& hero = ground.AddHero(id, 100, {});
        hero.skillUser->enabled = false;
        hero.characterInfo->characterIdx = 8;
        hero.characterInfo->grade = 5;
        hero.UpdateAttributes();
        return hero;
    }
    // What the hero's page says of its attack.
    static double Attack(const AttributeContainer& hero) {
        // Factors are multiplied, not added, so raising one stat by a tenth raises the result by a
        // tenth. The product is no damage figure in itself and is of use only when divided by
        // another one of the same hero.
        auto stat = [&](AttributeType type) { return hero.GetStatBaseValue(type); };
        if (hero.csvData->attackType == AttackType::magical)
            return stat(magicalAttack) * stat(magicalDamage);
        // The first skill decides between the melee and the range stat. Blow takes its rangeType
        // from the same skill; if the two differed, gear for one range would move only one side of
        // the comparison.
        bool isMelee = hero.skillUser->skillContainer.At(0)->rangeType == RangeType::Melee;
        return stat(physicalAttack) * stat(physicalDamage) *
               stat(isMelee ? meleeDamage : rangeDamage);
    }
    // Returns the life lost as a positive number. The damage lands during the loop step, so
    // reading the life directly after Bind would be too early.
    double Blow(const AttributeContainer& hero) {
        SkillUseInfo info;
        info.isHarmful = true;
        info.rangeType = hero.skillUser->skillContainer.At(0)->rangeType;
        // Near 1e15 the steps of a double are 0.125 wide, so a much larger life for the target
        // would swallow small differences.
        double before = target.life->life;
        SkillEffectSystem::Bind(*SkillEffectSystem::NewDefaultDamage(hero, target, 1, {}),
                                *hero.object, *target.object, hero.object, info);
        Loop::Run(0.02);
        return before - target.life->life;
    }
    // What a skill "for 100 % of magic attack" heals, and what a blow that no armour stops takes.
    static double Heal(AttributeContainer& hero) {
        // Starting from half leaves room below maxLife, so that the gain can be measured in full.
        hero.life->SetLife(hero.life->maxLife / 2);
        SceneObject& effect = Instantiate(*Templates::Get("effects/heal"), hero.object);
        effect.GetComponent<SkillEffectCharacterInstant>()->value = 1;
        double before = hero.life->life;
        SkillEffectSystem::Bind(*effect.GetComponent<CreatedStuff>(), *hero.object, *hero.object,
                                hero.object, {});
        Loop::Run(0.02);
        return hero.life->life - before;
    }
    // Here the amount comes back from the call itself, so no loop step is needed. The hit is a
    // fixed 1000 without armour, which leaves the hero's own share of received damage to decide
    // the result.
    double Taken(AttributeContainer& hero) {
        hero.life->SetLife(hero.life->maxLife);
        SkillUseInfo info;
        info.isHarmful = info.ignoreArmor = true;
        bool killed = false;
        return hero.life->ApplyDamage(*target.object, 1000, info, killed, false, false);
    }
    // Example: if the sheet's attack goes from 200 to 300, the ratio is 1.5, and a blow that took
    // 80 before must now take 120. The tolerance of 1e-3 applies to the ratio, not to the damage.
    void ExpectTheSame(const AttributeContainer& hero, double attack, double blow,
                       const std::string& what) {
        EXPECT_NEAR(Blow(hero) / blow, Attack(hero) / attack, 1e-3)
            << hero.UniqueId() << " " << what;
    }

    // The order of these two matters: target is made by ground, so ground has to be declared
    // first. Both exist before the constructor's body runs.
    BattleGround ground;
    AttributeContainer& target = ground.Add(1, {2, 0, 0});
};
}  // namespace

TEST_F(Sheet, WhatAPieceOrAnAbilityAddsToTheAttackItAddsToTheBlow) {
    for (const char* id : {"BrawlerR", "ArcherR", "MageR"}) {
        AttributeContainer& hero = Add(id);
        double attack = Attack(hero), blow = Blow(hero), power = hero.GetPower();
        // If gear added nothing at all, both ratios would stay at 1 and the comparison would pass.
        // This flag demands one weapon of the highest kind asked for that more than doubles the
        // attack and lifts the power by over half.
        bool isStronger = false;
        for (const auto& [piece, row] : EquipmentCsvData::dict) {
            if (!row->IsEquipable())
                continue;
            auto item = std::make_shared<EquipmentInfo>();
            item->csvData = row;
            item->level = 100;
            item->count = 1;
            std::shared_ptr<EquipmentInfo> old;
            // A negative answer means that the piece was not put on; going on would compare the
            // bare hero with itself.
            ASSERT_GE(hero.EquipEquipment(item, old), 0);
            ExpectTheSame(hero, attack, blow, piece);
            if (row->slot == EquipmentCsvData::Slot::weapon && row->subRank == "SSS+")
                isStronger |= Attack(hero) > 2 * attack && hero.GetPower() > 1.5 * power;
            hero.UnequipEquipment(*item);
        }
        EXPECT_TRUE(isStronger) << id << " has no weapon that suits";
        for (const auto* row :
             CharacterUpgradeCsvData::typeListDict.at(CharacterUpgradeCsvData::Type::ability)) {
            // Emptying the list first makes sure that a single ability is at work, at its highest
            // value.
            hero.characterInfo->abilities = {};
            hero.characterInfo->abilities[row->uniqueIdStr] = row->maxValue;
            hero.UpdateAttributes();
            ExpectTheSame(hero, attack, blow, row->uniqueIdStr);
        }
    }
}

// A piece's window names what it adds and by what it multiplies; so much more stands on the sheet.
TEST_F(Sheet, GearRaisesTheSheetByWhatItsWindowSays) {
    AttributeContainer& hero = Add("BrawlerR");
    for (const auto& [id, row] : EquipmentCsvData::dict) {
        if (!row->IsEquipable())
            continue;
        for (int level : {1, 45, 348}) {
            auto piece = std::make_shared<EquipmentInfo>();
            piece->csvData = row;
            piece->level = level;
            piece->count = 1;
            piece->modifies = {12, 34, 56, 78};
            // Only the stats named in the piece's own row are noted, and they must be read before
            // it is put on.
            std::map<AttributeType, double> before;
            for (const auto& [stat, unused] : row->valueDict)
                before[stat] = hero.GetStatBaseValue(stat);
            std::shared_ptr<EquipmentInfo> old;
            hero.EquipEquipment(piece, old);
            for (const auto& [stat, unused] : row->valueDict) {
                double told = piece->GetEquipmentValue(stat, level, true),
                       now = hero.GetStatBaseValue(stat);
                // A multiplying stat is compared as a ratio and another as a difference: 100 that
                // becomes 130 is told as 1.3 in the first case and as 30 in the second. The
                // tolerance grows with the told value, so 30 may be off by 0.003.
                bool multiplies = EquipmentCsvData::IsEquipmentMultiplyValue(stat);
                EXPECT_NEAR(multiplies ? now / before[stat] : now - before[stat], told, told * 1e-4)
                    << id << " " << level << " " << EnumName(stat);
            }
            hero.UnequipEquipment(*piece);
        }
    }
}

TEST_F(Sheet, WhatAPieceOrAnAbilityAddsToHealingAndSparesItDoesInTheFight) {
    AttributeContainer& hero = Add("PriestR");
    auto told = [&](AttributeType stat) { return hero.GetStatBaseValue(stat); };
    // Takes fresh readings of the bare hero, puts the thing on, measures again and takes it off.
    // Healing is expected to follow magicalAttack times healBonus, the damage taken
    // receivedDamage, and maxLife the life stat.
    auto compare = [&](const std::string& what, auto&& putOn, auto&& takeOff) {
        double power = told(magicalAttack) * told(healBonus), heal = Heal(hero);
        double share = told(receivedDamage), taken = Taken(hero), full = hero.life->maxLife;
        // The variable hides the enumerator of the same name from here on, even within its own
        // initialiser, which is why AttributeType is spelled out.
        double life = told(AttributeType::life);
        putOn();
        EXPECT_NEAR(Heal(hero) / heal, told(magicalAttack) * told(healBonus) / power, 1e-3) << what;
        EXPECT_NEAR(Taken(hero) / taken, told(receivedDamage) / share, 1e-3) << what;
        EXPECT_NEAR(hero.life->maxLife / full, told(AttributeType::life) / life, 1e-3) << what;
        takeOff();
    };
    // A random critical would break a tolerance of 1e-3, so the rate points are pushed far down.
    hero.AddStatValue(ValueType::AddBuff, criticalRatePoint, -1000);
    for (const auto& [id, row] : EquipmentCsvData::dict) {
        if (!row->IsEquipable())
            continue;
        auto piece = std::make_shared<EquipmentInfo>();
        piece->csvData = row;
        piece->level = 50;
        piece->count = 1;
        std::shared_ptr<EquipmentInfo> old;
        compare(
            id, [&] { hero.EquipEquipment(piece, old); }, [&] { hero.UnequipEquipment(*piece); });
    }
    for (const auto* row :
         CharacterUpgradeCsvData::typeListDict.at(CharacterUpgradeCsvData::Type::ability))
        compare(
            row->uniqueIdStr,
            [&] {
                hero.characterInfo->abilities = {{row->uniqueIdStr, row->maxValue}};
                hero.UpdateAttributes();
                // The buff is put on again after UpdateAttributes, so the points stay down even if
                // the recalculation drops it.
                hero.AddStatValue(ValueType::AddBuff, criticalRatePoint, -1000);
            },
            [&] {
                hero.characterInfo->abilities = {};
                hero.UpdateAttributes();
                hero.AddStatValue(ValueType::AddBuff, criticalRatePoint, -1000);
            });
}

TEST_F(Sheet, CriticalHitsComeAndCountAsTheSheetSays) {
    target.SetStatValue(ValueType::Base, criticalResist, 0);
    for (const char* id : {"FencerR", "ArcherR", "PhoenixR"}) {
        AttributeContainer& hero = Add(id);
        hero.characterInfo->abilities = {{"ability_criticalRatePoint", 8},
                                         {"ability_criticalValue", 30}};
        hero.UpdateAttributes();
        double rate = HitRules::CriticalRate(hero.GetStatBaseValue(criticalRatePoint)),
               value = HitRules::CriticalValue(hero.GetStatBaseValue(criticalValue));
        // Rounding to whole numbers gathers equal blows under one key, despite the small errors of
        // subtracting from a huge life.
        std::map<int64_t, int> blows;  // by strength
        for (int i = 0; i < 5000; ++i)
            ++blows[std::llround(Blow(hero))];
        // Exactly two strengths may occur. A single one would mean that no critical hit came, or
        // only critical ones; a third that something else is random.
        ASSERT_EQ(blows.size(), 2u) << id;
        // The map is sorted, so the first entry is the weaker, plain blow and the last the
        // critical one.
        auto [plain, critical] = std::pair(*blows.begin(), *blows.rbegin());
        // With 5000 blows the standard deviation of the share is at most about 0.007, so 0.025
        // leaves more than three of them for chance.
        EXPECT_NEAR(critical.second / 5000., rate, 0.025) << id;
        EXPECT_NEAR(double(critical.first) / double(plain.first), value, 0.01) << id;
    }
}

// "Fire beats nature, nature beats water, water beats fire. Light and dark beat each other. The
// stronger side deals 1.5 times the damage."
TEST_F(Sheet, ElementsBeatEachOtherAsTheHerosPageSays) {
    AttributeContainer& hero = Add("ArcherR");
    // Both elements are set anew for each blow, so no pairing depends on the one before it.
    auto blowOf = [&](Element own, Element other) {
        hero.currentElement = own;
        target.currentElement = other;
        return Blow(hero);
    };
    using enum Element;
    double plain = blowOf(fire, fire);
    for (auto [stronger, weaker] :
         {std::pair{fire, nature}, {nature, water}, {water, fire}, {light, dark}, {dark, light}})
        EXPECT_NEAR(blowOf(stronger, weaker) / plain, 1.5, 1e-3) << EnumName(stronger);
    // Light and fire have no bearing on each other, so the blow equals that of fire on fire
    // exactly. For the weaker side only the direction is checked, not the size of the loss.
    EXPECT_EQ(blowOf(light, fire), plain);
    EXPECT_LT(blowOf(nature, fire), plain);
}
