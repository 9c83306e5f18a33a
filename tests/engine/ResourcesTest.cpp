/*
 * Checks IsDiskFull on a full, a roomy and an absent path.
 */
#include "engine/res/Resources.h"

#include <gtest/gtest.h>

TEST(Resources, ADiskWithoutRoomIsFull) {
    EXPECT_TRUE(IsDiskFull("/proc"));  // has never any
    EXPECT_FALSE(IsDiskFull(BUILD_DIR));
    EXPECT_FALSE(IsDiskFull("/missing"));
}
