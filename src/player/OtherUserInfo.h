/*
 * Holds another player's names, guild and progress; the guild mark is optional, so having none
 * differs from mark 0.
 */
#pragma once

#include <optional>
#include <string>

#include "engine/base/Fields.h"

// Another player's profile.
struct OtherUserInfo {
    FIELDS(OtherUserInfo, userIdx, userId, userNickName, calledTitleKey, guildName, guildMarkIdx,
           power, clearedChapterNum)
    int userIdx = 0;
    std::string userId, userNickName, calledTitleKey, guildName;
    std::optional<int> guildMarkIdx;
    double power = 0;
    int clearedChapterNum = 0;
};
