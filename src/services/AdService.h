#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/Enums.h"

ENUM(ConsentStatus, Unknown, NotRequired, Required, Obtained)

// What one showing has earned.
struct AdValue {
    int64_t micros = 0;  // millionths of the currency's unit
    std::string currencyCode;
    int precision = 0;
};

// One advertisement that pays when it is watched to its end. It can be shown once. Its handlers may
// be called on any thread.
class RewardedAd {
public:
    virtual ~RewardedAd() = default;
    virtual bool CanShowAd() const = 0;
    virtual void Show(std::function<void()> onReward) = 0;

    std::function<void()> onClosed;
    std::function<void(const std::string& error)> onFailedToShow;
    std::function<void(AdValue)> onPaid;
};

// Where advertisements come from, and the player's say in them. An empty error is none; handlers
// may be called on any thread.
class AdService {
public:
    struct Configuration {
        bool pausesAppInBackground = false, raisesEventsOnMainThread = false;
        std::vector<std::string> testDeviceIds;
    };
    struct Adapter {
        std::string name, state;
    };
    using Status = std::optional<std::vector<Adapter>>;  // none: it could not start
    using Done = std::function<void(const std::string& error)>;
    using Loaded = std::function<void(std::shared_ptr<RewardedAd>, const std::string& error)>;

    virtual ~AdService() = default;

    virtual void Configure(const Configuration& configuration) = 0;
    virtual void Initialize(std::function<void(Status)> done) = 0;
    virtual void LoadRewardedAd(const std::string& adUnitId, Loaded done) = 0;

    // The European Economic Area, or a place that can't be told.
    virtual bool IsRequestLocationInEeaOrUnknown() const = 0;
    virtual void GatherConsent(Done done) = 0;
    virtual ConsentStatus GetConsentStatus() const = 0;
    virtual bool CanRequestAds() const = 0;
    virtual bool IsPrivacyOptionsRequired() const = 0;
    virtual void ShowPrivacyOptionsForm(Done done) = 0;
};
