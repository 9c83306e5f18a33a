#pragma once

#include "engine/scene/SceneObject.h"

// The red dots of the shop's door: an advertisement to watch, today's weekly product, the product
// of an event.
class ShopNotice : public Component {
    COMPONENT(ShopNotice, Component, noticeButton, noticeEventProduct, noticeWeekly, noticeAd)
    REQUIRED(noticeButton, noticeEventProduct, noticeWeekly, noticeAd)

    Ref<SceneObject> noticeButton, noticeEventProduct, noticeWeekly, noticeAd;

    void RefreshNotice();
    void OnPurchaseProduct(const std::string&, int) { RefreshNotice(); }
    void OnAttendance() { RefreshNotice(); }

    void OnCreated() override;
    void OnFrame() override;

private:
    bool isWaitingForAd = false;
};
