#pragma once

#include "engine/ui/Slider.h"
#include "ui/framework/BaseFrame.h"
#include "ui/items/Item.h"

// Asks how many boxes of one kind to open, and opens them once the server has answered.
class PopupTreasureBox : public BaseFrame {
    COMPONENT(PopupTreasureBox, BaseFrame, textName, textDesc, textPrice, textPriceSubRank,
              textPriceTitle, sliderCount, item, imagePriceIcon, dontClose)
    REQUIRED(textName, textDesc, textPrice, textPriceSubRank, textPriceTitle, sliderCount, item,
             imagePriceIcon)

    Ref<Label> textName, textDesc, textPrice, textPriceSubRank, textPriceTitle;
    Ref<Slider> sliderCount;
    Ref<Item> item;
    Ref<Image> imagePriceIcon;
    bool dontClose = false;

    void SetItemAndPrice(const EquipmentCsvData& row, int _maxCount, const Sprite* spritePriceIcon,
                         bool _useCloseConfirm = false, std::function<void()> _confirmFunc = {});
    void OnChangeCount(float value);
    void OnClickConfirm() override;
    void SetOff(bool _useCloseConfirm) override;
    using BaseFrame::SetOff;

    // A batch: boxes of several kinds are opened, and one popup shows all that they gave.
    void GetBoxRewardStart() { rewardsForPopup.clear(); }
    void GetBoxReward(const EquipmentCsvData& row, int boxes);
    void GetBoxRewardEnd(int boxes);

    void OnCreated() override;

private:
    const EquipmentCsvData* csvData = nullptr;
    std::function<void()> confirmFunc;
    int count = 1, maxCount = 1;
    std::vector<VEKReward> rewardsForPopup;
};
