#pragma once

#include "engine/base/Enums.h"

// The rank class of heroes, monsters and equipment. Of monsters, `epic` marks a world boss.
ENUM(Rank, common, uncommon, rare, epic, legend, mythic)
