#pragma once

#include <deque>
#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "net/NetworkView.h"
#include "net/requests/Promise.h"
#include "net/requests/WebRequest.h"

struct NetworkReqData {
    std::string path;  // the whole address
    Json data;
    Promise promise;
    WebRequest::Numbers numbers{};  // stay the same when the request is made again
    bool hasFailed = false;         // on the way to the game's own server
};

// Sends requests one at a time. The first stays first until it is completed or dropped; a transfer
// that fails is made again. While a reply is overdue the game stands behind the waiting overlay.
class RequestQueue {
public:
    using Time = ServerLink::Time;

    // Gets what came back for the first request, and then completes, repeats or drops it.
    std::function<void(const WebRequest&)> onReply;
    std::function<void(const WebRequest&)> onTransportFailure;
    std::function<void()> onEmpty;
    std::function<float()> patience;    // seconds until the overlay shows
    std::function<void()> onLongLeave;  // leaving takes longer than a moment
    std::function<void(const NetworkReqData&)> onGivenUp;

    void Add(NetworkReqData request);
    void Advance(float realSeconds);
    size_t Size() const { return requests.size(); }

    // The request whose reply is being handled; null once it has left the queue.
    NetworkReqData* Answered() const;
    void Complete(const Json& reply);
    void ReWebRequest(float afterSeconds);
    void Clear();   // their promises never settle
    void GiveUp();  // the same, but onGivenUp hears of each

    void ShowWaiting(NetworkView::Waiting reason);  // what shows already stays
    void HideWaiting();
    bool IsWaitingShown() const { return waitingShown; }

    // Blocks until the queue has run empty, then runs `last`. All of it, with what `last` sends
    // through SendNow, ends within 5 seconds, of which the queue leaves it one.
    void Leave(const std::function<void()>& last);
    // Past the queue; blocks until the transfer has ended, 3 seconds at most.
    void SendNow(const std::string& url, const Json& data);

private:
    void SendNext();
    void OnTransferEnded();
    void RunEmpty();
    bool WaitLeaving(WebRequest& last, Time::time_point deadline);

    std::deque<std::shared_ptr<NetworkReqData>> requests;
    std::unique_ptr<WebRequest> transfer;
    std::shared_ptr<NetworkReqData> sent, answered;
    Time::time_point sentAt;
    int framesLate = 0;  // until the answer is heard
    float remainRetryTime = 0, remainReqCheckTime = 0;
    bool waitingShown = false;
    std::optional<Time::time_point> leaveBy;
    std::optional<Time::time_point> tellAt;  // that the player has to wait for the leaving
};
