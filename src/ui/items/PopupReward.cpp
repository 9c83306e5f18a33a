/*
 * Fills a fixed set of item slots with rewards and sizes the board to them; closing the popup
 * sends the shown rewards to CoinFlight. SetRewards takes the whole path: it empties the slots,
 * merges the list, fills them, opens, and only then starts the animations. Callers that go step by
 * step must keep the same order, because SetOnWithTitle calls Arrange, which sizes the board by
 * the slots that are active at that moment.
 */
#include "ui/items/PopupReward.h"

#include <algorithm>
#include <climits>
#include <functional>

#include "data/tables/EquipmentCsvData.h"
#include "engine/ui/Layout.h"
#include "player/SoldPiece.h"
#include "ui/framework/LocalizeString.h"
#include "ui/framework/UiSound.h"
#include "ui/items/CoinFlight.h"

REGISTER_COMPONENT(PopupReward)

namespace {
using Kind = VEKReward::Type;

// An id that the table lacks counts as not wearable, so MergeRewards adds up such pieces.
bool IsWearable(const VEKReward& reward) {
    auto* row = reward.type == Kind::equipment ? EquipmentCsvData::dict.Find(reward.id) : nullptr;
    return row && (*row)->IsEquipable();
}

// Only equipment, costumes and skills are told apart by id. Two rewards of gold match whatever
// their ids hold.
bool IsSameKind(const VEKReward& a, const VEKReward& b) {
    bool hasId = a.type == Kind::equipment || a.type == Kind::costume || a.type == Kind::skill;
    return a.type == b.type && (!hasId || a.id == b.id);
}

// An amount below 1 means that the number is kept in `doubleAmount`, which is how AddTo leaves a
// sum of money.
double Granted(const VEKReward& reward) {
    return reward.amount < 1 ? reward.doubleAmount : reward.amount;
}

void AddTo(VEKReward& sum, const VEKReward& more) {
    if (sum.type == Kind::gold || sum.type == Kind::ingot) {
        // An amount of 30 and a `doubleAmount` of 2.5 become a `doubleAmount` of 32.5. Setting
        // `amount` to 0 afterwards makes Granted read that sum when a third reward is added.
        sum.doubleAmount = Granted(sum) + Granted(more);
        sum.amount = 0;
    } else {
        // Added in 64 bits, since two large ints could overflow before the limit is applied. The
        // sum stops at INT_MAX.
        sum.amount = int(std::min<int64_t>(int64_t(sum.amount) + more.amount, INT_MAX));
    }
}

// Money grows to its amount while the player looks at it.
void CountUp(Item& item, const VEKReward& reward, const std::string& prefix) {
    if (!CoinFlight::IsCounted(reward.type))
        return;
    Tween::Make(
        .7f, ClockKind::real, [] {},
        [&item, reward, prefix](float way) {
            VEKReward part = reward;
            part.amount = int(reward.amount * double(way));
            part.doubleAmount *= way;
            // The end shows the reward itself and not a scaled copy, so rounding cannot leave it
            // short.
            item.SetReward(way < 1 ? part : reward, prefix);
        })
        .SetEase(Ease::OutCubic)
        .Link(item.object);
}
}  // namespace

std::vector<VEKReward> MergeRewards(const std::vector<VEKReward>& rewards, bool alsoWearables) {
    std::vector<VEKReward> merged;
    for (const VEKReward& reward : rewards) {
        auto same = std::ranges::find_if(
            merged, [&](const VEKReward& other) { return IsSameKind(reward, other); });
        // The first reward of a kind fixes its place: gold 5, a sword, gold 7 and the same sword
        // give gold 12, sword, sword. With `alsoWearables` the swords become one entry too.
        if (same == merged.end() || (!alsoWearables && IsWearable(reward)))
            merged.push_back(reward);
        else
            AddTo(*same, reward);
    }
    return merged;
}

std::vector<VEKReward> WithSales(std::vector<VEKReward> rewards) {
    // Stable, so kept and sold pieces each stay in the order in which they dropped. `firstSold` is
    // the end if nothing was sold, and then nothing is inserted below.
    auto firstSold = std::ranges::stable_partition(rewards, std::not_fn(SoldPiece::Is)).begin();
    int64_t ingots = 0;
    int stones = 0;
    for (auto sold = firstSold; sold != rewards.end(); ++sold) {
        auto [ingotPrice, stonePrice] = EquipmentCsvData::dict.at(sold->id)->GetSellPrice();
        ingots += ingotPrice;
        stones += stonePrice;
    }
    std::vector<VEKReward> sales;
    if (ingots > 0)
        sales.emplace_back(VEKReward::Type::ingot, double(ingots));
    if (stones > 0)
        sales.emplace_back(VEKReward::Type::extraction, stones);
    // The sales are gathered in a vector of their own because inserting into `rewards` invalidates
    // `firstSold`.
    rewards.insert(firstSold, sales.begin(), sales.end());
    return rewards;
}

void PopupReward::OnCreated() {
    instance = this;
    CollectSlots();
}

void PopupReward::CollectSlots() {
    // Slots that the layout names are kept; the search runs only where it names none.
    if (rewardItems.empty())
        for (Item* item : rewardItemParent->GetComponentsInChildren<Item>(true))
            rewardItems.emplace_back(item);
}

void PopupReward::OnFrame() {
    if (buttonClose)
        returnKey.Watch(*buttonClose);
}

void PopupReward::OnDisabled() {
    BaseFrame::OnDisabled();
    SetOffItems();
}

void PopupReward::SetRewards(const std::vector<VEKReward>& rewards, const std::string& prefix,
                             const Title& title, const std::string& rewardTitle) {
    // A slot left active from the last time would be counted by Arrange and make the board too
    // large.
    SetOffItems();
    std::vector<VEKReward> merged = MergeRewards(rewards);
    size_t shown = std::min(merged.size(), rewardItems.size());
    for (size_t i = 0; i < shown; ++i)
        rewardItems[i]->SetReward(merged[i], prefix);
    SetOnWithTitle(false, title);
    Layout::Rebuild(*object->rect);
    for (size_t i = 0; i < shown; ++i) {
        rewardItems[i]->ShowAppearAni(float(i) * .05f);
        CountUp(*rewardItems[i], merged[i], prefix);
    }
    if (objectMedal)
        objectMedal->SetActive(shown == 0 && !rewardTitle.empty());
    if (textRewardTitle) {
        textRewardTitle->object->SetActive(!rewardTitle.empty());
        textRewardTitle->text = rewardTitle.empty() ? "" : LC(rewardTitle);
    }
    UiSound::Play(&AudioClips::rewardSound);
}

void PopupReward::SetEarned(const std::vector<VEKReward>& rewards, const Title& title,
                            const std::string& rewardTitle) {
    // Arrange reads this flag while SetRewards opens the popup, so it holds for that call alone.
    // With a second title line the board keeps its normal size.
    isEarned = rewardTitle.empty();
    SetRewards(rewards, "", title, rewardTitle);
    isEarned = false;
}

void PopupReward::SetOff(bool _useCloseConfirm) {
    // Comes before the base closes the popup, because OnDisabled empties the slots and their state
    // and positions are needed here. A call while it is closing or hidden launches nothing.
    if (!offing && !IsHidden() && CoinFlight::instance)
        for (const Item* item : rewardItems)
            if (item && item->object->ActiveSelf() && item->vekReward)
                CoinFlight::instance->Launch(*item->vekReward, item->imageIcon->Position());
    BaseFrame::SetOff(_useCloseConfirm);
}

void PopupReward::SetOffItems() {
    for (Item* item : rewardItems)
        if (item && item->object->ActiveSelf()) {
            item->SetNormalColor();
            item->object->SetActive(false);
        }
    if (objectMedal)
        objectMedal->SetActive(false);
    if (textRewardTitle)
        textRewardTitle->object->SetActive(false);
}

Item* PopupReward::Slot(int idx) const {
    // A negative index turns into a huge size_t and fails the same test as one past the end.
    // Callers get null and do nothing.
    return size_t(idx) < rewardItems.size() ? rewardItems[size_t(idx)].Get() : nullptr;
}

void PopupReward::SetReward(const VEKReward& reward, const std::string& prefix, int idx) {
    if (Item* slot = Slot(idx)) {
        slot->SetReward(reward, prefix);
        slot->ShowAppearAni(0);
    }
}

void PopupReward::SetEquipmentCsvData(const std::string& uniqueId, int count, int idx) {
    if (Item* slot = Slot(idx)) {
        slot->SetEquipmentCsvData(uniqueId, count);
        slot->object->SetActive(true);
    }
}

void PopupReward::Arrange() {
    if (!board)
        return;
    const Item* only = nullptr;
    int shown = 0;
    // `only` keeps the first active slot, and is used just when it is the single one.
    for (const Item* item : rewardItems)
        if (item && item->object->ActiveSelf() && ++shown == 1)
            only = item;
    bool isChange = shown == 1 && only->vekReward && CoinFlight::IsCounted(only->vekReward->type);
    board->Fit(rewardItems, isEarned && isChange);
}

void PopupReward::SetOnWithTitle(bool _useCloseConfirm, const Title& title) {
    Arrange();
    returnKey.LookAgain();
    SetOn(_useCloseConfirm);
    if (textTitle)
        textTitle->text = title.value_or(LC("보상 획득"));
}
