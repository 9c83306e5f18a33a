/*
 * Describes recipes for equipment: the item made, the ranks it can have and the ingredients it
 * takes. The table gives ids, chances and counts; Load turns them into pointers and lists.
 */
#pragma once

#include <string>
#include <vector>

#include "core/collections/OrderedMap.h"
#include "data/enums/Rank.h"
#include "data/tables/MaterialData.h"
#include "engine/base/Fields.h"

// A recipe for a piece of equipment. The start-up does not load recipes yet.
class MakeEquipmentCsvData {
public:
    FIELDS(MakeEquipmentCsvData, uniqueId, makeId, common, uncommon, rare, epic, legend, makeName,
           openLevel, makePrice, materialId1, materialCount1, materialId2, materialCount2,
           materialId3, materialCount3, materialId4, materialCount4)

    std::string uniqueId, makeId;
    // Derived from the chances below, with uncommon ahead of common.
    std::vector<Rank> ranks;                                         // that can come out
    float common = 0, uncommon = 0, rare = 0, epic = 0, legend = 0;  // chances
    std::string makeName;
    int openLevel = 0, makePrice = 0;
    // An empty id or a count of zero means that the slot is not used.
    std::string materialId1, materialId2, materialId3, materialId4;
    int materialCount1 = 0, materialCount2 = 0, materialCount3 = 0, materialCount4 = 0;
    // The row that `makeId` names; null until Load has run.
    EquipmentCsvData* makeCsvData = nullptr;
    std::vector<MaterialData> materials;

    static inline OrderedMap<std::string, MakeEquipmentCsvData*> dict;

    static bool Load();
};
