/*
 * Offers advertisements that are only a page with a countdown. Initialising, loading and gathering
 * consent answer within the call itself, so a caller must be ready for its handler before the call
 * returns. The privacy form answers once its page does. Showing an advertisement ties the reward
 * to the countdown and onClosed to the page.
 */
#include "services/local/LocalAds.h"

#include "data/text/LocalizeManager.h"
#include "services/Platform.h"
#include "services/local/AdCountdown.h"
#include "services/local/SystemPage.h"

namespace {
class LocalAd : public RewardedAd, public std::enable_shared_from_this<LocalAd> {
public:
    bool CanShowAd() const override { return !used; }

    void Show(std::function<void()> onReward) override {
        // Marks the advertisement as used before the page opens, so a second Show reports a
        // failure and opens nothing.
        if (std::exchange(used, true))
            return onFailedToShow("this advertisement was shown already");
        // The page's handler holds a shared pointer to the advertisement, which keeps it alive
        // until then even if the caller lets go. This needs an object owned by a shared_ptr, as
        // LoadRewardedAd makes it.
        SystemPage& page = SystemPage::Show(
            {LocalizeManager::GetString("광고 자리"),
             LocalizeManager::GetString(
                 "진짜 광고 대신 잠깐 쉬어 갑니다.\n끝까지 보면 보상을 받습니다."),
             {}},
            [self = shared_from_this()](int) { self->onClosed(); }, "services/SystemPage/Ad");
        // The reward hangs on the end of the countdown, not on the closing of the page.
        page.GetComponent<AdCountdown>()->eventEnd.Add(&page, std::move(onReward));
        // Reports earnings of zero as soon as the page is up. The handler must be set by then,
        // since calling an empty std::function throws.
        onPaid({0, "KRW", 0});
    }

private:
    bool used = false;
};
}  // namespace

void LocalAds::Initialize(std::function<void(Status)> done) {
    done(std::vector<Adapter>{{"LocalAds", "Ready"}});
}

void LocalAds::LoadRewardedAd(const std::string&, Loaded done) {
    done(std::make_shared<LocalAd>(), "");
}

bool LocalAds::IsRequestLocationInEeaOrUnknown() const {
    constexpr std::string_view area =
        "AT BE BG CY CZ DE DK EE ES FI FR GR HR HU IE IS IT LI LT LU LV MT NL NO PL PT RO SE SI SK";
    // An unknown country counts as inside. The spaces in the list keep a code from matching across
    // two neighbours: "TB" is not found in "AT BE".
    return Platform::country.empty() || area.find(Platform::country) != area.npos;
}

void LocalAds::GatherConsent(Done done) {
    // Set before the answer, so a handler that asks for the status finds it settled.
    status = ConsentStatus::NotRequired;
    done("");
}

void LocalAds::ShowPrivacyOptionsForm(Done done) {
    SystemPage::Show({LocalizeManager::GetString("광고 설정"),
                      LocalizeManager::GetString("이 게임의 광고는 카운트다운일 뿐입니다.\n아무 "
                                                 "정보도 모으지 않으므로 고를 것이 없습니다."),
                      {}},
                     [done](int) { done(""); });
}
