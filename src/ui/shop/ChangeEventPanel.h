#pragma once

#include "ui/framework/widgets/NoticeObject.h"
#include "ui/shop/ChangeEventItem.h"

// The page of an exchange event: the player's event coins, the event's dates and its offers.
class ChangeEventPanel : public Component {
    COMPONENT(ChangeEventPanel, Component, changeEventParent, noticeObjectChild, textEventCoin,
              textDate, eventType, contentsViewport)
    REQUIRED(changeEventParent, textEventCoin, textDate)

    Ref<SceneObject> changeEventParent;  // its first offer is the pattern of the others
    Ref<NoticeObject> noticeObjectChild;
    Ref<Label> textEventCoin, textDate;
    ServerEventType eventType = ServerEventType::changeEvent;
    Ref<RectTransform> contentsViewport;

    void OnUpdateUserInfoInt(const std::string& key, int value);
    void OnServerEvents();
    void OnResizeScreen();

    void OnCreated() override;
    void OnFirstRun() override;

private:
    std::vector<Ref<ChangeEventItem>> changeEventItems;
};
