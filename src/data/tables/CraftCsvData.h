/*
 * Describes a craft recipe and a counted crafted item. The recipe's numbered columns mirror the
 * table, while `materials` and the two short lists are derived from them and from the id during
 * loading.
 */
#pragma once

#include <string>
#include <vector>

#include "core/collections/OrderedMap.h"
#include "data/enums/Rank.h"
#include "data/tables/MaterialData.h"
#include "engine/base/Fields.h"

// An item that is crafted from others. The start-up does not load crafting yet.
class CraftCsvData {
public:
    FIELDS(CraftCsvData, uniqueId, rank, name, type, desc, icon, sellPrice, makePrice, openLevel,
           materialId1, materialCount1, materialId2, materialCount2, materialId3, materialCount3,
           materialId4, materialCount4, value)
    ENUM_MEMBER(Type, craft, fragment, equipmentGacha, equipmentOnlyDrop)

    std::string uniqueId;
    Rank rank = Rank::common;
    std::string name;
    Type type = Type::craft;
    std::string desc, icon;
    int sellPrice = 0, makePrice = 0, openLevel = 0;
    // Each id belongs with the materialCount of the same number.
    std::string materialId1, materialId2, materialId3, materialId4;
    int materialCount1 = 0, materialCount2 = 0, materialCount3 = 0, materialCount4 = 0;
    int value = 0;
    // Built by Load and not a table column; later changes to the numbered members do not reach it.
    std::vector<MaterialData> materials;

    static inline OrderedMap<std::string, CraftCsvData*> dict;
    // Point to the same rows as `dict`, so they must be cleared together with it.
    static inline std::vector<CraftCsvData*> expPotions, enhanceStones;

    static void StaticInit();
    static bool Load();
};

// A crafted item and how many of it.
struct CraftInfo {
    std::string uniqueId;
    // An entry that is given only an id means one piece.
    int count = 1;
};
