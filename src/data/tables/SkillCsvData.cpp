/*
 * Loads the skill texts by fighter and words the line that tells what an upgrade raises. Load
 * translates names and descriptions in place but leaves the placeholders in the descriptions,
 * wrapped in color tags, for numbers to be filled in later.
 */
#include "data/tables/SkillCsvData.h"

#include "data/csv/CsvReader.h"
#include "data/text/ColorPlaceholders.h"
#include "data/text/LocalizeManager.h"
#include "engine/text/Format.h"

std::string SkillCsvData::GetUpgradeDesc(bool includeHeader) const {
    auto text = [](const char* key) { return LocalizeManager::GetString(key); };
    std::string first = LocalizeManager::GetString(upgrade1);
    // The first entry decides: without it the result is empty, even if the others are filled.
    if (upgrade1.empty())
        return {};
    // The summon entry is recognised by its untranslated key and has a sentence of its own without
    // a placeholder.
    if (upgrade2.empty())
        return upgrade1 == "소환수"
                   ? text(includeHeader ? "강화시 소환수 강화" : "소환수 강화")
                   : Format(text(includeHeader ? "강화시 {0} 증가" : "{0} 증가"), first);
    std::string second = LocalizeManager::GetString(upgrade2);
    if (upgrade3.empty())
        return Format(text(includeHeader ? "강화시 {0}, {1} 증가" : "{0}, {1} 증가"), first,
                      second);
    return Format(text(includeHeader ? "강화시 {0}, {1}, {2} 증가" : "{0}, {1}, {2} 증가"), first,
                  second, LocalizeManager::GetString(upgrade3));
}

bool SkillCsvData::Load() {
    OrderedMap<std::string, std::vector<SkillCsvData*>> rows;
    bool read = CsvReader::ReadListObject(rows, "uniqueId", "Tables/Brannic - Skill");
    listDict = std::move(rows);
    if (!read)
        return false;
    for (auto& [fighter, skills] : listDict)
        for (SkillCsvData* skill : skills) {
            skill->uniqueIdStr = skill->uniqueId;
            // The translation overwrites the key, so another language needs the rows read anew.
            skill->skillName = LocalizeManager::GetString(skill->skillName);
            skill->desc = ColorPlaceholders(LocalizeManager::GetString(skill->desc), 6, "#90ff00");
        }
    return true;
}
