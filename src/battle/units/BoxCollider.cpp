/*
 * Registers the box component; its bounds are worked out in the header.
 */
#include "battle/units/BoxCollider.h"

REGISTER_COMPONENT(BoxCollider)
