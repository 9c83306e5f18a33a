#pragma once

#include "battle/stage/MonsterSpawn.h"

// Markers of the very first fight, where the player learns to walk. They stand behind all others,
// because later fights count them too.
class MonsterSpawnGuide : public MonsterSpawn {
    COMPONENT(MonsterSpawnGuide, MonsterSpawn)
};
