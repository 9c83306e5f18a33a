/*
 * Opens when PlayerView reports rewards for staying connected, and lays them out in a fixed set of
 * slots. SetRewards does the whole round, from clearing the slots to their animation. SetReward
 * and SetEquipmentCsvData fill a single slot and leave opening to the caller.
 */
#include "ui/quests/PopupConnectingReward.h"

#include "engine/ui/Layout.h"
#include "player/PlayerView.h"
#include "ui/framework/ListEntries.h"
#include "ui/framework/LocalizeString.h"
#include "ui/items/PopupReward.h"

REGISTER_COMPONENT(PopupConnectingReward)

void PopupConnectingReward::OnCreated() {
    instance = this;
    if (rewardItems.empty())
        rewardItems = ListEntries::Of<Item>(*rewardItemParent);
    PlayerView::eventConnectingRewards.Add(
        this, [this](const std::vector<VEKReward>& rewards) { SetRewards(rewards); });
}

void PopupConnectingReward::OnDisabled() {
    BaseFrame::OnDisabled();
    SetOffItems();
}

void PopupConnectingReward::SetRewards(const std::vector<VEKReward>& rewards,
                                       const std::string& prefix) {
    SetOffItems();
    std::vector<VEKReward> merged = MergeRewards(rewards, true);
    // The cut comes after the merge, so rewards that were joined take up one slot between them. Of
    // 8 left for 6 slots, the last two go.
    if (merged.size() > rewardItems.size())
        merged.erase(merged.begin() + std::ssize(rewardItems), merged.end());
    for (size_t i = 0; i < merged.size(); ++i)
        rewardItems[i]->SetReward(merged[i], prefix);
    textRewardTime->text = Format(LC("{0}분 접속 유지시 다음 보상 획득 가능"), 60);
    RectTransform& board = *rewardItemParent->Parent()->rect;
    // Up to three rewards fit the narrow board, four or more get the wide one; the height stays.
    board.SetSize({merged.size() < 4 ? 520.f : 760.f, board.Size().y});
    SetOn();
    // The slots need their final places before they start to appear.
    Layout::Rebuild(*object->rect);
    for (size_t i = 0; i < merged.size(); ++i)
        rewardItems[i]->ShowAppearAni(float(i) * .05f);
}

void PopupConnectingReward::SetOffItems() {
    for (Item* item : rewardItems)
        if (item) {
            item->SetNormalColor();
            item->object->SetActive(false);
        }
}

void PopupConnectingReward::SetReward(const VEKReward& reward, const std::string& prefix, int idx) {
    // An idx beyond the slots throws, and so does a negative one, which turns into a huge size_t.
    Item& slot = *rewardItems.at(size_t(idx));
    slot.SetReward(reward, prefix);
    slot.ShowAppearAni(0);
}

void PopupConnectingReward::SetEquipmentCsvData(const std::string& uniqueId, int count, int idx) {
    Item& slot = *rewardItems.at(size_t(idx));
    slot.SetEquipmentCsvData(uniqueId, count);
    slot.object->SetActive(true);
}
