#pragma once

#include "ui/framework/widgets/NoticeObject.h"
#include "ui/shop/ShopItem.h"

// A tab of the shop: the cards of one category, and which of them are on offer or sold out.
class ShopPanel : public Component {
    COMPONENT(ShopPanel, Component, category, shopItemParent, noticeObject, buttonRefund,
              objectSoldOut)
    REQUIRED(shopItemParent, noticeObject)

    ShopCsvData::Category category = ShopCsvData::Category::hotNew;
    Ref<SceneObject> shopItemParent;  // its first card is the pattern of the others
    Ref<NoticeObject> noticeObject;
    Ref<Button> buttonRefund;
    Ref<SceneObject> objectSoldOut;
    Ref<ShopItem> currentShopItem;

    void RefreshShopItems();
    void SetLanguage();
    void OnClickRefund();
    void OnClickShopItem(ShopItem& card);
    void OnPurchaseProduct(const std::string&, int) { RefreshShopItems(); }
    void OnAttendance() { RefreshShopItems(); }

    void OnCreated() override;
    void OnEnabled() override { RefreshShopItems(); }  // bonuses and dates may have moved on
    void OnFirstRun() override;

private:
    std::vector<std::pair<const ShopCsvData*, Ref<ShopItem>>> cards;
};
