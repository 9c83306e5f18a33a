#pragma once

#include "server/settings/Settings.h"
#include "server/store/Database.h"
#include "server/store/Player.h"

// What runs on a given day: seasons, events, banners, hot times and notices, as the game reads
// them.
namespace server {

// The pass season and the event season that ran when seasons were last given another length, from
// which all others are counted. Another first day counts them all anew.
std::pair<Season, Season> KnowSeasons(Database& db, const Settings& settings, Time now);

Season PassSeason(const Settings& settings, Time time);
Season EventSeason(const Settings& settings, Time time);
Json SeasonJson(const Season& season);

Json ServerEvents(const Settings& settings, Time time);
Json PickUps(const Settings& settings, Time time);
// Those that have begun, without gifts that the player has had.
Json HotTimes(const Settings& settings, const Player& player, Time now);
bool IsHotTime(const Settings& settings, const Player& player, Time now);
// The rewards of the hot time that is open and that the player has not had; else null.
const Rewards* DueHotTimeRewards(const Settings& settings, const Player& player, Time now);

Json Notices(const Settings& settings, std::string_view language, Time now);
Json PopNotices(const Settings& settings, std::string_view language, Time now);
// The ticker line in the hour before a maintenance; else null.
Json MaintenanceNotice(const Settings& settings, std::string_view language, Time now);

}  // namespace server
