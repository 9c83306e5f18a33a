/*
 * Loads the growth bonuses by group and parses their comma-separated `bonusSub` text into enum
 * values.
 */
#include "data/tables/ReinBonusCsvData.h"

#include "data/csv/CsvReader.h"

bool ReinBonusCsvData::Load() {
    OrderedMap<int, std::vector<ReinBonusCsvData*>> rows;
    bool read = CsvReader::ReadIntListObject(rows, "group", "Tables/Quillane - ReinBonus");
    dict = std::move(rows);
    for (auto& [group, bonuses] : dict)
        for (ReinBonusCsvData* bonus : bonuses)
            for (size_t start = 0, comma = 0; comma != std::string::npos; start = comma + 1) {
                // "boss,fire" finds the comma at 4 and takes "boss", then goes on at 5; finding no
                // further comma, it takes "fire" and ends.
                comma = bonus->bonusSub.find(',', start);
                std::string name = bonus->bonusSub.substr(start, comma - start);
                auto sub = ParseEnum<BonusSub>(name);
                // An unknown name aborts the load with an error that gives its group.
                if (!sub)
                    throw Error(ErrorKind::format, "ReinBonus group " + std::to_string(group) +
                                                       ": \"" + name + "\" is no bonus");
                bonus->bonusSubs.push_back(*sub);
            }
    return read;
}
