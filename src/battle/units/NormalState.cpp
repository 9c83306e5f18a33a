/*
 * Turns on the object's Mover when a target is found, and hands over from this state to
 * ActionState once the target is in range.
 */
#include "battle/units/NormalState.h"

#include "battle/units/ActionState.h"
#include "battle/units/Mover.h"
#include "engine/scene/SceneObject.h"

REGISTER_COMPONENT(NormalState)

void NormalState::OnCreated() {
    mover = GetComponent<Mover>();
    actionState = GetComponent<ActionState>();
}

void NormalState::OnFindTarget() { mover->enabled = true; }

void NormalState::OnTargetInActionRange() {
    actionState->enabled = true;
    enabled = false;
}
