#pragma once

#include <span>
#include <string>
#include <vector>

#include "data/VEKReward.h"

class Random;

// One offer of the random shop.
struct RandomShopInfo {
    std::string productId;  // of the row that counts its purchases
    VEKReward reward;
    float rate = 0;
    int price = 0;  // in gems
};

// What each of the random shop's six slots may offer, and the draw.
namespace RandomShopPools {

using Pool = std::vector<RandomShopInfo>;
const std::vector<Pool>& All();

bool IsValidDraw(std::span<const int> idxs);
// The offer that a roll of 0 to 1 reaches; `previous` when it lies beyond all weights.
int Pick(const Pool& pool, float roll, int previous);
// One roll for each slot. What is no valid draw is first replaced by nine zeros.
void Draw(std::vector<int>& idxs, Random& random);

}  // namespace RandomShopPools
