/*
 * Works the settings screen and the power saver and checks what they change: drawing, sound, frame
 * rate, the player's record and the requests to the server. The tests set toggles and sliders
 * directly and then read the global state behind them. A restart shows what was saved, and a
 * scripted answer shows what a refusal does. The power saver's tests shorten its waiting time
 * through RemoteConfig where it is to begin by itself. The tests at the end only check
 * calculations and need no game.
 */
#include <gmock/gmock.h>

#include "app/net/NetworkGround.h"
#include "battle/BattleView.h"
#include "battle/stage/StageSystem.h"
#include "engine/app/Screen.h"
#include "engine/audio/AudioSource.h"
#include "engine/loop/Loop.h"
#include "engine/res/Preferences.h"
#include "engine/world/Camera.h"
#include "player/RemoteConfig.h"
#include "presentation/ViewSettings.h"
#include "presentation/sound/AudioManager.h"
#include "presentation/view/ScreenFit.h"
#include "ui/account/PopupAccountRestore.h"
#include "ui/account/SettingFrame.h"
#include "ui/framework/PopupSimpleConfirm.h"
#include "ui/framework/RadioMenu.h"
#include "ui/power/PowerSaving.h"

using testing::HasSubstr;

namespace {
class Settings : public NetworkGround {
protected:
    // The frame is open when a test begins, so tests that need it out of the way call SetOff
    // first.
    Settings() {
        Frame().SetOn();
        Run(.5);
    }
    static SettingFrame& Frame() { return *SettingFrame::Instance; }
    // Earlier requests are thrown away first, so the body returned belongs to this flip. The
    // switch is locked while its request is under way. Use it only for toggles that send one,
    // since back() needs an element.
    Json Flip(Toggle* toggle) {
        server.Take();
        toggle->Set(!toggle->IsOn());
        EXPECT_FALSE(toggle->interactable);
        Run(.2);
        EXPECT_TRUE(toggle->interactable);
        return server.Take().back().body;
    }
};
}  // namespace

TEST_F(Settings, TakeEffectAtOnceAndAgainAtTheNextStart) {
    std::vector<bool> told;
    SettingFrame::eventToggleShowFx.Add(&Frame(), [&](bool shown) { told.push_back(shown); });
    Frame().toggleFx->Set(false);
    Frame().toggleDamageText->Set(false);
    // Exactly one entry: the switch for the damage numbers does not raise this event.
    EXPECT_EQ(told, std::vector{false});
    Frame().toggleAutoPowerSaving->Set(true);
    Frame().musicSlider->Set(.25f);
    Frame().soundSlider->Set(.5f);
    Frame().fpsTypeRadioMenu->radioItems[0]->button->Click();
    // The first round checks the running game. Each round ends with a restart, so the second one
    // reads what was saved.
    for (const char* when : {"at once", "at the next start"}) {
        EXPECT_FALSE(BattleView::fxOn) << when;
        EXPECT_FALSE(BattleView::numbersOn) << when;
        EXPECT_EQ(Screen::targetFrameRate, 30) << when;
        EXPECT_FLOAT_EQ(AudioManager::instance->musicAudioSource->volume, .25f) << when;
        EXPECT_FLOAT_EQ(AudioDevice::Volume(), .5f) << when;
        EXPECT_TRUE(SettingFrame::isAutoPowerSaving) << when;
        Loop::Restart();
        // Set to another value, so that the 30 of the next round has to come from the saved choice
        // and is not just left over.
        Screen::targetFrameRate = 60;
        Open();
    }
}

TEST_F(Settings, TheNightsConsentGoesWithTheOther) {
    EXPECT_FALSE(Frame().toggleNightPushAgree->interactable);
    // Consent to ads alone says nothing about the night. Withdrawing it further down sends both as
    // 0.
    EXPECT_FALSE(Flip(Frame().toggleAdPushAgree).Has("nightPushAgree"));
    EXPECT_EQ(Flip(Frame().toggleNightPushAgree)["nightPushAgree"], Json(1));
    EXPECT_EQ(Record().adPushAgree + Record().nightPushAgree, 2);

    Json body = Flip(Frame().toggleAdPushAgree);
    EXPECT_EQ(body["adPushAgree"], Json(0));
    EXPECT_EQ(body["nightPushAgree"], Json(0));
    // The last digit is left open because it depends on how long the test has run.
    EXPECT_THAT(body["nightPushAgreeTime"].AsText(), HasSubstr("2026-01-05 12:00:0"));
    EXPECT_THAT(PopupSimpleConfirm::instance->textDesc->text, HasSubstr("광고성 및 야간"));
    EXPECT_EQ(Record().adPushAgree + Record().nightPushAgree, 0);
    EXPECT_FALSE(Frame().toggleNightPushAgree->IsOn());

    // A refusal changes nothing but leaves the switch where the player put it.
    server.Script("/adPushAgree", {Json::Parse(R"({"success":false,"failReason":"no"})")});
    Flip(Frame().toggleAdPushAgree);
    EXPECT_EQ(Toast(), "no");
    // The switch now differs from the record, and the night's switch stays locked as the record
    // has it.
    EXPECT_TRUE(Frame().toggleAdPushAgree->IsOn());
    EXPECT_EQ(Record().adPushAgree, 0);
    EXPECT_FALSE(Frame().toggleNightPushAgree->interactable);
}

TEST_F(Settings, PowerSavingBeginsByItselfOnlyWhenAskedForAndAfterTheTutorial) {
    Frame().SetOff();
    // Short enough for the 4 seconds that the tests wait.
    RemoteConfig::current.autoPowerSaving = .05f;
    Clock::SetFactor("test", 1);
    // Nothing in here ends the power saving again, so the case that starts it has to come last.
    // Guide quest 13 is still too early and 14 is enough.
    auto restsAfterAWhile = [](bool asked, int guide) {
        SettingFrame::isAutoPowerSaving = asked;
        Record().guideQuestIdx = guide;
        Run(4);
        return ViewSettings::IsPowerSaving();
    };
    EXPECT_FALSE(restsAfterAWhile(false, 14));
    EXPECT_FALSE(restsAfterAWhile(true, 13));
    EXPECT_TRUE(restsAfterAWhile(true, 14));
    EXPECT_FALSE(Camera::Main());
    EXPECT_EQ(AudioManager::instance->musicAudioSource->volume, 0);

    EXPECT_EQ(Screen::targetFrameRate, 15);
    // A finger on the screen raises the rate for as long as it is held, without ending the power
    // saving.
    Hold({640, 400}, true);
    EXPECT_EQ(Screen::targetFrameRate, 60);
    Hold({640, 400}, false);
    EXPECT_EQ(Screen::targetFrameRate, 15);

    PowerSaving::Instance->exitDragSlider->Set(1);
    Run(.1);
    EXPECT_TRUE(Camera::Main());
    EXPECT_EQ(Screen::targetFrameRate, 60);
    EXPECT_EQ(AudioManager::instance->musicAudioSource->volume, 1);
}

TEST_F(Settings, PowerSavingThatBeganByItselfLeavesTheNoticeOfAStopInSight) {
    Frame().SetOff();
    RemoteConfig::current.autoPowerSaving = .05f;
    SettingFrame::isAutoPowerSaving = true;
    Record().guideQuestIdx = 14;
    Clock::SetFactor("test", 1);
    Run(4);
    ASSERT_TRUE(ViewSettings::IsPowerSaving());
    // The notice has to wake the screen by itself, as no touch follows here.
    Network().OnKickForMaintenance();
    Run(4);
    EXPECT_FALSE(ViewSettings::IsPowerSaving()) << "nobody has touched anything since";
    EXPECT_NE(Notice(), "");
}

TEST_F(Settings, TheLootThatThePowerSaverBorrowsComesBackToItsPlace) {
    Frame().SetOff();
    At("SafeArea/Battle/Drawer/Loot").SetActive(true);
    Run(.5);
    const SceneObject& items = At("SafeArea/Battle/Drawer/Loot/View/Items");
    // The place in the world is compared, because it changes when the items move to another
    // parent.
    Vec2 before = items.rect->WorldBox().Center();
    PowerSaving::Instance->StartPowerSaving();
    Run(.5);
    EXPECT_NE(items.rect->WorldBox().Center(), before);
    PowerSaving::Instance->EndPowerSaving();
    Run(.5);
    EXPECT_EQ(items.rect->WorldBox().Center(), before);
}

TEST_F(Settings, FrameRatesThatComeInTheDarkAreForLater) {
    PowerSaving& dark = *PowerSaving::Instance;
    dark.StartPowerSaving();
    // The saver's own rate of 12 counts at once, while the 50 for normal play waits until the
    // saver ends.
    Player().SetRemoteConfig(Json::Parse(R"({"fpsMedium":50,"powerSavingFrameRate":12})"));
    EXPECT_EQ(Screen::targetFrameRate, 12);
    dark.EndPowerSaving();
    EXPECT_EQ(Screen::targetFrameRate, 50);
}

TEST(LaunchRules, NumbersOfThePowerSaver) {
    // No time played gives "0.00" instead of a division by zero. 55 kills in 39 seconds are 55 /
    // 39 * 60 = 84.615, shown as 84.62.
    EXPECT_EQ(PowerSaving::KillsPerMinute(3, 0), "0.00");
    EXPECT_EQ(PowerSaving::KillsPerMinute(55, 39), "84.62");
    // Halves go to the even neighbour: 12.5 becomes 12 and 37.5 becomes 38.
    EXPECT_EQ(PowerSaving::BatteryText(.125f), "12%");
    EXPECT_EQ(PowerSaving::BatteryText(.375f), "38%");
    EXPECT_EQ(PowerSaving::BatteryText({}), "Not Available");
}

TEST(LaunchRules, ARemovalEndsAtMidnightInKorea) {
    // The moment is handed over with an offset of zero, so the result must not depend on the
    // offset it comes in.
    const DateTimeOffset asked = DateTimeOffset(2024, 3, 1, 23, 30).ToOffset(TimeSpan());
    EXPECT_EQ(PopupAccountRestore::CompleteDate(asked, false), DateTimeOffset(2024, 4, 1));
    EXPECT_EQ(PopupAccountRestore::CompleteDate(asked, true), DateTimeOffset(2024, 3, 9));
    // The 189 seconds are 3 minutes and 9 seconds.
    EXPECT_EQ(PopupAccountRestore::Countdown(TimeSpan::FromSeconds(7 * 86400 + 5 * 3600 + 189)),
              "D-7, 05h 03m 09s");
}

TEST(LaunchRules, APhonesResolution) {
    // The picture shrinks until one side reaches its limit, 1280 across or 720 upright. 2400x1080
    // stops at two thirds because of its height, 2048x1536 at 0.625 because of its width, and
    // 1280x1024 is not shrunk at all.
    for (auto [screen, drawn] : {std::pair<Vec2, Vec2>{{1920, 1080}, {1280, 720}},
                                 {{2400, 1080}, {1600, 720}},
                                 {{2048, 1536}, {1280, 960}},
                                 {{1280, 1024}, {1280, 1024}}})
        EXPECT_EQ(ScreenFit::Resolution(screen.x, screen.x / screen.y, ScreenFit::baseRatio),
                  drawn);
}
