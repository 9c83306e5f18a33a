#pragma once

#include "server/base/Calendar.h"
#include "server/store/Database.h"

// What a player has summoned on a day, by kind ("equipmentSub1", "drone") and result.
namespace server::summonHistory {

// Unknown kinds are left out. Days before yesterday are forgotten.
void Add(Database& db, int userIdx, Time now, std::string_view kind, std::string_view result,
         int count);
Json OfDay(Database& db, int userIdx, Time time);

}  // namespace server::summonHistory
