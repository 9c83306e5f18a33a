#pragma once

#include "server/actions/Call.h"

// The made-up players and guilds that keep every list from being empty. They have no login.
namespace server::world {

// Makes them when the folder has none, with names for players of that language.
void MakeFor(Context& context, const std::string& language);

// Lets them do what is due: grow, talk, approve requests and ask to join the guilds of real
// players.
void Advance(Context& context);

}  // namespace server::world
