#pragma once

namespace AccountRules {

// An account goes so many midnights after its player has asked for that; under the European rules
// sooner.
constexpr int DaysOfGrace(bool isEuropean) { return isEuropean ? 8 : 31; }

// In gems. The first name costs nothing.
constexpr int RenamePrice(int timesChanged) { return timesChanged == 0 ? 0 : 200; }

}  // namespace AccountRules
