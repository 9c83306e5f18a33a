#pragma once

#include "server/store/Guilds.h"

namespace server {

// What everybody may know of a player.
struct Standing {
    FIELDS(Standing, userIdx, name, title, powerAll, power5, power1, chapterNum, guildIdx,
           guildName, guildMark)
    int userIdx = 0;
    std::string name, title;
    double powerAll = 0, power5 = 0, power1 = 0;
    double chapterNum = 0;
    int guildIdx = 0;
    std::string guildName;
    std::optional<int> guildMark;
};

std::optional<Standing> StandingOf(Database& db, int userIdx);  // as it is now
Json ProfileJson(const Standing& player);  // the fields that profiles and rows of rankings share

// All players and guilds in order. Rankings are asked for often and may be ten seconds old.
class Standings {
public:
    using Measure = double Standing::*;
    using List = std::vector<const Standing*>;

    // Those with a value above 0, the highest first.
    const List& By(Measure measure, Database& db, Time now);
    const std::vector<Guild>& Guilds(Database& db, Time now);
    int PowerRank(int userIdx, Database& db, Time now);  // from 1; -1 for none

private:
    void DropIfOld(Time now);

    Time taken = 0;
    std::vector<Standing> players;
    std::vector<std::pair<Measure, List>> orders;
    std::vector<Guild> guilds;
};

}  // namespace server
