#pragma once

#include "server/actions/Call.h"

namespace server {

// Lays a file of assets/records over a new account. Its "userInfo" may hold any field of the record
// but the identity; with a `guildIdx` the player is in that made-up guild, at the file's
// "guildRank". Unless it names a `lastAttendanceDate`, today's attendance is behind the player.
void StartFromRecord(Context& context, Player& player, const Json& file);

}  // namespace server
