#pragma once

#include "ui/framework/BaseFrame.h"
#include "ui/shop/HotTimeItem.h"

// Tells of the server's hot times. It opens by itself when the game starts, on a new day and when
// they change.
class PopupHotTime : public BaseFrame {
    COMPONENT(PopupHotTime, BaseFrame, hotTimeItems, usedByPanel)

    std::vector<Ref<HotTimeItem>> hotTimeItems;
    bool usedByPanel = false;  // part of another screen: it neither opens nor takes the back key

    void SetHotTimeInfos();
    void AddBackButtonStack() override;
    void RemoveBackButtonStack() override;

    void OnCreated() override;

private:
    void Announce();
};
