/*
 * Loads the recipes and links them to the equipment they make and consume. The equipment table has
 * to be loaded before, because ids are looked up in its dictionary.
 */
#include "data/tables/MakeEquipmentCsvData.h"

#include "data/csv/CsvReader.h"
#include "data/tables/EquipmentCsvData.h"

bool MakeEquipmentCsvData::Load() {
    bool read = CsvReader::ReadObject(dict, "uniqueId", "Tables/캐릭터정보 - MakeEquipment");
    for (auto& [id, recipe] : dict) {
        recipe->makeCsvData = EquipmentCsvData::dict.at(recipe->makeId);
        // Only ranks with a chance above zero are listed: common 0.7 and rare 0.3 give common,
        // rare.
        recipe->ranks.clear();
        // Shown in this order.
        for (auto [rank, chance] :
             {std::pair(Rank::uncommon, recipe->uncommon), std::pair(Rank::common, recipe->common),
              std::pair(Rank::rare, recipe->rare), std::pair(Rank::epic, recipe->epic),
              std::pair(Rank::legend, recipe->legend)})
            if (chance > 0)
                recipe->ranks.push_back(rank);
        // A recipe with fewer than four ingredients leaves slots empty, and List drops those.
        recipe->materials = MaterialData::List({{recipe->materialId1, recipe->materialCount1},
                                                {recipe->materialId2, recipe->materialCount2},
                                                {recipe->materialId3, recipe->materialCount3},
                                                {recipe->materialId4, recipe->materialCount4}});
    }
    return read;
}
