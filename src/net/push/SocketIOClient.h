#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>

#include "core/io/Json.h"
#include "net/ServerLink.h"

class WebSocket;
struct SocketIOPacket;

// A connection to one namespace of a Socket.IO server, over WebSocket. When it is lost it is made
// again, after one second at first and five at most. Handlers run inside Advance, and must not
// destroy the client.
class SocketIOClient {
public:
    using Arguments = Json::List;
    using Ack = std::function<void(const Json&)>;

    // `query` holds the texts that go into the address.
    SocketIOClient(std::string baseUrl, std::string space, const Json& query);
    ~SocketIOClient();
    // As the player who is logged in, on the game server in use; null without a server.
    static std::unique_ptr<SocketIOClient> ForPlayer(std::string space);

    std::function<void()> onConnect = [] {}, onDisconnect = [] {};
    std::function<void()> onRefused = [] {};  // not now; it goes on trying
    std::function<void(const std::string& name, const Arguments&)> onEvent;
    bool reconnection = true;

    void Advance();  // once a frame
    bool IsConnected() const { return connected; }
    bool HasGivenUp() const { return !wanted; }  // the server doesn't want it, or nobody does
    // Dropped while it is not connected. Without `data` the event has no argument.
    void Emit(const std::string& name, Json data = {}, Ack ack = {});
    void Disconnect();  // for good

    // One message of the server.
    void OnFrame(std::string_view frame);

private:
    using Time = ServerLink::Time;

    void Open();
    void Read();
    void OnPacket(const SocketIOPacket& packet);
    void Send(std::string frame);
    void Lose(const std::string& reason);
    void KeepStep();
    void ReadUntil(const std::function<bool()>& done);

    const std::string baseUrl, space;
    std::string target;
    std::unique_ptr<WebSocket> socket;
    bool connected = false, wanted = true, refused = false;
    double retryAt = 0, retryDelay = 0;  // on the real clock
    Time::duration longestSilence{};
    Time::time_point heardAt;
    std::map<int64_t, Ack> acks;
    int64_t nextAck = 0;
    // In lock step: when the server was last asked for everything it has to say.
    int64_t requestsAtSync = -1;
    double syncedAt = 0;
};
