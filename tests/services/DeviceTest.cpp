/*
 * Checks what the services take from the machine and its clock: the region for privacy rules,
 * prices, the battery, stored files and reminders. The tests replace the source that a service
 * reads, such as the country, the folder of power supplies or the simulated time, and then make
 * the ordinary call. Much of this is static, so the battery and reminder tests put back what they
 * changed.
 */
#include <gtest/gtest.h>

#include <fstream>

#include "engine/loop/Loop.h"
#include "engine/loop/SimulatedDate.h"
#include "engine/res/DataFolder.h"
#include "engine/res/Resources.h"
#include "engine/scene/SceneObject.h"
#include "player/User.h"
#include "services/AdService.h"
#include "services/Battery.h"
#include "services/GameNotificationsManager.h"
#include "services/LocalNoti.h"
#include "services/Platform.h"
#include "services/local/LocalPrice.h"
#include "services/local/ServiceFile.h"

TEST(Device, TheEuropeanRulesFollowTheCountryOfTheSystemsLanguage) {
    Loop::Restart();
    for (auto [language, applies] : {std::pair{"de_DE.UTF-8", true},
                                     {"pt-PT", true},
                                     {"fr_FR@euro", true},
                                     {"C.UTF-8", true},
                                     {"en_US.UTF-8", false},
                                     {"pt_BR", false},
                                     {"zh-Hans-CN", false}}) {
        // The country decides, not the language: the rules apply to pt-PT but not to pt_BR. The
        // encoding, @euro and the script Hans are passed over. C names no country, which counts as
        // unknown, so the rules apply.
        Platform::country = Platform::CountryOf(language);
        EXPECT_EQ(Platform::ads->IsRequestLocationInEeaOrUnknown(), applies) << language;
    }
}

TEST(Device, PricesAreInTheMoneyOfTheCountry) {
    for (auto [country, text] : {std::pair{"KR", "₩5,900"},
                                 {"US", "$4.99"},
                                 {"DE", "4,99 €"},
                                 {"BR", "R$ 24,99"},
                                 {"JP", "￥800"},
                                 {"NP", "US$ 4.99"},
                                 {"", "$4.99"}})
        EXPECT_EQ(LocalPrice(5900, country).text, text) << country;
}

TEST(Device, TheBatteryOfAMouseIsNotTheMachines) {
    DataFolder folder("");
    auto usual = std::exchange(Battery::supplies, DataFolder::Path());
    auto supply = [](const char* name, std::map<std::string, std::string> files) {
        create_directories(DataFolder::Path() / name);
        for (const auto& [file, text] : files)
            std::ofstream(DataFolder::Path() / name / file) << text << '\n';
    };
    supply("AC", {{"type", "Mains"}});
    // Scope Device marks the battery of an attached gadget. With just this and the mains there is
    // no reading, so its 5 percent is not taken for the machine's.
    supply("mouse", {{"type", "Battery"}, {"scope", "Device"}, {"capacity", "5"}});
    EXPECT_FALSE(Battery::Read());
    supply("BAT0", {{"type", "Battery"}, {"capacity", "68"}, {"status", "Charging"}});
    EXPECT_FLOAT_EQ(Battery::Read().value().level, .68f);
    EXPECT_TRUE(Battery::Read().value().charging);
    Battery::supplies = usual;
}

TEST(Device, ADamagedFileOfAServiceIsKeptAside) {
    DataFolder folder("");
    std::ofstream(DataFolder::Path() / "accounts.json") << "[{\"userId\":\"abc";
    EXPECT_TRUE(ServiceFile::Read("accounts.json").IsNull());
    // The unreadable text must be kept under another name by the time this write has put a new
    // file in its place.
    ServiceFile::Write("accounts.json", Json::Array());
    EXPECT_EQ(ReadWholeFile(DataFolder::Path() / "accounts.json.damaged"), "[{\"userId\":\"abc");
}

TEST(Reminders, FollowThePlayersConsents) {
    Loop::Restart();
    Clock::simulated = true;
    const DateTimeOffset day(2026, 1, 6, 12), night(2026, 1, 6, 23);
    UserInfo& record = *SceneObject::Create("User").AddComponent<User>().userInfo;
    auto& manager = SceneObject::Create("Manager").AddComponent<GameNotificationsManager>();
    record.adPushAgree = 1;
    // Before Initialize a reminder is refused with -1, and cancelling throws.
    EXPECT_EQ(LocalNoti::ScheduleNoti(1, "", "", day), -1);
    EXPECT_THROW(manager.CancelAllNotifications(), std::exception);

    manager.Initialize();
    // The run began at noon.
    for (auto [minutes, id] :
         {std::pair{7 * 60 + 59, 1}, {8 * 60, -1}, {19 * 60 + 59, -1}, {20 * 60, 1}}) {
        // 7:59 hours after noon it is 19:59 and the reminder is accepted; at 20:00 and 07:59 it is
        // refused, at 08:00 accepted again. The hour of scheduling counts, for the reminder itself
        // is due at noon.
        SimulatedDate::skipped = minutes * 60;
        EXPECT_EQ(LocalNoti::ScheduleNoti(1, "", "", day), id) << minutes;
    }
    LocalNoti::ScheduleNoti(2, "", "", night);
    // Id 1 was accepted twice but is pending once. The reminder for 23:00 is the one that the next
    // call removes.
    EXPECT_EQ(manager.PendingNotifications.size(), 2u);
    LocalNoti::CancelNightTimeNotis();
    ASSERT_EQ(manager.PendingNotifications.size(), 1u);
    EXPECT_EQ(manager.PendingNotifications[0].notification.id, 1);

    record.adPushAgree = 0;
    EXPECT_EQ(LocalNoti::ScheduleNoti(3, "", "", day), -1);
    SimulatedDate::skipped = 0;
    Clock::simulated = false;
    Loop::Restart();
}
