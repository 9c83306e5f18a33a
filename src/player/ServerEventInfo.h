#pragma once

#include <vector>

#include "engine/base/Fields.h"
#include "engine/text/DateTime.h"

// The season of a pass or event that runs now.
struct ServerEventInfo {
    FIELDS(ServerEventInfo, season, fromUntilDate)
    int season = 0;
    std::vector<DateTimeOffset> fromUntilDate;
};
