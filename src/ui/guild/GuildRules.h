#pragma once

#include "core/io/Json.h"
#include "player/GuildInfo.h"

// What the guild screens decide before they ask the server.
namespace GuildRules {

constexpr int master = 0, viceMaster = 1, member = 2;  // the grades
constexpr int privateJoinType = 2;

// What a player has entered for a guild.
struct Form {
    std::string name{}, desc{}, notice{};
    int markIdx = 0, joinType = 0;
};

// Why this guild cannot be founded, as the player reads it; empty when it can.
std::string FoundingRefusal(const Form& form, int gems);

struct Changes {
    std::string refusal{};         // empty: the fields can be sent
    Json fields = Json::Object();  // only what differs from the guild
};
Changes ChangesOf(Form form, const GuildInfo& guild, int gems);

bool CanExpel(int myRank, int otherRank, bool isMe);
inline bool CanChangeRank(int myRank, bool isMe) { return myRank == master && !isMe; }

}  // namespace GuildRules
