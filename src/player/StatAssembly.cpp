/*
 * Builds the stat table of a fighter and patches it when single items change. UpdateAttributes is
 * the centre: it resets the values, writes the base, and for heroes layers abilities, specials,
 * items and account upgrades on top before it calculates the totals. Changes of level and grade
 * store the new number first and rebuild everything, then save and announce it. Equipping adds or
 * removes one item's share instead, so an item must come off with the very values that went on.
 * characterInfo must be set before any of this runs.
 */
#include <cmath>

#include "battle/BattleView.h"
#include "battle/units/BattleContext.h"
#include "battle/units/Forcer.h"
#include "battle/units/SkillUser.h"
#include "core/collections/DictionaryExtensions.h"
#include "data/GameConst.h"
#include "data/tables/CharacterCsvData.h"
#include "data/tables/CharacterUpgradeCsvData.h"
#include "data/tables/EquipmentCsvData.h"
#include "data/tables/LevelCsvData.h"
#include "data/tables/QuestCsvData.h"
#include "engine/scene/SceneObject.h"
#include "player/AdBuff.h"
#include "player/AttributeContainer.h"
#include "player/ItemInfo.h"
#include "player/User.h"

// How the stats of a fighter are put together: from its row, level and stars, its role, abilities
// and items, and the upgrades of the account.

using enum AttributeType;

namespace {
// An upgrade row for mainStats is spread over these seven. The critical stats are not among them,
// so such a row leaves them alone.
constexpr AttributeType mainStatsInOrder[] = {
    AttributeType::life, physicalAttack, magicalAttack, physicalArmor, magicalArmor, attack, armor};

const CharacterUpgradeCsvData* FindUpgrade(const std::string& key) {
    auto row = CharacterUpgradeCsvData::dict.find(key);
    return row == CharacterUpgradeCsvData::dict.end() ? nullptr : row->second;
}
}  // namespace

// The event comes after the new info is in place, so listeners read the new hero.
void AttributeContainer::SetCharacterInfo(std::shared_ptr<CharacterInfo> info) {
    characterInfo = std::move(info);
    eventChangeCharacterInfo();
}

// The first account that is set stays; later calls change nothing.
void AttributeContainer::SetUserInfo(std::shared_ptr<UserInfo> info) {
    if (!curUserInfo)
        curUserInfo = std::move(info);
}

// Only one kind of info is copied: the battle info is taken just when the other fighter has no
// account info.
void AttributeContainer::CopyUserInfo(const AttributeContainer& other) {
    if (other.curUserInfo)
        SetUserInfo(other.curUserInfo);
    else
        curBattleUserInfo = other.curBattleUserInfo;
}

void AttributeContainer::SetBattleUserInfo(std::shared_ptr<BattleUserInfo> info) {
    curBattleUserInfo = std::move(info);
}

// The order matters: isMonster picks the growth column and the branch in UpdateAttributes, so it
// is settled before the stats are built. The immunities also need it. The event comes last and
// hands out a finished unit.
void AttributeContainer::SetCsvData(const CharacterCsvData& row, bool applyMonster) {
    csvData = &row;
    characterInfo->csvData = &row;
    isMonster = applyMonster || row.isMonster;
    currentElement = row.element;
    UpdateAttributes();
    skillUser->SetEquipState();
    AddBaseImmunes();
    BattleView::eventUnit(*this);
}

// The big ones cannot be pushed around. It stays so when a pool uses the monster again.
void AttributeContainer::AddBaseImmunes() {
    // The flag goes up before the conditions are tested, so the first call decides for good and no
    // immunity is added twice.
    if (addBaseImmune)
        return;
    addBaseImmune = true;
    if (!isMonster || teamIdx != 1 || csvData->rank < Rank::rare)
        return;
    using enum ForcerType;
    auto immunes = csvData->IsWorldBoss()
                       ? std::vector{KnockBack, Stun, Stiff, Freeze, Pull, Silence}
                       : std::vector{Stiff, KnockBack, Pull};
    for (ForcerType type : immunes)
        forcer->AddImmune(type, nullptr);
}

// Multiplies the row's value by the growth of the level and the rate of the grade. With a growth
// of 2, a grade rate of 1.5 and an attack of 100, the result is 300. Level and grade both need an
// entry in their tables.
double AttributeContainer::GetBaseStat(AttributeType attribute, int level, int grade) const {
    const LevelCsvData& growth = LevelCsvData::At(level);
    double rate = isMonster ? growth.monsterIncrease : growth.characterIncrease;
    if (isMonster && attribute == AttributeType::life)
        rate *= growth.mosterMoreLife;
    rate *= GameConst::GradeIncreaseRates.at(grade);
    switch (attribute) {
        case AttributeType::life:
            return rate * csvData->life * (GameConst::cheatUseTestChar && !isMonster ? 50 : 1);
        case attack:
        case physicalAttack:
        case magicalAttack:
            return rate * csvData->attack;
        case armor:
            // The general armor is the mean of both kinds: 40 physical and 60 magical at a rate of
            // 2 give 100.
            return rate * (csvData->physicalArmor + csvData->magicalArmor) * 0.5;
        case physicalArmor:
            return rate * csvData->physicalArmor;
        case magicalArmor:
            return rate * csvData->magicalArmor;
        // The critical stats come straight from the row; level and grade do not raise them.
        case criticalRatePoint:
            return csvData->criticalRatePoint;
        case criticalValue:
            return csvData->criticalValue;
        case criticalResist:
            return csvData->criticalResist;
        default:
            return 0;
    }
}

// Specials and titles that raise a stat by a share of itself name that share in percent.
static double UnitOf(ValueType type) { return type == ValueType::MultiplyAFix ? 0.01 : 1; }

static void ApplySpecials(AttributeContainer& hero) {
    for (const auto& [key, level] : hero.characterInfo->upgrades)
        if (const CharacterUpgradeCsvData* row = FindUpgrade(key))
            hero.stats[int(row->valueType)][int(row->stat)] +=
                row->value * level * UnitOf(row->valueType);
}

// Every title that is owned helps, worn or not.
static void ApplyTitles(AttributeContainer& hero, const UserInfo& user) {
    // A title counts once from level 1 on; higher levels add nothing more.
    for (const QuestCsvData* row :
         DictionaryExtensions::FindOrEmpty(QuestCsvData::typeListDict, QuestType::title))
        if (const QuestInfo* quest = user.myQuests.Find(row->uniqueIdStr);
            quest && quest->level >= 1)
            hero.stats[int(row->stat1ValueType)][int(row->stat1)] +=
                row->stat1Value * UnitOf(row->stat1ValueType);
}

void AttributeContainer::UpdateAttributes() {
    // The later steps add to and multiply what stands in the table, so each rebuild has to start
    // from reset values or it would stack on the one before.
    ResetBaseStatValue();
    int level = characterInfo->level, grade = characterInfo->grade;
    if (isMonster) {
        for (AttributeType attribute : mainStatsInOrder)
            SetStatValue(ValueType::Base, attribute, GetBaseStat(attribute, level, grade));
        for (AttributeType attribute : {criticalRatePoint, criticalValue})
            SetStatValue(ValueType::Base, attribute, GetBaseStat(attribute, level, grade));
        // Monsters end here: abilities, items, account upgrades and the fever rate are for heroes.
        return;
    }
    // This step assigns its cells while the following ones add or multiply, so it must come first
    // or it would wipe out their shares.
    SetHeroBaseStats(level, grade);
    ApplyAbilities();
    ApplySpecials(*this);
    ApplyItems();
    ApplyUpgrades();
    // The steps above write cells without refreshing totals, which is why ApplyItems passes false
    // for calc. This one pass brings all attributes up to date.
    for (int i = 0; i < attributeTypeCount; ++i)
        CalcStatValue(AttributeType(i));
    // Puts the current rate of the battle back, so a hero who is rebuilt during a fever keeps it.
    SetFeverMode(BattleContext::Get().feverRate);
}

void AttributeContainer::SetHeroBaseStats(int level, int grade) {
    auto& base = stats[int(ValueType::Base)];
    for (AttributeType attribute : mainStatsInOrder)
        base[int(attribute)] = GetBaseStat(attribute, level, grade);
    for (AttributeType attribute : {criticalRatePoint, criticalValue, criticalResist})
        base[int(attribute)] = GetBaseStat(attribute, level, grade);
    auto set = [&](std::initializer_list<AttributeType> attributes, double value) {
        for (AttributeType attribute : attributes)
            base[int(attribute)] = value;
    };
    // Roles set a factor a fifth above or below 1, for the general stat and both of its kinds
    // where there are kinds. Without a role the reset values remain.
    switch (csvData->rule) {
        case CharacterCsvData::Rule::dealer:
            set({damage, physicalDamage, magicalDamage}, 1.2);
            break;
        case CharacterCsvData::Rule::healer:
            set({healBonus}, 1.2);
            break;
        case CharacterCsvData::Rule::tanker:
            set({receivedDamage, receivedPhysicalDamage, receivedMagicalDamage}, 0.8);
            break;
        case CharacterCsvData::Rule::none:
            break;
    }
}

// Values of type Multiply1Fix compound, all others add up: two abilities of 1.1 give 1.21 times,
// while two of 5 give 10 more.
void AttributeContainer::ApplyAbilities() {
    for (const auto& [key, value] : characterInfo->abilities) {
        const CharacterUpgradeCsvData* row = FindUpgrade(key);
        if (!row)
            continue;
        auto& cells = stats[int(row->valueType)];
        if (row->valueType != ValueType::Multiply1Fix) {
            cells[int(row->stat)] += value;
            continue;
        }
        cells[int(row->stat)] *= value;
        // A factor on general damage has to reach both kinds of damage as well. Added values are
        // not spread like this.
        if (row->stat == damage) {
            cells[int(physicalDamage)] *= value;
            cells[int(magicalDamage)] *= value;
        }
    }
}

void AttributeContainer::ApplyItems() {
    // A summon wears what its summoner wears.
    const AttributeContainer& wearer = summoner ? *summoner : *this;
    // Empty slots hold null and are skipped.
    for (const auto& item : wearer.equippedEquipments)
        if (item)
            SetEquipmentStats(*item, true, false);
}

// Without an account there are no buffs, titles or upgrades, as for a fighter that carries only
// battle info.
void AttributeContainer::ApplyUpgrades() {
    if (!curUserInfo)
        return;
    // Heroes have no energy to regain; what comes back faster with that buff are their skills.
    auto& factors = stats[int(ValueType::Multiply1Fix)];
    factors[int(damage)] *= AdBuff::attack.Factor();
    factors[int(receivedDamage)] *= AdBuff::lifeArmor.Factor();
    // A smaller rate means a shorter wait, so this factor divides: 1.25 turns 1 into 0.8.
    // SetFeverMode inverts its rate for the same reason.
    factors[int(coolBonusRate)] /= AdBuff::epRegen.Factor();

    // The record of the running User comes first; the hero's own account info stands in when there
    // is no User.
    const UserInfo& user = User::instance ? *User::instance->userInfo : *curUserInfo;
    ApplyTitles(*this, user);
    for (const auto& [key, upgrade] : user.myUpgrades) {
        const CharacterUpgradeCsvData* row = FindUpgrade(key);
        if (!row)
            continue;
        auto& cells = stats[int(row->valueType)];
        // The added kind grows evenly with the level: value 5 at level 3 adds 15 to each main
        // stat.
        if (row->stat == mainStats && row->calcType == CalcType::add) {
            for (AttributeType attribute : mainStatsInOrder)
                cells[int(attribute)] += row->value * upgrade.level;
        } else if (row->stat == mainStats && row->calcType == CalcType::multiply) {
            // The multiplying kind compounds: value 1.1 at level 3 gives a factor of 1.331, and
            // level 0 gives 1, which changes nothing.
            for (AttributeType attribute : mainStatsInOrder)
                cells[int(attribute)] *= std::pow(row->value, upgrade.level);
        } else {
            cells[int(row->stat)] += row->GetUpgradeValue(upgrade.level);
        }
    }
}

// At a rate of 2 the cooldown rate is 0.5 while movement and haste are 2. The rate must not be 0,
// since it is also a divisor.
void AttributeContainer::SetFeverMode(double rate) {
    SetStatValue(ValueType::Multiply1Level, coolBonusRate, 1 / rate);
    SetStatValue(ValueType::Multiply1Level, moveSpeedRate, rate);
    SetStatValue(ValueType::Multiply1Level, haste, rate);
}

// Only the visual effect is switched here, if there is one; the stats change through SetFeverMode.
void AttributeContainer::OnStartFever() {
    if (fxFever)
        fxFever->SetActive(true);
}

void AttributeContainer::OnEndFever() {
    if (fxFever)
        fxFever->SetActive(false);
}

// --- items

void AttributeContainer::SetEquipmentStats(EquipmentInfo& item, bool apply, bool calc) {
    // Taking off mirrors putting on: a factor of 1.2 is divided out again and an added 30 is
    // subtracted. That works only while the item's level and values are the same as when it was
    // applied. With calc false the caller must refresh the totals.
    for (const auto& [attribute, rowValue] : item.csvData->valueDict) {
        double value = item.GetEquipmentValue(attribute, item.level, true);
        bool multiplies = EquipmentCsvData::IsEquipmentMultiplyValue(attribute);
        if (multiplies && apply)
            MultiplyStatValue(ValueType::Multiply1Fix, attribute, value, calc);
        else if (multiplies)
            DivideStatValue(ValueType::Multiply1Fix, attribute, value, calc);
        else if (apply)
            AddStatValue(ValueType::AddFix, attribute, value, calc);
        else
            SubtractStatValue(ValueType::AddFix, attribute, value, calc);
    }
    User::MarkPowerChanged();
}

void AttributeContainer::SetItemAttributes(const ItemInfo& item, bool apply) {
    // Values belong to attributes by position, the first value to the first key, so the place must
    // advance with every key.
    int place = 0;
    for (AttributeType attribute : item.attributes.Keys()) {
        double value = item.GetValue(place++);
        AddStatValue(ValueType::AddFix, attribute, apply ? value : -value);
    }
}

// The old share must go before SetValues replaces the numbers. If 10 becomes 15, taking off after
// the change would subtract 15 and leave the stat 5 too low before the new share is added. The
// item must already be counted in this hero's stats.
void AttributeContainer::ResetEquipmentValues(EquipmentInfo& item) {
    SetEquipmentStats(item, false, true);
    item.SetValues();
    SetEquipmentStats(item, true, true);
    eventChangeEquipment();
}

void AttributeContainer::InitEquipEquipments() {
    // An unworn item also has characterIdx 0, so without this check a hero with 0 would put on
    // every unworn item.
    if (characterInfo->characterIdx == 0) {
        equippedEquipments = {};
        return;
    }
    for (const auto& item : curUserInfo->equipments)
        if (item->characterIdx == characterInfo->characterIdx) {
            // The share is added to the current stats, so a second call without a rebuild between
            // would count the item twice.
            equippedEquipments[int(item->csvData->slot)] = item;
            SetEquipmentStats(*item, true, true);
        }
}

// Returns the slot, or -4 for a hero without an index and -3 for one of grade 0; both leave
// everything as it was. An item that is pushed out is handed back through unequipped, which is
// null otherwise.
int AttributeContainer::EquipEquipment(const std::shared_ptr<EquipmentInfo>& item,
                                       std::shared_ptr<EquipmentInfo>& unequipped) {
    unequipped = nullptr;
    if (characterInfo->characterIdx == 0)
        return -4;
    if (characterInfo->grade == 0)
        return -3;
    int slot = int(item->csvData->slot);
    auto& worn = equippedEquipments[slot];
    if (worn && worn->level >= 1) {
        unequipped = std::exchange(worn, nullptr);
        unequipped->characterIdx = 0;
        SetEquipmentStats(*unequipped, false, true);
    }
    worn = item;
    // This mark is what InitEquipEquipments goes by when it fills the slots from the account.
    item->characterIdx = characterInfo->characterIdx;
    SetEquipmentStats(*item, true, true);
    eventChangeEquipment();
    return slot;
}

// Finds the item by identity, so an equal copy does not match. Returns its slot, -1 if it is not
// worn here, or -4 for a hero without an index.
int AttributeContainer::UnequipEquipment(EquipmentInfo& item) {
    if (characterInfo->characterIdx == 0)
        return -4;
    for (int slot = 0; slot < int(equippedEquipments.size()); ++slot) {
        if (equippedEquipments[slot].get() != &item)
            continue;
        // The local pointer keeps the item alive after its slot is cleared, since the parameter is
        // only a reference.
        auto worn = std::exchange(equippedEquipments[slot], nullptr);
        worn->characterIdx = 0;
        SetEquipmentStats(*worn, false, true);
        eventChangeEquipment();
        return slot;
    }
    return -1;
}

// --- level and stars

int64_t AttributeContainer::GetNeedExp(int level) { return LevelCsvData::At(level).needExp; }

// Both numbers become double before the division; as integers, 50 of 200 would give 0 instead of
// 0.25.
float AttributeContainer::GetExpRatio() const {
    return float(double(characterInfo->exp) / double(characterInfo->GetNeedExp()));
}

// The order is fixed, because ReportStatChange subtracts by position. Only the attack that fits
// the hero's attack type is listed.
StatChanges AttributeContainer::ReportedStats() const {
    StatChanges values;
    for (AttributeType attribute :
         {AttributeType::life,
          csvData->attackType == AttackType::magical ? magicalAttack : physicalAttack,
          physicalArmor, magicalArmor})
        values.push_back({attribute, GetStatBaseValue(attribute)});
    return values;
}

// Expects before to come from ReportedStats of the same hero, taken ahead of the change. Life
// going from 1000 to 1100 is reported as 100.
void AttributeContainer::ReportStatChange(const StatChanges& before,
                                          const std::vector<std::string>* skills) {
    if (!User::instance)
        return;
    StatChanges changes = ReportedStats();
    for (size_t i = 0; i < changes.size(); ++i)
        changes[i].second -= before[i].second;
    User::instance->ChangeStat(changes, *this, skills);
}

void AttributeContainer::SetLevel(int level) {
    // UpdateAttributes reads the level from characterInfo, so it is stored first; listeners are
    // told once the stats match it.
    characterInfo->level = level;
    UpdateAttributes();
    SavePort::setInt("cu_" + UniqueId() + "_level", level);
    User::MarkPowerChanged();
    eventChangeLevel();
    if (User::instance)
        User::instance->EventChangeCharacterLevel(*this);
}

void AttributeContainer::AddLevel(int addLevel) {
    StatChanges before = ReportedStats();
    SetLevel(characterInfo->level + addLevel);
    ReportStatChange(before, nullptr);
}

void AttributeContainer::ChangeGrade(int grade, bool keepRandomLevels) {
    characterInfo->grade = grade;
    // Passives come off before the rebuild and go on again after it, so they are applied once and
    // to the stats of the new grade.
    skillUser->DeapplyPassives();
    UpdateAttributes();
    skillUser->SetEquipState();
    skillUser->ApplyPassives();
    if (keepRandomLevels)
        skillUser->AddRandomLevelFromGrade();
    else
        skillUser->ResetWithRandomLevel();
    SavePort::setInt("cu_" + UniqueId() + "_grade", grade);
    SavePort::setRemainSaveTime(0.01f);
    User::MarkPowerChanged();
    eventChangeGrade();
    if (User::instance)
        User::instance->EventChangeCharacterGrade(*this);
}

// The stats are noted before the change and the skills are collected after it, so both describe
// the same step up.
void AttributeContainer::AddGrade(int addGrade) {
    StatChanges before = ReportedStats();
    ChangeGrade(characterInfo->grade + addGrade, true);
    std::vector<std::string> skills;
    skillUser->GetUpgradeSkills(skills);
    ReportStatChange(before, &skills);
}

void AttributeContainer::SetGrade(int grade) { ChangeGrade(grade, false); }

// --- skills and upgrades

void AttributeContainer::ChangeEquipSkill(int equipSlotNum, int skillNum) {
    // The passives come off while the old skill is still in its slot. Slots are numbered 1 to 3;
    // another number changes no slot, but the passives are still applied anew.
    skillUser->DeapplyPassives();
    if (equipSlotNum == 1)
        characterInfo->equippedSkill1 = skillNum;
    else if (equipSlotNum == 2)
        characterInfo->equippedSkill2 = skillNum;
    else if (equipSlotNum == 3)
        characterInfo->equippedSkill3 = skillNum;
    SetSkillUser();
    eventChangeEquipSkill();
}

void AttributeContainer::SetSkillUser() {
    skillUser->SetEquipState();
    skillUser->ApplyPassives();
}

void AttributeContainer::RecalcStatWithUpgradeEvent() {
    UpdateAttributes();
    User::MarkPowerChanged();
    eventChangeUpgrade();
}

// Unlike RecalcStatWithUpgradeEvent, this does not mark the power as changed.
void AttributeContainer::OnChangeCharacterStat() {
    UpdateAttributes();
    eventChangeUpgrade();
}
