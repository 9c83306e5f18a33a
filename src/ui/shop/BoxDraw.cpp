/*
 * Rolls the contents of treasure boxes and sums them into reward lines. Open picks the slots of
 * each box, GetOneBoxReward turns a slot into a concrete reward, and Merge adds it to the lines so
 * far. The rolls come from one shared generator, so adding or moving one changes the results of
 * those after it.
 */
#include "ui/shop/BoxDraw.h"

#include "core/collections/ListExtensions.h"
#include "data/tables/EquipmentCsvData.h"
#include "data/tables/TreasureBoxCsvData.h"
#include "engine/base/Random.h"
#include "ui/shop/ShopItem.h"

namespace BoxDraw {

namespace {

RewardType OneOf(std::initializer_list<RewardType> kinds) {
    return kinds.begin()[Random::rules.Range(0, int(kinds.size()))];
}

// A slot without an id gives the piece that stands at the box's place among those of a kind.
void ChoosePiece(VEKReward& reward, int boxIdx) {
    using Kind = EquipmentCsvData::Type;
    // Has to be chosen before the type is overwritten below. `boxIdx` must be a valid place in the
    // list of each kind that can come up.
    Kind kind = reward.type == RewardType::drone       ? Kind::leather
                : reward.type == RewardType::amplifier ? Kind::shield
                                                       : Kind(Random::rules.Range(0, 6));
    reward.type = RewardType::equipment;
    reward.id = EquipmentCsvData::typeListDict.at(kind).at(boxIdx)->uniqueId;
}

void GetOneBoxReward(std::vector<VEKReward>& lines, const VEKReward& slot, int boxIdx,
                     double goldUp) {
    using enum RewardType;
    VEKReward reward = slot.Draw();
    if (reward.amount == 0 && reward.doubleAmount == 0)
        return;
    switch (reward.type) {
        case gold:
        case ingot:
            // An amount of 200 with `goldUp` 25 becomes 250 in the big amount; the small one is
            // then cleared so that it isn't counted twice.
            reward.doubleAmount =
                (reward.amount >= 1 ? reward.amount : reward.doubleAmount) * (100 + goldUp) / 100;
            reward.amount = 0;
            break;
        case equipment:
        case drone:
        case amplifier:
            if (reward.id.empty())
                ChoosePiece(reward, boxIdx);
            break;
        case ticket:
            reward.type = OneOf({arcadeTicket, vrTicket, dungeonTicket, defenseTicket, bossTicket});
            break;
        case summonBox11:
            reward.type =
                OneOf({summonBox11Equipment, summonBox11Drone, summonBox11, summonBox11Character});
            break;
        case summonBox34:
            reward.type =
                OneOf({summonBox34Equipment, summonBox34Drone, summonBox34, summonBox34Character});
            break;
        default:
            break;
    }
    Merge(lines, reward);
}

}  // namespace

// A box of 7 rewards gives 42, which makes 294 rewards; a count of 0 is taken as 1 and gives 300.
int MostBoxes(const TreasureBoxCsvData& box) { return mostAtOnce / std::max(1, box.count); }

std::vector<VEKReward> Open(const TreasureBoxCsvData& box, int boxIdx, int count, double goldUp) {
    std::vector<VEKReward> lines, slots = box.rewards;
    for (int opened = 0; opened < count; ++opened) {
        if (boxIdx != diaBoxIdx) {
            // Shuffling and then taking from the front means that no slot pays twice within one
            // box; the next box shuffles again.
            ListExtensions::Shuffle(slots);
            for (int i = 0; i < std::min(std::max(1, box.count), int(slots.size())); ++i)
                GetOneBoxReward(lines, slots[i], boxIdx, goldUp);
            continue;
        }
        float roll = Random::rules.Range(0.f, 100.f), sum = 0;
        // Adds up the rates until the sum passes the roll: 12 gets past 5 and 10 and stops at 20,
        // the third slot. The rates go by slot, so this branch must leave the slots unshuffled.
        for (size_t i = 0; i < std::min(DiaBoxRates.size(), slots.size()); ++i)
            if (roll < (sum += DiaBoxRates[i])) {
                GetOneBoxReward(lines, slots[i], boxIdx, goldUp);
                break;
            }
    }
    return lines;
}

void Merge(std::vector<VEKReward>& lines, const VEKReward& reward) {
    // Equipment and skills share a line only under the same id, other kinds by type alone.
    bool named = reward.type == RewardType::equipment || reward.type == RewardType::skill;
    auto line = std::ranges::find_if(lines, [&](const VEKReward& other) {
        return other.type == reward.type && (!named || other.id == reward.id);
    });
    if (line == lines.end() ||
        (reward.type == RewardType::equipment && ShopItem::IsEquipable(reward.id))) {
        lines.push_back(reward);
        return;
    }
    line->amount += reward.amount;
    line->doubleAmount += reward.doubleAmount;
}

}  // namespace BoxDraw
