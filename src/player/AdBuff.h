#pragma once

#include <array>

// A gift for watching an advertisement, which lasts until a moment in the player's record.
struct AdBuff {
    const char* name;   // of that moment
    const char* label;  // for the player's log
    double factor;

    // Damage dealt, damage taken, the pace at which skills come back, gold of fights.
    static const AdBuff attack, lifeArmor, epRegen, reward;
    static constexpr std::array all{&attack, &epRegen, &lifeArmor, &reward};

    double RemainSeconds() const;
    bool IsOn() const;  // for ever for those who have bought the advertisements away
    double Factor() const { return IsOn() ? factor : 1; }
};
