/*
 * Checks that DeviceClock::Of follows TZ as it changes; noon here is 03:00 UTC, so EST5 gives 22
 * of the day before.
 */
#include "engine/platform/DeviceClock.h"

#include <gtest/gtest.h>

#include <cstdlib>

#include "engine/loop/Clock.h"

TEST(DeviceClock, FollowsThePlayerToAnotherCountry) {
    Clock::simulated = false;
    const DateTimeOffset noon(2026, 1, 5, 12);
    for (auto [zone, hour] : {std::pair{"UTC0", 3}, {"CET-1", 4}, {"EST5", 22}}) {
        setenv("TZ", zone, 1);
        EXPECT_EQ(DeviceClock::Of(noon).Hour(), hour) << zone;
    }
    unsetenv("TZ");
}
