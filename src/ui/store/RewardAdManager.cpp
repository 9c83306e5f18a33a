/*
 * Gathers consent, starts the advertisement service, keeps a rewarded ad loaded and shows it on
 * request. ShowRewardAd either answers at once, shows the loaded ad, or waits for a load that ends
 * in OnRewardAdLoadCallback. While an ad plays, OnReward notes the reward and OnClosed reports it.
 * The service's callbacks pass through Queued, so the flags they share with ShowRewardAd are
 * changed on the main thread.
 */
#include "ui/store/RewardAdManager.h"

#include "core/async/VnBehaviourExtension.h"
#include "core/async/VnDispatcher.h"
#include "core/log/Trace.h"
#include "engine/res/Preferences.h"
#include "player/RemoteConfig.h"
#include "player/User.h"
#include "services/Analytics.h"
#include "services/Platform.h"
#include "ui/framework/AlertUI.h"
#include "ui/power/PowerSaving.h"
#include "ui/store/AdConsentController.h"

REGISTER_COMPONENT(RewardAdManager)

namespace {
constexpr const char* tag = "|-ADS-|";
}  // namespace

template <class... Args>
std::function<void(Args...)> RewardAdManager::Queued(void (RewardAdManager::*step)(Args...)) {
    // The values are copied because a reference, such as the error text, may be gone when the main
    // thread gets to the call. The Ref is tested only then, since the component may have been
    // destroyed in between.
    return [self = Ref(this), step](Args... values) {
        VnDispatcher::RunOnMainThread([self, step, ... kept = std::decay_t<Args>(values)] {
            if (self)
                (self.Get()->*step)(kept...);
        });
    };
}

void RewardAdManager::OnCreated() {
    // A second copy removes its own object, so the first keeps its loaded ad and its waiting
    // caller.
    if (instance)
        return object->Destroy();
    instance = this;
    Scenes::Keep(*object);
    _consentController = GetComponent<AdConsentController>();
}

void RewardAdManager::OnFirstRun() {
    Platform::ads->Configure({true, true, testDeviceIds});
    // The service may already allow requests before consent is gathered in this run.
    // OnConsentGathered then tries to start it again, which the test in InitializeGoogleMobileAds
    // turns into nothing.
    if (_consentController && Platform::ads->CanRequestAds())
        InitializeGoogleMobileAds();
    vn::traceInfo(tag, "--InitializeGoogleMobileAdsConsent");
    if (_consentController)
        Platform::ads->GatherConsent(Queued(&RewardAdManager::OnConsentGathered));
}

void RewardAdManager::OnConsentGathered(const std::string& error) {
    if (error.empty())
        vn::traceInfo(tag, "--Google Mobile Ads consent updated: " +
                               EnumName(Platform::ads->GetConsentStatus()));
    else
        vn::traceError(tag, "--Failed to gather consent with error: " + error);
    _consentController->UpdatePrivacyButton();
    // Asked even after an error, because the service decides whether ads may be requested, not the
    // outcome of this one step.
    if (Platform::ads->CanRequestAds())
        InitializeGoogleMobileAds();
}

void RewardAdManager::InitializeGoogleMobileAds() {
    // Both false (starting) and true (ready) bar a second start. Only a failed start empties the
    // value again, so that a later call can retry.
    if (_isInitialized.has_value())
        return;
    _isInitialized = false;
    vn::traceInfo(tag, "--InitializeGoogleMobileAds");
    Platform::ads->Initialize(Queued(&RewardAdManager::OnInitialized));
    RequestLoad();
    adShowCount = 0;
    showRewardAdAfterLoad = false;
}

void RewardAdManager::OnInitialized(AdService::Status status) {
    if (!status) {
        vn::traceWarn(tag, "Google Mobile Ads initialization failed.");
        _isInitialized.reset();
        return;
    }
    for (const auto& [name, state] : *status)
        vn::traceInfo(tag, Format("Adapter {0} is {1}", name, state));
    vn::traceInfo(tag, "--onInitGoogleMobileAds complete.");
    _isInitialized = true;
}

void RewardAdManager::RequestLoad() {
    // The exchange sets the flag and tests its old value in one step, so only one load runs at a
    // time. OnRewardAdLoadCallback clears it, whether or not an ad came.
    if (!std::exchange(_requestedLoadRewardVideo, true))
        Platform::ads->LoadRewardedAd(rewardVideoId,
                                      Queued(&RewardAdManager::OnRewardAdLoadCallback));
}

void RewardAdManager::OnRewardAdLoadCallback(std::shared_ptr<RewardedAd> ad,
                                             const std::string& error) {
    vn::traceInfo(tag, "OnRewardAdLoadCallback", ad ? "loaded" : "no ad", error);
    // A load without an ad leaves the earlier one in place.
    if (ad) {
        rewardBasedVideoAd = ad;
        ad->onClosed = Queued(&RewardAdManager::OnClosed);
        ad->onFailedToShow = Queued(&RewardAdManager::OnFailedToShow);
        ad->onPaid = Queued(&RewardAdManager::FBLog_AdmobPaidEvent);
    }
    // This load makes the one that OnClosed planned needless.
    delayedReload.Stop();
    _requestedLoadRewardVideo = false;
    // Only a load that a caller is waiting for leads to a show. Clearing the wish here keeps the
    // next background load from opening an ad unasked.
    if (!std::exchange(showRewardAdAfterLoad, false))
        return;
    if (ad)
        Show();
    else
        Answer(RemoteConfig::current.showRewardAdFailedToLoaded);
}

void RewardAdManager::ShowRewardAd(std::function<void(bool)> callback) {
    // There is one caller at a time: the flag and the callback belong to the latest call.
    rewardSuccess = false;
    rewardCallback = std::move(callback);
    if (User::instance && User::instance->HasAdRemoveItem()) {
        Answer(true);
    } else if (!rewardBasedVideoAd) {
        // This caller gets none, but the next one may.
        if (_consentController && Platform::ads->CanRequestAds()) {
            InitializeGoogleMobileAds();
            RequestLoad();
        }
        Answer(RemoteConfig::current.showRewardAdFailedToLoaded);
    } else if (rewardBasedVideoAd->CanShowAd()) {
        Show();
    } else {
        // The ad at hand can't be shown any more. The caller is answered later, after the fresh ad
        // has played or its load has failed.
        showRewardAdAfterLoad = true;
        RequestLoad();
    }
}

void RewardAdManager::Show() {
    // The mute must be undone on both ways out, OnClosed and OnFailedToShow.
    PowerSaving::SetInstantVomuleMute(true);
    rewardBasedVideoAd->Show(Queued(&RewardAdManager::OnReward));
    FBLog_AdShowCount();
}

void RewardAdManager::OnClosed() {
    showRewardAdAfterLoad = false;
    // If a caller asks for an ad within this second, ShowRewardAd has set the flag and requested
    // the load itself, so the delayed one stands back.
    delayedReload = DelayCallIgnoreTimeScale(this, 1, [this] {
        if (!showRewardAdAfterLoad)
            RequestLoad();
    });
    PowerSaving::SetInstantVomuleMute(false);
    // True only if OnReward ran before the close; an ad that was left early answers false.
    Answer(rewardSuccess);
}

void RewardAdManager::OnFailedToShow(const std::string& error) {
    vn::traceWarn(tag, error);
    showRewardAdAfterLoad = false;
    PowerSaving::SetInstantVomuleMute(false);
    Answer(RemoteConfig::current.showRewardAdFailedToShow);
}

void RewardAdManager::Answer(bool earned) {
    // The callback is taken out before it is called. It is thus answered once, and it may itself
    // call ShowRewardAd without losing the new callback.
    if (auto callback = std::exchange(rewardCallback, {}))
        callback(earned);
}

void RewardAdManager::FBLog_AdShowCount() {
    // Counts the ads of this run, while the stored number adds up over all runs. Both count
    // attempts, including one that then fails to show.
    ++adShowCount;
    Preferences::SetInt("__totalAdShowCount__", Preferences::GetInt("__totalAdShowCount__") + 1);
    Preferences::Save();
}

void RewardAdManager::FBLog_AdmobPaidEvent(AdValue adValue) {
    Analytics::LogEvent("paid_ad_impression", Json::Object({{"valuemicros", adValue.micros},
                                                            {"currency", adValue.currencyCode},
                                                            {"precision", adValue.precision}}));
    // Micros are millionths of the currency unit: 12500 becomes 0.0125. The event above gets the
    // raw micros.
    Attribution::TrackAdRevenue("admob_sdk", float(adValue.micros) / 1000000.f,
                                adValue.currencyCode);
}

void RewardAdManager::OpenPrivacyOptions() {
    Platform::ads->ShowPrivacyOptionsForm(Queued(&RewardAdManager::OnPrivacyFormClosed));
}

void RewardAdManager::OnPrivacyFormClosed(const std::string& error) {
    if (error.empty())
        return vn::traceInfo(tag, "Privacy form opened successfully.");
    vn::traceError(tag, "Failed to show consent privacy form with error: " + error);
    // The alert may not exist in the current scene; the error is then only logged.
    if (AlertUI::instance)
        AlertUI::instance->ShowAlert(error);
}
