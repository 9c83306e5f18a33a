// Here only so that templates know the class.
#include "battle/effects/SkillEffectUpgradeSkillEffectCreator.h"

#include "engine/scene/SceneObject.h"

REGISTER_COMPONENT(SkillEffectUpgradeSkillEffectCreator)
