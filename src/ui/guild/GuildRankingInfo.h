#pragma once

#include <optional>
#include <string>

#include "engine/base/Fields.h"

// One guild of the ranking.
struct GuildRankingInfo {
    FIELDS(GuildRankingInfo, rank, guildIdx, guildName, masterName, level, exp, humanNum,
           guildMarkIdx)
    int rank = 0;  // -1: it has no place
    int guildIdx = 0;
    std::string guildName, masterName;
    int level = 0;
    double exp = 0;
    int humanNum = 0;
    std::optional<int> guildMarkIdx;
};
