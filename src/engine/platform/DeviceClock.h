#pragma once

#include "engine/text/DateTime.h"

// The clock on the player's wall. A simulated run is the same everywhere, so its device stands in
// the game's own zone.
namespace DeviceClock {
DateTimeOffset Of(DateTimeOffset date);
inline DateTimeOffset Now() { return Of(DateTimeOffset::Now()); }
}  // namespace DeviceClock
