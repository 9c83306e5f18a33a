#pragma once

#include <atomic>
#include <deque>
#include <map>
#include <mutex>
#include <optional>
#include <string>
#include <thread>
#include <vector>

#include "core/io/Json.h"

// A game server on the loopback address that misbehaves as it is told. What has no script is
// answered with success.
class ScriptedServer {
public:
    struct Answer {
        Json reply;                           // enciphered
        std::optional<std::string> raw = {};  // instead, as it stands
        int status = 200;
        bool cutOff = false;  // the line ends in the middle
        bool twice = false;   // the whole of it once more
        bool late = false;    // not before Release
    };
    struct Request {
        std::string path;
        Json body;
        int64_t number = 0;
    };

    ScriptedServer();
    ~ScriptedServer();

    std::string Url() const { return "http://127.0.0.1:" + std::to_string(port); }
    void Script(const std::string& path, Answer answer);  // for the next request of that path
    void Release() { released = true; }
    // Connections are refused in between.
    void Close();
    void Open();

    // What has come since the last call.
    std::vector<Request> Take();
    std::string TakePaths();  // "/saveGameData /logout"

private:
    void Serve();
    void AnswerOne(int connection);

    int listener = -1, port = 0;
    std::thread thread;
    std::atomic<bool> closing = false, released = false;
    std::mutex mutex;
    std::map<std::string, std::deque<Answer>> script;
    std::vector<Request> received;
};
