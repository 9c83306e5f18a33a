#pragma once

#include <string>

#include "data/VEKReward.h"
#include "engine/scene/SceneObject.h"

// Whatever shows a reward: an item cell, a small icon with a number.
class RewardView : public Component {
    COMPONENT(RewardView, Component)

    virtual void SetReward(const VEKReward& reward, const std::string& prefix) = 0;
};
