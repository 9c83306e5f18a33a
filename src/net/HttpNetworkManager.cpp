/*
 * Carries the game's requests to the server and turns each outcome into a settled promise, a retry
 * or the end of the game. ReqInfo wraps the data in an envelope and queues it; OnFrame drives the
 * queue, which calls back into OnReply or OnTransportFailure. A deciphered reply is applied first,
 * then ReactTo may take it over, and only otherwise does the asker get it. ReqInfoSync goes past
 * the queue for the way out. Once isFinishedNetwork is set, both send nothing. Code that doesn't
 * know the manager reaches it through the ports filled at program load.
 */
#include "net/HttpNetworkManager.h"

#include <arpa/inet.h>
#include <ifaddrs.h>
#include <net/if.h>

#include "battle/stage/StageView.h"
#include "core/Error.h"
#include "core/io/VnCrypto.h"
#include "core/log/Trace.h"
#include "data/ClientVersion.h"
#include "data/text/LocalizeManager.h"
#include "engine/app/Program.h"
#include "engine/base/Log.h"
#include "engine/base/ProgramLoad.h"
#include "engine/loop/Clock.h"
#include "engine/platform/Links.h"
#include "engine/platform/SystemInfo.h"
#include "engine/res/Preferences.h"
#include "net/GameSaveDataManager.h"
#include "net/requests/ReplySections.h"
#include "net/requests/RequestQueue.h"
#include "player/RemoteConfig.h"
#include "player/RequestPort.h"
#include "player/User.h"
#include "services/local/LocalPages.h"

REGISTER_COMPONENT(HttpNetworkManager)

struct HttpNetworkManager::Download {
    std::unique_ptr<WebRequest> transfer;
    Promise promise;
};

namespace {
// Both are static and outlive every manager, so they are emptied at program load rather than with
// an instance.
const AtProgramLoad reset(100, [] {
    HttpNetworkManager::hookResetStart.Clear();
    HttpNetworkManager::eventLoggedOut.Clear();
});

// Seconds until a slow reply brings up the overlay, before the game has started.
constexpr float remainReqCheckTimeFirst = 10;

// A reply that the shared key does not open.
class BadDecodeException : public Error {
public:
    // A type of its own lets OnReply tell a wrong key from other failures; its catch clause has to
    // stand before the one for std::exception.
    explicit BadDecodeException(const std::string& message) : Error(ErrorKind::format, message) {}
};

bool HasGameStarted() { return User::instance && User::instance->started; }
// 0 stands for no user. ReqInfo then falls back on the stored index, while ReqInfoSync sends the
// 0.
int UserIdx() { return User::instance ? User::instance->userInfo->userIdx : 0; }

// No id, "dev" and "qa" all give way to the language: "qa" in a Korean game ends at the Korean
// server. An id that is neither "kr" nor "gl" after that means the test server. The result refers
// to static strings, so it outlives the local id.
const std::string& ChosenServer() {
    std::string id = Preferences::GetString("__serverId__");
    if (id.empty() || id == "dev" || id == "qa")
        id = LocalizeManager::IsKorean() ? "kr" : "gl";
    return id == "kr"   ? HttpNetworkManager::krHttpServerUrl
           : id == "gl" ? HttpNetworkManager::glHttpServerUrl
                        : HttpNetworkManager::testHttpServerUrl;
}

void NoteOutcome(const WebRequest& transfer, const std::string& outcome) {
    Log::Note(transfer.AbsolutePath() + ": " + outcome);
}

// Text that can't be decrypted, or decrypts to nothing, is a BadDecodeException; readable text
// that isn't a JSON object is an ordinary Error, which OnReply reports with the response code.
Json Decipher(const std::string& text) {
    auto plain = VnCrypto::Decrypt(text);
    if (!plain || plain->empty())
        throw BadDecodeException("decode error");
    Json reply = Json::Parse(*plain);
    if (!reply.IsObject())
        throw Error(ErrorKind::format, "the reply is no object");
    return reply;
}

// The ports call the manager of whichever scene is open, or nobody.
void FillPorts() {
    using Text = const std::string&;
    // A reference to the static Ref, not a copy, so that each call sees the instance of that
    // moment. Being static, it also needs no capture in the lambdas.
    static const Ref<HttpNetworkManager>& network = HttpNetworkManager::instance;
    RequestPort::send = [](RequestPort::Request request) {
        // Without a manager the request is dropped, and neither onReply nor onError is called.
        if (network)
            network->ReqInfo(request.action, std::move(request.body), request.saveFirst)
                .ThenAlways(std::move(request.onReply))
                .CatchAlways(std::move(request.onError));
    };
    // With no manager the network counts as not finished.
    RequestPort::isFinishedNetwork = [] { return network && network->isFinishedNetwork; };
    RequestPort::isTestServer = [] { return network && network->isTestServer; };
    RequestPort::localIp = HttpNetworkManager::GetIP;
    RequestPort::setNeedRestart = [](Text type, Text detail, Text error) {
        if (network)
            network->SetNeedRestart(type, detail, error);
    };
    RequestPort::setServerInfo = [](Text message) {
        if (network)
            network->SetServerInfo(message);
    };
    RequestPort::showDarkPanelForGameClose = HttpNetworkManager::ShowDarkPanelForGameClose;
    SavePort::log = [](const UserLogRow& row) {
        if (network)
            network->ReqInfoUserLog(row);
    };
}
const AtProgramLoad ports(100, FillPorts);
}  // namespace

// The queue only moves requests; these callbacks hold what the game makes of the outcome. They
// capture this, which holds because the manager owns the queue.
HttpNetworkManager::HttpNetworkManager() : reqQueue(std::make_unique<RequestQueue>()) {
    reqQueue->onReply = [this](const WebRequest& transfer) { OnReply(transfer); };
    reqQueue->onTransportFailure = [this](const WebRequest& transfer) {
        OnTransportFailure(transfer);
    };
    reqQueue->onLongLeave = [] {
        if (!NetworkView::instance)
            return;
        NetworkView::instance->ShowWaiting(NetworkView::Waiting::saving);
        // StopGame blocks while the queue runs empty, so no regular frame would bring the overlay
        // to the screen.
        Program::DrawNow();
    };
    // A save that is given up isn't lost: its body goes back to GameSaveDataManager and joins the
    // next one.
    reqQueue->onGivenUp = [](const NetworkReqData& request) {
        if (request.path.ends_with("/saveGameData"))
            GameSaveDataManager::instance->SaveAgain(request.data);
    };
    reqQueue->onEmpty = [this] { eventReqQueueEmpty(); };
    // Asked anew at each call, so the limit changes from 10 seconds to the configured one once the
    // game has started.
    reqQueue->patience = [] {
        return HasGameStarted() ? RemoteConfig::current.remainReqCheckTimeNormal
                                : remainReqCheckTimeFirst;
    };
}

// Defined here because the header only declares RequestQueue and Download, and destroying their
// owners needs the complete types.
HttpNetworkManager::~HttpNetworkManager() = default;

void HttpNetworkManager::OnCreated() {
    instance = this;
    StageView::eventOpenUrl.Add(this, OpenURL);
    httpServerUrl = ChosenServer();
}

void HttpNetworkManager::OnDestroyed() {
    reqQueue->Clear();
    // Lifts the pause that StopGame set under the same reason; otherwise the next scene would
    // start with a stopped clock.
    Clock::Resume(stopReason);
}

void HttpNetworkManager::OnFrame() {
    reqQueue->Advance(Clock::RealDelta());
    AdvanceDownloads();
    CheckEndOfMaintenance();
}

bool HttpNetworkManager::IsWaitingShown() const { return reqQueue->IsWaitingShown(); }
size_t HttpNetworkManager::WaitingRequests() const { return reqQueue->Size(); }

// userIdx is always overwritten, while the other fields only fill gaps: a body that brings its own
// buildNum keeps it. Data that isn't an object is replaced by an empty one.
Json HttpNetworkManager::WithEnvelope(Json data, int userIdx) {
    if (!data.IsObject())
        data = Json::Object();
    data.Set("userIdx", userIdx);
    auto offer = [&](const char* name, Json value) {
        if (!data.Has(name))
            data.Set(name, std::move(value));
    };
    offer("httpToken", User::instance ? User::instance->userInfo->httpToken : "");
    offer("buildNum", ClientVersion::clientBuildNum);
    offer("subBuildStr", ClientVersion::subBuildStr);
    offer("platform", "LinuxPlayer");
    return data;
}

// "getAuthKey" and "/getAuthKey" give the same address.
std::string HttpNetworkManager::AddressOf(const std::string& actionPath) const {
    return BaseUrl() + (actionPath.starts_with('/') ? "" : "/") + actionPath;
}

Promise HttpNetworkManager::ReqInfo(const std::string& actionPath, Json data, bool saveToSaver) {
    if (isFinishedNetwork)
        return {};
    // Saving before the Add below is what puts the waiting changes ahead of this request.
    if (saveToSaver && HasGameStarted() && GameSaveDataManager::instance)
        GameSaveDataManager::instance->SaveToServerNow(false);
    // Before the user is loaded the index is 0, and the one kept in the preferences takes its
    // place.
    int userIdx = UserIdx() != 0 ? UserIdx() : Preferences::GetInt("__userIdx__");
    Promise promise = Promise::Pending();
    reqQueue->Add({AddressOf(actionPath), WithEnvelope(std::move(data), userIdx), promise});
    return promise;
}

Promise HttpNetworkManager::ReqInfoSync(const std::string& actionPath, Json data) {
    if (isFinishedNetwork)
        return {};
    reqQueue->SendNow(AddressOf(actionPath), WithEnvelope(std::move(data), UserIdx()));
    Promise promise = Promise::Pending();
    // The promise is resolved whatever came of the sending, so it says nothing about success.
    promise.Resolve(Json::Object());
    // Comparing full addresses recognizes the logout with or without its leading slash.
    if (AddressOf(actionPath) == AddressOf("/logout"))
        eventLoggedOut();
    return promise;
}

Promise HttpNetworkManager::ReqInfoOrLast(const std::string& actionPath, Json data,
                                          bool saveToSaver, bool logout) {
    if (!logout)
        return ReqInfo(actionPath, std::move(data), saveToSaver);
    // On this way saveToSaver has no effect: no save is triggered.
    data.Set("logout", true);
    return ReqInfoSync(actionPath, std::move(data));
}

void HttpNetworkManager::CheckInternetAndCall(SceneItem* owner, Action successCallback,
                                              Action preCallback, Action finalCallback,
                                              const std::string& context) {
    if (preCallback)
        preCallback();
    // Runs with the default saveToSaver, so in a started game the check also sends the waiting
    // changes. A refusal reaches neither successCallback nor the error trace, as it is a reply
    // too.
    instance->ReqInfo("/checkUpdate")
        .Then(owner,
              [successCallback](const Json& reply) {
                  if (GetFieldBool(reply, "success") && successCallback)
                      successCallback();
              })
        .CatchAlways([context](const std::string& error) {
            vn::traceError(context + " (CheckInternetAndCall) 인터넷 연결 실패: : " + error);
        })
        .Finally(owner, std::move(finalCallback));
}

void HttpNetworkManager::OnReply(const WebRequest& transfer) {
    try {
        Json reply = Decipher(transfer.text);
        NoteOutcome(transfer, GetFieldBool(reply, "success")
                                  ? "done"
                                  : "refused, " + GetFieldString(reply, "failReason"));
        ReplySections::Apply(reply);
        // Hidden before ReactTo, which may bring the overlay up again for a server update.
        reqQueue->HideWaiting();
        // ReactTo changes the answered request in place, so it is called only while there is one.
        // An empty failReason matches none of its cases, and the reply goes to the asker.
        if (reqQueue->Answered() && !ReactTo(GetFieldString(reply, "failReason"), reply))
            reqQueue->Complete(reply);
    } catch (const BadDecodeException&) {
        NoteOutcome(transfer, "the answer can't be deciphered");
        reqQueue->GiveUp();
        SetNeedRestart("HttpNetworkManager", "badRequest", "HTTP 클라 복호화 실패");
    } catch (const std::exception& error) {
        // The request has to go before SetNeedRestart, or the logout in StopGame would wait for a
        // request that has just failed. A throwing ReplySections::Apply ends here as well.
        reqQueue->GiveUp();
        SetNeedRestart("HttpNetworkManager", std::to_string(transfer.responseCode), error.what());
    }
}

// Only notes and reports the failure; the request isn't completed or given up here. Of an answer
// of 1200 bytes the trace quotes the first 500 and gives the full size as downloadHandler.
void HttpNetworkManager::OnTransportFailure(const WebRequest& transfer) {
    constexpr const char* tag = "|-NetError-|";
    constexpr size_t longestQuote = 500;
    NoteOutcome(transfer, "no answer, " + transfer.error);
    std::string result = EnumName(transfer.result), text = transfer.text.substr(0, longestQuote);
    vn::traceInfo(tag, Json::Object({{"AbsolutePath", transfer.AbsolutePath()},
                                     {"result", result},
                                     {"error", transfer.error},
                                     {"downloadHandler", transfer.text.size()}})
                           .Text());
    if (!text.empty())
        vn::traceInfo(tag, Json::Object({{"text", text}}).Text());

    // A device without a network is nothing to report, and gets the watchdog's time to find one.
    bool offline =
        transfer.error == WebRequest::cannotResolve || transfer.error == WebRequest::unknownError;
    // A refused connection isn't logged either, but unlike a missing network it shows the delay
    // overlay at once.
    if (RemoteConfig::current.useErrorLog && !offline &&
        transfer.error != WebRequest::cannotConnect)
        ReqInfoUserLog({.eventName = "네트워크에러",
                        .type = transfer.AbsolutePath(),
                        .cause = result,
                        .detail = transfer.error,
                        .result = text});
    if (!offline)
        reqQueue->ShowWaiting(NetworkView::Waiting::delay);
}

Promise HttpNetworkManager::ReqGetJson(const std::string& url) {
    downloads.push_back({std::make_unique<WebRequest>(url, std::nullopt), Promise::Pending()});
    return downloads.back().promise;
}

void HttpNetworkManager::AdvanceDownloads() {
    // The list is taken out before the loop and unfinished downloads are put back, so a handler
    // that calls ReqGetJson adds to the new list without disturbing the iteration.
    for (Download& download : std::exchange(downloads, {})) {
        Json json;
        if (!download.transfer->IsDone())
            downloads.push_back(std::move(download));
        else if (download.transfer->result != WebResult::Success)
            download.promise.Reject(download.transfer->error);
        else if (Json::TryParse(download.transfer->text, json))
            download.promise.Resolve(std::move(json));
        else
            download.promise.Reject("the download is no JSON");
    }
}

void HttpNetworkManager::OpenURL(const std::string& url) {
    if (!LocalPages::Show(url))
        Links::Open(url);
}

std::string HttpNetworkManager::GetIP() {
    ifaddrs* adapters = nullptr;
    std::string found;
    // A failure leaves no adapters to walk, and the call ends in the error below.
    if (getifaddrs(&adapters) != 0)
        adapters = nullptr;
    for (ifaddrs* adapter = adapters; adapter; adapter = adapter->ifa_next) {
        if (!adapter->ifa_addr || adapter->ifa_addr->sa_family != AF_INET)
            continue;
        char text[INET_ADDRSTRLEN];
        // Overwrites an earlier find: with lo listed before eth0, the address of lo is stored
        // first, then replaced by that of eth0, where the loop ends.
        found = inet_ntop(AF_INET, &reinterpret_cast<sockaddr_in*>(adapter->ifa_addr)->sin_addr,
                          text, sizeof text);
        // The loopback address counts only where there is no other.
        if (!(adapter->ifa_flags & IFF_LOOPBACK))
            break;
    }
    freeifaddrs(adapters);
    if (found.empty())
        throw Error("No network adapters with an IPv4 address in the system!");
    return found;
}

std::string HttpNetworkManager::GetDeviceName() {
    return SystemInfo::DeviceModel() + "::" + SystemInfo::DeviceName();
}
