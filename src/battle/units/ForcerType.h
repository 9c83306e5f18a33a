#pragma once

#include "engine/base/Enums.h"

// The kinds of control that take a unit out of its own hands.
ENUM(ForcerType, Fear, HitDown, Pull, Push, BlowUp, Stun, Freeze, Sleep, KnockBack, Provocation,
     Silence, Stiff)

inline constexpr int forcerTypeCount = 12;
