#pragma once

#include "data/VEKReward.h"

// A piece of equipment that was sold as it dropped is still listed among what a run brought. It is
// told from the others by its sub-type.
namespace SoldPiece {

inline VEKReward Of(const std::string& uniqueId) {
    return {VEKReward::Type::equipment, 1, uniqueId, -1};
}
inline bool Is(const VEKReward& reward) {
    return reward.type == VEKReward::Type::equipment && reward.subType == -1;
}

}  // namespace SoldPiece
