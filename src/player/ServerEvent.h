/*
 * A plain record of one announced event; FIELDS lists its members except quests, which holds bare
 * pointers to QuestCsvData that the struct does not own.
 */
#pragma once

#include <string>
#include <vector>

#include "data/VEKReward.h"
#include "data/enums/ServerEventType.h"
#include "engine/text/DateTime.h"

class QuestCsvData;

// An event that the server announces.
struct ServerEvent {
    FIELDS(ServerEvent, idx, type, num, fromDate, toDate, fromTime, toTime, rewards, title)
    int idx = 0;
    ServerEventType type = ServerEventType::none;
    int num = 0;
    DateTimeOffset fromDate, toDate;
    std::string fromTime, toTime;
    std::vector<VEKReward> rewards;
    std::vector<const QuestCsvData*> quests;
    std::string title;
};
