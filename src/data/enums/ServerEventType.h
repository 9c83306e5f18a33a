#pragma once

#include "engine/base/Enums.h"

// The events that the game server runs for everybody; `ServerEvent::Type` elsewhere.
ENUM(ServerEventType, none, battlePass, battlePass2, missionEvent, missionEvent2, changeEvent,
     changeEvent2, roulette, hotTime, attendance, attendance2, dice, sevenDay, hundred)
