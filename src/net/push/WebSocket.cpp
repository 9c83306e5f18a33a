/*
 * Opens a WebSocket to a server, plain or encrypted, and moves texts over it without a thread of
 * its own. Each stage starts the next from its completion handler: the name is looked up, the
 * socket connected, secured if need be and upgraded, and then one read follows another while
 * queued texts are written. The handlers run only while Advance or Wait drives the io_context.
 * They share two queues and one failure text with the public methods, so no lock is needed as long
 * as one thread makes the calls.
 */
#include "net/push/WebSocket.h"

#include <boost/asio/connect.hpp>
#include <boost/asio/io_context.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/ssl.hpp>
#include <boost/beast/core/buffers_to_string.hpp>
#include <boost/beast/core/flat_buffer.hpp>
#include <boost/beast/websocket.hpp>
#include <boost/beast/websocket/ssl.hpp>
#include <deque>

namespace asio = boost::asio;
namespace beast = boost::beast;
using asio::ip::tcp;
using Code = boost::system::error_code;

struct WebSocket::Line {
    virtual ~Line() = default;
    virtual void Write() = 0;

    // As a member of the base it outlives the resolver and the stream in LineOver, which both
    // refer to it. Handlers still waiting are destroyed with it, uncalled.
    asio::io_context io;
    std::deque<std::string> outgoing, incoming;
    std::string failure;
};

namespace {
// 4 MiB. A longer message makes the read fail, and no other read follows.
constexpr size_t largestMessage = 4 << 20;
// A server that floods is read no faster than the game takes its messages.
constexpr int stepsAtOnce = 256;

using SecureSocket = asio::ssl::stream<tcp::socket>;

struct Address {
    bool secure;
    std::string authority, host, port, folder;

    explicit Address(const std::string& url) : secure(url.starts_with("https://")) {
        size_t scheme = url.find("://"), start = scheme == url.npos ? 0 : scheme + 3;
        size_t end = std::min(url.find('/', start), url.size());
        authority = url.substr(start, end - start);
        folder = url.substr(end);
        size_t colon = authority.ends_with(']') ? url.npos : authority.rfind(':');
        host = authority.substr(0, colon);
        std::erase_if(host, [](char c) { return c == '[' || c == ']'; });
        port = colon != url.npos ? authority.substr(colon + 1) : secure ? "443" : "80";
    }
};

asio::ssl::context& TrustedIssuers() {
    static asio::ssl::context context = [] {
        asio::ssl::context made(asio::ssl::context::tls_client);
        made.set_default_verify_paths();
        made.set_verify_mode(asio::ssl::verify_peer);
        return made;
    }();
    return context;
}

template <class Socket>
class LineOver : public WebSocket::Line {
public:
    // `security` is the TLS context for a SecureSocket and empty for a plain socket.
    template <class... Security>
    LineOver(Address address, const std::string& target, Security&... security)
        : address(std::move(address)), target(target), stream(io, security...) {
        stream.read_message_max(largestMessage);
        resolver.async_resolve(this->address.host, this->address.port,
                               [this](Code code, tcp::resolver::results_type places) {
                                   if (!Failed(code))
                                       Connect(places);
                               });
    }

    void Write() override {
        // Beast allows one write at a time, so the next text waits for the handler of this one.
        if (!open || writing || outgoing.empty() || !failure.empty())
            return;
        writing = true;
        // The buffer only points at the text, which therefore stays in the queue until the handler
        // runs. Pushing others behind it doesn't move it.
        stream.async_write(asio::buffer(outgoing.front()), [this](Code code, size_t) {
            writing = false;
            outgoing.pop_front();
            if (!Failed(code))
                Write();
        });
    }

private:
    bool Failed(Code code) {
        // The first error is kept: a read and a write may both fail when the connection breaks.
        if (code && failure.empty())
            failure = code.message();
        return bool(code);
    }

    void Connect(const tcp::resolver::results_type& places) {
        asio::async_connect(beast::get_lowest_layer(stream), places,
                            [this](Code code, const tcp::endpoint&) {
                                if (!Failed(code))
                                    Secure();
                            });
    }

    void Secure() {
        Code ignored;
        beast::get_lowest_layer(stream).set_option(tcp::no_delay(true), ignored);
        if constexpr (std::is_same_v<Socket, SecureSocket>) {
            SecureSocket& socket = stream.next_layer();
            // A server with several names chooses its certificate by this one, so it must be set
            // before the handshake.
            SSL_ctrl(socket.native_handle(), SSL_CTRL_SET_TLSEXT_HOSTNAME,
                     TLSEXT_NAMETYPE_host_name, address.host.data());
            // A known issuer is not enough: the certificate must also be made out to this host.
            socket.set_verify_callback(asio::ssl::host_name_verification(address.host));
            socket.async_handshake(SecureSocket::client, [this](Code code) {
                if (!Failed(code))
                    Upgrade();
            });
        } else {
            Upgrade();
        }
    }

    void Upgrade() {
        if (ServerLink::lockStep)
            stream.set_option(beast::websocket::stream_base::decorator(
                [](beast::websocket::request_type& request) {
                    request.set(ServerLink::clockHeader, ServerLink::ClockText());
                }));
        stream.async_handshake(address.authority, address.folder + target, [this](Code code) {
            if (Failed(code))
                return;
            // Texts queued before this point were held back by Write and go out now.
            open = true;
            Read();
            Write();
        });
    }

    void Read() {
        stream.async_read(received, [this](Code code, size_t) {
            if (Failed(code))
                return;
            if (stream.got_text())
                incoming.push_back(beast::buffers_to_string(received.data()));
            // async_read appends to the buffer, so without this the next text would begin with the
            // last one.
            received.clear();
            Read();
        });
    }

    Address address;
    std::string target;
    tcp::resolver resolver{io};
    beast::websocket::stream<Socket, false> stream;
    beast::flat_buffer received;
    bool open = false, writing = false;
};
}  // namespace

WebSocket::WebSocket(const std::string& baseUrl, const std::string& target) {
    Address address(baseUrl);
    if (address.secure)
        line = std::make_unique<LineOver<SecureSocket>>(address, target, TrustedIssuers());
    else
        line = std::make_unique<LineOver<tcp::socket>>(address, target);
}

// Defined here because deleting a Line needs its full definition.
WebSocket::~WebSocket() = default;

void WebSocket::Advance() {
    for (int i = 0; i < stepsAtOnce && line->io.poll_one() > 0; ++i) {
    }
}

// Runs one handler at most, which may be only a part of a message, so Receive can still be empty
// afterwards.
void WebSocket::Wait(ServerLink::Time::time_point deadline) { line->io.run_one_until(deadline); }

void WebSocket::Send(std::string text) {
    line->outgoing.push_back(std::move(text));
    line->Write();
}

// Texts that came before a failure can still be taken after it.
std::optional<std::string> WebSocket::Receive() {
    if (line->incoming.empty())
        return std::nullopt;
    std::string text = std::move(line->incoming.front());
    line->incoming.pop_front();
    return text;
}

const std::string& WebSocket::Failure() const { return line->failure; }
