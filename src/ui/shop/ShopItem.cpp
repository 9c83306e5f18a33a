/*
 * Shows one product of the shop and starts its purchase. SetData stores the row and fills the
 * entry from it; OnEnabled renews what may have changed while it was hidden, and OnFrame keeps the
 * countdown and the advertisement button current. Limits and prices are worked out from the row
 * together with the player's counts. A click passes the checks for chapter, power and summon
 * level, and then goes by price type to an advertisement, the store or a question about in-game
 * payment.
 */
#include "ui/shop/ShopItem.h"

#include "core/async/VnBehaviourExtension.h"
#include "core/present/EffectProperties.h"
#include "core/present/Sparkle.h"
#include "data/GameConst.h"
#include "data/rules/PurchaseRules.h"
#include "data/text/NumberHelper.h"
#include "data/text/TimeHelper.h"
#include "engine/base/ProgramLoad.h"
#include "engine/gfx/SpriteLibrary.h"
#include "engine/ui/ContentSizeFitter.h"
#include "engine/ui/Layout.h"
#include "engine/ui/ScrollRect.h"
#include "player/Pledge.h"
#include "player/User.h"
#include "ui/framework/AlertUI.h"
#include "ui/framework/ListEntries.h"
#include "ui/framework/LocalizeString.h"
#include "ui/framework/PopupConfirm.h"
#include "ui/framework/PopupSimpleConfirm.h"
#include "ui/navigation/GotoUtil.h"
#include "ui/shop/PopupShopConfirm.h"
#include "ui/shop/ShopRules.h"
#include "ui/shop/ShopWidgets.h"
#include "ui/store/StorePurchaseManager.h"

REGISTER_COMPONENT(ShopItem)

using namespace ShopWidgets;
using PriceType = ShopCsvData::PriceType;

namespace {

// Purchases that a crash left open go the same way as all others.
const AtProgramLoad handler(100, [] {
    StorePurchaseManager::reservedPurchaseHandler = ShopItem::PurchaseProduct;
});

bool IsPaidInGame(PriceType type) {
    return type == PriceType::dia || type == PriceType::powerCoin || type == PriceType::quantum ||
           ShopRules::CoinOf(type);
}

// A second membership in the same round of attendance would add no day.
bool IsRunningMembership(const ShopCsvData& row) {
    // The round asked about is one above the attendance level: level 4 asks about round 5, and a
    // player without that quest about round 1.
    const User& user = *User::instance;
    const QuestInfo* attendance = user.userInfo->myQuests.Find("attendance");
    return row.productId == GameConst::ShopMembershipId &&
           user.IsPurchasedMembership((attendance ? attendance->level : 0) + 1);
}

}  // namespace

void ShopItem::OnCreated() {
    buttonBuy->eventClick.Add(this, &ShopItem::OnClickBuy);
    // Hidden until RefreshSaleTime finds time left to show.
    textSaleRemainTime->object->Parent()->SetActive(false);
    User::instance->EventPurchaseProduct.Add(this, &ShopItem::OnPurchaseAdProduct);
}

void ShopItem::OnFrame() {
    RefreshSaleTime();
    // The button of an advertisement changes its look merely because time passes, so no event
    // would announce it.
    if (csvData && csvData->priceType == PriceType::ad)
        RefreshKey();
}

void ShopItem::OnEnabled() {
    if (!csvData)
        return;
    // RefreshSaleTime compares positive seconds only, so -99 matches none of them and the label is
    // written anew.
    prevSaleTime = -99;
    RefreshSaleTime();
    // Must come before RefreshLimitLine, which may append its line to the description. Without a
    // fresh text the line would be added once more each time the entry is enabled.
    RefreshText();
    RefreshPrice();  // the store may have named its prices only since
    RefreshLimitLine();
}

int ShopItem::BoughtInPeriod() const {
    // A negative count is read as nothing bought.
    return std::max(0, User::instance->GetPeriodProduct(csvData->productId));
}

// The bonus holds as long as the count kept under the product's id is 0. Badge, text and reward
// icons all follow this test.
bool ShopItem::HasFirstBonus() const {
    return !csvData->rewardsOnePlusOneForDia.empty() &&
           User::instance->GetQuestCount(csvData->productId) == 0;
}

bool ShopItem::LacksPower() const {
    return csvData->achievePower > 0 &&
           User::instance->GetCharacterPowers().best5 < csvData->achievePower;
}

bool ShopItem::LacksSummonLevel() const {
    return csvData->needSummonLevel > User::instance->userInfo->summonLevelWeapon;
}

bool ShopItem::IsChapterLocked() const {
    return User::instance->userInfo->clearedChapterNum < csvData->needChapterNum;
}

void ShopItem::SetData(const ShopCsvData& row) {
    // The widgets are gathered once and reused for later rows.
    if (items.empty() && itemParent)
        items = ListEntries::Of<Item>(*itemParent);
    // The refreshes below read this row, so it has to be set first.
    csvData = &row;
    RefreshBadge();
    textName->text = row.name;
    RefreshNotice();
    RefreshText();
    RefreshItemIcons();
    RefreshPrice();
    RefreshPicture();
    RefreshLimitLine();
}

void ShopItem::RefreshPicture() {
    SpriteLibrary& sprites = SpriteLibrary::Shared();
    // A picture named after the product takes the place of the icon. Without one, or without a
    // widget for it, the icon is shown.
    const Sprite* hero = imageHero ? sprites.Find("UI/Still/pack-" + csvData->id1) : nullptr;
    SetShown(imageHero, hero);
    SetShown(imageIcon, !hero);
    if (hero)
        imageHero->sprite = hero;
    else if (imageIcon)
        imageIcon->sprite = sprites.Get("UI/ShopIcon/" + csvData->productId);
    if (imageWindow)
        imageWindow->color = TintOf(csvData->type1);
}

// A single reward needs no row of its own: it lies on the picture, which gets the room.
void ShopItem::ArrangeRewards(bool single) {
    if (!imageWindow)
        return;
    // With a single reward the window reaches from 10 to 150 instead of 94, and the name moves
    // from 93 down to 149. The list moves up from 168 to 82, onto the picture.
    float gained = single ? 56 : 0;
    auto place = [](SceneObject& part, float top, float height) {
        RectTransform& rect = *part.rect;
        // Offsets grow upwards, so distances from the top are negated. The horizontal offsets are
        // kept.
        rect.SetOffsetMax({rect.OffsetMax().x, -top});
        rect.SetOffsetMin({rect.OffsetMin().x, -top - height});
    };
    place(*imageWindow->object, 10, 84 + gained);
    place(*textName->object, 93 + gained, 28);
    place(*textDesc->object->Parent(), 120 + gained, 44);
    SceneObject& list = *itemParent->Parent()->Parent();
    place(list, single ? 82 : 168, 56);
    list.rect->SetAnchoredPosition({single ? -84.f : 0, list.rect->AnchoredPosition().y});
}

void ShopItem::RefreshBadge() {
    bool hot = csvData->flag == "hot";
    SetShown(imageHotNewBonus, HasFirstBonus() || hot || csvData->flag == "new");
    // If several badges apply, the first-purchase bonus wins over hot, and hot over new.
    if (imageHotNewBonus)
        imageHotNewBonus->sprite = HasFirstBonus() ? bonusBadge : hot ? hotBadge : newBadge;
}

void ShopItem::RefreshNotice() {
    if (csvData->priceType == PriceType::ad)
        RefreshAdTime();
    else if (iconNotice)
        iconNotice->SetNotice(User::instance->GetPurchasedProductCount(csvData->productId) <
                                  csvData->limitCount &&
                              (csvData->showNotice || csvData->weeklyIntIdx >= 0));
}

void ShopItem::RefreshAdTime() {
    if (iconNotice && csvData->productId == "dia_ad")
        iconNotice->SetNotice(BoughtInPeriod() < csvData->dayLimit);
}

void ShopItem::OnPurchaseAdProduct(const std::string& productId, int) {
    // The event reports purchases of other products too, so those are filtered out.
    if (csvData && csvData->priceType == PriceType::ad && productId == csvData->productId)
        RefreshAdTime();
}

void ShopItem::RefreshText() {
    bool tellsOfBonus = csvData->desc.empty() && HasFirstBonus();
    textDesc->text = tellsOfBonus ? LC("보석 1+1 지급 (1회 한정)") : csvData->desc;
    SetShown(textDesc, tellsOfBonus || !csvData->desc.empty());
}

void ShopItem::RefreshItemIcons() {
    if (!itemParent)
        return;
    const auto& rewards = HasFirstBonus() ? csvData->rewardsOnePlusOneForDia : csvData->rewards;
    // More than five rewards are set at a different spacing, and the list may then scroll.
    bool many = rewards.size() > 5;
    gridLayoutGroup->spacing.x = !many ? -53 : imageIcon ? -54 : isPackageItem ? -56 : -55;
    auto* scroll = gridLayoutGroup->object->Parent()->Parent()->GetComponent<ScrollRect>();
    if (scroll && (imageIcon || !isPackageItem))
        scroll->enabled = many;
    ArrangeRewards(rewards.size() == 1);
    // The widgets set the number shown: spare ones are emptied and hidden, while rewards beyond
    // the last widget do not appear.
    for (size_t i = 0; i < items.size(); ++i) {
        if (i < rewards.size())
            items[i]->SetReward(WithPlayerBonus(rewards[i]));
        else
            items[i]->SetNull();
        SetShown(items[i], i < rewards.size());
    }
}

void ShopItem::RefreshPrice() {
    const ShopCsvData& row = *csvData;
    bool ad = row.priceType == PriceType::ad;
    RefreshKey();
    // The text of an advertisement gets a fixed size below, which an active fitter would
    // overwrite.
    if (auto* fitter = textPrice->GetComponent<ContentSizeFitter>())
        fitter->enabled = !ad;
    SetShown(imagePriceIcon, IsPaidInGame(row.priceType));
    if (IsPaidInGame(row.priceType)) {
        // A dayLimit below 1 means no limit. The price is that of the next purchase, as it may
        // depend on how many were bought in the period; once the limit is reached a dash stands in
        // its place.
        bool left = row.dayLimit < 1 || BoughtInPeriod() < row.dayLimit;
        textPrice->text = left ? Amount(ShopRules::PriceStep(row, BoughtInPeriod())) : "-";
        imagePriceIcon->sprite = PriceIcon(row.priceType);
    } else if (row.priceType == PriceType::cash && StorePurchaseManager::instance) {
        textPrice->text = StorePurchaseManager::instance->GetLocalizedPriceString(
            row.productId, "₩" + Amount(ShopRules::PriceStep(row, 0)));
    } else if (ad) {
        textPrice->object->rect->SetSizeDelta({118, 40});
        textPrice->text = LC("광고 보기");
    }
}

void ShopItem::RefreshKey() {
    const Sprite* look = payButton;
    // Uses the same bound of one second as WatchAd, so the button looks ready exactly when a click
    // is not refused for the time. If the chosen sprite is missing, the present one stays.
    if (csvData->priceType == PriceType::ad)
        look = User::instance->GetRemainRewardAdTime() < 1 ? adButton : nextAdButton;
    if (look)
        buttonBuy->GetComponent<Image>()->sprite = look;
}

void ShopItem::RebuildPriceRow() { Layout::Rebuild(*buttonBuy->object->rect); }

void ShopItem::RefreshLimitLine() {
    const ShopCsvData& row = *csvData;
    auto showCounted = [&](const char* key, int limit, int bought) {
        // The limit is passed twice because the texts name it at the start and again after the
        // count: a limit of 3 with 1 bought ends in (1/3).
        ShowInfo(Format(LC(key), limit, bought, limit));
    };
    // The first rule that fits supplies the line, so a total limit hides a daily one, and a daily
    // one hides monthly and weekly ones.
    if (row.limitCount > 1)
        showCounted("{0}회만 구입 가능 ({1}/{2})", row.limitCount,
                    User::instance->GetPurchasedProductCount(row.productId));
    else if (row.limitCount == 1 && row.achievePower > 0)
        RefreshPower();
    else if (row.limitCount == 1)
        ShowInfo(Format(LC("{0}회만 구입 가능"), 1));
    else if (row.dayLimit >= 1)
        showCounted("1일 {0}회 구입 가능 ({1}/{2})", row.dayLimit, BoughtInPeriod());
    else if (row.monthlyLimit >= 1)
        showCounted("매월 {0}회 구입 가능 ({1}/{2})", row.monthlyLimit, BoughtInPeriod());
    else if (row.weeklyLimit >= 1)
        showCounted("매주 {0}회 구입 가능 ({1}/{2})", row.weeklyLimit, BoughtInPeriod());
    else if (row.weeklyIntIdx == 0)
        ShowInfo(LC("일요일만 1회 구입 가능"));
    else if (row.weeklyIntIdx == 6)
        ShowInfo(LC("토요일만 1회 구입 가능"));
    else if (row.needSummonLevel > 0)
        RefreshSummonLevel();
    else
        ShowInfo(IsRunningMembership(row) ? LC("구입 불가") : row.desc);
    if (IsRunningMembership(row))
        SetShown(textInfo, false);  // its tab reads the line, the player the cover
}

void ShopItem::RefreshPower() {
    // The required value is red while the player falls short and green once it is reached.
    ShowInfo(Format(LC(LacksPower() ? "전투력 <color=#ff0000>{0}</color> 필요"
                                    : "전투력 <color=#00ff00>{0}</color> 필요"),
                    NumberHelper::GetNumString(csvData->achievePower)));
}

void ShopItem::RefreshSummonLevel() {
    ShowInfo(Format(LC(LacksSummonLevel() ? "소환 레벨 <color=#ff0000>{0}</color> 필요"
                                          : "소환 레벨 <color=#00ff00>{0}</color> 필요"),
                    csvData->needSummonLevel));
}

void ShopItem::ShowInfo(const std::string& line) {
    // The line goes to its own label if there is one, otherwise below the description. A line
    // equal to the description is dropped, so the same words do not appear twice.
    std::string desc = textDesc->text;
    bool says = !line.empty() && line != desc;
    SetShown(textInfo, says);
    if (textInfo)
        textInfo->text = line;
    else if (says)
        textDesc->text = desc + "\n" + line;
}

// Counts to the end of a sale that runs for this player alone, from the date stored under the
// product id if there is one. The result is negative once the sale is over.
double ShopItem::SaleDaySecondsLeft() const {
    const User& user = *User::instance;
    const DateTimeOffset* own = user.userInfo->myDateTimes.Find(csvData->productId);
    return (PurchaseRules::OwnSaleEnd(*csvData, user.userInfo->createdDate,
                                      own ? std::optional(*own) : std::nullopt) -
            user.modServerTime)
        .TotalSeconds();
}

// A sale ends as soon as either the player's own period or the row's fixed dates are over. A
// saleDay of 0 means that there is no period of the player's own.
bool ShopItem::HasSaleEnded() const {
    return !IsSaleBySaleDay() ||
           !PurchaseRules::IsWithinDates(*csvData, User::instance->modServerTime);
}

bool ShopItem::IsSaleBySaleDay() const { return csvData->saleDay == 0 || SaleDaySecondsLeft() > 0; }

void ShopItem::RefreshSaleTime() {
    if (!csvData)
        return;
    DateTimeOffset now = User::instance->modServerTime;
    double left = 0;
    // A rotating package counts to the next change, whatever dates the row has. Next come the
    // fixed end and then the player's own period.
    if (!csvData->randomPackage.empty())
        left = ShopRules::SecondsToNextPackage(csvData->category, now);
    else if (auto end = PurchaseRules::SaleEnd(*csvData))
        left = (*end - now).TotalSeconds();
    else if (csvData->saleDay != 0)
        left = SaleDaySecondsLeft();
    // The upper bound keeps the value within the range of int, where converting a larger double
    // would be undefined.
    int seconds = int(std::clamp(left, 0.0, 2e9));
    // Runs each frame, but the exchange lets the label be rewritten only when the whole second has
    // changed.
    if (seconds <= 0 || std::exchange(prevSaleTime, seconds) == seconds)
        return;
    textSaleRemainTime->object->Parent()->SetActive(true);
    textSaleRemainTime->text = TimeHelper::GetTimeLocalStringSimple(seconds, true) +
                               (LocalizeManager::IsKorean() ? " 남음" : "");
}

void ShopItem::SetDarkCoverActive(bool value) {
    darkCover->SetActive(value);
    // A covered entry cannot be clicked, so the two are switched together.
    buttonBuy->interactable = !value;
}

void ShopItem::RefreshNeedChapter() {
    SetDarkCoverActive(IsChapterLocked());
    if (!IsChapterLocked())
        return;
    SetShown(textNeedChapter, true);
    SetShown(textRemainDay, false);
    SetShown(textRemainTime, false);
}

void ShopItem::SetSoldOut(bool value, int remainDay) {
    SetLimitSellout(value, Format(LC("{0}일 후 갱신됨"), remainDay));
    // Hides the line again that SetLimitSellout has just shown: with 0 days remaining the cover
    // stays, but no day of renewal is named.
    if (remainDay < 1 && !IsChapterLocked())
        SetShown(textRemainDay, false);
}

void ShopItem::SetLimitSellout(bool value, const std::string& text) {
    // The chapter lock has priority. Without this return, a call with false would lift its cover.
    if (IsChapterLocked())
        return;
    SetDarkCoverActive(value);
    SetShown(textRemainDay, value);
    if (!value)
        return;
    textRemainDay->text = text;
    SetShown(textNeedChapter, false);
    SetShown(textRemainTime, false);
}

void ShopItem::SetComplete() {
    textPrice->text = LC("구입완료");
    SetShown(imagePriceIcon, false);
    // Text and icon have just changed, so the row's layout is worked out again.
    RebuildPriceRow();
}

void ShopItem::ShowAni(float dur, float scale, float targetFlashAmount) {
    // Clears the flash of the children, inactive ones included, so the effect starts from a plain
    // state after the short delay.
    for (Graphic* graphic : object->GetComponentsInChildren<Graphic>(true))
        TweenVnExtension::SetFlashAmount(graphic, 0);
    VnDelayCallIgnoreTimescale(this, .033f, [=, this] {
        TweenVnExtension::DOSparkleDescendantsAndSelf(object,
                                                      {.duration = dur,
                                                       .scale = scale,
                                                       .targetFlashAmount = targetFlashAmount,
                                                       .ease = Ease::InOutQuad,
                                                       .ignoreTimeScale = true,
                                                       .maxScale = 1.15f});
    });
}

void ShopItem::ShowSelectSquashAni() {
    std::vector<SceneObject*> icons;
    for (Graphic* graphic : object->GetComponentsInChildren<Graphic>(true))
        if (graphic->Name() == "ImageIcon")
            icons.push_back(graphic->object);
    TweenVnExtension::DOSparkleDescendantsAndSelf(object,
                                                  {.duration = .18f,
                                                   .scale = 1.05f,
                                                   .squashOption = SquashOption::V,
                                                   .color = Color{1, 243 / 255.f, 164 / 255.f, 1},
                                                   .targetFlashAmount = .8f,
                                                   .ignoreTimeScale = true},
                                                  icons);
}

void ShopItem::OnClickBuy() {
    // A locked chapter ends the click silently, whereas the requirements below answer with a
    // message.
    if (!csvData || IsChapterLocked())
        return;
    if (LacksPower()) {
        AlertUI::Show("전투력이 부족합니다.");
    } else if (LacksSummonLevel()) {
        AlertUI::Show("소환 레벨이 부족합니다.");
    } else if (csvData->priceType == PriceType::ad) {
        WatchAd();
    } else if (csvData->priceType == PriceType::cash && HasSaleEnded()) {
        AlertUI::Show("더 이상 구입할 수 없습니다.");
        // Tells the listeners that this offer has run out, since the entry was still on show when
        // it was clicked.
        eventEndSale();
    } else if (csvData->priceType == PriceType::cash) {
        BuyFromStore(csvData->productId);
        RefreshNotice();
    } else if (IsPaidInGame(csvData->priceType)) {
        AskToPay();
    }
}

void ShopItem::WatchAd() {
    if (User::instance->GetRemainRewardAdTime() >= 1)
        AlertUI::Show("광고를 보려면 시간이 더 지나야 합니다.");
    else if (User::instance->HasAdRemovalInMail())
        PopupSimpleConfirm::instance->SetTitleAndDesc(
            LC("알림"), LC("우편함에 수령하지 않은 상품이 있습니다."), true,
            [] { GotoUtil::Instance->Goto_MailFrame(); });
    else
        WatchAdFor(this, csvData->productId,
                   [this](bool result) { RewardAdResultCallback(result); });
}

void ShopItem::RewardAdResultCallback(bool result) {
    if (!AcceptAdResult(result))
        return;
    PurchaseProduct(csvData->productId);
    CloseWait();
}

// Returns the message for the first obstacle, or null if there is none. Day limit and storage are
// tested before the price, so they hold for free products as well.
const char* ShopItem::WhyNotAffordable(int price) const {
    UserInfo& info = *User::instance->userInfo;
    const ShopCsvData& row = *csvData;
    if (row.dayLimit >= 1 && BoughtInPeriod() >= row.dayLimit)
        return "오늘은 더 이상 구입할 수 없습니다.";
    if (row.type1 == RewardType::equipment && IsEquipable(row.id1) &&
        GameConst::MaxEquipmentCount < info.GetUnequippedEquipmentCount() + row.amount1)
        return "장비 보관함에 빈칸이 부족합니다.";
    if (price < 1)
        return nullptr;
    const ShopRules::Coin* purse = ShopRules::PurseOf(row.priceType);
    // Compares with what is left after pledges, so currency set aside for a running purchase does
    // not count.
    return purse && Pledge::Spare(purse->field) < price ? purse->shortage : nullptr;
}

void ShopItem::AskToPay() {
    const ShopCsvData& row = *csvData;
    int price = ShopRules::PriceStep(row, BoughtInPeriod());
    if (const char* refusal = WhyNotAffordable(price))
        return AlertUI::Show(refusal);
    const Sprite* icon = PriceIcon(row.priceType);
    // The popup with the slider is for products without a total limit that have rewards and a
    // known purse. The others are bought one at a time through a plain question.
    if (ShopRules::PurseOf(row.priceType) && row.limitCount == 0 && !row.rewards.empty())
        return PopupShopConfirm::instance->SetItemAndPrice(row, row.name, price, icon);

    // Keeps just the product id, so the purchase does not depend on this entry still existing or
    // still showing the same row.
    auto buy = [productId = row.productId] {
        ShowWait();
        PurchaseProduct(productId, {}, {}, 1);
    };
    std::string question = Format(LC("{0}\n구입 하시겠습니까?"), row.name);
    if (row.rewards.empty())
        PopupConfirm::instance->SetTitleAndDescAndPrice(LC("상품 구입"), question, Amount(price),
                                                        icon, false, buy);
    else {
        std::vector<VEKReward> goods;
        for (const VEKReward& reward : row.rewards)
            goods.push_back(WithPlayerBonus(reward));
        PopupConfirm::instance->SetTitleItemAndDescAndPrice(LC("상품 구입"), question, goods[0],
                                                            Amount(price), icon, false, buy);
        // The first reward is already the popup's main item, so the rest follow separately. The
        // list has at least one element here, because empty rewards took the branch above.
        goods.erase(goods.begin());
        PopupConfirm::instance->ShowMoreItems(goods);
    }
}
