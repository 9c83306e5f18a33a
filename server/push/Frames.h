#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "core/io/Json.h"

// Packets of Socket.IO 5 as they stand in the text frames of Engine.IO 4: `42/game,7["mail",{}]`.
namespace server {

struct Packet {
    enum class Type { connect, disconnect, event, ack, connectError };

    Type type = Type::event;
    std::string space = "/";
    std::optional<int64_t> id = {};  // of an event that wants an answer, and of that answer
    Json data = {};
};

std::optional<Packet> ReadPacket(std::string_view frame);  // none when it is not one
std::string WritePacket(const Packet& packet);

// One parameter of "/path?a=1&b=x%20y"; empty when it is not there.
std::string QueryValue(std::string_view target, std::string_view name);

}  // namespace server
