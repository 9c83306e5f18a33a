#pragma once

#include "ui/framework/BaseFrame.h"
#include "ui/items/Item.h"

// Shows what staying in the game has earned, and when it pays again.
class PopupConnectingReward : public BaseFrame {
    COMPONENT(PopupConnectingReward, BaseFrame, rewardItemParent, textRewardTime, rewardItems)
    REQUIRED(rewardItemParent, textRewardTime)

    static inline Ref<PopupConnectingReward> instance;
    Ref<SceneObject> rewardItemParent;
    Ref<Label> textRewardTime;
    std::vector<Ref<Item>> rewardItems;  // none: all below `rewardItemParent`

    // Merges, fills and opens. What finds no slot is not shown.
    void SetRewards(const std::vector<VEKReward>& rewards, const std::string& prefix = "");
    void SetOffItems();
    void SetReward(const VEKReward& reward, const std::string& prefix, int idx);
    void SetEquipmentCsvData(const std::string& uniqueId, int count, int idx);

    void OnCreated() override;
    void OnDisabled() override;
};
