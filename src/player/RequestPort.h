#pragma once

#include <functional>
#include <string>

#include "core/io/Json.h"

// Questions to the game server. Whoever speaks with it fills this in; without one no answer ever
// comes.
struct RequestPort {
    using Text = const std::string&;
    struct Request {
        std::string action;  // "/endBattle"
        Json body;
        bool saveFirst = false;  // pending changes of the record go ahead of it
        std::function<void(const Json&)> onReply;
        std::function<void(Text)> onError;
    };
    static inline std::function<void(Request)> send = [](Request) {};

    // The game has been stopped, and nothing is sent any more.
    static inline std::function<bool()> isFinishedNetwork = [] { return false; };
    static inline std::function<bool()> isTestServer = [] { return false; };
    static inline std::function<std::string()> localIp = [] { return std::string(); };
    // Both stop the game behind a notice; the first offers the way back to the title.
    static inline std::function<void(Text type, Text where, Text reason)> setNeedRestart =
        [](Text, Text, Text) {};
    static inline std::function<void(Text message)> setServerInfo = [](Text) {};
    // Darkens the game for its last frame.
    static inline std::function<void()> showDarkPanelForGameClose = [] {};
};
