#pragma once

#include <functional>
#include <memory>

#include "engine/loop/Routine.h"
#include "engine/scene/Component.h"
#include "services/AdService.h"

class AdConsentController;

// Shows an advertisement and tells whether it was watched to its end. It keeps one loaded; the game
// is hidden and silent while one plays.
//
//     PopupWaitPanel::instance->SetOn();
//     RewardAdManager::instance->ShowRewardAd([](bool earned) { ... close the wait panel ... });
class RewardAdManager : public Component {
    COMPONENT(RewardAdManager, Component, rewardVideoId, testDeviceIds)

    static inline Ref<RewardAdManager> instance;

    std::string rewardVideoId;
    std::vector<std::string> testDeviceIds;
    Ref<AdConsentController> _consentController;
    int adShowCount = 0;

    // Who has bought the advertisements away is told "earned" at once. The remote configuration
    // says what a caller is told when none can be loaded or shown.
    void ShowRewardAd(std::function<void(bool)> callback);
    void OpenPrivacyOptions();

    void OnCreated() override;
    void OnFirstRun() override;

private:
    // A handler for the service's threads: it hands the call to the main thread.
    template <class... Args>
    std::function<void(Args...)> Queued(void (RewardAdManager::*step)(Args...));

    void OnConsentGathered(const std::string& error);
    void InitializeGoogleMobileAds();
    void OnInitialized(AdService::Status status);
    void RequestLoad();
    void OnRewardAdLoadCallback(std::shared_ptr<RewardedAd> ad, const std::string& error);
    void Show();
    void OnReward() { rewardSuccess = true; }
    void OnClosed();
    void OnFailedToShow(const std::string& error);
    void OnPrivacyFormClosed(const std::string& error);
    void Answer(bool earned);
    void FBLog_AdShowCount();
    void FBLog_AdmobPaidEvent(AdValue adValue);

    std::shared_ptr<RewardedAd> rewardBasedVideoAd;
    bool rewardSuccess = false;
    std::function<void(bool)> rewardCallback;
    std::optional<bool> _isInitialized;  // false while the service starts
    bool showRewardAdAfterLoad = false, _requestedLoadRewardVideo = false;
    RoutineHandle delayedReload;
};
