#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "core/io/Json.h"

// One message of Socket.IO 5 inside Engine.IO 4, such as `42/game,7["mail",{}]`.
struct SocketIOPacket {
    enum class Type { connect, disconnect, event, ack, connectError };

    Type type = Type::event;
    std::string space = "/";    // its namespace
    std::optional<int64_t> id;  // of an event that wants an answer, and of that answer
    Json data;

    // None for anything else, binary packets among it.
    static std::optional<SocketIOPacket> Parse(std::string_view frame);
    std::string Text() const;
};
