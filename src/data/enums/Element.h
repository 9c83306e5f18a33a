#pragma once

#include "engine/base/Enums.h"

ENUM(Element, none, fire, water, nature, dark, light)

// The kind of blow a fighter deals; `none` leaves it to the fighter.
ENUM(AttackType, none, physical, magical)

ENUM(GroundAirType, Ground = 1, Air = 2, Any = 65535)
