/*
 * Registers the component; the header answers each query with a constant.
 */
#include "battle/skills/SkillStateDirect.h"

#include "engine/scene/SceneObject.h"

REGISTER_COMPONENT(SkillStateDirect)
