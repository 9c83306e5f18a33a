#pragma once

#include "engine/text/DateTime.h"

// When the next advertisement may be watched.
namespace AdRules {

// Offers for an advertisement come back at 0, 6, 12 and 18 o'clock of the game's day.
inline DateTimeOffset NextOffer(DateTimeOffset watched) {
    return watched.GameDay() + TimeSpan::FromHours(watched.ToOffset(GameOffset).Hour() / 6 * 6 + 6);
}

// With more seconds left, a buff takes no further advertisement: it never lasts beyond a day.
constexpr int fullBuffSeconds = 85800;

}  // namespace AdRules
