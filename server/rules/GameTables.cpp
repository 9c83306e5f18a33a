/*
 * Loads the game's tables and answers questions about heroes, stages and guild bonuses from them.
 * The lookups read the shared tables directly and load nothing themselves, so `LoadGameTables` has
 * to come first. What they return points to rows of those tables, not to copies.
 */
#include "server/rules/GameTables.h"

#include <algorithm>

#include "core/Error.h"
#include "data/DataTables.h"
#include "data/GameConst.h"
#include "data/tables/ChapterCsvData.h"
#include "data/tables/CharacterCsvData.h"
#include "data/tables/GuildBonusCsvData.h"
#include "data/text/LocalizeCsvData.h"

namespace server {

void LoadGameTables() {
    if (!DataTables::AreLoaded()) {
        LocalizeCsvData::LoadSync();
        GameConst::ConstInit();
        DataTables::LoadAll();
        if (!DataTables::AreLoaded())
            throw Error(ErrorKind::notFound,
                        "the game's tables are missing from the assets folder");
    }
    // Asked separately, so these are loaded even when the other tables were there before the call.
    if (GuildBonusCsvData::list.empty())
        GuildBonusCsvData::Load();  // the game leaves this one out
}

const CharacterCsvData* FindHero(std::string_view uniqueId) {
    auto row = CharacterCsvData::dict.Find(uniqueId);
    return row && (*row)->subRank != "N" ? *row : nullptr;
}

std::vector<const CharacterCsvData*> AllHeroes() {
    std::vector<const CharacterCsvData*> heroes;
    for (const auto& [id, row] : CharacterCsvData::dict)
        if (FindHero(id))
            heroes.push_back(row);
    return heroes;
}

bool IsForBanners(std::string_view uniqueId) {
    const CharacterCsvData* hero = FindHero(uniqueId);
    return hero && hero->subRank == "A";
}

bool IsPossible(std::string_view counter, int64_t number) {
    // Zero passes for any counter, and a counter whose name does not end in "ChapterNum" is not
    // checked at all.
    return number == 0 || !counter.ends_with("ChapterNum") ||
           ChapterCsvData::chapterNumDict.contains(int(number));
}

int LastStageBefore(int64_t number) {
    // Strictly below `number`: with field stages 10, 20 and 30, 30 gives 20 and 10 gives 0.
    int last = 0;
    for (const auto& [stage, row] : ChapterCsvData::chapterNumDict)
        if (row->IsChapterField() && stage < number)
            last = std::max(last, stage);
    return last;
}

const GuildBonusCsvData* FindVotedBonus(int idx) {
    constexpr int votedType = 1;  // the others come with the guild's level
    // `idx` is a position among the bonuses of this type, counted from 0, not an id.
    auto rows = GuildBonusCsvData::typeDictList.Find(votedType);
    return rows && idx >= 0 && size_t(idx) < rows->size() ? (*rows)[size_t(idx)] : nullptr;
}

}  // namespace server
