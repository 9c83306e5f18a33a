/*
 * Declares three independent row types: item options, item grades and equipment drops. Each keeps
 * its rows in static containers that its own Load fills. Only the drops also keep a figure worked
 * out from their rows.
 */
#pragma once

#include <string>
#include <vector>

#include "core/collections/OrderedMap.h"
#include "data/tables/EquipmentCsvData.h"
#include "engine/base/Fields.h"

// Small tables of items that the start-up does not load yet.

class ItemOptionCsvData {
public:
    FIELDS(ItemOptionCsvData, uniqueId, name, iconName, desc, stat, lv1CommonValue, valueApplyRate,
           legendMaxValue, desc2)

    std::string uniqueId, name, iconName, desc, stat;
    float lv1CommonValue = 0, valueApplyRate = 0, legendMaxValue = 0;
    std::string desc2;

    static inline OrderedMap<std::string, ItemOptionCsvData*> dict;  // by `stat`
    static bool Load();
};

class ItemGradeCsvData {
public:
    FIELDS(ItemGradeCsvData, grade, statCount, levelMod, rate, statRate)

    int grade = 0, statCount = 0, levelMod = 0;
    // Kept as text, unlike the numeric `statRate`.
    std::string rate;
    float statRate = 0;

    static inline std::vector<ItemGradeCsvData*> list;
    static bool Load();
};

class EquipmentDropCsvData {
public:
    FIELDS(EquipmentDropCsvData, slot, subType, rate)

    EquipmentCsvData::Slot slot = EquipmentCsvData::Slot::weapon;
    EquipmentCsvData::Type subType = EquipmentCsvData::Type::sword;
    float rate = 0;

    static inline std::vector<EquipmentDropCsvData*> list;
    // Sum of the `rate` of the rows in `list`, so 1, 2 and 5 give 8; Load works it out.
    static inline float totalRate = 0;

    static void StaticInit();
    static bool Load();
};
