/*
 * Loads the level table, adds up the equipment experience and answers lookups by level.
 */
#include "data/tables/LevelCsvData.h"

#include <algorithm>

#include "data/csv/CsvReader.h"
#include "engine/base/Log.h"

const LevelCsvData& LevelCsvData::At(int level) {
    if (list.empty())
        throw Error(ErrorKind::outOfRange, "The level table is not loaded");
    int last = int(list.size()) - 1;
    // With 101 rows, level 120 gets row 100 and level -1 gets row 0.
    if (level < 0 || level > last) {
        // Static, so the warning comes once per run however many lookups miss.
        static bool told = false;
        if (!std::exchange(told, true))
            Log::Warning("Level " + std::to_string(level) + " asked of a table that ends at " +
                         std::to_string(last) + "; the nearest row counts");
    }
    return *list[std::clamp(level, 0, last)];
}

void LevelCsvData::StaticInit() { list.clear(); }

bool LevelCsvData::Load() {
    std::vector<LevelCsvData*> rows;
    bool read = CsvReader::ReadList(rows, "Tables/Brannic - Level");
    list = std::move(rows);
    // A running sum: `equipmentExp` of 10, 20, 30 gives 0, 10, 30 when the first row starts at 0.
    if (read)
        for (size_t i = 1; i < list.size(); ++i)
            list[i]->equipmentExpCum = list[i - 1]->equipmentExpCum + list[i - 1]->equipmentExp;
    return read;
}
