#pragma once

#include <functional>
#include <string_view>

// What the interface asks of the rooms above it. Those fill it in at program start; until then
// nobody starts to save power.
struct UiPorts {
    static inline std::function<void()> startPowerSaving = [] {};
    // A chosen tab reports itself by its token.
    static inline std::function<void(std::string_view)> trackEvent = [](std::string_view) {};
};
