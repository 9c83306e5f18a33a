/*
 * Declares the popup that lists a summon kind's level rewards; SetType picks the kind and shows
 * it, and a static check lets other screens ask for a claimable reward without the popup.
 */
#pragma once

#include "data/enums/SummonType.h"
#include "ui/framework/BaseFrame.h"
#include "ui/framework/widgets/SlicedProgressBar.h"
#include "ui/items/Item.h"

// One reward for each summon level from 2 to 10, and the same last one for every level after.
class PopupSummonReward : public BaseFrame {
    COMPONENT(PopupSummonReward, BaseFrame, buttonGetReward, imageGauge, textTitle, textExp,
              textLevel, textGetReward, itemParent, iconNotice)
    REQUIRED(buttonGetReward, imageGauge, textTitle, textExp, textLevel, textGetReward, itemParent,
             iconNotice)

    Ref<Button> buttonGetReward;
    Ref<SlicedProgressBar> imageGauge;
    Ref<Label> textTitle, textExp, textLevel, textGetReward;
    Ref<SceneObject> itemParent, iconNotice;

    static bool CanClaim(SummonType summon);

    void SetType(SummonType newType);  // opens it
    void RefreshInfo();
    void OnClickGetReward();

    void OnCreated() override;
    void OnEnabled() override;

private:
    // Takes an index into the reward table, not a level: 0 is the reward for level 2.
    VEKReward RewardAt(int idx) const;

    SummonType type = SummonType::character;
    // One entry for each reward index, filled in OnCreated and needed by RefreshInfo.
    std::vector<Ref<Item>> rewardItems;
};
