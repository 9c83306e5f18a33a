#pragma once

// What critical hits count in the power of heroes and stages: by how much their stats, in points,
// raise the defence and the attack.
namespace PowerRules {

constexpr double CriticalDefence(double resist) { return 1 + resist * 0.01; }
constexpr double CriticalAttack(double ratePoint, double value) {
    return 1 + (ratePoint + value * 0.1) * 0.01;
}

}  // namespace PowerRules
