#include <gtest/gtest.h>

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
#include "grounds/BattleGround.h"
#include "player/AttributeContainer.h"
#include "player/CharacterInfo.h"
#include "player/EquipmentInfo.h"

using enum AttributeType;

namespace {
// A hero, and somebody without armour who takes its blows.
class Sheet : public testing::Test {
protected:
    Sheet() {
        DataTables::LoadAll();
        target.SetStatValue(ValueType::Base, life, 1e15);
        target.SetStatValue(ValueType::Base, criticalResist, 1000);
    }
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
        auto stat = [&](AttributeType type) { return hero.GetStatBaseValue(type); };
        if (hero.csvData->attackType == AttackType::magical)
            return stat(magicalAttack) * stat(magicalDamage);
        bool isMelee = hero.skillUser->skillContainer.At(0)->rangeType == RangeType::Melee;
        return stat(physicalAttack) * stat(physicalDamage) *
               stat(isMelee ? meleeDamage : rangeDamage);
    }
    double Blow(const AttributeContainer& hero) {
        SkillUseInfo info;
        info.isHarmful = true;
        info.rangeType = hero.skillUser->skillContainer.At(0)->rangeType;
        double before = target.life->life;
        SkillEffectSystem::Bind(*SkillEffectSystem::NewDefaultDamage(hero, target, 1, {}),
                                *hero.object, *target.object, hero.object, info);
        Loop::Run(0.02);
        return before - target.life->life;
    }
    void ExpectTheSame(const AttributeContainer& hero, double attack, double blow,
                       const std::string& what) {
        EXPECT_NEAR(Blow(hero) / blow, Attack(hero) / attack, 1e-3)
            << hero.UniqueId() << " " << what;
    }

    BattleGround ground;
    AttributeContainer& target = ground.Add(1, {2, 0, 0});
};
}  // namespace

TEST_F(Sheet, WhatAPieceOrAnAbilityAddsToTheAttackItAddsToTheBlow) {
    for (const char* id : {"BrawlerR", "ArcherR", "MageR"}) {
        AttributeContainer& hero = Add(id);
        double attack = Attack(hero), blow = Blow(hero), power = hero.GetPower();
        bool isStronger = false;
        for (const auto& [piece, row] : EquipmentCsvData::dict) {
            if (!row->IsEquipable())
                continue;
            auto item = std::make_shared<EquipmentInfo>();
            item->csvData = row;
            item->level = 100;
            item->count = 1;
            std::shared_ptr<EquipmentInfo> old;
            ASSERT_GE(hero.EquipEquipment(item, old), 0);
            ExpectTheSame(hero, attack, blow, piece);
            if (row->slot == EquipmentCsvData::Slot::weapon && row->subRank == "SSS+")
                isStronger |= Attack(hero) > 2 * attack && hero.GetPower() > 1.5 * power;
            hero.UnequipEquipment(*item);
        }
        EXPECT_TRUE(isStronger) << id << " has no weapon that suits";
        for (const auto* row :
             CharacterUpgradeCsvData::typeListDict.at(CharacterUpgradeCsvData::Type::ability)) {
            hero.characterInfo->abilities = {};
            hero.characterInfo->abilities[row->uniqueIdStr] = row->maxValue;
            hero.UpdateAttributes();
            ExpectTheSame(hero, attack, blow, row->uniqueIdStr);
        }
    }
}
