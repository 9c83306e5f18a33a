#pragma once

#include <cstdint>

#include "data/GameConst.h"

enum class GuildRank { none = -1, master, vice, member };
enum class GuildJoinType { atOnce, byApproval, closed };

// Sizes of a guild, and who may do what in it.
namespace GuildRules {

constexpr int maxViceMasters = 3, maxOpenRequests = 10;
constexpr int markCount = 12;

constexpr int MaxMembers(int level) { return level / 10 * 3 + GameConst::GuildBaseHumanNum; }

// With so many votes a bonus holds for ever.
constexpr int PermanentVotes(int buffIdx) {
    return int((1 + 0.2f * float(buffIdx)) * float(GameConst::BaseGuildBuffActiveCount));
}

// Requests, the description, the notice and the way of joining.
constexpr bool MayManage(GuildRank own) {
    return own == GuildRank::master || own == GuildRank::vice;
}
constexpr bool MayAppoint(GuildRank own) { return own == GuildRank::master; }
constexpr bool MayExpel(GuildRank own, GuildRank other) { return MayManage(own) && own < other; }

constexpr int64_t ExpOfLevel(int level) { return int64_t(level) * GameConst::GuildNeedExpPerLevel; }
// What is left over at a new level is kept.
constexpr void AddExp(int& level, int64_t& exp, int64_t gain) {
    for (exp += gain; exp >= ExpOfLevel(level); ++level)
        exp -= ExpOfLevel(level);
}

}  // namespace GuildRules
