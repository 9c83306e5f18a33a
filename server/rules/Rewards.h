#pragma once

#include <vector>

#include "core/io/Json.h"
#include "data/VEKReward.h"

namespace server {

using Rewards = std::vector<VEKReward>;

// An amount beyond 32 bits stands in `doubleAmount` alone.
VEKReward RewardOf(RewardType type, int64_t amount, std::string id = {});

// Whether the game has something to give for it when a mail is claimed.
bool IsPayable(const VEKReward& reward);

// Whether players can do anything with it.
bool HasUse(RewardType type);

// The game gives one piece of gear for each reward, whatever its amount.
Rewards InPieces(const Rewards& rewards);

Json RewardsJson(const Rewards& rewards);

}  // namespace server
