/*
 * Builds the cards of one shop category once, then keeps them current by going over them all
 * again. A refresh takes each card through the same steps: SetData fills it, ApplyLimits covers it
 * and decides whether it shows, and the row is arranged last. Enabling the tab, purchases,
 * attendance, cleared chapters, changed package skills and the end of a sale all lead to that one
 * pass, which needs User::instance to exist.
 */
#include "ui/shop/ShopPanel.h"

#include "data/VEKConst.h"
#include "data/rules/PurchaseRules.h"
#include "net/HttpNetworkManager.h"
#include "player/User.h"
#include "ui/framework/ListEntries.h"
#include "ui/framework/LocalizeString.h"
#include "ui/shop/GoodsRow.h"
#include "ui/shop/ShopRules.h"
#include "ui/shop/ShopWidgets.h"
#include "ui/store/StorePurchaseManager.h"

REGISTER_COMPONENT(ShopPanel)

namespace {

// Covers the card when its limit is reached, and answers whether it is to be shown.
bool ApplyLimits(ShopItem& card, DateTimeOffset now) {
    const ShopCsvData& row = *card.csvData;
    const User& user = *User::instance;
    if (!PurchaseRules::IsWithinDates(row, now) ||
        (row.prevSetData && user.GetPurchasedProductCount(row.prevSetData->productId) == 0))
        return false;
    bool offered = !card.IsChapterLocked() && card.IsSaleBySaleDay();
    int inPeriod = user.GetPeriodProduct(row.productId);
    // The limit on the total count outranks the periodic ones below, as this branch returns. With
    // limitCount 1 and one purchase, a gem product without untilDate stays in view under its
    // cover, while one sold for cash disappears.
    if (row.limitCount >= 1) {
        bool spent = user.GetPurchasedProductCount(row.productId) >= row.limitCount;
        card.SetLimitSellout(spent, LC("구입 완료"));
        bool stays = row.priceType != ShopCsvData::PriceType::cash && row.untilDate.empty();
        return offered && (!spent || stays);
    }
    if (row.period >= 1) {
        // Anything from 0 up covers the card here: 4 passes on 5 remaining days, while a negative
        // number leaves the product for sale.
        card.SetSoldOut(inPeriod >= 0, inPeriod + 1);
    } else if (row.weeklyIntIdx >= 0) {
        card.SetSoldOut(user.IsPurchasedWeeklyProduct(now.DayOfWeek()), 7);
        return row.weeklyIntIdx == now.DayOfWeek() || HttpNetworkManager::instance->isTestServer;
    } else if (row.monthlyLimit >= 1) {
        card.SetSoldOut(inPeriod >= row.monthlyLimit, ShopRules::DaysToNextMonth(row, now));
    } else if (row.weeklyLimit >= 1) {
        card.SetSoldOut(inPeriod >= row.weeklyLimit, ShopRules::DaysToNextWeek(now));
    } else if (row.dayLimit >= 1) {
        card.SetSoldOut(inPeriod >= row.dayLimit, 1);
    } else {
        std::string barred = LC("구입 불가");
        // Compares with the text already on the card, so SetData has to run before ApplyLimits.
        card.SetLimitSellout(card.textInfo && std::string(card.textInfo->text) == barred, barred);
    }
    return offered;
}

}  // namespace

void ShopPanel::OnCreated() {
    if (buttonRefund) {
        SetLanguage();
        LocalizeManager::eventChangeLanguage.Add(this, &ShopPanel::SetLanguage);
        buttonRefund->eventClick.Add(this, &ShopPanel::OnClickRefund);
    }
    User& user = *User::instance;
    user.EventPurchaseProduct.Add(this, &ShopPanel::OnPurchaseProduct);
    user.eventAttendance.Add(this, &ShopPanel::OnAttendance);
    user.eventClearedChapter.Add(this, &ShopPanel::RefreshShopItems);
    user.eventChangePackageSkill.Add(this, &ShopPanel::RefreshShopItems);

    // Only what is on sale gets a card, and a card is named after its product.
    shopItemParent->Child(0)->SetActive(false);
    for (const auto& [id, row] : ShopCsvData::dict) {
        if (row->category != category || row->sale == 0)
            continue;
        // The number of cards so far is the next index, so skipped rows leave no gap.
        auto& card = ListEntries::At<ShopItem>(*shopItemParent, int(cards.size()));
        card.object->name = id;
        card.eventOnClick.Add(this, &ShopPanel::OnClickShopItem);
        card.eventEndSale.Add(this, &ShopPanel::RefreshShopItems);
        noticeObject->noticeChildren.push_back(card.iconNotice);
        cards.emplace_back(row, &card);
    }
    // Comes after the loop, when the list holds the notices of all the cards.
    noticeObject->Init();
}

void ShopPanel::OnFirstRun() {
    if (StorePurchaseManager::instance)
        StorePurchaseManager::instance->ProcessReservedPending();
}

void ShopPanel::RefreshShopItems() {
    DateTimeOffset now = User::instance->modServerTime;
    bool anyVisible = false;
    for (const auto& [row, card] : cards) {
        card->SetData(*row);
        bool shown = ApplyLimits(*card, now);
        card->object->SetActive(shown);
        // The notice object was given this card's dot too, so a hidden card must not keep it lit.
        if (!shown && card->iconNotice)
            card->iconNotice->SetNotice(false);
        // A weekly product of another day can show on a test server, but it does not count here,
        // so objectSoldOut may appear beside it.
        anyVisible |= shown && (row->weeklyIntIdx < 0 || row->weeklyIntIdx == now.DayOfWeek());
    }
    if (objectSoldOut)
        objectSoldOut->SetActive(!anyVisible);
    if (GoodsRow* row = shopItemParent->GetComponent<GoodsRow>())
        row->Arrange();
}

void ShopPanel::SetLanguage() {
    using enum ShopCsvData::Category;
    bool refundable =
        category != etc && category != mileage && category != darkMatter && category != extraction;
    buttonRefund->object->Parent()->SetActive(refundable && LocalizeManager::IsKorean());
}

void ShopPanel::OnClickRefund() { HttpNetworkManager::OpenURL(VEKConst::refundkrUrl); }

void ShopPanel::OnClickShopItem(ShopItem& card) {
    if (ShopWidgets::IsWaiting())
        return;
    // The old mark goes before the new one is set, so a second click on the same card leaves it
    // marked.
    if (currentShopItem)
        ShopWidgets::SetShown(currentShopItem->imageSelected, false);
    currentShopItem = &card;
    ShopWidgets::SetShown(card.imageSelected, true);
}
