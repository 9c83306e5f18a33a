#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "core/io/Json.h"
#include "engine/scene/Component.h"
#include "engine/text/DateTime.h"
#include "net/requests/Promise.h"
#include "player/SavePort.h"

class RequestQueue;
class WebRequest;
struct NetworkReqData;

// The way to the game server. Requests go out one at a time, in the order of asking, and again and
// again until they are answered. What a reply says about the player is applied before its handlers
// run; a refusal is a reply too, with "success" false and a "failReason". Screens ask with a
// ServerRequest, which keeps the two apart.
//
//     HttpNetworkManager::instance->ReqInfo("/checkServerTime")
//         .ThenAlways([](const Json& reply) { ... with or without the asker ... })
//         .Then(this, [this](const Json& reply) { ... as long as it is there ... });
class HttpNetworkManager : public Component {
    COMPONENT(HttpNetworkManager, Component)

    static inline Ref<HttpNetworkManager> instance;

    // Scheme, host and port of the three servers, and of the one in use.
    static inline std::string krHttpServerUrl, glHttpServerUrl, testHttpServerUrl, httpServerUrl;

    bool isFinishedNetwork = false;  // stopped: no request is taken any more
    bool isTestServer = false;
    Event<> eventReqQueueEmpty;
    // A maintenance has ended. The title answers true and lets the player log in again; without a
    // title, closing the notice leads back to it.
    static inline Hook<bool> hookResetStart;
    static inline Event<> eventLoggedOut;

    // --- requests
    // With `saveToSaver` the changes that wait to be saved go ahead of it.
    Promise ReqInfo(const std::string& actionPath, Json data = {}, bool saveToSaver = true);
    // For leaving the game: goes past the queue and blocks until it is through, 3 seconds at most.
    // The promise gets an empty object.
    Promise ReqInfoSync(const std::string& actionPath, Json data = {});

    const std::string& BaseUrl() const { return isTestServer ? testHttpServerUrl : httpServerUrl; }
    // The body with the fields that say who is asking.
    static Json WithEnvelope(Json data, int userIdx);
    bool IsWaitingShown() const;
    size_t WaitingRequests() const;

    // --- the player's log, in UserLogs.cpp. Rows travel with the next save.
    void ReqInfoUserLog(const UserLogRow& row);
    void SendReservedLogs(bool logout);
    void SendSummonHistories(bool logout);
    // What is sent on the way out says so and does not queue.
    Promise ReqInfoOrLast(const std::string& actionPath, Json data, bool saveToSaver, bool logout);

    // --- what ends the game, in GameStop.cpp
    using Text = const std::string&;
    // Freezes the game and closes the network. With `logout` the queue runs empty first and the
    // call returns when everything is with the server, after 5 seconds at most.
    void StopGame(bool save, bool logout, bool blockUser = false);
    // An error after which the game cannot go on: says so and leads back to the title.
    void SetNeedRestart(Text type, Text detail, Text error);
    void SetServerInfo(Text message, Text url = {});
    void SetServerInfo(Text message, Text url, DateTimeOffset toDate);
    void OnDuplicateConnect();
    void OnKickForMaintenance();
    void OnGameBlock(const Json& result, bool ipBanned);
    void OnOnetimeBan(const Json& result);
    static void ShowDarkPanelForGameClose();

    // The server's clock, as the last maintenance notice gave it.
    void SetHttpServerDiffTime(const Json& serverTime);
    DateTimeOffset ModHttpServerTime() const;

    // --- the device
    static void OpenURL(const std::string& url);
    static std::string GetIP();  // fails without an IPv4 address

    HttpNetworkManager();
    ~HttpNetworkManager() override;
    void OnCreated() override;
    void OnFrame() override;
    void OnDestroyed() override;

    // --- no caller in the game yet
    Promise ReqInfoNewLogIn(Json data) { return ReqInfo("/newLogin", std::move(data)); }
    Promise ReqInfoGetAuthKey(Json data = {}) { return ReqInfo("/getAuthKey", std::move(data)); }
    Promise ReqInfoChangeNick(Json data) { return ReqInfo("/changeNick", std::move(data)); }
    // A plain GET of any address, without cipher and queue.
    Promise ReqGetJson(const std::string& url);
    // Calls `successCallback` when the server can be reached.
    using Action = std::function<void()>;
    static void CheckInternetAndCall(SceneItem* owner, Action successCallback,
                                     Action preCallback = {}, Action finalCallback = {},
                                     const std::string& context = {});
    void SendReservedLogsSync();
    static std::string GetDeviceName();

private:
    std::string AddressOf(const std::string& actionPath) const;
    void OnReply(const WebRequest& transfer);
    void OnTransportFailure(const WebRequest& transfer);
    bool ReactTo(const std::string& failReason, const Json& reply);
    void SendAgainTo(const std::string& baseUrl);
    void OnWaitForServerUpdate();
    void OnMaintenance(const Json& message);
    void OnNeedUpdate();
    void StopWithQuitNotice(const char* firstLine, bool saveAndLogout);
    void OnConfirmServerInfo();
    void CheckEndOfMaintenance();
    void AdvanceDownloads();

    static constexpr const char* stopReason = "game stopped";  // holds the clock

    std::unique_ptr<RequestQueue> reqQueue;
    struct Download;
    std::vector<Download> downloads;
    Json::List reservedLogs;
    bool serverInfoShown = false;
    std::string serverInfoUrl;
    DateTimeOffset serverInfoToDate;
    bool useServerInfoToDate = false;
    float diffTime = 0;  // the device's clock ahead of the server's, in seconds
};
