#pragma once

#include "ui/framework/BaseFrame.h"
#include "ui/items/Item.h"

class MakeEquipmentCsvData;

// Tells what a currency, an item or a recipe is. Each of its setters opens it.
class PopupItemInfo : public BaseFrame {
    COMPONENT(PopupItemInfo, BaseFrame, item, textTitle, textDesc, textCount)
    REQUIRED(item, textTitle, textDesc, textCount)

    Ref<Item> item;
    Ref<Label> textTitle, textDesc, textCount;

    void SetResource(VEKReward::Type rewardType);  // with what the player holds of it
    void SetEquipmentCsvData(const EquipmentCsvData& row, int count);

    // --- no caller in the game yet
    void SetMakeEquipmentCsvData(const MakeEquipmentCsvData& row);

private:
    void Open(const std::string& title, const std::string& desc, const std::string& held = "");
};
