#pragma once

#include "server/actions/Call.h"

// What happens in a guild, with the telling of it: the other members hear by push, the guild's chat
// gets a line. Whoever calls has checked the rights. `actor` is the player whose request it is, who
// gets the result in the reply and no push; 0 when there is none.
namespace server::guildLife {

constexpr const char* newsEvent = "reservedGuildInfos";

void Apply(Context& context, JoinRequest request);
bool Withdraw(Context& context, JoinRequest request, int actor);  // false when there was none
void WithdrawAll(Context& context, int userIdx);
void Admit(Context& context, const Guild& guild, int userIdx, int actor);
void Reject(Context& context, const Guild& guild, int userIdx, int actor);
// The member leaves, or is expelled when the actor is somebody else.
void Release(Context& context, const Guild& guild, int userIdx, int actor);
// A new master makes the old one a vice master.
void Appoint(Context& context, const Guild& guild, int userIdx, GuildRank rank, int actor);
// Whoever asks has another name now, which stands in the guild's lists.
void TellNewName(Call& call);
void Dissolve(Context& context, const Guild& guild);
// For an account that is removed: its guild goes to the next in rank, or ends with it.
void Abandon(Context& context, int userIdx);

// Points for a member, and as much experience for the guild. False for a player without a guild.
bool Contribute(Context& context, int userIdx, int64_t points);

void PushGuild(Context& context, const Guild& guild, int actor);
void PushToMembers(Context& context, int guildIdx, int actor, const std::string& event,
                   const Json& payload);
// A line of the server in the guild's chat; the game translates the format and, if asked, the last
// of the arguments.
void Announce(Context& context, const Guild& guild, std::string_view format,
              const Json::List& arguments, bool translateLast = false);

// As the game reads them.
Json GuildJson(const Guild& guild);
Json MembersJson(const Context& context, const std::vector<Member>& members);
void TellGuild(Call& call, int guildIdx);  // the guild and its members, in the reply

}  // namespace server::guildLife
