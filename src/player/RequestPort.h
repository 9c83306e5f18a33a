#pragma once

#include <functional>
#include <string>

#include "core/io/Json.h"

// Questions to the game server. Whoever speaks with it fills this in; without one no answer ever
// comes.
struct RequestPort {
    struct Request {
        std::string action;  // "/endBattle"
        Json body;
        bool saveFirst = false;  // pending changes of the record go ahead of it
        std::function<void(const Json&)> onReply;
        std::function<void(const std::string&)> onError;
    };
    static inline std::function<void(Request)> send = [](Request) {};
};
