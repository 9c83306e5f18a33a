/*
 * Registers the base of all skill states; the interface itself has no code.
 */
#include "battle/skills/ISkillState.h"

REGISTER_COMPONENT(ISkillState)
