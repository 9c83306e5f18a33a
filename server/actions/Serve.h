#pragma once

#include <unordered_map>

#include "server/actions/Action.h"

namespace server {

using Sessions = std::unordered_map<int, Session>;

// The player of that number, if the token is that of the last login.
std::optional<Player> Authenticate(Database& db, int userIdx, const std::string& token);

// All that lies around an action: who asks and may, the repeats, a refusal and its undoing, the
// sections that are due, the saving of the player. Leaves the reply in the call.
void Serve(Call& call, const Action& action, const Sessions& sessions);

Json RefusalJson(const Refusal& refusal, std::string_view language);

}  // namespace server
