/*
 * Ties an item to its row of the equipment table and works out its stats and prices from that row.
 * The row has to be looked up first, by the constructor with an id, Init or SetValues, because
 * values and prices read it through csvData. A change of level goes through ResetValues, which
 * hands a worn item to its wearer's attributes and otherwise only looks the row up again.
 */
#include "player/EquipmentInfo.h"

#include <algorithm>

#include "data/GameConst.h"
#include "data/tables/EquipmentCsvData.h"
#include "data/tables/LevelCsvData.h"
#include "player/AttributeContainer.h"
#include "player/User.h"

EquipmentInfo::EquipmentInfo(std::string uniqueId, int count)
    : uniqueId(std::move(uniqueId)), count(count), level(1) {
    SetValues();
}

// Rolled extras, breakthrough and the place in the bag are not carried over; they keep their
// defaults.
EquipmentInfo EquipmentInfo::CopyOf(const EquipmentInfo& item) {
    EquipmentInfo copy(item.uniqueId, item.count);
    copy.idx = item.idx;
    copy.level = item.level;
    return copy;
}

void EquipmentInfo::SetValues() { csvData = EquipmentCsvData::dict.at(uniqueId); }

void EquipmentInfo::Init(int place) {
    SetValues();
    myIdx = place;
}

// The level is stored first, so that the wearer already sees the new one when it resets this item.
void EquipmentInfo::SetLevel(int value) {
    level = value;
    ResetValues();
}

void EquipmentInfo::ResetValues() {
    // No wearer is looked up while there is no User or the item is unworn.
    AttributeContainer* wearer = User::instance && characterIdx > 0
                                     ? User::instance->GetAttrByCharacterIdx(characterIdx)
                                     : nullptr;
    if (wearer)
        wearer->ResetEquipmentValues(*this);
    else
        SetValues();
}

double EquipmentInfo::GetEquipmentValue(AttributeType attribute, int atLevel,
                                        bool includeModify) const {
    using enum AttributeType;
    auto grown = [&](float value) {
        if (includeModify) {
            size_t place = 0;
            // Rolls have no names: they match the row's stats by position. The third stat of
            // valueDict takes modifies[2], and with only two rolls it gets no extra. The extra is
            // added after the growth by level, so it doesn't grow itself.
            for (const auto& [stat, statValue] : csvData->valueDict) {
                if (stat == attribute) {
                    double extra = place < modifies.size() ? modifies[place] : 0;
                    return extra + double(value) * LevelCsvData::At(atLevel).characterIncrease;
                }
                ++place;
            }
        }
        return double(value) *
               LevelCsvData::At(std::min(GameConst::MaxHunterLevel, atLevel)).characterIncrease;
    };
    switch (attribute) {
        case life:
            return grown(csvData->life);
        case physicalAttack:
            return grown(csvData->physicalAttack);
        case magicalAttack:
            return grown(csvData->magicalAttack);
        case physicalArmor:
            return grown(csvData->physicalArmor);
        case magicalArmor:
            return grown(csvData->magicalArmor);
        // From here on the row's number counts as it is, without level or rolls.
        case physicalDamage:
            return csvData->physicalDamage;
        case magicalDamage:
            return csvData->magicalDamage;
        case healBonus:
            return csvData->healBonus;
        case meleeDamage:
            return csvData->meleeDamage;
        case rangeDamage:
            return csvData->rangeDamage;
        case receivedDamage:
            return csvData->receivedDamage;
        default:
            return 0;
    }
}

std::pair<int64_t, int> EquipmentInfo::GetSellPrice() const {
    int64_t ingots = EquipmentCsvData::subRankTotalSellPrice.at(csvData->subRank).at(level);
    int extraction = EquipmentCsvData::GetEquipmentSellPriceExtraction(csvData->subRank);
    // Every breakthrough already paid comes back.
    for (int i = 0; i < breakthrough; ++i)
        extraction +=
            EquipmentCsvData::GetEquipmentBreakthroughPrice(csvData->subRank, i * 10 + 10);
    return {ingots, extraction};
}

int64_t EquipmentInfo::GetBaseSellPrice() const {
    return EquipmentCsvData::subRankTotalSellPrice.at(csvData->subRank).at(1);
}

int64_t EquipmentInfo::GetUpgradePrice() const { return csvData->GetUpgradePrice(level); }

int64_t EquipmentInfo::GetModifyPrice() const { return csvData->GetModifyPrice(level); }

// The limits lie just below the quarters, so 0.75 still gives 3 and 0.5 gives 2, while 0.74 gives
// 2 and 0.2 gives 0.
int EquipmentInfo::GetRank(float value) {
    return value > 0.99f ? 4 : value > 0.749f ? 3 : value > 0.499f ? 2 : value > 0.249f ? 1 : 0;
}
