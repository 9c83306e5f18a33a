#pragma once

#include <functional>
#include <string>

#include "engine/base/Log.h"

// One of the game's own files says something that can't be. Tests collect all such lines; a running
// game ends at the first, since nothing that is built on the file can be trusted.
struct BrokenFile {
    inline static std::function<void(const std::string& problem)> endTheRun;  // never returns

    // Names the file and the place in it.
    static void Report(const std::string& problem) {
        Log::Error(problem);
        if (endTheRun)
            endTheRun(problem);
    }
};
