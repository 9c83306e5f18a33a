#include "player/HotTimeInfo.h"

#include <cstdio>

namespace {
// -1 for a text that is no time of day.
int MinuteOf(const std::string& text) {
    int hours = 0, minutes = 0;
    return std::sscanf(text.c_str(), "%2d:%2d", &hours, &minutes) == 2 ? hours * 60 + minutes : -1;
}
}  // namespace

bool HotTimeInfo::IsOpen(int window, DateTimeOffset now) const {
    int from = MinuteOf(window == 0 ? fromTime : fromTime2);
    int to = MinuteOf(window == 0 ? toTime : toTime2);
    int minute = now.Hour() * 60 + now.Minute();
    return from >= 0 && from <= minute && minute < to;
}

bool HotTimeInfo::HasRewardFor(DateTimeOffset lastReward, DateTimeOffset now) const {
    for (int window : {0, 1}) {
        DateTimeOffset opened =
            now.Date() + TimeSpan::FromMinutes(MinuteOf(window == 0 ? fromTime : fromTime2));
        if (type == 0 && IsOpen(window, now) && lastReward < opened)
            return true;
    }
    return false;
}

std::optional<HotTimeInfo::Buffs> HotTimeInfo::BuffsAt(DateTimeOffset now) const {
    size_t day = now.DayOfWeek();
    auto ofDay = [&](const std::vector<Buffs>& week) {
        return day < week.size() ? week[day] : Buffs();
    };
    if (type != 1)
        return {};
    if (IsOpen(0, now))
        return !buffs.empty() ? ofDay(buffs) : day == 0 ? buff0 : day % 2 == 0 ? buff246 : buff135;
    if (IsOpen(1, now))
        return ofDay(buffs2);
    return {};
}
