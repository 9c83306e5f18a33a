#include "server/store/SureClock.h"

#include <algorithm>

#include "server/store/Players.h"

namespace server {

// The least and the most that the clock has shown stand in the facts, by the hour; a jump counts as
// a minute.
Time SurelyPast(Database& db, Time now) {
    constexpr int hours = 72, minutesAnHour = 60;
    Time noted = facts::Get(db, "clockNoted");
    if (noted <= now && now < noted + minute)
        return facts::Get(db, "surelyPast");
    int64_t minutes = facts::Get(db, "minutesServed");
    std::string ofHour = std::to_string(minutes / minutesAnHour % hours);
    bool begins = minutes % minutesAnHour == 0;
    facts::Set(db, "clock" + ofHour,
               begins ? now : std::min(now, facts::Get(db, "clock" + ofHour)));
    facts::Set(db, "latest" + ofHour,
               begins ? now : std::max(now, facts::Get(db, "latest" + ofHour)));
    facts::Set(db, "clockNoted", now);
    facts::Set(db, "minutesServed", minutes + 1);

    Time least = minutes + 1 < hours * minutesAnHour ? 0 : now, latest = now;
    for (int hour = 0; hour < hours; ++hour) {
        least = std::min(least, facts::Get(db, "clock" + std::to_string(hour)));
        latest = std::max(latest, facts::Get(db, "latest" + std::to_string(hour)));
    }
    // What has been sure once stays so, however far behind the clock falls.
    Time sure = std::max(least, facts::Get(db, "surelyReached"));
    facts::Set(db, "surelyReached", sure);
    facts::Set(db, "clockLatest", std::max(latest, sure));
    facts::Set(db, "surelyPast", least);
    return least;
}

Time LatestClock(Database& db, Time now) { return std::max(now, facts::Get(db, "clockLatest")); }

}  // namespace server
