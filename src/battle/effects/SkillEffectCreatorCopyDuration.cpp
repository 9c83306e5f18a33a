/*
 * Registers the creator; its one override stands in the header.
 */
#include "battle/effects/SkillEffectCreatorCopyDuration.h"

REGISTER_COMPONENT(SkillEffectCreatorCopyDuration)
