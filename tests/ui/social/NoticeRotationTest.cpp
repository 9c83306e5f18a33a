/*
 * Checks which notice is due as time passes, what happens when one expires and when the list is
 * sent again. Time moves only by Pass, so no real clock is needed.
 */
#include "ui/social/notices/NoticeRotation.h"

#include <gtest/gtest.h>

namespace {
VEKNotice Every(float seconds, const char* message) { return {message, "", seconds, {}}; }
}  // namespace

TEST(NoticeRotation, AllRunOnceAndThenEachAfterItsPause) {
    NoticeRotation rotation;
    rotation.Reset({Every(30, "a"), Every(100, "b")});
    std::string runs;
    // The first round shows one notice per second, then each waits from its own showing: "a" from
    // 0 returns at 30, "b" from 1 at 101.
    for (int second = 0; second < 110; ++second, rotation.Pass(1))
        if (rotation.IsDue()) {
            runs += rotation.Current()->message + std::to_string(second) + " ";
            rotation.ShowOrReserveNextNotice();
        }
    EXPECT_EQ(runs, "a0 b1 a30 a60 a90 b101 ");
}

TEST(NoticeRotation, AfterTheLastHasExpiredTheFirstGoesOnWithItsOwnPause) {
    NoticeRotation rotation;
    rotation.Reset({Every(30, "a"), Every(5, "b")});
    rotation.ShowOrReserveNextNotice();
    // This drops "b", which was current, and leaves "a" with its 30 seconds since it was shown.
    rotation.DropCurrent();
    EXPECT_EQ(rotation.Current()->message, "a");
    rotation.Pass(29);
    EXPECT_FALSE(rotation.IsDue());
    rotation.Pass(1);
    EXPECT_TRUE(rotation.IsDue());
    rotation.DropCurrent();
    EXPECT_EQ(rotation.Current(), nullptr);
}

TEST(NoticeRotation, TheSameNoticesToldAgainGoOnAndOthersBeginAnew) {
    NoticeRotation rotation;
    rotation.Reset({Every(30, "a"), Every(30, "b")});
    rotation.ShowOrReserveNextNotice();
    // An equal list returns false and keeps the place in the round, a different one starts from
    // the front.
    EXPECT_FALSE(rotation.Reset({Every(30, "a"), Every(30, "b")}));
    EXPECT_EQ(rotation.Current()->message, "b");
    EXPECT_TRUE(rotation.Reset({Every(30, "a"), Every(30, "c")}));
    EXPECT_EQ(rotation.Current()->message, "a");
    rotation.DropCurrent();
    EXPECT_TRUE(rotation.Reset({Every(30, "a"), Every(30, "c")})) << "one has expired";
}
