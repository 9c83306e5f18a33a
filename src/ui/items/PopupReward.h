#pragma once

#include <optional>
#include <string>
#include <vector>

#include "ui/framework/BaseFrame.h"
#include "ui/framework/widgets/ReturnKey.h"
#include "ui/items/Item.h"
#include "ui/items/RewardBoard.h"

// Rewards of one kind as one, in the order in which the kinds come. Every piece to wear stays by
// itself, unless told otherwise.
std::vector<VEKReward> MergeRewards(const std::vector<VEKReward>& rewards,
                                    bool alsoWearables = false);
// Puts the pieces that were sold as they dropped last, and before them what that brought.
std::vector<VEKReward> WithSales(std::vector<VEKReward> rewards);

// Shows what the player has just been given; granting it is the caller's work.
//
//     PopupReward::instance->SetRewards(rewards, "", title);
class PopupReward : public BaseFrame {
    COMPONENT(PopupReward, BaseFrame, rewardItemParent, textTitle, textRewardTitle, rewardItems,
              objectMedal, board)
    REQUIRED(rewardItemParent)
    using Title = std::optional<std::string>;  // translated already; none: "보상 획득"

    static inline Ref<PopupReward> instance;
    Ref<SceneObject> objectMedal;  // stands in for the rewards when a title is all there is
    Ref<SceneObject> rewardItemParent;
    Ref<Label> textTitle, textRewardTitle;
    std::vector<Ref<Item>> rewardItems;  // none: all below `rewardItemParent`
    Ref<RewardBoard> board;              // none: it always has the same size

    // Merges, fills and opens. `rewardTitle` is the key of a second line. What finds no slot is
    // not shown.
    void SetRewards(const std::vector<VEKReward>& rewards, const std::string& prefix = "",
                    const Title& title = {}, const std::string& rewardTitle = "");

    // The same for what a quest has earned: a few coins need no more than a small board.
    void SetEarned(const std::vector<VEKReward>& rewards, const Title& title,
                   const std::string& rewardTitle);

    // Step by step: empty the slots, fill them, open.
    void SetOffItems();
    void SetReward(const VEKReward& reward, const std::string& prefix, int idx);
    void SetEquipmentCsvData(const std::string& uniqueId, int count, int idx);
    void SetOnWithTitle(bool _useCloseConfirm, const Title& title = {});

    // What the screen's header counts flies there.
    void SetOff(bool _useCloseConfirm) override;
    using BaseFrame::SetOff;

    void OnCreated() override;
    void OnFrame() override;
    void OnDisabled() override;

protected:
    void CollectSlots();     // for a popup of this kind that is not `instance`
    virtual void Arrange();  // once it is known what is shown

private:
    Item* Slot(int idx) const;

    bool isEarned = false;
    ReturnKey returnKey;
};
