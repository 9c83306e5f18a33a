#pragma once

#include "services/AdService.h"

// Advertisements for nothing: a page with a countdown. Nothing is learnt about the player, so there
// is nothing to consent to.
class LocalAds : public AdService {
public:
    void Configure(const Configuration&) override {}
    void Initialize(std::function<void(Status)> done) override;
    void LoadRewardedAd(const std::string& adUnitId, Loaded done) override;

    bool IsRequestLocationInEeaOrUnknown() const override;
    void GatherConsent(Done done) override;
    ConsentStatus GetConsentStatus() const override { return status; }
    bool CanRequestAds() const override { return status != ConsentStatus::Unknown; }
    bool IsPrivacyOptionsRequired() const override { return IsRequestLocationInEeaOrUnknown(); }
    void ShowPrivacyOptionsForm(Done done) override;

private:
    ConsentStatus status = ConsentStatus::Unknown;
};
