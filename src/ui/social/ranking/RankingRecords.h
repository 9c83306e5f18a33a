/*
 * Plain records that are read from the server's JSON by the names given in FIELDS. The panels pass
 * them to the rows' SetRanking, and OwnRanking completes one with what the game knows of the
 * player.
 */
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "core/io/FJson.h"

// The entries of the server's rankings. A rank or a power of -1 is none.

struct RankingInfo {
    // OwnRanking writes guildName, guildMarkIdx and guildIdx by name, so a record used with it
    // must have all three.
    FIELDS(RankingInfo, rank, userNickName, calledTitleKey, guildName, chapterNum, power,
           guildMarkIdx, userIdx, guildIdx)
    int rank = 0;
    std::string userNickName, calledTitleKey, guildName;
    int chapterNum = 0;
    double power = 0;
    // Optional, so that no mark can be told from mark 0; RankingItem turns a missing one into -1.
    std::optional<int> guildMarkIdx;
    int userIdx = 0, guildIdx = 0;
};

struct BossRankingInfo {
    FIELDS(BossRankingInfo, rank, userNickName, calledTitleKey, guildName, damage, power,
           guildMarkIdx, userIdx, guildIdx)
    int rank = 0;
    std::string userNickName, calledTitleKey, guildName;
    double damage = 0, power = 0;
    std::optional<int> guildMarkIdx;
    int userIdx = 0, guildIdx = 0;
};

struct DefenseRankingInfo {
    FIELDS(DefenseRankingInfo, rank, userNickName, calledTitleKey, guildName, recordTime, power,
           guildMarkIdx, userIdx, guildIdx)
    int rank = 0;
    std::string userNickName, calledTitleKey, guildName;
    float recordTime = 0;  // seconds
    double power = 0;
    std::optional<int> guildMarkIdx;
    int userIdx = 0, guildIdx = 0;
};

// OwnRanking tests at compile time for a userIdx member. This record has none, so the nickname is
// skipped; adding userIdx without userNickName would stop it from compiling.
struct GuildBattleRankingInfo {
    FIELDS(GuildBattleRankingInfo, rank, guildName, damage, level, humanNum, guildMarkIdx, guildIdx)
    int rank = 0;
    std::string guildName;
    double damage = 0;
    int level = 0, humanNum = 0;
    std::optional<int> guildMarkIdx;
    int guildIdx = 0;
};

// Has no guild fields, so it can't be used with OwnRanking.
struct BattleRankingInfo {
    FIELDS(BattleRankingInfo, rank, profileImageId, userNickName, pvpPoint, characters, victory,
           defeat)
    int rank = 0;
    std::string profileImageId, userNickName;
    int pvpPoint = 0;
    std::vector<std::string> characters;
    int victory = 0, defeat = 0;
};

// A past team battle; name and picture are the opponent's.
struct BattlePVPHistoryInfo {
    FIELDS(BattlePVPHistoryInfo, rank, result, pvpPoint, type, userNickName, profileImageId,
           otherPvpPoint)
    int rank = 0;
    int result = 0;  // 1: won
    int pvpPoint = 0;
    int type = 0;  // 0: the player attacked
    std::string userNickName, profileImageId;
    int otherPvpPoint = 0;
};
