#pragma once

#include <string>

// Which build of the game this is. The server turns away builds that are too old.
struct ClientVersion {
    static constexpr int clientVersion = 1;
    static constexpr int clientBuildNum = 24;
    static inline const std::string subBuildStr;

    // "v1.24", or "v1.24.b" with a sub-build.
    static std::string Text() {
        return "v" + std::to_string(clientVersion) + "." + std::to_string(clientBuildNum) +
               (subBuildStr.empty() ? "" : "." + subBuildStr);
    }
};
