/*
 * Checks that a clock label keeps its first text while pvpNum is 0 and follows the server's time
 * once it is 1.
 */
#include "ui/framework/widgets/TextDateTime.h"

#include "app/net/NetworkGround.h"

using DateTimeLabel = NetworkGround;

TEST_F(DateTimeLabel, FollowsTheServersClockOnceThereIsOneThoughTheFightStandsStill) {
    Player().pvpNum = 0;
    SceneObject& clock = SceneObject::Create("Clock", canvas);
    Label& label = clock.AddComponent<Label>();
    clock.AddComponent<TextDateTime>();
    Run(0.04);
    std::string atFirst = label.text;
    EXPECT_TRUE(atFirst.starts_with("01/05/2026 12:00:0") && atFirst.ends_with(" +09:00"))
        << atFirst;
    Run(3);
    EXPECT_EQ(label.text, atFirst);

    Player().pvpNum = 1;
    std::set<std::string> shown;
    // 175 frames of 0.02 make 3.5 seconds, in which three new texts are expected. Each is compared
    // in the frame in which it first appears, before the server's clock moves on.
    for (int frame = 0; frame < 175; ++frame) {
        Run(0.02);
        if (label.text != atFirst && shown.insert(label.text).second) {
            EXPECT_EQ(label.text, Player().modServerTime.ToString());
        }
    }
    EXPECT_EQ(shown.size(), 3u);
}
