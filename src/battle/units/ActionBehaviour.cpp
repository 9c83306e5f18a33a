/*
 * Registers the shared base component, which adds no behaviour of its own.
 */
#include "battle/units/ActionBehaviour.h"

REGISTER_COMPONENT(ActionBehaviour)
