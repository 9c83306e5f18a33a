#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/base/Fields.h"
#include "engine/text/DateTime.h"

// The player's guild.
struct GuildInfo {
    FIELDS(GuildInfo, guildName, guildDesc, notice, masterName, level, guildIdx, exp, joinType,
           humanNum, buffs, createDate, guildMarkIdx)
    std::string guildName, guildDesc, notice, masterName;
    int level = 0;
    int guildIdx = 0;
    double exp = 0;
    int joinType = 0;  // at once, by approval, private
    int humanNum = 0;
    std::vector<int> buffs;  // votes for each bonus
    DateTimeOffset createDate;
    std::optional<int> guildMarkIdx;
};
