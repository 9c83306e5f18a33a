/*
 * Turns a text frame into a packet and back: '4', a digit for the type, an optional namespace with
 * a comma, an optional number and then JSON. So 42/game,7["sync"] is an event in /game with id 7.
 * Text leaves out the parts that are empty, and the namespace "/".
 */
#include "net/push/SocketIOPacket.h"

#include <algorithm>
#include <charconv>

std::optional<SocketIOPacket> SocketIOPacket::Parse(std::string_view frame) {
    if (frame.size() < 2 || frame[0] != '4' || frame[1] < '0' || frame[1] > '4')
        return std::nullopt;
    SocketIOPacket packet;
    packet.type = Type(frame[1] - '0');
    frame.remove_prefix(2);
    if (frame.starts_with('/')) {
        packet.space = frame.substr(0, frame.find(','));
        // A bare "/game" has no comma: 6 characters would be due but 5 are left, so min removes 5.
        frame.remove_prefix(std::min(packet.space.size() + 1, frame.size()));
    }
    int64_t id = 0;
    auto [end, error] = std::from_chars(frame.data(), frame.data() + frame.size(), id);
    if (error == std::errc()) {
        packet.id = id;
        frame.remove_prefix(size_t(end - frame.data()));
    }
    if (!frame.empty() && !Json::TryParse(frame, packet.data))
        return std::nullopt;
    // OnPacket takes the first item as the event's name without testing it.
    if (packet.type == Type::event &&
        !(packet.data.IsArray() && packet.data.Count() > 0 && packet.data.Items()[0].IsText()))
        return std::nullopt;
    return packet;
}

std::string SocketIOPacket::Text() const {
    return "4" + std::to_string(int(type)) + (space == "/" ? "" : space + ",") +
           (id ? std::to_string(*id) : "") + (data.IsNull() ? "" : data.Text());
}
