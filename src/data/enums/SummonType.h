#pragma once

#include "engine/base/Enums.h"

// What a summon draws. Each kind has a level of its own.
ENUM(SummonType, character, weapon, armor, accessory, drone)
