#pragma once

#include "engine/base/Enums.h"

// Whom a creator reaches: one unit, or all valid ones in a circle around it.
ENUM(TargetType, Target, Self, TargetSplash, TargetSplashExceptTarget, SelfSplash,
     SelfSplashExceptSelf, Sender, SenderSplash, SenderSplashExceptSender)
