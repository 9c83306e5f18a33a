/*
 * Registers the component through which a clip's DeathToFloor reaches its listeners.
 */
#include "presentation/units/HandleAnimationEvent.h"

REGISTER_COMPONENT(HandleAnimationEvent)
