#pragma once

#include "server/actions/Call.h"

namespace server {

struct Membership {
    Guild guild;
    GuildRank rank;
};

// The guild of the one who asks, as the server knows it. A body that names another is refused, and
// the game is told to forget the guild that it believes in.
Membership OwnGuild(const Call& call);

// Write the fields that the body has into the guild, or refuse.
void TakeNameAndMark(const Call& call, Guild& guild);
void TakeTextsAndJoinType(const Call& call, Guild& guild);

}  // namespace server
