#pragma once

#include <optional>
#include <string>
#include <vector>

#include "data/VEKReward.h"
#include "engine/text/DateTime.h"

// Hours of the day with rewards or with better contents.
struct HotTimeInfo {
    FIELDS(HotTimeInfo, rewards, rewards2, type, fromDate, toDate, fromTime, toTime, fromTime2,
           toTime2, buff135, buff246, buff0, buffs, buffs2)
    using Buffs = std::vector<std::string>;

    std::vector<VEKReward> rewards, rewards2;  // of the first and the second window of a day
    int type = 0;                              // 0 rewards, 1 better contents
    DateTimeOffset fromDate, toDate;
    std::string fromTime, toTime, fromTime2, toTime2;  // "H:mm:ss"
    Buffs buff135, buff246, buff0;                     // Monday, Tuesday, Sunday and their like
    std::vector<Buffs> buffs, buffs2;                  // by weekday, instead of the three above

    // All for a time at the game's offset. The dates are the server's business, which only names
    // the hot times of today.
    // When today's window opened that is open now.
    std::optional<DateTimeOffset> OpenedAt(int window, DateTimeOffset now) const;
    // Whether a window with a gift is open that began after the last gift.
    bool HasRewardFor(DateTimeOffset lastReward, DateTimeOffset now) const;
    std::optional<Buffs> BuffsAt(DateTimeOffset now) const;  // none outside its windows
};
