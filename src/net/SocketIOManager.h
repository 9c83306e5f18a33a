#pragma once

#include <functional>
#include <memory>
#include <string>

#include "core/io/Json.h"
#include "engine/scene/Component.h"

class SocketIOClient;

// The channel on which the server speaks unasked: changes of the player's state, the end of the
// game, the guild's battle room. Open from the start of play to the end of the scene.
class SocketIOManager : public Component {
    COMPONENT(SocketIOManager, Component, use_socketio)

    static inline Ref<SocketIOManager> instance;
    bool use_socketio = true;

    Event<> eventConnected, eventDisconnected;
    Event<const Json&> eventGuildBattleRoomInfo;
    Event<int> eventGuildBattleRoomCountDown;
    Event<int, const std::string&> eventGuildBattleRoomStart;  // firstUserIdx, battleRoomKey

    bool IsConnected() const;
    // Both are dropped while it is not connected.
    void Emit(const std::string& eventName, Json data);
    void EmitWithAckCallback(const std::string& eventName, Json data,
                             std::function<void(const Json&)> callback);
    void Disconnect();
    void DisposeSocketIO();

    // What one push does. Fails where its payload lacks something; what came before stays.
    void OnPush(const std::string& name, const Json::List& arguments);

    void OnCreated() override;
    void OnFrame() override;
    void OnDestroyed() override { DisposeSocketIO(); }

private:
    void ConnectSocketIO();

    std::shared_ptr<SocketIOClient> socket;
};
