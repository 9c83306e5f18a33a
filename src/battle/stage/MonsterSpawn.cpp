/*
 * Registers the marker, which has no data or behaviour of its own.
 */
#include "battle/stage/MonsterSpawn.h"

REGISTER_COMPONENT(MonsterSpawn)
