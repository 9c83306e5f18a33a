#include "server/http/HttpServer.h"

#include <sys/resource.h>

#include <boost/asio/co_spawn.hpp>
#include <boost/asio/detached.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/posix/stream_descriptor.hpp>
#include <boost/asio/redirect_error.hpp>
#include <boost/asio/signal_set.hpp>
#include <boost/asio/steady_timer.hpp>
#include <boost/beast/core.hpp>
#include <boost/beast/http.hpp>
#include <boost/beast/websocket.hpp>
#include <deque>
#include <list>

#include "core/Error.h"
#include "core/io/VnCrypto.h"
#include "engine/base/Log.h"
#include "server/GameServer.h"
#include "server/actions/Action.h"

namespace server {
namespace {
namespace asio = boost::asio;
namespace beast = boost::beast;
namespace http = beast::http;
using namespace std::chrono_literals;
using asio::awaitable;
using asio::use_awaitable;
using asio::ip::tcp;
using Request = http::request<http::string_body>;

constexpr size_t largestSave = 4 << 20, largestQuestion = 64 << 10;
constexpr size_t largestBacklog = 4 << 20;  // of frames for a peer that does not read
constexpr auto patience = 60s;              // for a whole request, and for the taking of a reply

double RealSeconds() {
    return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch())
        .count();
}

// As many as the system lets this process have, less some files for the database.
size_t MostConnections() {
    rlimit files{};
    ::getrlimit(RLIMIT_NOFILE, &files);
    files.rlim_cur = std::max(files.rlim_cur, std::min<rlim_t>(files.rlim_max, 8192));
    ::setrlimit(RLIMIT_NOFILE, &files);
    return std::clamp<size_t>(files.rlim_cur, 64, 8192) - 48;
}

// A write to a peer that has left succeeds all the same, so this looks first.
bool HasLeft(tcp::socket& socket) {
    char next = 0;
    ssize_t read = ::recv(socket.native_handle(), &next, 1, MSG_PEEK | MSG_DONTWAIT);
    return read == 0 || (read < 0 && errno != EAGAIN);
}

// Only what the game saves can be long.
size_t LargestBody(std::string_view path) {
    const Action* action = FindAction(path);
    return action && action->kind == Action::Kind::essential ? largestSave : largestQuestion;
}

bool IsPushChannel(const Request& request) {
    std::string_view target = request.target();
    return beast::websocket::is_upgrade(request) && target.starts_with("/socket.io/") &&
           QueryValue(target, "EIO") == "4" && QueryValue(target, "transport") == "websocket";
}

// Frames leave one after the other, in the order in which they were handed in.
class WebSocket final : public Peer, public std::enable_shared_from_this<WebSocket> {
public:
    WebSocket(beast::tcp_stream connection, int& writers)
        : stream(std::move(connection)), writers(writers) {}

    void Send(std::string frame) override {
        backlog += frame.size();
        if (backlog > largestBacklog)
            return beast::get_lowest_layer(stream).close();
        waiting.push_back(std::move(frame));
        StartWriting();
    }

    void Close() override {
        closing = true;
        StartWriting();
    }

    beast::websocket::stream<beast::tcp_stream, false> stream;

private:
    void StartWriting() {
        if (std::exchange(writing, true))
            return;
        ++writers;
        asio::co_spawn(stream.get_executor(), Write(shared_from_this()), asio::detached);
    }

    awaitable<void> Write(std::shared_ptr<WebSocket> keptAlive) {
        beast::error_code error;
        auto noted = asio::redirect_error(use_awaitable, error);
        for (; !waiting.empty() && !error; waiting.pop_front()) {
            co_await stream.async_write(asio::buffer(waiting.front()), noted);
            backlog -= waiting.front().size();
        }
        --writers;
        if (closing && !error)
            co_await stream.async_close(beast::websocket::close_code::normal, noted);
        if (closing || error)
            beast::get_lowest_layer(stream).close();
        else
            writing = false;
    }

    int& writers;
    std::deque<std::string> waiting;
    size_t backlog = 0;
    bool writing = false, closing = false;
};

// Runs a function when its scope ends, also that of a coroutine which is given up.
struct AtEnd {
    std::function<void()> run;
    ~AtEnd() { run(); }
};
}  // namespace

class HttpServer::Sockets {
public:
    Sockets(GameServer& game, int port)
        : game(game), acceptor(io, {asio::ip::address_v4::loopback(), uint16_t(port)}) {}

    int Port() const { return acceptor.local_endpoint().port(); }

    void Run(bool withParent) {
        signals.async_wait([this](beast::error_code, int) { io.stop(); });
        if (withParent) {
            // Ctrl+C reaches the game too, which still has its last save to send.
            signals.remove(SIGINT);
            std::signal(SIGINT, SIG_IGN);
            asio::co_spawn(io, AwaitEndOfInput(), [this](std::exception_ptr) { io.stop(); });
        }
        asio::co_spawn(io, Accept(), asio::detached);
        asio::co_spawn(io, Tick(), asio::detached);
        io.run();
        io.restart();
        for (double until = RealSeconds() + 1; io.poll_one() && RealSeconds() < until;) {
        }
    }

private:
    awaitable<void> AwaitEndOfInput() {
        asio::posix::stream_descriptor input(io, ::dup(STDIN_FILENO));
        for (char ignored[64];;)
            co_await input.async_read_some(asio::buffer(ignored), use_awaitable);
    }

    awaitable<void> Pause(std::chrono::milliseconds time) {
        asio::steady_timer timer(io, time);
        co_await timer.async_wait(use_awaitable);
    }

    awaitable<void> Tick() {
        for (;; co_await Pause(1s)) {
            game.hub.Beat(RealSeconds());
            game.Tick();
        }
    }

    awaitable<void> Accept() {
        for (size_t most = MostConnections();;) {
            beast::error_code error;
            tcp::socket socket =
                co_await acceptor.async_accept(asio::redirect_error(use_awaitable, error));
            if (error || connections >= most)
                MakeRoom();
            if (error) {
                co_await Pause(10ms);
                continue;
            }
            socket.set_option(tcp::no_delay(true), error);
            asio::co_spawn(io, Converse(beast::tcp_stream(std::move(socket))), Ended);
        }
    }

    // Whoever has held a connection longest without using it gives way.
    void MakeRoom() {
        if (game.hub.CloseAStranger() || idle.empty())
            return;
        idle.front()->close();
        idle.splice(idle.end(), idle, idle.begin());
    }

    // A connection that breaks or falls silent is nothing to report.
    static void Ended(std::exception_ptr failure) {
        try {
            if (failure)
                std::rethrow_exception(failure);
        } catch (const boost::system::system_error&) {
        } catch (const std::exception& error) {
            Log::Error(std::string("A connection is closed after an error: ") + error.what());
        }
    }

    awaitable<void> Converse(beast::tcp_stream stream) {
        ++connections;
        AtEnd gone{[this] { --connections; }};
        std::optional<Request> upgrade = co_await AnswerRequests(stream);
        if (upgrade)
            co_await CarryFrames(std::make_shared<WebSocket>(std::move(stream), writers), *upgrade);
    }

    // Until the connection ends, or a request asks for the push channel; that one is returned.
    awaitable<std::optional<Request>> AnswerRequests(beast::tcp_stream& stream) {
        auto place = idle.insert(idle.end(), &stream);
        AtEnd gone{[this, place] { idle.erase(place); }};
        beast::flat_buffer buffer;
        for (bool goOn = true; goOn; idle.splice(idle.end(), idle, place)) {
            Request request = co_await Read(stream, buffer);
            game.Follow(request["X-Clock"]);
            if (IsPushChannel(request))
                co_return request;
            goOn = request.keep_alive();
            co_await Respond(stream, request);
        }
        co_return std::nullopt;
    }

    // A body that is too large is left unread: the request has none, and is the connection's last.
    awaitable<Request> Read(beast::tcp_stream& stream, beast::flat_buffer& buffer) {
        http::request_parser<http::string_body> parser;
        parser.body_limit(largestSave);
        stream.expires_after(patience);
        beast::error_code error;
        auto noted = asio::redirect_error(use_awaitable, error);
        co_await http::async_read_header(stream, buffer, parser, noted);
        size_t largest = LargestBody(parser.get().target());
        if (!error && parser.content_length().value_or(0) > largest)
            error = http::error::body_limit;
        parser.body_limit(largest);  // of one that doesn't say its length
        if (!error && beast::iequals(parser.get()[http::field::expect], "100-continue")) {
            constexpr std::string_view goAhead = "HTTP/1.1 100 Continue\r\n\r\n";
            co_await asio::async_write(stream, asio::buffer(goAhead), noted);
        }
        if (!error)
            co_await http::async_read(stream, buffer, parser, noted);
        if (error && error != http::error::body_limit)
            throw boost::system::system_error(error);
        Request request = parser.release();
        if (error) {
            request.body().clear();
            request.keep_alive(false);
        }
        co_return request;
    }

    // Any status but 200 makes the game send the same request again, for ever.
    awaitable<void> Respond(beast::tcp_stream& stream, const Request& request) {
        GameServer::Reply reply =
            game.Answer(request.target(), VnCrypto::Decrypt(request.body()).value_or(""),
                        request["X-Request"], request["X-Heard"]);
        bool busy = reply.json.IsNull();
        http::response<http::string_body> response(
            busy ? http::status::service_unavailable : http::status::ok, request.version(),
            busy ? "" : VnCrypto::Encrypt(reply.json.Text()).value());
        response.set(http::field::content_type, "application/json");
        response.keep_alive(request.keep_alive());
        response.prepare_payload();

        // The pushes that it caused go first, as far as their readers take them.
        for (int turn = 0; writers > 0 && turn < 64; ++turn)
            co_await asio::post(io, use_awaitable);
        bool left = HasLeft(stream.socket());
        beast::error_code error;
        stream.expires_after(patience);
        co_await http::async_write(stream, response, asio::redirect_error(use_awaitable, error));
        game.Sent(reply, !error && !left);
        if (error)
            throw boost::system::system_error(error);
    }

    awaitable<void> CarryFrames(std::shared_ptr<WebSocket> socket, const Request& upgrade) {
        auto& stream = socket->stream;
        beast::get_lowest_layer(stream).expires_never();
        // The hub has its own pings; this limit is for the opening and the closing.
        stream.set_option(beast::websocket::stream_base::timeout{
            2s, beast::websocket::stream_base::none(), false});
        stream.read_message_max(PushHub::largestFrame);
        stream.auto_fragment(false);
        co_await stream.async_accept(upgrade, use_awaitable);
        game.hub.Open(*socket, upgrade.target(), RealSeconds());
        AtEnd gone{[&] {
            game.hub.Forget(*socket);
            beast::get_lowest_layer(stream).close();
        }};
        for (beast::flat_buffer frame;; frame.clear()) {
            co_await stream.async_read(frame, use_awaitable);
            game.hub.Receive(*socket,
                             {static_cast<const char*>(frame.data().data()), frame.size()});
        }
    }

    GameServer& game;
    // The coroutines end with `io` and use these until then.
    size_t connections = 0;
    int writers = 0;                     // WebSockets that have frames to send
    std::list<beast::tcp_stream*> idle;  // connections for requests, the longest unused first
    asio::io_context io{1};
    asio::signal_set signals{io, SIGTERM, SIGINT};
    tcp::acceptor acceptor;
};

HttpServer::HttpServer(GameServer& game, int port) try
    : sockets(std::make_unique<Sockets>(game, port)) {
} catch (const boost::system::system_error& error) {
    throw Error(ErrorKind::io, "port " + std::to_string(port) + " can't be used: " +
                                   error.code().message() + "; choose another with --port");
}

HttpServer::~HttpServer() = default;
int HttpServer::Port() const { return sockets->Port(); }
void HttpServer::Run(bool withParent) { sockets->Run(withParent); }

}  // namespace server
