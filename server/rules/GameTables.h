#pragma once

#include <string_view>
#include <vector>

class CharacterCsvData;
class GuildBonusCsvData;

// The server reads the same tables and texts as the game, in Korean.
namespace server {

void LoadGameTables();  // once; later calls do nothing

// One that a player can own: no monster and no summon. Null for any other id.
const CharacterCsvData* FindHero(std::string_view uniqueId);
std::vector<const CharacterCsvData*> AllHeroes();
// Only heroes of rank A can come more often; any other would come in their place.
bool IsForBanners(std::string_view uniqueId);

// False for a counter that names a stage, such as "currentChapterNum", when there is no such stage.
// The game can't start there.
bool IsPossible(std::string_view counter, int64_t number);
int LastStageBefore(int64_t number);  // 0: there is none

// The guild bonus that members vote for under this number; null when there is none.
const GuildBonusCsvData* FindVotedBonus(int idx);

}  // namespace server
