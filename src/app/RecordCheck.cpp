/*
 * Reads the record's userInfo and looks up its stage, then its heroes, then its teams in the
 * tables, which therefore have to be loaded before. The first miss throws and ends the check.
 */
#include "app/RecordCheck.h"

#include <stdexcept>

#include "core/io/FJson.h"
#include "data/GameConst.h"
#include "data/tables/ChapterCsvData.h"
#include "data/tables/CharacterCsvData.h"
#include "player/UserInfo.h"

void CheckRecord(const std::string& file, const Json& record) {
    // A hero "x" with grade -1 in a.json gives "a.json: myCharacters: there is no grade -1 for x".
    auto demand = [&](bool holds, const std::string& field, const std::string& what) {
        if (!holds)
            throw std::runtime_error(file + ": " + field + ": there is no " + what);
    };
    UserInfo player;
    FJson::Read(record["userInfo"], player);
    demand(ChapterCsvData::chapterNumDict.contains(player.currentChapterNum), "currentChapterNum",
           "stage " + std::to_string(player.currentChapterNum));
    for (const auto& hero : player.myCharacters) {
        demand(CharacterCsvData::dict.contains(hero->uniqueId), "myCharacters",
               "hero \"" + hero->uniqueId + "\"");
        demand(hero->grade >= 0 && hero->grade <= GameConst::CharacterMaxGrade, "myCharacters",
               "grade " + std::to_string(hero->grade) + " for " + hero->uniqueId);
    }
    // An empty id is a free place in the team and passes.
    for (const auto& [name, team] : player.teamCharacters)
        for (const std::string& id : team)
            demand(id.empty() || CharacterCsvData::dict.contains(id), "teamCharacters",
                   "hero \"" + id + "\"");
}
