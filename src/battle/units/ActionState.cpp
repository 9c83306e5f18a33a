/*
 * Enables the SkillUser on the same object when the state is enabled; units without one are left
 * alone.
 */
#include "battle/units/ActionState.h"

#include "battle/units/SkillUser.h"
#include "engine/scene/SceneObject.h"

REGISTER_COMPONENT(ActionState)

void ActionState::OnEnabled() {
    if (SkillUser* skillUser = GetComponent<SkillUser>())
        skillUser->enabled = true;
}
