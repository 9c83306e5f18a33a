#pragma once

namespace AccountRules {

// An account goes so many midnights after its player has asked for that; under the European rules
// sooner.
constexpr int DaysOfGrace(bool isEuropean) { return isEuropean ? 8 : 31; }

}  // namespace AccountRules
