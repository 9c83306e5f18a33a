#pragma once

#include <functional>
#include <string_view>

// What the interface asks of the rooms above it. Those fill it in at program start; until then
// nothing is on its way to the server and nobody starts to save power.
struct UiPorts {
    static inline std::function<void()> startPowerSaving = [] {};
    // The overlay that covers the game while the server takes its time.
    static inline std::function<bool()> isNetworkDelayShown = [] { return false; };
    // A chosen tab reports itself by its token.
    static inline std::function<void(std::string_view)> trackEvent = [](std::string_view) {};
};
