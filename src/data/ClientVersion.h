#pragma once

#include <string>

#include "engine/res/Preferences.h"
#include "engine/text/Utf.h"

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
    // "v1.24(KR)", once the device knows its server.
    static std::string TextWithServer() {
        std::string server = Preferences::GetString("__serverId__");
        return server.empty() ? Text() : Text() + "(" + ToUpper(server) + ")";
    }
};
