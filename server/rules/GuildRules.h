#pragma once

#include <cstdint>

#include "data/GameConst.h"

// Sizes of a guild, and who may do what in it.
namespace server {

enum class GuildRank { master, vice, member };
enum class JoinType { atOnce, byApproval, closed };

constexpr int maxViceMasters = 3, maxOpenRequests = 10;
constexpr int guildMarkCount = 12;

constexpr int MaxMembers(int level) { return level / 10 * 3 + GameConst::GuildBaseHumanNum; }

// With so many votes a bonus holds for ever. In single precision, as the game works it out.
constexpr int PermanentVotes(int buffIdx) {
    return int((1 + 0.2f * float(buffIdx)) * float(GameConst::BaseGuildBuffActiveCount));
}

// Requests, the description, the notice and the way of joining.
constexpr bool MayManage(GuildRank rank) { return rank != GuildRank::member; }
constexpr bool MayExpel(GuildRank own, GuildRank other) { return own < other; }

// What is left over at a new level is kept.
constexpr void AddGuildExp(int& level, int64_t& exp, int64_t gain) {
    for (exp += gain; exp >= int64_t(level) * GameConst::GuildNeedExpPerLevel; ++level)
        exp -= int64_t(level) * GameConst::GuildNeedExpPerLevel;
}

}  // namespace server
