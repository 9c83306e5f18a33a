/*
 * Registers PooledComponent, the base that all PoolObject classes share.
 */
#include "battle/units/PoolObject.h"

REGISTER_COMPONENT(PooledComponent)
