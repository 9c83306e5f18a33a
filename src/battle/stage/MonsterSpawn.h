#pragma once

#include "engine/scene/Component.h"

// Where a wave comes from: its children are the spawn points. The first marker of a place serves
// the first wave, and so on.
class MonsterSpawn : public Component {
    COMPONENT(MonsterSpawn, Component)
};
