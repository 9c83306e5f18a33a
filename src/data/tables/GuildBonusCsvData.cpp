/*
 * Loads the guild benefits, translates their descriptions and groups them by type.
 */
#include "data/tables/GuildBonusCsvData.h"

#include "data/csv/CsvReader.h"
#include "data/text/LocalizeManager.h"

void GuildBonusCsvData::StaticInit() {
    list.clear();
    typeDictList.clear();
}

bool GuildBonusCsvData::Load() {
    StaticInit();
    bool read = CsvReader::ReadList(list, "Tables/Tamberlo - GuildBonus");
    for (GuildBonusCsvData* bonus : list) {
        bonus->desc = LocalizeManager::GetString(bonus->desc);
        std::vector<GuildBonusCsvData*>& sameType = typeDictList[bonus->type];
        // Taken before the append, so the first benefit of a type gets 0 and the third gets 2.
        bonus->idx = int(sameType.size());
        sameType.push_back(bonus);
    }
    return read;
}
