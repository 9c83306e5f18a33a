#pragma once

#include "server/actions/Call.h"

namespace server {

// Adds to a reply what the game has yet to hear of: mails, its guild, notices, events, hot times.
// True when there was something.
bool AddDueSections(Call& call);

// The mails that have come since the game was last told; it counts as told of them from now on.
Json::List TakeNewMails(const Context& context, const Player& player, Session& session);

}  // namespace server
