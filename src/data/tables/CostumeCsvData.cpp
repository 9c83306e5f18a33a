/*
 * Reads the costumes, numbers them in table order and keeps their untranslated texts, so that
 * ReloadDesc can translate them again at any time.
 */
#include "data/tables/CostumeCsvData.h"

#include "data/csv/CsvReader.h"
#include "data/text/LocalizeManager.h"

std::string CostumeCsvData::GetUniqueIdByIdx(int idx) {
    // -1 stands for no costume; any other index outside the list throws.
    return idx == -1 ? std::string() : list.at(idx)->uniqueId;
}

void CostumeCsvData::StaticInit() {
    list.clear();
    dict.clear();
    typeListDict.clear();
}

bool CostumeCsvData::Load() {
    StaticInit();
    bool read = CsvReader::ReadObject(dict, "uniqueId", "Tables/Tamberlo - Costume");
    if (!read)
        return false;
    for (auto& [id, costume] : dict) {
        costume->nameOri = costume->name;
        costume->descOri = costume->desc;
        // Taken before the push below, so idx is the costume's position in `list`, as
        // GetUniqueIdByIdx expects.
        costume->idx = int(list.size());
        costume->reward = VEKReward(VEKReward::Type::costume, 1, costume->uniqueId);
        typeListDict[costume->type].push_back(costume);
        list.push_back(costume);
    }
    ReloadDesc();
    return true;
}

void CostumeCsvData::ReloadDesc() {
    for (auto& [id, costume] : dict) {
        costume->name = LocalizeManager::GetString(costume->nameOri);
        costume->desc = LocalizeManager::GetString(costume->descOri);
    }
}
