#pragma once

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>

#include "core/io/Json.h"

class SocketIOClient;

// Records under paths on the game server, which tells its listeners of every change. Writes are not
// waited for; those that a lost connection has swallowed go out when there is one again, and what
// the server can't do just now is asked again a little later.
class RealtimeStore {
public:
    using Listener = std::function<void(const Json& records)>;

    explicit RealtimeStore(std::unique_ptr<SocketIOClient> connection);
    ~RealtimeStore();

    // Adds a child under a key that the store makes.
    void Push(const std::string& path, Json record);
    // A record that stands as long as this client is there.
    void Set(const std::string& path, Json record);
    void Remove(const std::string& path);

    // Hears the latest records by "time", as an object by their keys or null, now and after each
    // change.
    void Listen(const std::string& path, int last, Listener listener);
    void Unlisten(const std::string& path);

    void Advance();  // once a frame
    bool HasGivenUp() const;

private:
    struct Query {
        int last;
        Listener listener;
    };

    void SayAll();
    bool IsPutOff(const Json& answer);
    void SendPush(int64_t number);
    void Ask(const std::string& path);
    void Tell(const std::string& path, const Json& records);

    std::unique_ptr<SocketIOClient> socket;
    std::map<std::string, Query> queries;
    std::map<std::string, Json> standing;
    std::map<int64_t, Json> pushes;  // that the server has not answered
    int64_t lastPush = 0;
    std::optional<double> retryAt;  // on the real clock
};
