#pragma once

#include <memory>
#include <optional>
#include <string>

#include "net/ServerLink.h"

// One connection that carries texts both ways. It opens, writes and reads only inside Advance and
// Wait, and ends with the object.
class WebSocket {
public:
    // The server as "http://host:port" or "https://host", and what to ask of it.
    WebSocket(const std::string& baseUrl, const std::string& target);
    ~WebSocket();

    void Advance();                                    // never blocks
    void Wait(ServerLink::Time::time_point deadline);  // until anything happens

    void Send(std::string text);  // once it is open
    std::optional<std::string> Receive();
    const std::string& Failure() const;  // empty until it has ended

    struct Line;

private:
    std::unique_ptr<Line> line;
};
