/*
 * Registers the marker component, whose events announce its disabling and destruction.
 */
#include "battle/units/CreatedStuff.h"

REGISTER_COMPONENT(CreatedStuff)
