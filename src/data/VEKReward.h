#pragma once

#include <string>
#include <vector>

#include "data/enums/RewardType.h"
#include "engine/base/Fields.h"

// One reward as the whole game passes it on: a kind, an amount and, for kinds that name an item,
// its id. Amounts beyond 32 bits (gold, ingots) stand in `doubleAmount` alone, with `amount` 0.
class VEKReward {
public:
    FIELDS(VEKReward, type, amount, doubleAmount, id, subType, rewardTime, amountArray, rateArray)
    using Type = RewardType;

    VEKReward() = default;
    VEKReward(Type type, int amount, std::string id = {}, int subType = 0, int rewardTime = 0)
        : type(type),
          amount(amount),
          doubleAmount(amount),
          id(std::move(id)),
          subType(subType),
          rewardTime(rewardTime) {}
    VEKReward(Type type, double doubleAmount) : type(type), doubleAmount(doubleAmount) {}
    VEKReward(Type type, std::vector<int> amounts, std::vector<float> rates)
        : type(type), amountArray(std::move(amounts)), rateArray(std::move(rates)) {}

    // How a reward is taken out of a table to be given away: one of its alternative amounts is
    // drawn by their chances. A plain C++ copy draws nothing and keeps the alternatives.
    VEKReward Draw() const;

    void Clone(const VEKReward& reward);

    // The description in an item's tooltip, that of a kind, and the name of a kind.
    std::string GetShopRewardText() const;
    static std::string GetShopRewardTextFromType(Type type, int amount = 0);
    static std::string GetShopRewardName(Type type);

    Type type = Type::none;
    int amount = 0;
    double doubleAmount = 0;
    std::string id;
    int subType = 0;
    int rewardTime = 0;  // seconds, for rewards worth a span of time
    std::vector<int> amountArray;
    std::vector<float> rateArray;  // chances in percent, one for each of `amountArray`
};
