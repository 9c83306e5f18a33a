#pragma once

#include <functional>

#include "data/tables/ShopCsvData.h"
#include "engine/ui/Button.h"
#include "engine/ui/GridLayoutGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "ui/framework/PopupWaitPanel.h"
#include "ui/framework/widgets/NoticeChild.h"
#include "ui/items/Item.h"

// The card of one product, with the button that buys it. Its tab decides whether it shows and
// whether it is sold out. The purchase itself, for every screen, is in ShopPurchase.cpp.
class ShopItem : public Component {
    COMPONENT(ShopItem, Component, imageIcon, textName, textInfo, textDesc, textPrice,
              textRemainTime, textSaleRemainTime, imagePriceIcon, imageSelected, iconNotice,
              darkCover, imageHotNewBonus, textNeedChapter, textRemainDay, buttonBuy, itemParent,
              gridLayoutGroup, items, isPackageItem, hotBadge, newBadge, bonusBadge, adButton,
              nextAdButton, payButton, imageWindow, imageHero)
    REQUIRED(textName, textDesc, textPrice, textSaleRemainTime, imagePriceIcon, darkCover,
             textNeedChapter, textRemainDay, buttonBuy)
    using Action = std::function<void()>;

    Ref<Image> imageIcon;
    Ref<Image> imageWindow;  // behind the icon, in the colour of the first reward
    Ref<Image> imageHero;    // in the icon's place when a hero's pieces are the first reward
    Ref<Label> textName, textInfo, textDesc, textPrice, textRemainTime;
    Ref<Label> textSaleRemainTime;  // its parent shows while a sale runs out
    Ref<Image> imagePriceIcon, imageSelected;
    Ref<NoticeChild> iconNotice;
    Ref<SceneObject> darkCover;
    Ref<Image> imageHotNewBonus;
    Ref<Label> textNeedChapter, textRemainDay;
    Ref<Button> buttonBuy;
    Ref<SceneObject> itemParent;
    Ref<GridLayoutGroup> gridLayoutGroup;
    std::vector<Ref<Item>> items;  // none: all below `itemParent`
    bool isPackageItem = false;
    const Sprite *hotBadge = nullptr, *newBadge = nullptr, *bonusBadge = nullptr;
    const Sprite *adButton = nullptr, *payButton = nullptr;
    const Sprite* nextAdButton = nullptr;  // while the next advertisement is not due

    const ShopCsvData* csvData = nullptr;
    Event<ShopItem&> eventOnClick;
    Event<> eventEndSale;

    // --- buying
    // The wait panel while an advertisement's purchase is under way. It ends with its game, as the
    // purchase does.
    static inline Ref<PopupWaitPanel> rewardHttpWait;
    // Has the server record the purchase, then grants, takes the price and shows the result. Of a
    // product without rewards all that is left to the success callback. A count of 0 buys one.
    static void PurchaseProduct(const std::string& productId, const std::string& rawreceipt = {},
                                const std::string& transactionID = {}, int count = 0,
                                Action successCallbackForNonCash = {}, Action finalCallback = {});
    static void BuyFromStore(const std::string& productId);  // for money, behind the wait panel
    static void OnFailPurchase();
    static std::string GetCategoryKoStr(ShopCsvData::Category category);
    static bool IsEquipable(const std::string& uniqueId);  // also the letters of a rank

    void OnClickBuy();
    void RewardAdResultCallback(bool result);

    // --- what it shows
    void SetData(const ShopCsvData& row);
    void RefreshSaleTime();
    void RefreshPower();
    void RefreshSummonLevel();
    void RefreshAdTime();
    void RefreshText();
    void RefreshItemIcons();
    void OnPurchaseAdProduct(const std::string& productId, int count);
    void SetDarkCoverActive(bool value);
    void SetSoldOut(bool value, int remainDay);
    void SetLimitSellout(bool value, const std::string& text);
    bool IsSaleBySaleDay() const;
    bool IsChapterLocked() const;
    void ShowAni(float dur, float scale, float targetFlashAmount);

    void OnCreated() override;
    void OnEnabled() override;
    void OnFirstRun() override { RebuildPriceRow(); }
    void OnFrame() override;

    // --- no caller in the game yet
    void RefreshNeedChapter();
    void SetComplete();
    void ShowSelectSquashAni();

private:
    int BoughtInPeriod() const;
    bool HasFirstBonus() const;
    bool LacksPower() const;
    bool LacksSummonLevel() const;
    double SaleDaySecondsLeft() const;
    bool HasSaleEnded() const;  // the card may not have noticed yet
    void RefreshPicture();
    void ArrangeRewards(bool single);
    void RefreshBadge();
    void RefreshNotice();
    void RefreshPrice();
    void RefreshKey();
    void RefreshLimitLine();
    void ShowInfo(const std::string& line);
    void RebuildPriceRow();
    void WatchAd();
    const char* WhyNotAffordable(int price) const;
    void AskToPay();

    int prevSaleTime = -99;
};
