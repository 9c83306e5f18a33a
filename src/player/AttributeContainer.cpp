/*
 * Keeps the stats of a fighter as a sheet of source rows and attribute columns, and works out the
 * value of a column as a product of its rows. Changes come in through the add, subtract, multiply
 * and divide methods, pass through ChangeStat to the halves of a combined stat, and end in
 * CalcStatValue, which also passes life and speed on to the parts that use them. GetStatValue and
 * GetRate read the stored result, so a change made with calc off stays unseen there until the
 * column is calculated. OnCreated has to run first, since it finds the parts and gives the factor
 * rows their 1.
 */
#include "player/AttributeContainer.h"

#include <algorithm>
#include <limits>

#include "battle/effects/HitRules.h"
#include "battle/stage/AutoSwitch.h"
#include "battle/stage/RegenLifeSystem.h"
#include "battle/units/BattleContext.h"
#include "battle/units/CapsuleCollider.h"
#include "battle/units/Eyer.h"
#include "battle/units/Forcer.h"
#include "battle/units/Life.h"
#include "battle/units/Mover.h"
#include "battle/units/SkillUser.h"
#include "data/tables/CharacterCsvData.h"
#include "engine/scene/SceneObject.h"
#include "player/User.h"

REGISTER_COMPONENT(AttributeContainer)

using enum AttributeType;

namespace {
// Each of these is in oneBaseAttributes too; a new kind belongs in both lists.
constexpr std::initializer_list<AttributeType> reducing{
    receivedDamage,      receivedPhysicalDamage, receivedMagicalDamage, receivedFireDamage,
    receivedWaterDamage, receivedNatureDamage,   receivedDarkDamage,    receivedLightDamage,
    receivedMeleeDamage, receivedRangeDamage};
// ResetBaseStatValue gives these a Base of 1. With a Base of 0 and nothing added, the product
// would be 0 whatever the factors are.
constexpr std::initializer_list<AttributeType> oneBaseAttributes{haste,
                                                                 damage,
                                                                 receivedDamage,
                                                                 physicalDamage,
                                                                 magicalDamage,
                                                                 fireDamage,
                                                                 waterDamage,
                                                                 natureDamage,
                                                                 darkDamage,
                                                                 lightDamage,
                                                                 meleeDamage,
                                                                 rangeDamage,
                                                                 receivedPhysicalDamage,
                                                                 receivedMagicalDamage,
                                                                 receivedFireDamage,
                                                                 receivedWaterDamage,
                                                                 receivedNatureDamage,
                                                                 receivedDarkDamage,
                                                                 receivedLightDamage,
                                                                 receivedMeleeDamage,
                                                                 receivedRangeDamage,
                                                                 moveSpeedRate,
                                                                 coolBonusRate,
                                                                 healBonus,
                                                                 healUp,
                                                                 elementBonusAttack};

bool Contains(std::initializer_list<AttributeType> list, AttributeType attribute) {
    return std::find(list.begin(), list.end(), attribute) != list.end();
}

// These rows are multiplied in as they are, so their neutral value is 1. The MultiplyA rows hold
// shares to which the formula adds 1, so theirs is 0.
bool IsFactorRow(int row) {
    return row == int(ValueType::Multiply1Fix) || row == int(ValueType::Multiply1Buff) ||
           row == int(ValueType::Multiply1Level);
}

// The two halves of the stats that stand for both kinds of blows.
std::pair<AttributeType, AttributeType> HalvesOf(AttributeType attribute) {
    switch (attribute) {
        case attack:
            return {physicalAttack, magicalAttack};
        case armor:
            return {physicalArmor, magicalArmor};
        case damage:
            return {physicalDamage, magicalDamage};
        case receivedDamage:
            return {receivedPhysicalDamage, receivedMagicalDamage};
        default:
            return {none, none};
    }
}
}  // namespace

void AttributeContainer::OnCreated() {
    startPos = Position();
    attrCollider = GetComponent<CapsuleCollider>();
    life = GetComponent<Life>();
    skillUser = GetComponent<SkillUser>();
    mover = GetComponent<Mover>();
    eyer = GetComponent<Eyer>();
    forcer = GetComponent<Forcer>();
    for (int row = 0; row < int(stats.size()); ++row)
        stats[row].fill(IsFactorRow(row) ? 1 : 0);
}

// The first enabling only sets the mark; each later one resets the fighter for its next use, which
// needs life, skillUser, mover and eyer to be there.
void AttributeContainer::OnEnabled() {
    if (life && RegenLifeSystem::instance)
        RegenLifeSystem::instance->AddItem(*this);
    if (reused)
        Reset(true, true);
    else
        reused = true;
}

void AttributeContainer::OnDisabled() {
    if (life && RegenLifeSystem::instance)
        RegenLifeSystem::instance->RemoveItem(*this);
    if (summoner)
        for (const auto& item : summoner->equippedEquipments)
            if (item)
                SetEquipmentStats(*item, false, false);
}

void AttributeContainer::OnDestroyed() {
    curUserInfo = nullptr;
    curBattleUserInfo = nullptr;
}

bool AttributeContainer::IsOneBaseAttribute(AttributeType attribute) {
    return Contains(oneBaseAttributes, attribute);
}

bool AttributeContainer::IsOneBaseReduceAttribute(AttributeType attribute) {
    return Contains(reducing, attribute);
}

// Inside the class the plain name life means the member, so the enumerator needs its full name
// here and in CalcStatValue.
bool AttributeContainer::IsMainStat(AttributeType attribute) {
    return Contains(
        {AttributeType::life, physicalAttack, magicalAttack, physicalArmor, magicalArmor},
        attribute);
}

// With Base 100, AddFix 20, AddBuff 30, MultiplyAFix 0.5, MultiplyABuff 0.2 and the factors at 1,
// this is 150 * 1.5 * 1.2 = 270. The result is stored in the CalcValue row, but neither life nor
// mover hears of it.
double AttributeContainer::SimpleCalcStatValue(AttributeType attribute) {
    auto row = [&](ValueType type) { return stats[int(type)][int(attribute)]; };
    using enum ValueType;
    return stats[int(CalcValue)][int(attribute)] = ((row(Base) + row(AddFix)) + row(AddBuff)) *
                                                   (row(MultiplyAFix) + 1) * row(Multiply1Fix) *
                                                   (row(MultiplyABuff) + 1) * row(Multiply1Buff) *
                                                   row(Multiply1Level);
}

// Life has to exist for the life column and mover for moveSpeedRate. At a lifeRate of 0.4, a new
// maximum of 500 sets life to 200. The mover's base speed leaves out the buff rows, because the
// changing methods report their changes to the mover themselves.
double AttributeContainer::CalcStatValue(AttributeType attribute) {
    double value = SimpleCalcStatValue(attribute);
    if (attribute == AttributeType::life) {
        // It keeps the same share of its life.
        life->maxLife = value;
        life->SetLife(value * life->lifeRate);
    } else if (attribute == moveSpeedRate) {
        mover->baseMulSpeed = float(GetStatBaseValue(moveSpeedRate)) *
                              float(stats[int(ValueType::Multiply1Level)][int(moveSpeedRate)]);
    }
    return value;
}

double AttributeContainer::GetStatBaseValue(AttributeType attribute) const {
    auto row = [&](ValueType type) { return stats[int(type)][int(attribute)]; };
    using enum ValueType;
    return (row(Base) + row(AddFix)) * (1 + row(MultiplyAFix)) * row(Multiply1Fix);
}

// Although const, this refreshes the CalcValue cell of the attribute.
double AttributeContainer::GetStatBuffValue(AttributeType attribute) const {
    AttributeContainer& self = const_cast<AttributeContainer&>(*this);
    return self.SimpleCalcStatValue(attribute) - GetStatBaseValue(attribute);
}

// Writes this one cell only: setting armor leaves physicalArmor and magicalArmor as they were,
// unlike the changing methods below.
void AttributeContainer::SetStatValue(ValueType row, AttributeType attribute, double value) {
    stats[int(row)][int(attribute)] = value;
    CalcStatValue(attribute);
}

// A change to a combined stat is made to its own cell and to both halves: adding 10 to armor also
// adds 10 to physicalArmor and to magicalArmor. The halves have no halves of their own, which ends
// the recursion. They are recalculated even when calc is false; that flag spares only the
// attribute that was named.
template <class Operation>
void AttributeContainer::ChangeStat(ValueType row, AttributeType attribute, bool calc,
                                    Operation&& operation) {
    operation(stats[int(row)][int(attribute)]);
    auto [physical, magical] = HalvesOf(attribute);
    if (physical != none) {
        ChangeStat(row, physical, true, operation);
        ChangeStat(row, magical, true, operation);
    }
    if (calc)
        CalcStatValue(attribute);
}

// The mover learns of a change in speed at once, whatever calc says; the same holds for the three
// methods below.
void AttributeContainer::AddStatValue(ValueType row, AttributeType attribute, double value,
                                      bool calc) {
    if (attribute == moveSpeedRate)
        mover->AddSpeed(float(value));
    ChangeStat(row, attribute, calc, [value](double& cell) { cell += value; });
}

void AttributeContainer::SubtractStatValue(ValueType row, AttributeType attribute, double value,
                                           bool calc) {
    if (attribute == moveSpeedRate)
        mover->AddSpeed(-float(value));
    ChangeStat(row, attribute, calc, [value](double& cell) { cell -= value; });
}

// A factor of 0 cannot be taken back by DivideStatValue, as 0 / 0 is not a number.
void AttributeContainer::MultiplyStatValue(ValueType row, AttributeType attribute, double value,
                                           bool calc) {
    if (attribute == moveSpeedRate)
        mover->MultiplySpeed(float(value));
    ChangeStat(row, attribute, calc, [value](double& cell) { cell *= value; });
}

void AttributeContainer::DivideStatValue(ValueType row, AttributeType attribute, double value,
                                         bool calc) {
    if (attribute == moveSpeedRate)
        mover->DivideSpeed(float(value));
    ChangeStat(row, attribute, calc, [value](double& cell) { cell /= value; });
}

// The three buff rows are left alone, so running buffs outlast the refill. Only the attributes
// with a base of 1 are recalculated here; the others keep their old CalcValue until someone
// calculates them. As moveSpeedRate is among them, the mover must exist.
void AttributeContainer::ResetBaseStatValue() {
    for (ValueType row : {ValueType::Base, ValueType::AddFix, ValueType::MultiplyAFix})
        stats[int(row)].fill(0);
    for (ValueType row : {ValueType::Multiply1Fix, ValueType::Multiply1Level})
        stats[int(row)].fill(1);
    for (AttributeType attribute : oneBaseAttributes)
        SetStatValue(ValueType::Base, attribute, 1);
}

// Turns points into a share for the kinds that are counted in points. With value / (value + 50),
// 50 points give 0.5 and 150 give 0.75, so more points add less and less and never reach 1. For
// regenLife the result is halved, so 50 points give 0.25. Drain grows evenly, 25 points being
// 0.25, and stops at 1.
double AttributeContainer::GetRate(AttributeType attribute) const {
    double value = GetStatValue(attribute);
    switch (attribute) {
        case criticalRatePoint:
            return HitRules::CriticalRate(value);
        case criticalValue:
            return HitRules::CriticalValue(value);
        case hitRatePoint:
        case penetration:
        case dodgeRatePoint:
            return value / (value + 50);
        case reflection:
            return std::min(1.0, value / (value + 50));
        case regenLife:
            return value / (value + 50) * 0.5;
        case criticalResist:
            return HitRules::CriticalResist(value);
        case criticalValueReduce:
            return value * 0.1;
        case drainLife:
            return std::min(1.0, value * 0.01);
        default:
            return value;
    }
}

// A maximum life of 1000 with 50 points of regenLife gives 250 at a time.
double AttributeContainer::GetRegenLife() const { return life->maxLife * GetRate(regenLife); }

void AttributeContainer::RegenLife() {
    life->AddLife(GetRegenLife(), false);
    eventRegenLife(object);
}

// Steering by the player comes before everything else. Without full auto, only the leader stays
// where he is.
bool AttributeContainer::CanAutoMoveForSkillTarget() const {
    if (isMoveInput)
        return false;
    return AutoSwitch::IsFullAutoOn() || !BattleContext::Get().IsLeader(*this);
}

// With reuse even a living fighter goes through Resurrect; otherwise only a dead one does, and a
// living one is healed by its whole maximum. The mover is switched off with its own position as
// destination, so no old target is left when it is enabled again.
void AttributeContainer::Reset(bool enableSkillUser, bool reuse) {
    if (life->died || reuse)
        life->Resurrect(*object, std::numeric_limits<double>::infinity());
    else
        life->AddLife(life->maxLife, false);
    skillUser->ResetWithRandomLevel();
    skillUser->enabled = enableSkillUser;
    mover->enabled = false;
    mover->SetDestination(Position());
    eyer->Reset();
    eventReset();
}

// The empty string is static because a reference to it is returned.
const std::string& AttributeContainer::UniqueId() const {
    static const std::string nobody;
    return csvData ? csvData->uniqueId : nobody;
}

int AttributeContainer::Level() const { return characterInfo ? characterInfo->level : 1; }

int AttributeContainer::Grade() const { return characterInfo ? characterInfo->grade : 1; }
