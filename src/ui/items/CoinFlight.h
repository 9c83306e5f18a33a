#pragma once

#include <vector>

#include "data/VEKReward.h"
#include "engine/ui/Image.h"

// Lets what has just been won fly to its counter in the header of the screen that is open.
class CoinFlight : public Component {
    COMPONENT(CoinFlight, Component, coins)
    REQUIRED(coins)

    static inline Ref<CoinFlight> instance;
    std::vector<Ref<Image>> coins;  // as many can be in the air at once

    static bool IsCounted(RewardType kind);  // whether headers have a counter for it

    // From a place in the world; nothing happens without a counter or while power is saved.
    void Launch(const VEKReward& reward, Vec3 from);

    void OnCreated() override { instance = this; }
};
