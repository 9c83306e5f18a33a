#pragma once

#include "server/actions/Call.h"

// To the game the chat is a realtime database with paths. Here it is one that knows who asks: a
// player reads the public channels and that of the own guild, and writes only what "/chat" allowed.
namespace server::chatStore {

// "push", "set", "remove", "listen" and "unlisten". A refusal is {"error": reason}.
Json Answer(Context& context, PushHub::Link& link, const std::string& event, const Json& argument);

// Sends the channel's last lines to whoever listens to it and still may.
void Notify(Database& db, PushHub& hub, const std::string& channel);

}  // namespace server::chatStore
