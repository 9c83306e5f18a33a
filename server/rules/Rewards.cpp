/*
 * Builds rewards, checks them and writes them as JSON. Gear is the special case: `InPieces` turns
 * one reward into as many as its amount says, and `IsPayable` bounds that amount, which keeps the
 * list short. Both ask `IsGear`, so they agree on what is split.
 */
#include "server/rules/Rewards.h"

#include <algorithm>
#include <climits>

#include "data/Currencies.h"
#include "data/GameConst.h"
#include "data/tables/EquipmentCsvData.h"

namespace server {

VEKReward RewardOf(RewardType type, int64_t amount, std::string id) {
    // 3,000,000,000 goes this way, as it is above `INT_MAX`. This form has no place for the id,
    // which is dropped.
    if (amount > INT_MAX || amount < 0)
        return {type, double(amount)};
    return {type, int(amount), std::move(id)};
}

namespace {
constexpr int mostPieces = 1000;  // of gear in one mail

bool IsGear(const VEKReward& reward) {
    // An id without a row, such as the name of a rank, counts as gear. One whose row is not
    // equipable does not, and stays whole.
    auto row = EquipmentCsvData::dict.Find(reward.id);
    return reward.type == RewardType::equipment && (!row || (*row)->IsEquipable());
}
}  // namespace

// Gear with an amount of 3 becomes three rewards of 1, in the same place in the list. An amount of
// 0 leaves nothing, and a negative one is raised to 0, since as a `size_t` it would be enormous.
Rewards InPieces(const Rewards& rewards) {
    Rewards pieces;
    for (const VEKReward& reward : rewards)
        if (IsGear(reward))
            pieces.insert(pieces.end(), size_t(std::max(reward.amount, 0)),
                          RewardOf(reward.type, 1, reward.id));
        else
            pieces.push_back(reward);
    return pieces;
}

bool IsPayable(const VEKReward& reward) {
    using enum RewardType;
    // Freedom from advertisements, and one key or box of any kind.
    constexpr RewardType others[] = {adRemove, ticket, summonBox11, summonBox34};
    // These two are judged by `doubleAmount`, the others below by `amount`.
    if (reward.type == gold || reward.type == ingot)
        return reward.doubleAmount > 0;
    // The id has to be in the table or be one of the rank names.
    if (reward.type == equipment)
        return reward.amount > 0 && (!IsGear(reward) || reward.amount <= mostPieces) &&
               (EquipmentCsvData::dict.contains(reward.id) ||
                std::ranges::count(GameConst::EquipmentRankStrs, reward.id));
    return reward.amount > 0 &&
           (Currency::IsCounted(reward.type) || std::ranges::count(others, reward.type));
}

// There are no drones, costumes or second pass, and a box of any kind may be one for drones.
bool HasUse(RewardType type) {
    using enum RewardType;
    constexpr RewardType useless[] = {summonBox11,      summonBox34,   summonBox11Drone,
                                      summonBox34Drone, costumeTicket, moonTicket,
                                      missionCoin2};
    return std::ranges::count(useless, type) == 0;
}

Json RewardsJson(const Rewards& rewards) {
    Json list = Json::Array();
    for (const VEKReward& reward : rewards) {
        Json json = Json::Object({{"type", EnumName(reward.type)},
                                  {"amount", reward.amount},
                                  {"doubleAmount", reward.doubleAmount},
                                  {"subType", reward.subType},
                                  {"rewardTime", reward.rewardTime}});
        if (!reward.id.empty())
            json.Set("id", reward.id);
        list.Add(std::move(json));
    }
    return list;
}

}  // namespace server
