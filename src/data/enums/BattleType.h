#pragma once

#include "engine/base/Enums.h"

// The kinds of battle, each with a screen and a team of its own; `BattlePanel::Type` elsewhere.
ENUM(BattleType, arcade, vr, labyrinth, defense, boss, guild, satellite, guildDefense, chapter)
