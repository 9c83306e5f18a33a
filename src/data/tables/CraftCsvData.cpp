/*
 * Reads the craft recipes, gathers their numbered material columns into one list and sorts out
 * potions and stones.
 */
#include "data/tables/CraftCsvData.h"

#include "data/csv/CsvReader.h"

void CraftCsvData::StaticInit() {
    dict.clear();
    expPotions.clear();
    enhanceStones.clear();
}

bool CraftCsvData::Load() {
    OrderedMap<std::string, CraftCsvData*> rows;
    bool read = CsvReader::ReadObject(rows, "uniqueId", "Tables/캐릭터정보 - Craft");
    dict = std::move(rows);
    // Runs even after a failed read, so the rows that did arrive are complete; the caller still
    // gets false.
    for (auto& [id, item] : dict) {
        item->materials = MaterialData::List({{item->materialId1, item->materialCount1},
                                              {item->materialId2, item->materialCount2},
                                              {item->materialId3, item->materialCount3},
                                              {item->materialId4, item->materialCount4}});
        // Only the id decides, wherever the word stands in it. Load appends here without clearing,
        // so StaticInit must come before a second load.
        if (id.find("expPotion") != std::string::npos)
            expPotions.push_back(item);
        if (id.find("enhanceStone") != std::string::npos)
            enhanceStones.push_back(item);
    }
    return read;
}
