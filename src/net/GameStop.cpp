// The refusals that the game itself reacts to, and everything else that ends it.

#include "core/log/Trace.h"
#include "data/ClientVersion.h"
#include "data/VEKConst.h"
#include "data/text/LocalizeManager.h"
#include "engine/input/Input.h"
#include "engine/loop/Clock.h"
#include "engine/platform/DeviceClock.h"
#include "net/GameSaveDataManager.h"
#include "net/HttpNetworkManager.h"
#include "net/requests/ReplySections.h"
#include "net/requests/RequestQueue.h"
#include "player/User.h"

namespace {
constexpr float serverUpdateRetryTime = 5;

// Looks the Korean text up as the key, which is why whole sentences stand in the calls below.
std::string Local(std::string_view key) { return LocalizeManager::GetString(key); }

// Without a NetworkView the notice is dropped, and the callers stop the game all the same.
void Tell(const NetworkView::StopNotice& notice) {
    if (NetworkView::instance)
        NetworkView::instance->ShowStopNotice(notice);
}

// The requests with which a login can begin.
bool CheckFirstReq(const NetworkReqData& req) {
    // The path holds the full address, server included, so the action is searched for anywhere in
    // it.
    for (const char* action : {"/newLogin", "/checkFirebaseId", "/getFirebaseUser"})
        if (req.path.find(action) != req.path.npos)
            return true;
    return false;
}

std::string OnDeviceClock(DateTimeOffset date) {
    return DeviceClock::Of(date).ToString("yyyy-MM-dd HH:mm:ss");
}

std::string BlockText(const Json& result) {
    std::string text =
        GetFieldString(result, "message",
                       Local("게임 계정이 블럭 되었습니다.\n게임을 더 이상 진행할 수 없습니다."));
    // A null untilBlock is shown as a block without end; otherwise its date follows the tilde.
    text += "\n\n~" + (result["untilBlock"].IsNull()
                           ? Local("무기한")
                           : OnDeviceClock(ReplySections::ReadDate(result["untilBlock"])));
    for (auto [field, label] : {std::pair{"userNickName", "이름"}, {"userId", "유저UID"}})
        if (result.Has(field))
            text += "\n<color=#6EA7DB>" + Local(label) + "</color>: " + result[field].AsText();
    return text;
}
}  // namespace

// False: the reason is the caller's affair.
bool HttpNetworkManager::ReactTo(const std::string& failReason, const Json& reply) {
    if (failReason == "duplicateConnect") {
        OnDuplicateConnect();
        // OnDuplicateConnect returns early when the network is finished already, so the queue is
        // emptied here too, along with anything that was queued after its own Clear.
        reqQueue->Clear();
    } else if (failReason == "gameBlock" || failReason == "ipBanned") {
        OnGameBlock(reply, failReason == "ipBanned");
    } else if (failReason == "onetimeBan") {
        OnOnetimeBan(reply);
    } else if (failReason == "badRequest") {
        // The refused request leaves the queue first, since SetNeedRestart ends in a StopGame with
        // logout, which waits for the queue to run empty.
        reqQueue->GiveUp();
        SetNeedRestart("HttpNetworkManager", "badRequest", "HTTP 서버 복호화 실패");
    } else if (failReason == "needUpdate") {
        OnNeedUpdate();
    } else if (failReason == "maintenance") {
        // The promise is copied before OnMaintenance, whose SetServerInfo clears the queue and the
        // request with it. Resolving it afterwards still lets the asker hear of the refusal.
        Promise promise = reqQueue->Answered()->promise;
        OnMaintenance(reply["message"]);
        promise.Resolve(reply);
    } else if (failReason == "redirectGlobal") {
        // SendAgainTo finds the old server's part of the address by httpServerUrl, so that may
        // change only afterwards. Changed first, it would no longer match, and the request would
        // go to the old server again after 5 seconds.
        SendAgainTo(glHttpServerUrl);
        httpServerUrl = glHttpServerUrl;
    } else if (failReason == "waitForServerUpdate") {
        OnWaitForServerUpdate();
    } else {
        return false;
    }
    // True keeps OnReply from completing the request with this reply.
    return true;
}

// Moves the refused request to another server without taking it out of the queue: with
// httpServerUrl A and baseUrl B, A/newLogin becomes B/newLogin. An address outside httpServerUrl,
// or one that would not change, is retried as it stands.
void HttpNetworkManager::SendAgainTo(const std::string& baseUrl) {
    std::string& address = reqQueue->Answered()->path;
    // The slash makes the whole server part count; without it a server on port 80 would also match
    // an address on port 8080.
    if (address.starts_with(httpServerUrl + "/") &&
        address != baseUrl + address.substr(httpServerUrl.size())) {
        address.replace(0, httpServerUrl.size(), baseUrl);
        return;
    }
    // It was there already: asking again at once would only flood that server.
    reqQueue->ShowWaiting(NetworkView::Waiting::serverUpdate);
    reqQueue->ReWebRequest(serverUpdateRetryTime);
}

// A lone login request moves to the test server, if one is set, and isTestServer makes BaseUrl
// send later requests there too. If that server refuses in the same way, SendAgainTo finds nothing
// to change and waits 5 seconds.
void HttpNetworkManager::OnWaitForServerUpdate() {
    if (reqQueue->Size() == 1 && CheckFirstReq(*reqQueue->Answered()) &&
        !testHttpServerUrl.empty()) {
        isTestServer = true;
        SendAgainTo(testHttpServerUrl);
        return;
    }
    reqQueue->ShowWaiting(NetworkView::Waiting::serverUpdate);
    reqQueue->ReWebRequest(serverUpdateRetryTime);
}

void HttpNetworkManager::StopGame(bool save, bool logout, bool blockUser) {
    auto sendWhatIsLeft = [&] {
        if (save) {
            // Reserved log rows travel with the save; without one they are sent by themselves.
            GameSaveDataManager::instance->SaveToServerNow(logout);
        } else {
            SendReservedLogs(logout);
            SendSummonHistories(logout);
        }
        if (!logout)
            return;
        Json body = Json::Object({{"version", ClientVersion::Text()}});
        if (blockUser)
            body.Set("blockUser", true);
        ReqInfoSync("/logout", std::move(body));
    };
    if (User::instance && User::instance->started) {
        Clock::Pause(stopReason);
        if (logout) {
            reqQueue->Leave(sendWhatIsLeft);
            if (NetworkView::instance && !AppEvents::quitting)
                NetworkView::instance->ShowWaiting(NetworkView::Waiting::none);
        } else
            sendWhatIsLeft();
    }
    // Set last, because ReqInfo and ReqInfoSync send nothing once it is true, and that would
    // include /logout.
    isFinishedNetwork = true;
}

void HttpNetworkManager::SetNeedRestart(Text type, Text detail, Text error) {
    // Whoever was refused because of a maintenance leaves its notice standing.
    if (serverInfoShown)
        return;
    vn::traceWarn("the game cannot go on:", type, detail, error);
    // The row is handed over before StopGame, so that the save made there can take it along.
    ReqInfoUserLog({.eventName = "게임오류", .type = type, .cause = detail, .detail = error});
    Tell({Local("안내"),
          Local("오류 발생으로 게임을 진행할 수 없습니다.\n시작화면으로 돌아갑니다."),
          User::ForceGotoTitle});
    StopGame(true, true, false);
}

void HttpNetworkManager::StopWithQuitNotice(const char* firstLine, bool saveAndLogout) {
    if (isFinishedNetwork)
        return;
    Tell({Local("알림"),
          Local(firstLine) + "\n" + Local("게임을 더 이상 진행할 수 없습니다.") + "\n" +
              Local("게임을 종료합니다."),
          AppEvents::Quit});
    // A save still follows in the first case, and onGivenUp passes an unanswered one on to it; in
    // the second the queue is simply dropped.
    saveAndLogout ? reqQueue->GiveUp() : reqQueue->Clear();
    StopGame(saveAndLogout, saveAndLogout, false);
}

void HttpNetworkManager::OnDuplicateConnect() {
    StopWithQuitNotice("다른 기기에서 접속하였습니다.", false);
}

void HttpNetworkManager::OnKickForMaintenance() {
    StopWithQuitNotice("서버가 점검중입니다.", true);
}

void HttpNetworkManager::OnGameBlock(const Json& result, bool ipBanned) {
    Tell({Local("알림") + (ipBanned ? ".." : ""), BlockText(result), AppEvents::Quit, false});
    // Cleared before StopGame, so that the logout has no earlier requests to wait for.
    reqQueue->Clear();
    StopGame(false, true, false);
}

void HttpNetworkManager::OnOnetimeBan(const Json& result) {
    reqQueue->GiveUp();
    StopGame(true, true, false);
    // Save and logout are through by now; without a message the title opens with no notice.
    std::string message = GetFieldString(result, "message");
    if (message.empty())
        User::ForceGotoTitle();
    else
        Tell({Local("알림"), message, User::ForceGotoTitle, false});
}

void HttpNetworkManager::OnNeedUpdate() {
    Tell({Local("버전 알림"),
          Local("게임 버전이 낮습니다.\n확인을 눌러서 업데이트 해주시기 바랍니다."),
          [] { OpenURL(VEKConst::marketAppUrl); }, true, false});
    reqQueue->Clear();
    StopGame(false, true, false);
}

void HttpNetworkManager::OnMaintenance(const Json& message) {
    std::string language = LocalizeManager::IsKorean() ? "_kr" : "_en";
    DateTimeOffset toDate = ReplySections::ReadDate(message["toDate"]);
    SetHttpServerDiffTime(message["serverTime"]);
    SetServerInfo(ReplySections::WithLineBreaks(GetFieldString(message, "title" + language)),
                  GetFieldString(message, "url" + language), toDate);
}

// If the device shows 12:00:10 when the server says 12:00:00, diffTime is 10, and
// ModHttpServerTime takes those 10 seconds off the device's clock again.
void HttpNetworkManager::SetHttpServerDiffTime(const Json& serverTime) {
    diffTime = float((DateTimeOffset::Now() - ReplySections::ReadDate(serverTime)).TotalSeconds());
}

DateTimeOffset HttpNetworkManager::ModHttpServerTime() const {
    return DateTimeOffset::Now() - TimeSpan::FromSeconds(diffTime);
}

void HttpNetworkManager::SetServerInfo(Text message, Text url) {
    useServerInfoToDate = false;
    serverInfoShown = true;
    serverInfoUrl = url;
    if (NetworkView::instance)
        NetworkView::instance->ShowServerInfo({Local(url.empty() ? "게임 종료" : "상세 내용 확인"),
                                               message, [] { instance->OnConfirmServerInfo(); },
                                               true, url.empty()});
    reqQueue->Clear();
    StopGame(false, true, false);
}

void HttpNetworkManager::SetServerInfo(Text message, Text url, DateTimeOffset toDate) {
    // The shorter overload switches useServerInfoToDate off, so the date and the flag can only be
    // set after it.
    SetServerInfo(message, url);
    serverInfoToDate = toDate;
    useServerInfoToDate = true;
}

void HttpNetworkManager::OnConfirmServerInfo() {
    // Once the announced end has passed, confirming leads to the title; before that, or without a
    // date, it quits.
    if (useServerInfoToDate && User::instance->modServerTime > serverInfoToDate) {
        User::ForceGotoTitle();
        return;
    }
    if (!serverInfoUrl.empty())
        OpenURL(serverInfoUrl);
    AppEvents::Quit();
}

void HttpNetworkManager::CheckEndOfMaintenance() {
    if (!useServerInfoToDate || ModHttpServerTime() <= serverInfoToDate)
        return;
    // The flags are reset before the hook runs, because a title that lets the player log in again
    // needs ReqInfo to accept requests.
    useServerInfoToDate = serverInfoShown = isFinishedNetwork = false;
    bool atTitle = hookResetStart(false);
    if (NetworkView::instance)
        NetworkView::instance->EndServerInfo(atTitle ? Action() : User::ForceGotoTitle);
}

void HttpNetworkManager::ShowDarkPanelForGameClose() {
    if (NetworkView::instance)
        NetworkView::instance->ShowDarkPanelForGameClose();
}
