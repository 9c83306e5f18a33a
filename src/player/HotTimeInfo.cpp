/*
 * Decides from the time of day which of two daily windows is open, and from that whether a gift is
 * due or which buffs apply. Both questions go through OpenedAt, each for its own type.
 */
#include "player/HotTimeInfo.h"

#include <cstdio>

namespace {
// -1 for a text that is no time of day.
int MinuteOf(const std::string& text) {
    int hours = 0, minutes = 0;
    // Seconds are ignored: "18:30:00" gives 1110.
    return std::sscanf(text.c_str(), "%2d:%2d", &hours, &minutes) == 2 ? hours * 60 + minutes : -1;
}
}  // namespace

std::optional<DateTimeOffset> HotTimeInfo::OpenedAt(int window, DateTimeOffset now) const {
    int from = MinuteOf(window == 0 ? fromTime : fromTime2);
    int to = MinuteOf(window == 0 ? toTime : toTime2);
    int minute = now.Hour() * 60 + now.Minute();
    // The first minute belongs to the window, the last one doesn't.
    if (from < 0 || minute < from || minute >= to)
        return {};
    return now.Date() + TimeSpan::FromMinutes(from);
}

bool HotTimeInfo::HasRewardFor(DateTimeOffset lastReward, DateTimeOffset now) const {
    for (int window : {0, 1})
        if (auto opened = OpenedAt(window, now); type == 0 && opened && lastReward < *opened)
            return true;
    return false;
}

std::optional<HotTimeInfo::Buffs> HotTimeInfo::BuffsAt(DateTimeOffset now) const {
    size_t day = now.DayOfWeek();
    auto ofDay = [&](const std::vector<Buffs>& week) {
        return day < week.size() ? week[day] : Buffs();
    };
    if (type != 1)
        return {};
    if (OpenedAt(0, now))
        return !buffs.empty() ? ofDay(buffs) : day == 0 ? buff0 : day % 2 == 0 ? buff246 : buff135;
    if (OpenedAt(1, now))
        return ofDay(buffs2);
    return {};
}
