/*
 * Sums up loot into one cell for each key, with gold kept apart in a cell of its own. Loot comes
 * from the stage view and from the result of the current battle, and both pass through OnLoot,
 * which separates gold from the rest. rewardDict holds the sums and rewardItemDict the cells under
 * the same keys. ResetRewards empties both together and hides the cells, which are then used
 * again.
 */
#include "ui/battle/CombatRewardPanel.h"

#include "battle/stage/StageSystem.h"
#include "battle/stage/StageView.h"
#include "data/tables/ChapterCsvData.h"
#include "engine/text/Format.h"
#include "player/SoldPiece.h"
#include "player/User.h"
#include "ui/items/PopupReward.h"

REGISTER_COMPONENT(CombatRewardPanel)

std::string CombatRewardPanel::GetKey(const VEKReward& reward) {
    using Type = VEKReward::Type;
    // Two different pieces of equipment get two cells by their ids, while rewards of any type not
    // listed here share one cell per type.
    bool named = reward.type == Type::equipment || reward.type == Type::costume ||
                 reward.type == Type::skill;
    return named ? reward.id : EnumName(reward.type);
}

void CombatRewardPanel::OnCreated() {
    instance = this;
    // This cell shows the gold and is also the template that GetRewardItem copies, so it has to be
    // found before any loot arrives.
    baseItem = rewardItemParent->GetComponentInChildren<RewardView>(true);
    baseItem->SetReward(VEKReward(VEKReward::Type::gold, 0), "");
    ResetRewards();
    StageSystem::instance->eventStartStage.Add(this, &CombatRewardPanel::OnStartStage);
    StageView::eventLoot.Add(this, &CombatRewardPanel::OnLoot);
    // A dungeon pays at its end; a sweep is none of this stage's business.
    User::instance->eventBattleResult.Add(
        this,
        [this](const ChapterCsvData& chapter, const std::vector<VEKReward>& gained, int, int, int) {
            if (&chapter == StageSystem::instance->currentChapterData)
                for (const VEKReward& reward : WithSales(gained))
                    if (!SoldPiece::Is(reward))
                        OnLoot(reward);
        });
}

// A dungeon pays when its run is over, and the next one may follow at once.
void CombatRewardPanel::OnStartStage(const ChapterCsvData& chapter) {
    // The sums survive only if the same dungeon row follows itself. A field stage, or a dungeon
    // with another row, starts from nothing.
    if (!chapter.IsChapterDungeon() || &chapter != StageSystem::instance->prevChapterData)
        ResetRewards();
}

void CombatRewardPanel::OnLoot(const VEKReward& reward) {
    if (reward.type == VEKReward::Type::gold)
        SetGold(gold + reward.doubleAmount);
    else
        AddRewards(reward);
}

void CombatRewardPanel::ResetRewards() {
    gold = 0;
    rewardItemDict.clear();
    rewardDict.clear();
    for (SceneObject* child : rewardItemParent->Children())
        child->SetActive(false);
    RefreshCount();
}

RewardView& CombatRewardPanel::GetRewardItem(const std::string& key) {
    // A new key gets an empty entry here, and the code below fills it through the reference.
    Ref<RewardView>& item = rewardItemDict[key];
    if (item)
        return *item;
    // Child 0 is the gold cell. It may be hidden too, but must not be taken for something else, so
    // the search starts at 1.
    for (int i = 1; i < rewardItemParent->ChildCount() && !item; ++i)
        if (!rewardItemParent->Child(i)->ActiveSelf())
            item = rewardItemParent->Child(i)->GetComponent<RewardView>();
    if (!item)
        item = &Instantiate(baseItem, rewardItemParent.Get());
    return *item;
}

void CombatRewardPanel::AddRewards(const VEKReward& reward) {
    std::string key = GetKey(reward);
    RewardView& item = GetRewardItem(key);
    auto known = rewardDict.find(key);
    if (known == rewardDict.end()) {
        rewardDict.Add(key, reward);
        item.SetReward(reward, "");
        // A hidden cell counts as free, so it has to be shown before the next key asks for one, or
        // both would share it.
        item.object->SetActive(true);
        RefreshCount();
        return;
    }
    // Both amounts are added up, so 3 and then 2 of a thing show as 5 in the same cell; the number
    // of kinds stays the same.
    known->second.amount += reward.amount;
    known->second.doubleAmount += reward.doubleAmount;
    item.SetReward(known->second, "");
}

// Takes the new total, not the gain; OnLoot does the adding.
void CombatRewardPanel::SetGold(double value) {
    gold = value;
    bool wasHidden = !baseItem->object->ActiveSelf();
    baseItem->object->SetActive(value != 0);
    if (value == 0)
        return;
    baseItem->SetReward(VEKReward(VEKReward::Type::gold, value), "");
    // Only the first gold adds a kind to the badge; later gold just changes the amount.
    if (wasHidden)
        RefreshCount();
}

void CombatRewardPanel::RefreshCount() {
    // Gold counts as one kind whatever its amount: three keys and some gold give 4.
    int count = int(rewardDict.size()) + (gold > 0 ? 1 : 0);
    textCount->object->Parent()->SetActive(count > 0);
    textCount->text = Format("{0:N0}", count);
    objectEmpty->SetActive(count == 0);
}
