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

// The guild bonus that members vote for under this number; null when there is none.
const GuildBonusCsvData* FindVotedBonus(int idx);

}  // namespace server
