/*
 * Disables the acting parts found on its own object; nothing here enables them again.
 */
#include "battle/units/UnControllableState.h"

#include "battle/units/ActionBehaviour.h"
#include "engine/scene/SceneObject.h"

REGISTER_COMPONENT(UnControllableState)

void UnControllableState::OnEnabled() {
    for (ActionBehaviour* part : object->GetComponents<ActionBehaviour>())
        part->enabled = false;
}
