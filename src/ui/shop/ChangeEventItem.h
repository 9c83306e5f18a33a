#pragma once

#include "data/tables/ChangeEventCsvData.h"
#include "ui/framework/widgets/NoticeChild.h"
#include "ui/items/Item.h"

// One offer of an exchange event. The server counts those that have a limit, as a product of the
// shop; coins and reward change hands on the device.
class ChangeEventItem : public Component {
    COMPONENT(ChangeEventItem, Component, buttonGet, item, textPriceTitle, textPrice, textCount,
              textSoldOut, coverSoldOut, noticeChild, imageTicket)
    REQUIRED(buttonGet, item, textPriceTitle, textPrice, textCount, textSoldOut, coverSoldOut)

    Ref<Button> buttonGet;
    Ref<Item> item;
    Ref<Label> textPriceTitle, textPrice, textCount;
    Ref<SceneObject> textSoldOut, coverSoldOut;
    Ref<NoticeChild> noticeChild;
    Ref<Image> imageTicket;  // takes the colour of the reward

    void SetCsvData(const ChangeEventCsvData& row, ServerEventType type);
    bool IsSoldOut() const;
    void RefreshNotice();
    void RefreshSoldOut();
    void OnClickGet();
    void GetFunc(int resource, VEKReward::Type resourceType, const std::string& resourceAlert,
                 std::function<void(int)> changeCallbackFunc);
    void ChangeByEventCoin(int count);
    static std::string GetRewardKoStr(const ChangeEventCsvData& row);
    void SetButtonInteractables(bool interactable) { buttonGet->interactable = interactable; }
    void OnUpdateUserInfoInt(const std::string& key, int value);
    void OnAttendance();

    void OnCreated() override;

private:
    int TotalUses() const;
    int UsesToday() const;
    std::string CountText() const;

    const ChangeEventCsvData* csvData = nullptr;
    ServerEventType eventType = ServerEventType::none;
};
