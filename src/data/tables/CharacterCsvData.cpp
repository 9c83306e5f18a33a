/*
 * Reads heroes and monsters from two tables into one dictionary. Load replaces the dictionary with
 * the heroes, and LoadMonsters merges the monsters in afterwards. The equipment table has to be
 * loaded between the two: its fragments look up heroes, and monsters look up their material in it.
 */
#include "data/tables/CharacterCsvData.h"

#include "core/collections/DictionaryExtensions.h"
#include "data/csv/CsvReader.h"
#include "data/tables/CharacterUpgradeCsvData.h"
#include "data/tables/EquipmentCsvData.h"
#include "data/text/LocalizeManager.h"

std::string CharacterCsvData::GetLocalSexStr() const {
    switch (sex) {
        case Sex::male:
            return LocalizeManager::GetString("남성");
        case Sex::female:
            return LocalizeManager::GetString("여성");
    }
    return {};
}

void CharacterCsvData::StaticInit() {
    dict.clear();
    subRankDictList.clear();
}

bool CharacterCsvData::Load() {
    OrderedMap<std::string, CharacterCsvData*> rows;
    bool read = CsvReader::ReadObject(rows, "uniqueId", "Tables/Brannic - Character");
    dict = std::move(rows);
    if (!read)
        return false;
    constexpr std::string_view letters = "FDCBAS";
    for (auto& [id, hero] : dict) {
        hero->name = LocalizeManager::GetString(hero->name);
        if (hero->subRank == "N")
            continue;
        // The position in the string is the rank, F being 0 and S being 5. The size check matters
        // because find would also accept an empty text or a run such as "DC".
        if (size_t rank = letters.find(hero->subRank);
            hero->subRank.size() == 1 && rank != letters.npos)
            hero->rank = Rank(rank);
        // The role weighs a hundred, so the kind of attack only orders heroes within one role.
        hero->ruleIdx = int(hero->rule) * 100 + int(hero->attackType);
        subRankDictList[hero->subRank].push_back(hero);
    }
    return true;
}

bool CharacterCsvData::LoadMonsters() {
    OrderedMap<std::string, CharacterCsvData*> monsters;
    bool read = CsvReader::ReadObject(monsters, "uniqueId", "Tables/Brannic - Monster");
    for (auto& [id, monster] : monsters) {
        monster->name = LocalizeManager::GetString(monster->name);
        EquipmentCsvData** material = EquipmentCsvData::dict.Find(id);
        monster->mobMaterialData = material ? *material : nullptr;
        monster->subRank = "N";
    }
    dict = DictionaryExtensions::Merge(dict, monsters);
    // Runs after the merge because it looks the translated names up in `dict`.
    if (read)
        CharacterUpgradeCsvData::ConvertMonsterName();
    return read;
}
