#pragma once

#include <string>

#include "core/io/Json.h"

// Tells what happens in the game. A service that is out of order costs a line in the log.
class Analytics {
public:
    static void LogEvent(const std::string& name, const Json& parameters = Json::Object());
};

// Tells how far a player has come and what was earned, by the tokens of the service's account. A
// service that is out of order costs a line in the log.
class Attribution {
public:
    static inline std::string loadingSceneToken = "lodscn", titleDataToken = "ttldat",
                              introToken = "intro1", newAccountToken = "newacc";

    static void TrackEvent(const std::string& token);
    static void TrackEvent(const std::string& token, double revenue, const std::string& currency,
                           const std::string& transactionId);
    static void TrackAdRevenue(const std::string& source, double amount,
                               const std::string& currency);
    static void SetPushToken(const std::string& token);
};
