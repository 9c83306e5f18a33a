#pragma once

#include "engine/base/Enums.h"

// How an effect of a skill grows with the skill's level; `SkillEffect::UpgradeType` elsewhere.
ENUM(SkillUpgradeType, none, x1_25, x1_5, x1_8, x2, x2_5, x3_5, x5, x6, x13, x1_05For80, x1_05For60,
     x1_025For50, x1_01For40)
