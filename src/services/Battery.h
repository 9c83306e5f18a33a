#pragma once

#include <filesystem>
#include <optional>

// The charge of the machine, as the kernel tells it.
struct Battery {
    float level = 0;  // 0 to 1
    bool charging = false;

    static inline std::filesystem::path supplies = "/sys/class/power_supply";
    // None on a machine without one; that of a mouse doesn't count.
    static std::optional<Battery> Read();
};
