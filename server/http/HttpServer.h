#pragma once

#include <memory>

namespace server {

class GameServer;

// The sockets of the game server, on the loopback address: enciphered POST requests, and WebSockets
// for the push hub. One thread serves all of them in turns, and waits for none.
class HttpServer {
public:
    HttpServer(GameServer& game, int port);  // 0 takes a free one
    ~HttpServer();

    int Port() const;

    // Until SIGTERM or SIGINT; `withParent`: until SIGTERM or the end of standard input. Requests
    // that have arrived by then are still done.
    void Run(bool withParent);

private:
    class Sockets;
    std::unique_ptr<Sockets> sockets;
};

}  // namespace server
