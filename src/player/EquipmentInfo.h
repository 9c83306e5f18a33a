#pragma once

#include <string>
#include <utility>
#include <vector>

#include "data/enums/AttributeType.h"
#include "engine/base/Fields.h"

class EquipmentCsvData;

// One item of the player's bag, or a stack of material. A record whose count is 0 stays at its
// place in the bag until the next item needs one.
struct EquipmentInfo {
    FIELDS(EquipmentInfo, idx, uniqueId, characterIdx, count, level, modifies, breakthrough)

    int64_t idx = 0;  // the server's number
    int myIdx = 0;    // place in the bag
    std::string uniqueId;
    int64_t characterIdx = 0;  // of the hero who wears it; 0: nobody
    int count = 0;
    int level = 0;
    std::vector<double> modifies;  // rolled extras, in the order of the row's stats
    int breakthrough = 0;
    const EquipmentCsvData* csvData = nullptr;

    EquipmentInfo() = default;
    EquipmentInfo(std::string uniqueId, int count);
    // The same kind of item with the same level, unworn.
    static EquipmentInfo CopyOf(const EquipmentInfo& item);

    void SetValues();  // finds its row
    void Init(int place);
    void SetLevel(int value);
    // After a change of row or level, also for the one who wears it.
    void ResetValues();

    // What it adds to a stat, or the factor for stats that it multiplies.
    double GetEquipmentValue(AttributeType attribute, int atLevel, bool includeModify) const;
    float GetItemLevel() const { return float(level); }
    static int GetRank(float value);  // 0 to 4 for how good a roll between 0 and 1 is
    int GetBreakthroughMaxLevel() const { return breakthrough * 10 + 10; }
    std::pair<int64_t, int> GetSellPrice() const;  // ingots, extraction
    int64_t GetBaseSellPrice() const;
    int64_t GetUpgradePrice() const;
    int64_t GetModifyPrice() const;
};
