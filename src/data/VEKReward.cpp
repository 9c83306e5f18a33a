/*
 * Settles a reward's alternative amounts into one by chance, and copies the plain fields of one
 * reward into another.
 */
#include "data/VEKReward.h"

#include "core/Error.h"
#include "engine/base/Random.h"

VEKReward VEKReward::Draw() const {
    VEKReward drawn = *this;
    drawn.amountArray.clear();
    drawn.rateArray.clear();
    if (amountArray.empty())
        return drawn;
    // The chances are added up until they pass the roll: with 50, 30 and 20, a roll of 60 passes
    // at 80 and takes the second amount. If they add up to less than the roll, `amount` stays as
    // it was.
    float roll = Random::rules.Range(0.f, 100.f), sum = 0;
    for (size_t i = 0; i < rateArray.size(); ++i) {
        sum += rateArray[i];
        if (roll < sum) {
            // A chance without a matching amount leaves the loop and ends in the error below.
            if (i >= amountArray.size())
                break;
            drawn.amount = amountArray[i];
            return drawn;
        }
    }
    if (rateArray.size() != amountArray.size())
        throw Error(ErrorKind::outOfRange, "A reward has " + std::to_string(amountArray.size()) +
                                               " amounts and " + std::to_string(rateArray.size()) +
                                               " chances");
    return drawn;
}

void VEKReward::Clone(const VEKReward& reward) {
    type = reward.type;
    amount = reward.amount;
    doubleAmount = reward.amount;
    id = reward.id;
    subType = reward.subType;
    rewardTime = reward.rewardTime;
}
