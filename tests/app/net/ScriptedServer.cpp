/*
 * Listens on the loopback address and answers HTTP requests from queues of prepared answers,
 * keeping each recorded request until the test takes it. One thread accepts connections and hands
 * each to a thread of its own, which reads one request, records it, picks an answer, sends it and
 * closes the line. The test's thread fills the queues and empties the record, so both stay behind
 * one mutex, while the flags that end a wait are atomic.
 */
#include "app/net/ScriptedServer.h"

#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include <stdexcept>
#include <utility>

#include "core/io/VnCrypto.h"

namespace {
// Head and body of one request; none when the line ends before it is whole.
std::optional<std::pair<std::string, std::string>> ReadRequest(int connection) {
    std::string text;
    char part[4096];
    for (ssize_t count; (count = read(connection, part, sizeof part)) > 0;) {
        text.append(part, size_t(count));
        // The name with its blank is 16 characters long. It counts only when it stands before the
        // blank line; npos is greater than any end, so a head without it asks for no body. With
        // end at 100 and a length of 20 the request is whole at 124 bytes.
        size_t end = text.find("\r\n\r\n"), length = text.find("Content-Length: ");
        if (end != text.npos &&
            text.size() >= end + 4 + (length < end ? std::stoul(text.substr(length + 16)) : 0))
            return std::pair{text.substr(0, end), text.substr(end + 4)};
    }
    return std::nullopt;
}

std::string Response(const ScriptedServer::Answer& answer) {
    std::string body = answer.raw ? *answer.raw : *VnCrypto::Encrypt(answer.reply.Text());
    std::string whole =
        "HTTP/1.1 " + std::to_string(answer.status) +
        " So\r\nConnection: close\r\nContent-Length: " + std::to_string(body.size()) + "\r\n\r\n" +
        body;
    // The head still announces the full size. A body of 100 bytes loses its last 50, and the
    // reader sees the line end too early.
    if (answer.cutOff)
        whole.resize(whole.size() - body.size() / 2);
    return answer.twice ? whole + whole : whole;
}
}  // namespace

ScriptedServer::ScriptedServer() {
    VnCrypto::SetKeys("MDEyMzQ1Njc4OWFiY2RlZg==", "fedcba9876543210");
    Open();
}

ScriptedServer::~ScriptedServer() { Close(); }

void ScriptedServer::Open() {
    listener = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
    int yes = 1;
    setsockopt(listener, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
    // The port is 0 at the first opening, so the system picks a free one and getsockname reads it
    // back. Later openings bind that same number, which keeps Url valid.
    sockaddr_in address{AF_INET, htons(uint16_t(port)), {htonl(INADDR_LOOPBACK)}, {}};
    socklen_t size = sizeof address;
    auto* any = reinterpret_cast<sockaddr*>(&address);
    if (bind(listener, any, size) != 0 || listen(listener, 16) != 0 ||
        getsockname(listener, any, &size) != 0)
        throw std::runtime_error("the scripted server can't listen");
    port = ntohs(address.sin_port);
    closing = false;
    thread = std::thread(&ScriptedServer::Serve, this);
}

void ScriptedServer::Close() {
    // The destructor calls this after a test may have done so already, and a second join would
    // throw.
    if (closing.exchange(true))
        return;
    // This wakes accept4, whose error ends the loop in Serve. The descriptor is closed only after
    // the join, when that thread no longer uses it.
    shutdown(listener, SHUT_RDWR);
    thread.join();
    close(listener);
}

void ScriptedServer::Serve() {
    // Leaving Serve joins these threads, so after Close none of them touches the members.
    std::vector<std::jthread> lines;
    for (int connection; (connection = accept4(listener, nullptr, nullptr, SOCK_CLOEXEC)) >= 0;)
        lines.emplace_back([this, connection] {
            timeval patience{2, 0};
            setsockopt(connection, SOL_SOCKET, SO_RCVTIMEO, &patience, sizeof patience);
            AnswerOne(connection);
            close(connection);
        });
}

void ScriptedServer::AnswerOne(int connection) {
    auto request = ReadRequest(connection);
    if (!request)
        return;
    const auto& [head, body] = *request;
    // From "POST /ask HTTP/1.1" this takes what lies between the two blanks, "/ask".
    size_t start = head.find(' ') + 1;
    std::string path = head.substr(start, head.find(' ', start) - start);
    if (path.starts_with("/socket.io"))
        return;
    Answer answer{Json::Object({{"success", true},
                                {"serverTime", "2026-01-05T12:00:00+09:00"},
                                {"savedDateTime", "2026-01-05T03:00:00Z"}})};
    {
        // Recording and choosing happen under one lock, so scripted answers go out in the order in
        // which the requests are recorded.
        std::lock_guard lock(mutex);
        size_t number = head.find("X-Request: ");
        received.push_back(
            {path, {}, number == head.npos ? 0 : std::stoll(head.substr(number + 11))});
        Json::TryParse(VnCrypto::Decrypt(body).value_or(""), received.back().body);
        if (auto& next = script[path]; !next.empty()) {
            answer = next.front();
            next.pop_front();
        }
    }
    // The wait is outside the lock, so the test can still call Script and Take. Without the look
    // at closing, Close would wait forever for an answer that nobody releases.
    while (answer.late && !released && !closing)
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    std::string response = Response(answer);
    send(connection, response.data(), response.size(), MSG_NOSIGNAL);
}

void ScriptedServer::Script(const std::string& path, Answer answer) {
    std::lock_guard lock(mutex);
    // One gate serves all late answers. It shuts again here, so an earlier Release doesn't let
    // this one through.
    if (answer.late)
        released = false;
    script[path].push_back(std::move(answer));
}

std::vector<ScriptedServer::Request> ScriptedServer::Take() {
    std::lock_guard lock(mutex);
    return std::exchange(received, {});
}

std::string ScriptedServer::TakePaths() {
    std::string paths;
    for (const Request& request : Take())
        paths += (paths.empty() ? "" : " ") + request.path;
    return paths;
}
