/*
 * Lights the dots at the shop's entrance by going over the product table and folding what it finds
 * into three flags. A purchase, an attendance or the start of a game calls for a new pass, and
 * OnFrame adds one when the wait for an advertisement ends.
 */
#include "ui/shop/ShopNotice.h"

#include <utility>

#include "data/rules/PurchaseRules.h"
#include "player/User.h"

REGISTER_COMPONENT(ShopNotice)

void ShopNotice::OnCreated() {
    if (!User::instance)
        return;
    User::instance->EventPurchaseProduct.Add(this, &ShopNotice::OnPurchaseProduct);
    User::instance->eventAttendance.Add(this, &ShopNotice::OnAttendance);
    User::instance->eventStartGame.Add(this, &ShopNotice::RefreshNotice);
    // Without userInfo the first pass is left to eventStartGame.
    if (User::instance->userInfo)
        RefreshNotice();
}

void ShopNotice::RefreshNotice() {
    const User& user = *User::instance;
    int today = user.modServerTime.DayOfWeek();
    bool ad = false, weekly = false, event = false;
    for (const auto& [id, row] : ShopCsvData::dict) {
        if (row->sale == 0 || !PurchaseRules::IsWithinDates(*row, user.modServerTime))
            continue;
        if (row->priceType == ShopCsvData::PriceType::ad)
            ad |= user.GetRemainRewardAdTime() < 1 &&
                  PurchaseRules::UnitsLeft(*row, user.GetPeriodProduct(id), 1) > 0;
        else
            weekly |= row->weeklyIntIdx == today && !user.IsPurchasedWeeklyProduct(today);
        // Tested for either kind of price, so one row can light two dots.
        event |= row->eventNotice && user.GetPurchasedProductCount(id) < row->limitCount;
    }
    noticeButton->SetActive(ad || weekly || event);
    noticeEventProduct->SetActive(event);
    noticeWeekly->SetActive(weekly);
    noticeAd->SetActive(ad);
}

// The next advertisement comes due while the game runs.
void ShopNotice::OnFrame() {
    const bool waits = User::instance && User::instance->GetRemainRewardAdTime() > 0;
    // The flag is replaced in each frame, so the pass runs once, in the frame where the wait drops
    // from above 0.
    if (std::exchange(isWaitingForAd, waits) && !waits)
        RefreshNotice();
}
