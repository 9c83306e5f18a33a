#pragma once

#include <chrono>
#include <cstdint>
#include <string>

#include "engine/base/Random.h"
#include "engine/text/DateTime.h"

// The game hears each answer so many frames late, drawn anew every time. Played sessions ask for
// it: no real server is as near as theirs.
struct ServerLag {
    int least = 0, most = 0;
    Random dice;
    int Draw() { return dice.Range(least, most + 1); }
};

// How a run keeps time with its server.
struct ServerLink {
    // The machine's own time: waiting for the other side has nothing to do with the game's clocks.
    using Time = std::chrono::steady_clock;

    // A simulated run tells the server its date, and its frames wait for what the server has to
    // say, so that it repeats however busy the machine is. No other run ever waits.
    static inline bool lockStep = false;
    static inline bool isShared = false;  // other games may make the server push at any moment
    static constexpr std::chrono::seconds longestStep{20};
    static constexpr const char* clockHeader = "X-Clock";
    // Each request of a run has the next number, and keeps it when it is made again.
    static constexpr const char* numberHeader = "X-Request";
    // The last one whose answer had been heard when the request was written. By it the server knows
    // which prices a saved purse has not paid yet.
    static constexpr const char* heardHeader = "X-Heard";
    static std::string ClockText() {
        DateTimeOffset now = DateTimeOffset::Now();
        return now.ToString("yyyy-MM-dd") + "T" + now.ToString("HH:mm:ss.fffzzz");
    }

    static inline ServerLag lag;

    // Counts the requests that have ended; each may have made the server push something.
    static inline int64_t requestsEnded = 0;
};
