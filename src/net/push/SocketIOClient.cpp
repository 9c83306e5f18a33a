/*
 * Speaks Socket.IO over a WebSocket that is opened, read and reopened from Advance. A frame goes
 * from Read to OnFrame, which deals with the transport's own messages, and on to OnPacket, which
 * keeps the connection's state and calls the handlers. `socket` means that there is a transport;
 * `connected` turns true when the server accepts the namespace, and Emit needs that. Each loss
 * ends in Lose, which sets the time of the next try. As a handler can bring that about in the
 * middle of reading, `socket` is tested again after frames are handled.
 */
#include "net/push/SocketIOClient.h"

#include <algorithm>
#include <utility>

#include "core/log/Trace.h"
#include "data/ClientVersion.h"
#include "engine/loop/Clock.h"
#include "engine/platform/Links.h"
#include "net/HttpNetworkManager.h"
#include "net/push/SocketIOPacket.h"
#include "net/push/WebSocket.h"
#include "player/User.h"

using namespace std::chrono_literals;
using Type = SocketIOPacket::Type;

namespace {
constexpr const char* tag = "|-SOCKET_IO-|";
constexpr auto connectTimeout = 20s;
constexpr double firstRetryDelay = 1, longestRetryDelay = 5;

// The longest time in seconds between two syncs in lock step, shorter where other games can cause
// pushes.
double SyncInterval() { return ServerLink::isShared ? 0.25 : 1; }
}  // namespace

SocketIOClient::SocketIOClient(std::string baseUrl, std::string space, const Json& query)
    : baseUrl(std::move(baseUrl)), space(std::move(space)) {
    target = "/socket.io/?EIO=4&transport=websocket";
    // Only the values are escaped, so the names must fit into an address as they are.
    for (const auto& [name, value] : query.GetFields())
        target += "&" + name + "=" + Links::Escape(value.AsText());
}

SocketIOClient::~SocketIOClient() {
    // The handler may refer to an owner that is itself being destroyed, so this last loss is not
    // reported.
    onDisconnect = [] {};
    Disconnect();
}

std::unique_ptr<SocketIOClient> SocketIOClient::ForPlayer(std::string space) {
    HttpNetworkManager* network = HttpNetworkManager::instance;
    if (!network || network->BaseUrl().empty())
        return nullptr;
    const UserInfo& info = *User::instance->userInfo;
    return std::make_unique<SocketIOClient>(
        network->BaseUrl(), std::move(space),
        Json::Object({{"userIdx", std::to_string(info.userIdx)},
                      {"userNickName", info.userNickName},
                      {"httpToken", info.httpToken},
                      {"buildNum", std::to_string(ClientVersion::clientBuildNum)},
                      {"subBuildStr", ClientVersion::subBuildStr}}));
}

void SocketIOClient::Advance() {
    // retryAt starts at 0, so the first Advance opens the connection at once.
    if (!socket && wanted && Clock::RealTime() >= retryAt)
        Open();
    if (ServerLink::lockStep)
        KeepStep();
    else
        Read();
}

void SocketIOClient::Open() {
    socket = std::make_unique<WebSocket>(baseUrl, target);
    // Silence is measured from here, against 20 seconds until the server's opening message brings
    // its own limit. So an attempt that never gets an answer ends too.
    heardAt = Time::now();
    longestSilence = connectTimeout;
}

void SocketIOClient::Read() {
    if (!socket)
        return;
    socket->Advance();
    // A frame may make OnFrame drop the socket, which ends the loop.
    while (auto frame = socket ? socket->Receive() : std::nullopt)
        OnFrame(*frame);
    // Looked at after the loop, so that frames received before the failure are still handled.
    if (socket && !socket->Failure().empty())
        Lose(socket->Failure());
    else if (socket && Time::now() - heardAt > longestSilence)
        Lose("the server has fallen silent");
}

// Pushes must arrive in the same frame in every run. So the socket is read only at set moments, and
// then up to the answer to a question, which comes after everything that was pushed before.
void SocketIOClient::KeepStep() {
    if (!connected)
        ReadUntil([this] { return connected; });
    // Asks when a request has ended, when Emit has reset the mark or when the interval is over. In
    // other frames nothing is read.
    if (!connected || (requestsAtSync == ServerLink::requestsEnded &&
                       Clock::RealTime() < syncedAt + SyncInterval()))
        return;
    requestsAtSync = ServerLink::requestsEnded;
    syncedAt = Clock::RealTime();
    int64_t id = nextAck++;
    // The entry itself marks the question as open, so it needs no function. A loss clears acks and
    // thereby ends the wait as well.
    acks[id] = {};
    Send(SocketIOPacket{Type::event, space, id, Json::Array({"sync"})}.Text());
    ReadUntil([&] { return !acks.contains(id); });
}

void SocketIOClient::ReadUntil(const std::function<bool()>& done) {
    auto deadline = Time::now() + ServerLink::longestStep;
    // Reads before the first wait, since what is needed may have arrived already. A lost socket or
    // the deadline ends it without `done`.
    for (Read(); socket && !done() && Time::now() < deadline; Read())
        socket->Wait(deadline);
}

void SocketIOClient::OnFrame(std::string_view frame) {
    heardAt = Time::now();
    Json opening;
    if (frame.starts_with('0') && Json::TryParse(frame.substr(1), opening)) {
        // Without figures from the server this is 25 + 20 = 45 seconds. The sum is made in 64 bits
        // so that large figures don't overflow.
        longestSilence =
            std::chrono::milliseconds(int64_t(GetFieldInt(opening, "pingInterval", 25'000)) +
                                      GetFieldInt(opening, "pingTimeout", 20'000));
        // The opening concerns the transport alone; the namespace has to be joined by a packet of
        // its own.
        Send(SocketIOPacket{Type::connect, space, {}, {}}.Text());
    } else if (frame == "1") {
        Lose("the server has closed the connection");
    } else if (frame == "2") {
        Send("3");
    } else if (auto packet = SocketIOPacket::Parse(frame); packet && packet->space == space) {
        // What a handler can't make sense of costs that one message, not the connection.
        try {
            OnPacket(*packet);
        } catch (const std::exception& error) {
            vn::traceError(tag, error.what());
        }
    }
}

void SocketIOClient::OnPacket(const SocketIOPacket& packet) {
    const Arguments& values = packet.data.Items();
    switch (packet.type) {
        case Type::connect:
            // The next loss then waits one second again and is worth a line in the log.
            retryDelay = 0;
            refused = false;
            if (!std::exchange(connected, true))
                onConnect();
            break;
        case Type::connectError:
            // Drops the transport before onRefused runs, and tries go on. `refused` stays set
            // until a connect succeeds, so a row of refusals is told once.
            Lose({});
            if (std::exchange(refused, true))
                break;
            vn::traceError(tag, "refused:", GetFieldString(packet.data, "message"));
            onRefused();
            break;
        case Type::disconnect:
            Disconnect();
            break;
        case Type::event:
            // Acknowledged before the handler runs, so an exception there doesn't keep the answer
            // back.
            if (packet.id)
                Send(SocketIOPacket{Type::ack, space, packet.id, Json::Array()}.Text());
            // Parse has made sure that the first item exists and is a text.
            onEvent(values[0].AsText(), Arguments(values.begin() + 1, values.end()));
            break;
        case Type::ack:
            // Taken out before it is called, so the function may emit or lose the connection.
            // Numbers start at 0, so -1 finds nothing.
            if (auto asked = acks.extract(packet.id.value_or(-1)); asked && asked.mapped())
                asked.mapped()(values.empty() ? Json() : values[0]);
            break;
    }
}

void SocketIOClient::Emit(const std::string& name, Json data, Ack ack) {
    if (!connected)
        return;
    SocketIOPacket packet{Type::event, space, {}, Json::Array({name})};
    if (!data.IsNull())
        packet.data.Add(std::move(data));
    if (ack) {
        packet.id = nextAck++;
        acks[*packet.id] = std::move(ack);
    }
    Send(packet.Text());
    // The event may make the server push something. requestsEnded counts up from 0 and can't equal
    // -1, so the next KeepStep syncs.
    requestsAtSync = -1;
}

void SocketIOClient::Send(std::string frame) {
    if (socket)
        socket->Send(std::move(frame));
}

void SocketIOClient::Disconnect() {
    wanted = false;
    if (connected && socket) {
        Send(SocketIOPacket{Type::disconnect, space, {}, {}}.Text());
        // Lose destroys the socket right after, so the farewell can't wait for the next frame's
        // Advance.
        socket->Advance();
    }
    Lose({});
}

void SocketIOClient::Lose(const std::string& reason) {
    // A connection that comes back by itself is no fault of the game; one line tells of each loss.
    if (!reason.empty() && retryDelay == 0)
        vn::traceWarn(tag, space, reason);
    socket.reset();
    acks.clear();
    // Once false it stays false, and Advance opens nothing more.
    wanted = wanted && reconnection;
    // From 0 the delays run 1, 2, 4, 5 and then stay at 5 seconds.
    retryDelay = std::clamp(retryDelay * 2, firstRetryDelay, longestRetryDelay);
    retryAt = Clock::RealTime() + retryDelay;
    // Comes last, when the state is settled, because the handler may call the client. An attempt
    // that never got connected is not reported.
    if (std::exchange(connected, false))
        onDisconnect();
}
