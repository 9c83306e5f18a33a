/*
 * Tests a unit against three settings in turn: relation, ground or air, alive or dead. The
 * relation is built as bits and compared with the mask.
 */
#include "battle/skills/TargetCondition.h"

#include "battle/units/Life.h"
#include "engine/scene/SceneObject.h"
#include "player/AttributeContainer.h"

bool TargetCondition::IsValid(const AttributeContainer& owner,
                              const AttributeContainer& target) const {
    bool itself = &owner == &target;
    int relation = int(owner.teamIdx == target.teamIdx ? AllianceType::FriendWithoutSelf
                                                       : AllianceType::Enemy);
    if (itself)
        relation |= int(AllianceType::Self);
    if ((int(applyAlliance) & relation) == 0)
        return false;
    // The unit itself carries 2 | 1 = 3, so a mask of 2 would let it through above.
    if (applyAlliance == AllianceType::FriendWithoutSelf && itself)
        return false;
    if ((int(target.groundAirType) & int(applyGroundAir)) == 0)
        return false;
    return target.life->IsDead() == (targetState == State::Dead);
}
