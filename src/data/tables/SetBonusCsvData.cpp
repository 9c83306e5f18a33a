/*
 * Loads the set bonuses, translates and colours their texts, and links them to their pieces and
 * reward. The equipment table has to be loaded before, because pieces are looked up in its
 * dictionary.
 */
#include "data/tables/SetBonusCsvData.h"

#include "data/csv/CsvReader.h"
#include "data/tables/EquipmentCsvData.h"
#include "data/text/ColorPlaceholders.h"
#include "data/text/LocalizeManager.h"

void SetBonusCsvData::StaticInit() {
    dict.clear();
    list.clear();
    typeDictList.clear();
}

bool SetBonusCsvData::Load() {
    StaticInit();
    // On failure the list and the groups by type stay empty, as they are filled only below.
    if (!CsvReader::ReadObject(dict, "uniqueId", "Tables/Brannic - SetB"))
        return false;
    // A set with fewer than six pieces leaves ids empty, which gives null instead of a failed
    // lookup.
    auto piece = [](const std::string& id) {
        return id.empty() ? nullptr : EquipmentCsvData::dict.at(id);
    };
    for (auto& [id, set] : dict) {
        set->name = LocalizeManager::GetString(set->name);
        set->desc = LocalizeManager::GetString(set->desc);
        // Both coloured versions are made from the translated text, so this has to follow the
        // translation.
        set->descGreenColored = ColorPlaceholders(set->desc, 2, "#00ff00");
        set->descRedColored = ColorPlaceholders(set->desc, 2, "#ff0000");
        set->equipmentCsvData1 = piece(set->setId1);
        set->equipmentCsvData2 = piece(set->setId2);
        set->equipmentCsvData3 = piece(set->setId3);
        set->equipmentCsvData4 = piece(set->setId4);
        set->equipmentCsvData5 = piece(set->setId5);
        set->equipmentCsvData6 = piece(set->setId6);
        set->reward = VEKReward(set->rewardType, set->rewardAmount);
        list.push_back(set);
        typeDictList[set->type].push_back(set);
    }
    return true;
}
