#pragma once

#include <functional>
#include <string>

// What the tables ask of the rooms above them. The player's state and the stage fill these in when
// they start.
struct DataPorts {
    // The player's level of an account upgrade; 0 when there is none.
    static inline std::function<int(const std::string& uniqueId)> upgradeLevel =
        [](const std::string&) { return 0; };
    static inline std::function<int()> weaponSummonLevel = [] { return 1; };
    // The number of the battle that runs, 1 for the first.
    static inline std::function<int()> battleNum = [] { return 1; };
};
