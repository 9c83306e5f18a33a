/*
 * Registers two components whose behaviour stands in the header.
 */
#include "presentation/parts/LifeTimeObject.h"

REGISTER_COMPONENT(Movement)

REGISTER_COMPONENT(LifeTimeObject)
