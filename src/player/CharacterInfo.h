#pragma once

#include <array>
#include <string>

#include "core/collections/OrderedMap.h"
#include "engine/base/Fields.h"

class CharacterCsvData;

// One hero as its player has raised it; also the level and stars of monsters and summons.
struct CharacterInfo {
    FIELDS(CharacterInfo, characterIdx, uniqueId, level, grade, exp, equippedSkill1, equippedSkill2,
           equippedSkill3, abilities, abilityLockedInfos, upgrades)

    int64_t characterIdx = 0;  // the server's number; 0: nobody owns it
    std::string uniqueId;
    int level = 1;
    int grade = 1;  // stars
    int64_t exp = 0;
    int equippedSkill1 = 0, equippedSkill2 = 0, equippedSkill3 = 0;
    const CharacterCsvData* csvData = nullptr;
    OrderedMap<std::string, double> abilities;  // rolled values by the id of their row
    std::array<int, 6> abilityLockedInfos{};
    OrderedMap<std::string, int> upgrades;

    CharacterInfo() = default;
    CharacterInfo(const CharacterCsvData& row, int level);
    // A summon's copy of its hero: without abilities and experience.
    static CharacterInfo CopyForSummon(const CharacterInfo& hero);

    static int GetBaseGrade(const CharacterCsvData& row);
    int64_t GetNeedExp() const;
    int GetUpgrade(const std::string& key) const;
    void AddUpgrade(const std::string& key, int addLevel) { upgrades[key] += addLevel; }
    void ResetUpgrade(const std::string& key);
    int GetTotalSpecialLevel() const;
};
