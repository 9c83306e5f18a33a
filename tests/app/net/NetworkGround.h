#pragma once

#include "app/net/ScriptedServer.h"
#include "engine/base/Log.h"
#include "engine/loop/Clock.h"
#include "engine/scene/Scene.h"
#include "grounds/GameGround.h"
#include "net/GameSaveDataManager.h"
#include "net/HttpNetworkManager.h"
#include "net/ServerLink.h"
#include "net/SocketIOManager.h"
#include "player/User.h"

// The running game in front of a scripted server. The fight stands still, so that nothing is saved
// but what a test changes.
class NetworkGround : public GameGround {
protected:
    using Time = ServerLink::Time;

    explicit NetworkGround(const char* record = "tutorial-done") {
        Clock::simulated = true;
        Clock::SetFactor("test", 0);
        Log::SetSink([](LogLevel level, std::string_view text) {
            if (level >= LogLevel::error)
                lastError = text;
        });
        Open(record);
        canvas = Scenes::Find("/MasterCanvas");
        Saves().SaveToServerNow();
        HttpNetworkManager::httpServerUrl = server.Url();
        ServerLink::lockStep = true;
    }
    ~NetworkGround() override {
        Log::SetSink({});
        Clock::simulated = false;
        HttpNetworkManager::testHttpServerUrl.clear();
    }

    static HttpNetworkManager& Network() { return *HttpNetworkManager::instance; }
    static GameSaveDataManager& Saves() { return *GameSaveDataManager::instance; }
    static UserInfo& Record() { return *Player().userInfo; }

    // Asks something and lets it be answered so. Counts the replies that reach the asker.
    void AskAndGet(const char* reply) {
        server.Script("/ask", {Json::Parse(reply)});
        Ask();
        Run(0.1);
    }
    void Ask() {
        Network().ReqInfo("/ask").ThenAlways([this](const Json&) { ++replies; });
    }

    // Frames that take their time, for what happens outside the process.
    bool RunUntil(const std::function<bool()>& done) {
        for (auto end = Time::now() + std::chrono::seconds(30); !done() && Time::now() < end;) {
            Run(0.02);
            std::this_thread::sleep_for(std::chrono::milliseconds(2));
        }
        return done();
    }

    // The one error that was logged since the last call.
    std::string TakeError() {
        EXPECT_EQ(Log::ErrorCount(), errorsBefore + 1);
        errorsBefore = Log::ErrorCount();
        return lastError;
    }

    static bool IsFrozen() {
        Clock::SetFactor("test", 1);
        bool frozen = Clock::Scale() == 0;
        Clock::SetFactor("test", 0);
        return frozen;
    }
    std::string Notice() {
        return IsOpen("Network/PopupStop") ? TextAt("Network/PopupStop/Frame/Tray/TextDesc") : "";
    }
    // Presses a button once its popup has come in.
    void Confirm(const char* button = "Network/PopupStop/Frame/ButtonConfirm") {
        Run(0.6);
        Tap(button);
    }
    // The darkness comes one frame before the title.
    bool IsLeavingForTitle() { return IsOpen("Network/Dark"); }

    ScriptedServer server;
    int replies = 0;
    static inline std::string lastError;
};
