#pragma once

#include <optional>

#include "server/base/Refusal.h"
#include "server/settings/Settings.h"
#include "server/store/Player.h"

// Who may play now.
namespace server {

bool IsDeveloper(const Settings& settings, const Player& player);

// The maintenance or the ban that keeps a player out. A ban that sends a running game to the title
// once counts among `all`, and is marked as served.
enum class Bans { lasting, all };
std::optional<Refusal> Barrier(const Settings& settings, Player& player, Time now, Bans bans);
std::optional<Refusal> ChatBan(const Settings& settings, const Player& player, Time now);

}  // namespace server
