/*
 * Tests RewardAdManager with an ad service whose results the test supplies itself. HeldAds stores
 * the callback of each load, EndLoad ends the latest one from another thread, and HeldAd stores
 * the reward callback when it is shown. A test then plays the ad's part by calling reward,
 * onClosed or onFailedToShow, and compares the answers in the order they arrived.
 */
#include <gmock/gmock.h>

#include <thread>

#include "engine/app/Screen.h"
#include "engine/input/Input.h"
#include "engine/world/Camera.h"
#include "grounds/GameGround.h"
#include "player/RemoteConfig.h"
#include "player/User.h"
#include "presentation/ViewSettings.h"
#include "services/Platform.h"
#include "services/local/LocalAds.h"
#include "ui/navigation/GotoUtil.h"
#include "ui/store/RewardAdManager.h"

using testing::ElementsAre;

namespace {
struct HeldAd : RewardedAd {
    // Once Show has stored a callback, the ad can't be shown again. A set reward therefore also
    // tells the tests that the ad was shown.
    bool CanShowAd() const override { return !reward; }
    void Show(std::function<void()> onReward) override { reward = std::move(onReward); }
    std::function<void()> reward;
};

// A service whose loads end when and how the test says, on another thread.
struct HeldAds : LocalAds {
    void LoadRewardedAd(const std::string&, Loaded done) override { loads.push_back(done); }
    std::vector<Loaded> loads;
};

class Ads : public GameGround {
protected:
    Ads() {
        // The service has to be in place before Open, since the tests find a first load already
        // waiting.
        Platform::ads = service;
        Clock::SetFactor("test", 0);
        Open();
    }
    std::shared_ptr<HeldAd> EndLoad(bool success = true) {
        auto ad = success ? std::make_shared<HeldAd>() : nullptr;
        // join ends the thread before the test goes on, so the captured references stay valid; Run
        // lets the main loop take up the result.
        std::thread([&] { service->loads.back()(ad, success ? "" : "no fill"); }).join();
        Run(.04);
        return ad;
    }
    void Ask() {
        RewardAdManager::instance->ShowRewardAd([this](bool earned) { answers.push_back(earned); });
    }

    std::shared_ptr<HeldAds> service = std::make_shared<HeldAds>();
    std::vector<bool> answers;
};
}  // namespace

TEST_F(Ads, AFailedFirstLoadIsTriedAgainForTheNextCaller) {
    EndLoad(false);
    Ask();
    RemoteConfig::current.showRewardAdFailedToLoaded = true;
    Ask();
    // Both callers were answered without an ad, the second with true because of the config flag.
    EXPECT_THAT(answers, ElementsAre(false, true));
    ASSERT_EQ(service->loads.size(), 2u);
    auto ad = EndLoad();
    EXPECT_FALSE(ad->reward) << "nobody waits for it";
    Ask();
    EXPECT_TRUE(ad->reward);
}

TEST_F(Ads, OnlyARewardBeforeTheCloseCounts) {
    auto ad = EndLoad();
    Ask();
    ad->onClosed();
    ad->reward();
    Run(.1);

    // Two callers before the next one is there share one load; the later one is answered.
    RewardAdManager::instance->ShowRewardAd([](bool) { ADD_FAILURE(); });
    Ask();
    Run(2);
    EXPECT_EQ(service->loads.size(), 2u);
    ad = EndLoad();
    ad->reward();
    ad->onClosed();
    Run(.1);
    EXPECT_THAT(answers, ElementsAre(false, true));
}

TEST_F(Ads, TheGameRestsMeanwhileAndComesBackAsItWas) {
    auto ad = EndLoad();
    GotoUtil::Instance->settingFrame->SetOn();
    Run(.5);
    // 47 is no usual rate, so its return shows that the old value was kept and not a default set.
    Screen::targetFrameRate = 47;
    Ask();
    EXPECT_TRUE(ViewSettings::IsPowerSaving());
    EXPECT_EQ(Screen::targetFrameRate, 15);
    EXPECT_FALSE(Input::multiTouch);
    ad->onFailedToShow("gone");
    Run(.1);
    EXPECT_THAT(answers, ElementsAre(false));
    EXPECT_FALSE(ViewSettings::IsPowerSaving());
    EXPECT_EQ(Screen::targetFrameRate, 47);
    EXPECT_TRUE(Input::multiTouch);
    EXPECT_TRUE(Camera::Main()->seesNothing) << "the full screen still covers the battle";
}

TEST_F(Ads, WhoHasBoughtThemAwaySeesNone) {
    auto ad = EndLoad();
    Player().InsertQuestInfoFromCS("adRemove", 0, 1);
    Ask();
    EXPECT_THAT(answers, ElementsAre(true));
    EXPECT_FALSE(ad->reward);
}
