// What the player did, collected for the server's log.

#include <utility>

#include "data/ClientVersion.h"
#include "net/HttpNetworkManager.h"
#include "player/User.h"

// Queues log rows in memory and sends them later in batches, as it does the counts of summon
// results. ReqInfoUserLog appends a row to reservedLogs, and the two SendReservedLogs methods
// empty that list into one request, or do nothing when it is empty. A row is a plain array, so the
// order of its values carries their meaning; the last is AllDia for gem rows and 0 for others.
void HttpNetworkManager::ReqInfoUserLog(const UserLogRow& row) {
    bool aboutGems = row.resourceType == "무료보석" || row.resourceType == "유료보석";
    reservedLogs.push_back(Json::Array(
        {ClientVersion::Text(), row.eventName, row.type, row.cause, row.detail, row.resourceType,
         row.resource, row.resourceDelta, row.level, row.count, row.rate, row.time, row.result,
         aboutGems && User::instance ? User::instance->userInfo->AllDia() : 0}));
}

// Rows and results are taken out before they are sent: the save that goes ahead sends them too.
void HttpNetworkManager::SendReservedLogs(bool logout) {
    if (!reservedLogs.empty())
        ReqInfoOrLast("/userLogArray", Json::Object({{"array", std::exchange(reservedLogs, {})}}),
                      true, logout);
}

void HttpNetworkManager::SendReservedLogsSync() {
    if (!reservedLogs.empty())
        ReqInfoSync("/userLogArray", Json::Object({{"array", std::exchange(reservedLogs, {})}}));
}

void HttpNetworkManager::SendSummonHistories(bool logout) {
    // A name's position is the index into summonHistories, so both must keep the same order.
    constexpr std::array kinds{"character", "weapon", "armor", "accessory", "drone"};
    Json data = Json::Object();
    for (size_t i = 0; i < kinds.size(); ++i) {
        Json results = Json::Object();
        for (const auto& [key, count] : User::instance->summonHistories[i].results)
            results.Set(key, count);
        if (results.Count() > 0)
            data.Set(kinds[i], std::move(results));
    }
    // Kinds without results were left out above; when that leaves none, no request is made.
    if (data.Count() == 0)
        return;
    for (SummonHistory& history : User::instance->summonHistories)
        history.results.clear();
    ReqInfoOrLast("/logSummonHistories", Json::Object({{"data", std::move(data)}}), true, logout);
}
