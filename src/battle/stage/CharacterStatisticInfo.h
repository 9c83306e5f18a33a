#pragma once

#include <string>

#include "core/collections/OrderedMap.h"

// What one source of damage has done in a battle of teams.
struct DamageStatisticInfo {
    double damage = 0;
    int count = 0;  // of hits
};

// What one fighter has done there, in all and by source.
struct CharacterStatisticInfo {
    double dealedDamage = 0;
    OrderedMap<std::string, DamageStatisticInfo> dealedDamages;
};
