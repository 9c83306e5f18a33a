#include "engine/platform/DeviceClock.h"

#include <ctime>

#include "engine/loop/Clock.h"

DateTimeOffset DeviceClock::Of(DateTimeOffset date) {
    tzset();  // the player may have travelled since the last time
    std::time_t instant = std::time_t(date.UnixSeconds());
    std::tm local{};
    if (Clock::simulated || !localtime_r(&instant, &local))
        return date.ToOffset(GameOffset);
    return date.ToOffset(TimeSpan::FromSeconds(double(local.tm_gmtoff)));
}
