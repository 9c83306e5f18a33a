#pragma once

#include <optional>

#include "server/base/Refusal.h"
#include "server/settings/Settings.h"
#include "server/store/Database.h"
#include "server/store/Player.h"

// Who may play now.
namespace server {

bool IsDeveloper(const Settings& settings, const Player& player);

// The maintenance or the ban that keeps a player out. A ban that sends a running game to the title
// once counts among `all`, and is marked as served.
enum class Bans { lasting, all };
std::optional<Refusal> Barrier(Database& db, const Settings& settings, Player& player, Time now,
                               Bans bans);
std::optional<Refusal> ChatBan(Database& db, const Settings& settings, const Player& player,
                               Time now);

// Notes whom each ban of the settings means. A ban that was there before goes on meaning the same
// player, whatever that one is called by now.
void FindTheBanned(Database& db, const Settings& settings);

}  // namespace server
