/*
 * Declares the random shop's panel and its slots. The panel creates the slots, fills them from the
 * draw in the player's record and handles their buy buttons, while a slot merely holds its
 * widgets. Buying, resetting and attendance end in a refresh of the slots from that record.
 */
#pragma once

#include "ui/framework/widgets/NoticeObject.h"
#include "ui/items/Item.h"
#include "ui/shop/RandomShopPools.h"

// One slot of the random shop.
class RandomShopItem : public Component {
    COMPONENT(RandomShopItem, Component, item, buttonBuy, objectBuyed, textName, textPrice,
              iconNotice)
    REQUIRED(item, buttonBuy, objectBuyed, textName, textPrice, iconNotice)

    Ref<Item> item;
    Ref<Button> buttonBuy;
    // Covers the slot when its offer is sold out or never sold; its child signs tell which of the
    // two applies.
    Ref<SceneObject> objectBuyed;
    Ref<Label> textName, textPrice;
    Ref<NoticeChild> iconNotice;
};

// Six offers that are drawn anew each day, or for an advertisement. The draw is part of the
// player's record.
class RandomShopPanel : public Component {
    COMPONENT(RandomShopPanel, Component, buttonReset, textResetTime, noticeAdReset, noticeObject)
    REQUIRED(buttonReset, textResetTime, noticeAdReset, noticeObject)

    Ref<Button> buttonReset;
    Ref<Label> textResetTime;
    Ref<NoticeChild> noticeAdReset;
    Ref<NoticeObject> noticeObject;

    void ResetItems();
    void RefreshItems();
    void RefreshCountAndNotice();
    void OnClickBuy(int idx);
    void PurchaseProduct(const std::string& productId, const VEKReward& reward, int price,
                         const std::string& productName);
    void OnClickReset();
    void RewardAdResultCallback(bool result);
    void SetButtonInteractables(bool value);
    void OnAttendance() { ResetItems(); }

    void OnCreated() override;

private:
    // One entry for each pool, in the same order, so a position here is also the slot index of
    // OnClickBuy.
    std::vector<Ref<RandomShopItem>> randomShopItems;
};
