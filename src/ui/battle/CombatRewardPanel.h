#pragma once

#include <string>

#include "core/collections/OrderedMap.h"
#include "data/VEKReward.h"
#include "engine/ui/Label.h"
#include "ui/framework/RewardView.h"

class ChapterCsvData;

// What the party has won in this stage, or in all runs of a dungeon that it repeats: gold first,
// then a cell for each kind of thing.
class CombatRewardPanel : public Component {
    COMPONENT(CombatRewardPanel, Component, rewardItemParent, textCount, objectEmpty, rectTransform)
    REQUIRED(rewardItemParent, textCount, objectEmpty)

    static inline Ref<CombatRewardPanel> instance;
    Ref<SceneObject> rewardItemParent;  // its first child is the gold
    Ref<Label> textCount;               // on a badge of its own
    Ref<SceneObject> objectEmpty;
    Ref<RectTransform> rectTransform;  // the power saver borrows it
    Ref<RewardView> baseItem;
    double gold = 0;
    OrderedMap<std::string, Ref<RewardView>> rewardItemDict;
    OrderedMap<std::string, VEKReward> rewardDict;

    // Things by their id, everything else by its kind.
    static std::string GetKey(const VEKReward& reward);

    void ResetRewards();
    void AddRewards(const VEKReward& reward);
    void SetGold(double value);

    void OnCreated() override;

private:
    void OnStartStage(const ChapterCsvData& chapter);
    void OnLoot(const VEKReward& reward);
    RewardView& GetRewardItem(const std::string& key);
    void RefreshCount();
};
