/*
 * Owns the player's push connection and turns what arrives on it into calls and events. The
 * connection is made when the game starts and is then driven by one Advance per frame, inside
 * which the handlers run. Pushes that end or block play go to HttpNetworkManager, those of the
 * battle room become events, and the rest go to PushedChanges. Without a socket, sending and
 * disconnecting do nothing.
 */
#include "net/SocketIOManager.h"

#include "net/HttpNetworkManager.h"
#include "net/push/PushedChanges.h"
#include "net/push/SocketIOClient.h"
#include "player/User.h"

REGISTER_COMPONENT(SocketIOManager)

void SocketIOManager::OnCreated() {
    instance = this;
    // Connecting waits for this event because ForPlayer puts the player's index and token into the
    // address.
    User::instance->eventStartGame.Add(this, &SocketIOManager::ConnectSocketIO);
}

void SocketIOManager::ConnectSocketIO() {
    // Heard once, since a second start would replace the socket in use.
    User::instance->eventStartGame.Remove(this, &SocketIOManager::ConnectSocketIO);
    if (use_socketio)
        socket = SocketIOClient::ForPlayer("/game");
    if (!socket)
        return;
    socket->onConnect = [this] { eventConnected(); };
    socket->onDisconnect = [this] { eventDisconnected(); };
    // The server says why to whoever asks for anything, and that ends the game.
    socket->onRefused = [] { HttpNetworkManager::instance->ReqInfo("/checkUpdate"); };
    socket->onEvent = std::bind_front(&SocketIOManager::OnPush, this);
}

void SocketIOManager::OnFrame() {
    // Held meanwhile, since a handler may dispose of it.
    if (auto held = socket)
        held->Advance();
}

bool SocketIOManager::IsConnected() const { return socket && socket->IsConnected(); }

void SocketIOManager::Emit(const std::string& eventName, Json data) {
    EmitWithAckCallback(eventName, std::move(data), {});
}

void SocketIOManager::EmitWithAckCallback(const std::string& eventName, Json data,
                                          std::function<void(const Json&)> callback) {
    if (socket)
        socket->Emit(eventName, std::move(data), std::move(callback));
}

void SocketIOManager::Disconnect() {
    if (socket)
        socket->Disconnect();
}

// Called from a handler, this leaves the client alive until Advance returns, because OnFrame holds
// it too.
void SocketIOManager::DisposeSocketIO() { socket.reset(); }

void SocketIOManager::OnPush(const std::string& name, const Json::List& arguments) {
    HttpNetworkManager& network = *HttpNetworkManager::instance;
    const Json data = arguments.empty() ? Json() : arguments[0];
    // Set before the handlers below run: Lose reads it, so the loss that follows is final and no
    // retry comes.
    if (socket && (name == "duplicateConnect" || name == "kickForMaintenance"))
        socket->reconnection = false;

    // A guildBattleRoomStart without a second argument fails here; the client's OnFrame catches
    // that and only this push is lost.
    if (name == "duplicateConnect")
        network.OnDuplicateConnect();
    else if (name == "kickForMaintenance")
        network.OnKickForMaintenance();
    else if (name == "gameBlock")
        network.OnGameBlock(data, false);
    else if (name == "onetimeBan")
        network.OnOnetimeBan(data);
    else if (name == "guildBattleRoomInfo")
        eventGuildBattleRoomInfo(data);
    else if (name == "guildBattleRoomCountDown")
        eventGuildBattleRoomCountDown(data.AsInt());
    else if (name == "guildBattleRoomStart")
        eventGuildBattleRoomStart(data.AsInt(), arguments.at(1).AsText());
    else
        PushedChanges::Apply(name, data);
}
