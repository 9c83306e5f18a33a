#include "server/store/SureClock.h"

#include <algorithm>

#include "server/store/Players.h"

namespace server {

// The least that the clock has shown stands in the facts, by the hour; a jump counts as a minute.
Time SurelyPast(Database& db, Time now) {
    constexpr int hours = 72, minutesAnHour = 60;
    Time noted = facts::Get(db, "clockNoted");
    if (noted <= now && now < noted + minute)
        return facts::Get(db, "surelyPast");
    int64_t minutes = facts::Get(db, "minutesServed");
    std::string ofHour = "clock" + std::to_string(minutes / minutesAnHour % hours);
    bool begins = minutes % minutesAnHour == 0;
    facts::Set(db, ofHour, begins ? now : std::min(now, facts::Get(db, ofHour)));
    facts::Set(db, "clockNoted", now);
    facts::Set(db, "clockLatest", LatestClock(db, now));
    facts::Set(db, "minutesServed", minutes + 1);

    Time least = minutes + 1 < hours * minutesAnHour ? 0 : now;
    for (int hour = 0; hour < hours && least > 0; ++hour)
        least = std::min(least, facts::Get(db, "clock" + std::to_string(hour)));
    facts::Set(db, "surelyPast", least);
    return least;
}

Time LatestClock(Database& db, Time now) { return std::max(now, facts::Get(db, "clockLatest")); }

}  // namespace server
