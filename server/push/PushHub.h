#pragma once

#include <functional>
#include <map>
#include <set>
#include <vector>

#include "server/push/Frames.h"

namespace server {

// One end of a WebSocket. Neither call may call back into the hub before it returns.
class Peer {
public:
    virtual void Send(std::string frame) = 0;
    virtual void Close() = 0;  // after what has been sent

protected:
    ~Peer() = default;
};

// The open connections of running games. "/game" carries the server's events, "/store" the chat.
class PushHub {
public:
    static constexpr std::string_view gameSpace = "/game", storeSpace = "/store";
    static constexpr size_t largestFrame = 1'000'000;

    struct Link {
        Peer* peer = nullptr;
        int userIdx = 0;  // only claimed until it has joined a namespace
        std::string token;
        std::set<std::string, std::less<>> spaces = {};
        // The channels of the chat that it follows, and how many lines of each.
        std::map<std::string, int> listens = {};
        std::string serverName = {};  // that it uses in the paths of its channels
        Json presence = {};
        double opened = 0, pinged = 0;
        bool awaitsPong = false;

        void Emit(std::string_view space, std::string_view event, const Json& payload) const;
    };

    std::function<bool(int userIdx, const std::string& token)> admits;
    // What was last pushed to the player may not have arrived.
    std::function<void(int userIdx)> onSilence = [](int) {};
    // Returns the answer.
    std::function<Json(Link&, const std::string& event, const Json& argument)> onStoreEvent;

    // `seconds` are those of a real clock with any start.
    void Open(Peer& peer, std::string_view target, double seconds);
    void Receive(Peer& peer, std::string_view frame);
    void Forget(Peer& peer);    // it has closed
    void Beat(double seconds);  // sends pings, and closes what does not answer or never joins
    bool CloseAStranger();      // makes room; false when all have joined
    void CloseUnadmitted();     // who has joined, but would no longer be let in

    bool IsConnected(int userIdx) const;
    std::set<int> ConnectedPlayers() const;
    void Emit(int userIdx, std::string_view event, const Json& payload) const;
    void Dismiss(int userIdx);  // ends the player's connections, and asks them not to come back
    std::vector<Link*> ListenersOf(const std::string& channel);

private:
    void Join(Link& link, const std::string& space);
    void LimitPlayerOf(const Link& newest);
    void Handle(Link& link, const Packet& packet);
    void Close(Peer& peer);

    std::map<Peer*, Link> links;
    std::multimap<int, Peer*> ofPlayer;
};

}  // namespace server
