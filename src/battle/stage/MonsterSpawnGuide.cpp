/*
 * Registers the derived marker, which differs from MonsterSpawn only by type.
 */
#include "battle/stage/MonsterSpawnGuide.h"

REGISTER_COMPONENT(MonsterSpawnGuide)
