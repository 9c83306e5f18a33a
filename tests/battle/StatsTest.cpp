/*
 * Drives one unit's attribute container through its stat layers and checks the numbers that come
 * out. Tests write to the rows of ValueType with Set, Add and Multiply, take changes back with
 * Subtract and Divide, and read the result through GetStatValue, GetRate, GetPower or the life and
 * mover objects fed by it. UpdateAttributes and SetLevel put the stats together again from table
 * row, level, grade, worn items and account upgrades, so a source edited directly has to be in
 * place before them.
 */
#include <gtest/gtest.h>

#include "battle/units/Life.h"
#include "battle/units/Mover.h"
#include "battle/units/SkillUser.h"
#include "data/GameConst.h"
#include "data/tables/CharacterCsvData.h"
#include "data/tables/CharacterUpgradeCsvData.h"
#include "data/tables/EquipmentCsvData.h"
#include "data/tables/LevelCsvData.h"
#include "grounds/BattleGround.h"
#include "player/AttributeContainer.h"
#include "player/ItemInfo.h"
#include "player/User.h"

using enum AttributeType;

namespace {
// Members are initialised in declaration order: the ground must exist before it can add the hero,
// and the hero before its table row can be taken.
class Stats : public testing::Test {
protected:
    BattleGround ground;
    AttributeContainer& hero = ground.Add(0, {});
    // This aliases the object the hero's csvData points to, so a test that writes here changes the
    // hero's own template.
    CharacterCsvData& row = const_cast<CharacterCsvData&>(*hero.csvData);
};

// The item keeps a plain pointer to the row, so the row has to outlive each use of the item.
std::shared_ptr<EquipmentInfo> Item(EquipmentCsvData& row) {
    auto item = std::make_shared<EquipmentInfo>();
    item->csvData = &row;
    item->level = 1;
    item->count = 1;
    return item;
}
}  // namespace

TEST_F(Stats, AValueIsTheProductOfItsRows) {
    using enum ValueType;
    hero.SetStatValue(Base, dummy, 100);
    hero.AddStatValue(AddFix, dummy, 20);
    hero.AddStatValue(AddBuff, dummy, 30);
    // The two MultiplyA rows are added to one before they multiply: 0.5 counts as 1.5, and the
    // later 1 counts as 2. The Multiply1 rows are factors as they stand.
    hero.AddStatValue(MultiplyAFix, dummy, 0.5);
    hero.MultiplyStatValue(Multiply1Fix, dummy, 2);
    hero.AddStatValue(MultiplyABuff, dummy, 1);
    hero.MultiplyStatValue(Multiply1Buff, dummy, 1.5);
    hero.MultiplyStatValue(Multiply1Level, dummy, 2);
    // 100 + 20 + 30 = 150, and the five factors raise it to 2700. The base value is 120 * 1.5 * 2
    // = 360, so the 30 from AddBuff is absent there.
    EXPECT_DOUBLE_EQ(hero.GetStatValue(dummy), 150 * 1.5 * 2 * 2 * 1.5 * 2);
    EXPECT_DOUBLE_EQ(hero.GetStatBaseValue(dummy), 120 * 1.5 * 2);
}

TEST_F(Stats, UmbrellaStatsChangeBothHalvesAndComeBack) {
    for (auto [whole, physical, magical] :
         {std::tuple{attack, physicalAttack, magicalAttack},
          {armor, physicalArmor, magicalArmor},
          {damage, physicalDamage, magicalDamage},
          {receivedDamage, receivedPhysicalDamage, receivedMagicalDamage}}) {
        for (AttributeType kind : {whole, physical, magical}) {
            // Read anew for each kind, which works because every pass undoes its own changes
            // before the next one starts.
            double before = hero.GetStatValue(kind);
            hero.AddStatValue(ValueType::AddFix, whole, 10);
            EXPECT_DOUBLE_EQ(hero.GetStatValue(kind), before + 10) << EnumName(kind);
            // The 10 must be gone before the factor arrives, otherwise the expected value would be
            // (before + 10) * 0.8.
            hero.SubtractStatValue(ValueType::AddFix, whole, 10);
            hero.MultiplyStatValue(ValueType::Multiply1Fix, whole, 0.8);
            EXPECT_DOUBLE_EQ(hero.GetStatValue(kind), before * 0.8) << EnumName(kind);
            hero.DivideStatValue(ValueType::Multiply1Fix, whole, 0.8);
            EXPECT_DOUBLE_EQ(hero.GetStatValue(kind), before) << EnumName(kind);
        }
    }
}

TEST_F(Stats, RatesFollowFromPoints) {
    struct Case {
        AttributeType kind;
        double value, rate;
    };
    // Points turn into rates by a different rule per stat: 20 critical points give 0.2, while
    // critical value starts at 1.5 and 50 points lift it to 2. A huge reflection still ends at 1,
    // and haste passes through unchanged.
    for (auto [kind, value, rate] : std::initializer_list<Case>{{criticalRatePoint, 20, 0.2},
                                                                {criticalValue, 0, 1.5},
                                                                {criticalValue, 50, 2},
                                                                {hitRatePoint, 50, 0.5},
                                                                {reflection, 1e12, 1},
                                                                {regenLife, 50, 0.25},
                                                                {criticalResist, 20, 0.1},
                                                                {drainLife, 250, 1},
                                                                {haste, 1.3, 1.3}}) {
        // Written straight into the calculated row, so GetRate is tested alone, without the rows
        // that normally feed it. Recalculating the stat here would overwrite the value.
        hero.stats[int(ValueType::CalcValue)][int(kind)] = value;
        EXPECT_NEAR(hero.GetRate(kind), rate, 1e-9) << EnumName(kind) << ' ' << value;
    }
}

// Current life follows the maximum by share. With a maximum of 1000 and life at 500, the buff
// makes it 2000 and 1000, and the reassembly must keep both.
TEST_F(Stats, BuffsAndTheShareOfLifeOutliveAReassembly) {
    hero.life->SetLife(hero.life->maxLife / 2);
    hero.AddStatValue(ValueType::MultiplyABuff, AttributeType::life, 1);
    double doubled = hero.life->maxLife;
    hero.UpdateAttributes();
    EXPECT_DOUBLE_EQ(hero.life->maxLife, doubled);
    EXPECT_NEAR(hero.life->life, doubled / 2, 1e-3);
}

TEST_F(Stats, AMaximumLifeOfZeroLeavesNumbersBehind) {
    // A sum of -1 makes the factor 1 - 1 = 0, and with it the maximum life.
    hero.SetStatValue(ValueType::MultiplyABuff, AttributeType::life, -1);
    // Dividing zero life by a zero maximum would give NaN, which equals nothing and would fail
    // this check.
    EXPECT_EQ(hero.life->lifeRate, 0);
    hero.SetStatValue(ValueType::MultiplyABuff, AttributeType::life, 0);
    // The maximum returns but life does not, since the share kept from before was zero.
    EXPECT_EQ(hero.life->life, 0);
    EXPECT_GT(hero.life->maxLife, 0);
}

TEST_F(Stats, SpeedChangesComeBackInAnyOrder) {
    Mover& mover = *hero.mover;
    float template_ = mover.currentSpeed;
    hero.AddStatValue(ValueType::MultiplyABuff, moveSpeedRate, 1);
    mover.MultiplySpeed(2);
    // The stat adds one unit of speed before the doubling: a speed of 3 would become (3 + 1) * 2 =
    // 8.
    EXPECT_FLOAT_EQ(mover.currentSpeed, (template_ + 1) * 2);
    // The older change is taken back while the doubling still holds. Subtracting from the finished
    // speed would give 8 - 1 = 7 in that example, not 6, so the two parts have to be kept apart.
    hero.SubtractStatValue(ValueType::MultiplyABuff, moveSpeedRate, 1);
    EXPECT_FLOAT_EQ(mover.currentSpeed, template_ * 2);
    mover.DivideSpeed(2);
    EXPECT_EQ(mover.currentSpeed, template_);
}

TEST_F(Stats, LevelStarsAndRoleMakeTheBase) {
    // The role and points must be in the row before SetLevel below builds the stats from it.
    row.rule = CharacterCsvData::Rule::dealer;
    row.criticalRatePoint = 7;
    hero.characterInfo->grade = 3;
    hero.SetLevel(10);
    double growth = LevelCsvData::At(10).characterIncrease * GameConst::GradeIncreaseRates[3];
    EXPECT_DOUBLE_EQ(hero.GetStatValue(physicalAttack), growth * row.attack);
    EXPECT_DOUBLE_EQ(hero.GetStatValue(AttributeType::life), growth * row.life);
    // Critical points are copied without growth, unlike attack and life. The dealer role shows up
    // as the 1.2 in damage.
    EXPECT_EQ(hero.GetStatValue(criticalRatePoint), 7);
    EXPECT_EQ(hero.GetStatValue(damage), 1.2);
    EXPECT_EQ(hero.GetStatValue(receivedDamage), 1);

    // The second team grows by the monster columns, with an extra life factor and the rate of
    // grade 1, yet starts from the same row.
    AttributeContainer& monster = ground.Add(1, {5, 0, 0});
    monster.SetLevel(10);
    EXPECT_DOUBLE_EQ(monster.GetStatValue(AttributeType::life),
                     LevelCsvData::At(10).monsterIncrease * LevelCsvData::At(10).mosterMoreLife *
                         GameConst::GradeIncreaseRates[1] * row.life);
}

TEST_F(Stats, FeverSpeedsUpAndGoes) {
    hero.SetFeverMode(2);
    EXPECT_EQ(hero.GetStatValue(haste), 2);
    // Cooldown gets the reciprocal of the fever factor, 1 / 2. A factor of 1 is how fever is
    // switched off.
    EXPECT_EQ(hero.GetStatValue(coolBonusRate), 0.5);
    EXPECT_EQ(hero.mover->baseMulSpeed, 2);
    hero.SetFeverMode(1);
    EXPECT_EQ(hero.GetStatValue(haste), 1);
    EXPECT_EQ(hero.mover->baseMulSpeed, 1);
}

TEST_F(Stats, ItemsAreWornOneToASlot) {
    EquipmentCsvData sword, axe;
    for (EquipmentCsvData* weapon : {&sword, &axe}) {
        weapon->physicalAttack = weapon == &sword ? 10.f : 25.f;
        weapon->physicalDamage = 1.1f;
        weapon->valueDict = {{physicalAttack, weapon->physicalAttack}, {physicalDamage, 1.1f}};
    }
    auto first = Item(sword), second = Item(axe);
    // This flat 3 is expected on top of the item's attack and is not scaled by growth, as the sum
    // 3 + 10 * growth below shows.
    first->modifies = {3};
    std::shared_ptr<EquipmentInfo> old;
    double base = hero.GetStatValue(physicalAttack);
    // Refusals have an order: a missing owner gives -4, and once there is one, a grade of 0 gives
    // -3.
    EXPECT_EQ(hero.EquipEquipment(first, old), -4) << "nobody owns the hero";
    hero.characterInfo->characterIdx = 8;
    hero.characterInfo->grade = 0;
    EXPECT_EQ(hero.EquipEquipment(first, old), -3);
    hero.characterInfo->grade = 1;
    EXPECT_EQ(hero.EquipEquipment(first, old), 0);
    double growth = LevelCsvData::At(1).characterIncrease;
    EXPECT_DOUBLE_EQ(hero.GetStatValue(physicalAttack), base + 3 + 10 * growth);
    // The row holds 1.1 as a float, which differs slightly from the double, hence the wider
    // tolerance.
    EXPECT_NEAR(hero.GetStatValue(physicalDamage), 1.1, 1e-6);
    // Equipping into a taken slot succeeds, hands the previous item back through old and clears
    // its wearer.
    EXPECT_EQ(hero.EquipEquipment(second, old), 0);
    EXPECT_EQ(old, first);
    EXPECT_EQ(first->characterIdx, 0);
    // A rebuild from what is worn must give 25 * growth only. Anything left of the first item, its
    // 10 or its 3, would show here.
    hero.UpdateAttributes();
    EXPECT_DOUBLE_EQ(hero.GetStatValue(physicalAttack), base + 25 * growth);
    // An item that is not worn can't be taken off, and the attempt returns -1.
    EXPECT_EQ(hero.UnequipEquipment(*first), -1);
    EXPECT_EQ(hero.UnequipEquipment(*second), 0);
    EXPECT_NEAR(hero.GetStatValue(physicalAttack), base, 1e-9);
}

TEST_F(Stats, AbilitiesAndUpgradesOfTheAccountCount) {
    CharacterUpgradeCsvData ability, research;
    // The ability row gets no amount here: the 1.1 comes from the hero's own abilities entry,
    // whereas research uses its value times the account's level, 10 * 3 = 30.
    ability.stat = damage;
    ability.valueType = ValueType::Multiply1Fix;
    research.stat = mainStats;
    research.valueType = ValueType::AddFix;
    research.value = 10;
    // The table stores pointers to locals of this test, so they have to be out of it before the
    // function returns.
    CharacterUpgradeCsvData::dict["testAbility"] = &ability;
    CharacterUpgradeCsvData::dict["testResearch"] = &research;
    auto record = std::make_shared<UserInfo>();
    record->myUpgrades["testResearch"].level = 3;
    hero.SetUserInfo(record);
    hero.characterInfo->abilities["testAbility"] = 1.1;
    double before = hero.GetStatValue(magicalArmor);
    hero.UpdateAttributes();
    EXPECT_DOUBLE_EQ(hero.GetStatValue(magicalArmor), before + 30);
    EXPECT_DOUBLE_EQ(hero.GetStatValue(magicalDamage), 1.1);
    // With multiply the levels compound instead of adding up: 1.01 to the power of 3 is 1.030301.
    research.calcType = CalcType::multiply;
    research.valueType = ValueType::Multiply1Fix;
    research.value = 1.01;
    hero.UpdateAttributes();
    EXPECT_DOUBLE_EQ(hero.GetStatValue(physicalAttack),
                     hero.GetBaseStat(physicalAttack, 1, 1) * std::pow(1.01, 3));
    // Empties the whole table, so later tests don't follow pointers to the two dead locals.
    CharacterUpgradeCsvData::dict = {};
}

TEST_F(Stats, PowerWeighsDefenceOffenceAndSkills) {
    auto set = [&](std::initializer_list<std::pair<AttributeType, double>> values) {
        for (auto [kind, value] : values)
            hero.SetStatValue(ValueType::Base, kind, value);
    };
    set({{AttributeType::life, 1000},
         {physicalArmor, 40},
         {magicalArmor, 20},
         {physicalAttack, 100},
         {magicalAttack, 7},
         {physicalDamage, 1.44},
         {meleeDamage, 1.5},
         {criticalRatePoint, 10},
         {criticalValue, 20},
         {criticalResist, 10}});
    // The cost depends on the hero's skills, so it is read rather than written down. Each point
    // multiplies the total power by 1.05.
    int cost = hero.skillUser->GetTotalBaseCost();
    double skills = std::pow(1.05, cost);
    double defence = (40 + 100 + 20) * 1.1;
    // Defence is 160 * 1.1 = 176 and offence 100 * 1.2 * 1.5 * 1.12 = 201.6. The physical damage
    // of 1.44 enters as its square root, 1.2.
    EXPECT_NEAR(hero.GetPower(), (defence + 100 * 1.2 * 1.5 * 1.12) * skills, 1e-9);
    // GetPower follows these row edits without a reassembly: magical attack 7 replaces physical
    // 100, and the melee factor drops out.
    row.attackType = AttackType::magical;
    row.rule = CharacterCsvData::Rule::healer;
    set({{healBonus, 1.3}});
    EXPECT_NEAR(hero.GetPower(), (defence + 7 * 1.1 * 1.12) * skills, 1e-9);
    // Buffs and fever don't count.
    double power = hero.GetPower();
    hero.AddStatValue(ValueType::AddBuff, attack, 500);
    hero.SetFeverMode(2);
    EXPECT_DOUBLE_EQ(hero.GetPower(), power);
}

TEST_F(Stats, AnItemWithStatsOfItsOwnGivesItsUpgradedValuesAndTakesThemBack) {
    ItemInfo item;
    item.attributes = {{criticalValue, 1}, {attack, 2}};
    // Values pair with the attributes by index, and these are what the hero receives: 7 and 30,
    // not the 1 and 2 beside the kinds. The 30 is for attack, so it reaches physicalAttack too.
    item.attributeValues = {7, 30};
    double bareAttack = hero.GetStatValue(physicalAttack);
    double bareCritical = hero.GetStatValue(criticalValue);
    hero.SetItemAttributes(item, true);
    EXPECT_EQ(hero.GetStatValue(physicalAttack), bareAttack + 30);
    EXPECT_EQ(hero.GetStatValue(criticalValue), bareCritical + 7);
    hero.SetItemAttributes(item, false);
    EXPECT_EQ(hero.GetStatValue(physicalAttack), bareAttack);
}
