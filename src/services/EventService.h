#pragma once

#include <string>

#include "core/io/Json.h"

// Whoever counts what players do. Any call may throw; the game reports through Analytics and
// Attribution, which never do.
class EventService {
public:
    virtual ~EventService() = default;
    virtual void Report(const std::string& kind, const std::string& name, const Json& values) = 0;
};
