/*
 * Registers the dead state, which takes all its behaviour from UnControllableState.
 */
#include "battle/units/DeadState.h"

REGISTER_COMPONENT(DeadState)
