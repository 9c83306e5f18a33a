#pragma once

#include "data/enums/Element.h"
#include "engine/base/Fields.h"

class AttributeContainer;

// How a unit stands to the one that looks for targets, one bit each.
ENUM(AllianceType, Self = 1, FriendWithoutSelf = 2, Friend = 3, Enemy = 4, Any = 65535)

struct TargetCondition {
    FIELDS(TargetCondition, targetState, applyAlliance, applyGroundAir)
    ENUM_MEMBER(State, Normal, Dead)

    State targetState = State::Normal;
    AllianceType applyAlliance = AllianceType::Enemy;
    GroundAirType applyGroundAir = GroundAirType::Any;

    bool IsValid(const AttributeContainer& owner, const AttributeContainer& target) const;
    bool AdmitsFriends() const { return (int(applyAlliance) & int(AllianceType::Friend)) != 0; }
};
