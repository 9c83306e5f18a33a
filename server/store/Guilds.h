#pragma once

#include <optional>
#include <vector>

#include "data/rules/GuildRules.h"
#include "engine/base/Fields.h"
#include "server/base/Calendar.h"
#include "server/store/Database.h"

namespace server {

struct Guild {
    FIELDS(Guild, guildIdx, name, description, notice, mark, joinType, level, exp, created,
           nextVisit, memberCount, masterIdx, masterName)
    int guildIdx = 0;
    std::string name, description, notice;
    std::optional<int> mark;
    int joinType = 0;
    int level = 1;
    int64_t exp = 0;
    std::vector<int> votes;  // for each bonus
    Time created = 0;
    Time nextVisit = 0;  // of a made-up player who wants to join

    // These follow from the members and are not saved with the guild.
    int memberCount = 0, masterIdx = 0;
    std::string masterName;

    bool Joins(GuildJoinType type) const { return joinType == int(type); }
    bool HasRoom() const { return memberCount < GuildRules::MaxMembers(level); }
};

// A member of a guild, or somebody who asks to become one.
struct Member {
    int userIdx = 0, guildIdx = 0;
    GuildRank rank = GuildRank::member;
    std::string name, portrait;
    double power = 0;
    int point = 0, weekPoint = 0;
    Time lastSeen = 0;
    bool loggedOut = false;
};

struct JoinRequest {
    int userIdx = 0, guildIdx = 0;
};

}  // namespace server

// Guilds in the database. Nothing here asks who may do it, or tells anybody.
namespace server::guilds {

std::optional<Guild> Find(Database& db, int guildIdx);
std::vector<Guild> ByLevel(Database& db);  // all, the best first
bool IsNameTaken(Database& db, const std::string& name, int exceptGuildIdx);
void Save(Database& db, Guild& guild);  // a new one gets its number
void Remove(Database& db, int guildIdx);

std::optional<Member> FindMember(Database& db, int userIdx);        // only number, guild and rank
std::vector<Member> Members(Database& db, int guildIdx, Time now);  // in the order of joining
void AddMember(Database& db, int guildIdx, int userIdx, GuildRank rank);
void RemoveMember(Database& db, int userIdx);
void SetRank(Database& db, int userIdx, GuildRank rank);
void AddPoints(Database& db, int userIdx, int64_t points, Time now);

void AddRequest(Database& db, JoinRequest request, Time now);
bool RemoveRequest(Database& db, JoinRequest request);  // false when there was none
std::vector<int> GuildsAskedBy(Database& db, int userIdx);
std::vector<Member> Applicants(Database& db, int guildIdx);

void KeepNews(Database& db, int userIdx, const Json& news);  // in place of any earlier
Json TakeNews(Database& db, int userIdx);                    // null when there is none

// --- For the made-up world. What lies further ahead than its usual wait was written by a clock
// that has been corrected since, and is due too.
std::vector<JoinRequest> RequestsToMadeUpMasters(Database& db, Time now, Time wait);
std::vector<Guild> DueForVisit(Database& db, Time now, Time wait);  // open guilds of real masters
std::vector<int> MadeUpWithoutGuild(Database& db);

}  // namespace server::guilds
