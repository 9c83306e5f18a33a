/*
 * Registers the component; its turning is in the header.
 */
#include "presentation/units/AnimationRotation.h"

REGISTER_COMPONENT(AnimationRotation)
