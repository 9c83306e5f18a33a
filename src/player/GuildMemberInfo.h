#pragma once

#include <string>

#include "engine/base/Fields.h"
#include "engine/text/DateTime.h"

// One member of a guild.
struct GuildMemberInfo {
    FIELDS(GuildMemberInfo, userNickName, userIdx, power, point, weekPoint, rank, isLogin, lastTime,
           profileImageId)
    std::string userNickName;
    int userIdx = 0;
    double power = 0;
    int point = 0, weekPoint = 0;
    int rank = 0;     // master, vice master, member
    int isLogin = 0;  // above 0 while online
    DateTimeOffset lastTime;
    std::string profileImageId;  // a hero's id; may be empty

    float GetLastTime() const;  // seconds since it was last seen
    float GetLastTimeOrIsLogin() const { return isLogin > 0 ? 0 : GetLastTime(); }
};

ENUM(GuildMemeberSortType, SortByPoint, SortByRank, SortByPower, SortByLastTime, SortByJoinDate)
