/*
 * Reads the equipment and derives rank, tooltip, sorting and prices from each row's stats and
 * letter. Load needs the levels and heroes first, then takes each row through name, stats and
 * letter before it files the row by type and, if it can be worn, by slot. Rows with the letter "N"
 * can be found in `dict` but enter none of the lists. The price functions share one rule table,
 * and the selling price comes from sums made once per letter while loading.
 */
#include "data/tables/EquipmentCsvData.h"

#include <algorithm>

#include "data/GameConst.h"
#include "data/csv/CsvReader.h"
#include "data/tables/CharacterCsvData.h"
#include "data/tables/LevelCsvData.h"
#include "data/text/LocalizeManager.h"
#include "engine/text/Format.h"

namespace {
struct SubRankRule {
    Rank rank;
    int64_t basePrice;
    // The share of a level's needExp that an upgrade at that level costs.
    float upgradePriceRate;
    // Percent of the level table's breakthrough price, so values above 100 cost more than the
    // table says.
    int breakthroughPercent;
    int extraction;
};
// In the order of GameConst::EquipmentRankStrs.
constexpr SubRankRule rules[] = {
    {Rank::common, 20, 0.067f, 5, 2},        {Rank::common, 36, 0.067f, 10, 3},
    {Rank::uncommon, 56, 0.073f, 15, 5},     {Rank::rare, 80, 0.08f, 20, 8},
    {Rank::epic, 124, 0.087f, 30, 11},       {Rank::epic, 211, 0.12f, 50, 17},
    {Rank::epic, 416, 0.153f, 70, 29},       {Rank::epic, 902, 0.187f, 95, 56},
    {Rank::legend, 2813, 0.22f, 130, 140},   {Rank::mythic, 5776, 0.232f, 175, 231},
    {Rank::mythic, 31605, 0.245f, 230, 790}, {Rank::mythic, 478285, 0.258f, 305, 5978},
};
// Lets the price getters answer for an unknown letter. Its 0 percent is never used, because
// GetEquipmentBreakthroughPrice handles that case itself.
constexpr SubRankRule unknownSubRank{Rank::common, 1, 1, 0, 1};

// None for a text that is no letter of equipment.
const SubRankRule* FindRule(const std::string& subRank) {
    // The letter's position is used as the index into `rules`, so a new letter needs its row at
    // the same place in both.
    auto letter = std::ranges::find(GameConst::EquipmentRankStrs, subRank);
    return letter == GameConst::EquipmentRankStrs.end()
               ? nullptr
               : &rules[letter - GameConst::EquipmentRankStrs.begin()];
}

const SubRankRule& RuleOf(const std::string& subRank) {
    const SubRankRule* rule = FindRule(subRank);
    return rule ? *rule : unknownSubRank;
}
}  // namespace

std::string EquipmentCsvData::GetAttributeTypeStr(AttributeType attributeType) {
    static const OrderedMap<AttributeType, const char*> names{
        {AttributeType::life, "생명력"},
        {AttributeType::attack, "공격력"},
        {AttributeType::armor, "방어력"},
        {AttributeType::physicalAttack, "물리 공격력"},
        {AttributeType::magicalAttack, "마법 공격력"},
        {AttributeType::physicalArmor, "물리 방어력"},
        {AttributeType::magicalArmor, "마법 방어력"},
        {AttributeType::criticalRatePoint, "치명타 확률"},
        {AttributeType::criticalValue, "치명타 효과"},
        {AttributeType::haste, "공격 속도"},
        {AttributeType::criticalResist, "치명타 저항"},
        {AttributeType::coolBonus, "쿨타임"},
        {AttributeType::damage, "주는 피해"},
        {AttributeType::receivedDamage, "받는 피해"},
        {AttributeType::healBonus, "치유 효과"},
        {AttributeType::moveSpeedRate, "이동 속도"},
        {AttributeType::physicalDamage, "물리 피해"},
        {AttributeType::magicalDamage, "마법 피해"},
        {AttributeType::receivedPhysicalDamage, "받는 물리 피해"},
        {AttributeType::receivedMagicalDamage, "받는 마법 피해"},
        {AttributeType::meleeDamage, "근접 피해"},
        {AttributeType::rangeDamage, "원거리 피해"},
    };
    // The map is built once but holds untranslated texts; translating on each call lets the result
    // follow the language. An attribute without an entry gives an empty text.
    const char* const* name = names.Find(attributeType);
    return name ? LocalizeManager::GetString(*name) : std::string();
}

int64_t EquipmentCsvData::GetEquipmentBasePrice(const std::string& subRank) {
    return RuleOf(subRank).basePrice;
}
float EquipmentCsvData::GetEquipmentUpgradePriceRate(const std::string& subRank) {
    return RuleOf(subRank).upgradePriceRate;
}
int EquipmentCsvData::GetEquipmentSellPriceExtraction(const std::string& subRank) {
    return RuleOf(subRank).extraction;
}

int EquipmentCsvData::GetEquipmentBreakthroughPrice(const std::string& subRank, int level) {
    const SubRankRule* rule = FindRule(subRank);
    if (!rule)
        return 10000;
    // Ten levels share one entry of the level table: 1 to 10 read entry 1, and 25 reads entry 3.
    // If that entry costs 1000, a letter with 30 percent pays 300.
    double price =
        LevelCsvData::At((level - 1) / 10 + 1).breakthroughPrice * 0.01 * rule->breakthroughPercent;
    // Capped first, since a larger double would not fit into int.
    return int(std::min(price, double(INT32_MAX)));
}

int64_t EquipmentCsvData::GetUpgradePrice(int level) const {
    // Multiplied as float, so large prices are exact to about seven digits only.
    return int64_t(float(LevelCsvData::At(level).needExp) * GetEquipmentUpgradePriceRate(subRank));
}

int64_t EquipmentCsvData::GetModifyPrice(int level) const {
    float price = float(LevelCsvData::At(level).needExp) * GetEquipmentUpgradePriceRate(subRank);
    // Sixteen percent of the upgrade price, cut to a whole number only at the end: 120 gives 19.
    return int64_t(double(price) * 0.16);
}

std::pair<int64_t, int> EquipmentCsvData::GetSellPrice() const {
    // Entry 1 is the base price plus the upgrade price of level 0. The lookup throws for a letter
    // that no wearable item has brought in.
    return {subRankTotalSellPrice.at(subRank).at(1), GetEquipmentSellPriceExtraction(subRank)};
}

void EquipmentCsvData::StaticInit() {
    dict.clear();
    // The array keeps its slots; only their contents go.
    for (auto& slotLists : subRankEquipmentListDict)
        slotLists.clear();
    subRankEquipmentCount.clear();
    subRankEquipmentList.clear();
    typeListDict.clear();
    subRankTotalSellPrice.clear();
    list.clear();
}

void EquipmentCsvData::ReadStats() {
    const std::pair<AttributeType, float> stats[] = {
        {AttributeType::life, life},
        {AttributeType::physicalAttack, physicalAttack},
        {AttributeType::magicalAttack, magicalAttack},
        {AttributeType::physicalArmor, physicalArmor},
        {AttributeType::magicalArmor, magicalArmor},
        {AttributeType::physicalDamage, physicalDamage},
        {AttributeType::magicalDamage, magicalDamage},
        {AttributeType::healBonus, healBonus},
        {AttributeType::meleeDamage, meleeDamage},
        {AttributeType::rangeDamage, rangeDamage},
        {AttributeType::receivedDamage, receivedDamage},
    };
    static const std::string plus = "\n{0} +{1}", times = "\n{0} x{1}";
    // The name must be final by now, fragments included, because the tooltip copies it.
    tooltip = name;
    for (auto [kind, value] : stats) {
        // Stats of 0 or less count as absent, so valueDict has no entry for them.
        if (value <= 0)
            continue;
        valueDict.Add(kind, value);
        // Multiplying stats read like "x1.20", added ones like "+120".
        bool multiplies = IsEquipmentMultiplyValue(kind);
        tooltip += Format(LocalizeManager::GetString(multiplies ? times : plus),
                          GetAttributeTypeStr(kind), NumberText(value, multiplies ? "F2" : "N0"));
    }
}

void EquipmentCsvData::ReadSubRank() {
    if (subRank == "N")
        subRankIdx = -1;
    else if (const SubRankRule* rule = FindRule(subRank)) {
        rank = rule->rank;
        // The distance from the start of `rules` is the letter's place in the order. A text that
        // is neither "N" nor a known letter changes neither rank nor index.
        subRankIdx = int(rule - rules);
    }
}

void EquipmentCsvData::FileWearable() {
    // Checked first because the slot is used as an array index below.
    if (size_t(slot) >= subRankEquipmentListDict.size())
        throw Error(ErrorKind::outOfRange, "Equipment " + uniqueId + ": worn in no slot");
    List& slotList = subRankEquipmentListDict[size_t(slot)][subRank];
    // A staff is entered twice, so an even draw from this list finds it twice as often. The count
    // and the list below take it once.
    slotList.insert(slotList.end(), type == Type::staff ? 2 : 1, this);
    ++subRankEquipmentCount[subRank];
    subRankEquipmentList.push_back(this);
    // One item speaks for all of its letter.
    if (!subRankTotalSellPrice.contains(subRank))
        subRankTotalSellPrice[subRank] = SumPrices();
}

// By level: what the item cost, with every upgrade up to there.
std::vector<int64_t> EquipmentCsvData::SumPrices() const {
    // Entry 0 is 0 and the base price comes in from entry 1. With base 20 and upgrade prices 0, 5
    // and 8 the sums are 0, 20, 25, 33.
    std::vector<int64_t> sums{0};
    int64_t sum = GetEquipmentBasePrice(subRank);
    for (int level = 1; level < int(LevelCsvData::list.size()); ++level)
        sums.push_back(sum += GetUpgradePrice(level - 1));
    return sums;
}

bool EquipmentCsvData::Load() {
    StaticInit();
    OrderedMap<std::string, EquipmentCsvData*> rows;
    bool read = CsvReader::ReadObject(rows, "uniqueId", "Tables/Brannic - Equipment");
    dict = std::move(rows);
    if (!read)
        return false;

    int place = 0;
    for (auto& [id, item] : dict) {
        // Counted over the whole table, the "N" rows included.
        item->idxForSort = place++;
        item->name = LocalizeManager::GetString(item->name);
        if (item->type == Type::fragment) {
            // A fragment has the same id as its hero, whose translated name then fills the
            // pattern.
            CharacterCsvData** hero = CharacterCsvData::dict.Find(id);
            if (!hero)
                throw Error(ErrorKind::notFound, "Equipment " + id + ": a fragment of no hero");
            item->name = Format(item->name, (*hero)->name);
        }
        item->ReadStats();
        item->ReadSubRank();
        if (item->subRank == "N")
            continue;
        list.push_back(item);
        if (item->IsEquipable())
            item->FileWearable();
        typeListDict[item->type].push_back(item);
    }
    // Stable, so items of one letter stay in table order; the lists by slot and type are not
    // sorted.
    std::ranges::stable_sort(subRankEquipmentList, {}, &EquipmentCsvData::subRankIdx);
    return true;
}
