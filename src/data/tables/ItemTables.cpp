/*
 * Loads the item options, the item grades and the drop rates, each table independently of the
 * others.
 */
#include "data/tables/ItemTables.h"

#include "data/csv/CsvReader.h"
#include "data/text/LocalizeManager.h"

bool ItemOptionCsvData::Load() {
    bool read = CsvReader::ReadObject(dict, "stat", "Tables/캐릭터정보 - ItemOption");
    if (read)
        for (auto& [stat, option] : dict)
            option->desc = LocalizeManager::GetString(option->desc);
    return read;
}

bool ItemGradeCsvData::Load() { return CsvReader::ReadList(list, "Tables/ItemGrade"); }

void EquipmentDropCsvData::StaticInit() {
    list.clear();
    totalRate = 0;
}

bool EquipmentDropCsvData::Load() {
    list.clear();
    bool read = CsvReader::ReadList(list, "Tables/Quillane - EquipmentDrop");
    if (read) {
        // The sum starts again from zero, so a repeated load does not add to the former total.
        totalRate = 0;
        for (const EquipmentDropCsvData* drop : list)
            totalRate += drop->rate;
    }
    return read;
}
