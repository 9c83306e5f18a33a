#pragma once

#include "engine/ui/Label.h"
#include "ui/framework/BaseFrame.h"

class SummonRateCsvData;

// The chances of one rank letter at the first six summon levels.
class SummonRateItem : public Component {
    COMPONENT(SummonRateItem, Component, textRank, textRates)
    REQUIRED(textRank, textRates)

    Ref<Label> textRank;
    std::vector<Ref<Label>> textRates;

    void SetItem(const SummonRateCsvData& row);
};

// The table of equipment's chances by rank letter.
class PopupSummonRateInfo : public BaseFrame {
    COMPONENT(PopupSummonRateInfo, BaseFrame, itemParent)
    REQUIRED(itemParent)

    Ref<SceneObject> itemParent;

    void OnCreated() override;
};
