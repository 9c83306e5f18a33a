#pragma once

#include "player/User.h"
#include "ui/social/ranking/RankingRecords.h"

// The player's own entry: the place and the figures are the server's, who it is the game knows.
template <class Record>
Record OwnRanking(const Json& myRank) {
    const User& user = *User::instance;
    Record own;
    FJson::Read(myRank, own);
    own.guildName = user.GetGuildName();
    own.guildMarkIdx = user.GetGuildMarkIdx();
    own.guildIdx = user.GetGuildIdx();
    if constexpr (requires { own.userIdx; }) {
        own.userNickName = user.userInfo->userNickName;
        own.userIdx = user.userInfo->userIdx;
    }
    return own;
}

// The player's row until the server has given them a place.
template <class Record>
Record Unranked() {
    return OwnRanking<Record>(
        Json::Object({{"rank", -1}, {"power", -1}, {"level", -1}, {"humanNum", -1}}));
}
