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
// once counts among `all`, and is served with the next login.
enum class Bans { lasting, all };
std::optional<Refusal> Barrier(Database& db, const Settings& settings, Player& player, Time now,
                               Bans bans);
std::optional<Refusal> ChatBan(Database& db, const Settings& settings, const Player& player,
                               Time now);

// Notes whom each ban of the settings means, as soon as there is such a player. From then on it
// means the same one, whatever the name becomes. To be called about once a second; names those who
// are not known, with commas between.
std::string FindTheBanned(Database& db, const Settings& settings);

}  // namespace server
