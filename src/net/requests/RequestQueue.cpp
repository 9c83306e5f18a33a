#include "net/requests/RequestQueue.h"

#include <algorithm>
#include <thread>
#include <utility>

#include "core/io/VnCrypto.h"
#include "engine/loop/Clock.h"
#include "net/LocalServer.h"

using namespace std::chrono_literals;

namespace {
constexpr const char* waitReason = "waiting for the server";  // holds the clock
constexpr float retryTime = 4, restartTime = .05f;
constexpr std::chrono::milliseconds longestCall = 3s, longestLeave = 5s, lastWords = 1s,
                                    silentLeave = 300ms;
constexpr auto retryPauseWhileLeaving = 100ms;

int64_t lastHeard = 0;

WebRequest::Numbers NextNumbers() {
    static int64_t last = 0;
    return {++last, lastHeard};
}

// Null while the game's own server is only just starting again.
std::unique_ptr<WebRequest> Post(const std::string& url, const Json& data,
                                 WebRequest::Numbers numbers) {
    if (!LocalServer::KeepRunning())
        return nullptr;
    return std::make_unique<WebRequest>(url, VnCrypto::Encrypt(data.Text()).value_or(""), numbers);
}

bool IsTransportFailure(const WebRequest& transfer) {
    return transfer.result != WebResult::Success || transfer.text == "null" ||
           transfer.text.size() < 2;
}

// A scene that was opened without any server has nobody to ask.
bool HasServer(const std::string& url) { return !url.starts_with('/'); }

// True in the frame in which it runs out.
bool CountDown(float& remaining, float seconds) {
    if (remaining <= 0)
        return false;
    remaining = std::max(0.f, remaining - seconds);
    return remaining == 0;
}
}  // namespace

void RequestQueue::Add(NetworkReqData request) {
    if (!HasServer(request.path))
        return;
    request.numbers = NextNumbers();
    requests.push_back(std::make_shared<NetworkReqData>(std::move(request)));
    SendNext();
}

void RequestQueue::SendNext() {
    if (transfer || answered || remainRetryTime > 0 || requests.empty())
        return;
    const NetworkReqData& next = *requests.front();
    transfer = Post(next.path, next.data, next.numbers);
    if (transfer || remainReqCheckTime <= 0)
        remainReqCheckTime = patience();
    if (!transfer)
        return;
    sent = requests.front();
    sentAt = Time::now();
    framesLate = ServerLink::lag.Draw();
}

void RequestQueue::Advance(float realSeconds) {
    CountDown(remainRetryTime, realSeconds);
    SendNext();
    if (transfer && ServerLink::lockStep)
        transfer->WaitUntil(sentAt + ServerLink::longestStep);
    if (transfer && transfer->IsDone() && framesLate-- <= 0)
        OnTransferEnded();
    else if (CountDown(remainReqCheckTime, realSeconds))
        ShowWaiting(NetworkView::Waiting::delay);
}

void RequestQueue::OnTransferEnded() {
    std::unique_ptr<WebRequest> ended = std::move(transfer);
    std::shared_ptr<NetworkReqData> request = std::move(sent);
    ++ServerLink::requestsEnded;
    if (requests.empty() || requests.front() != request) {
        // It was dropped on its way, by something that ended the game.
        remainReqCheckTime = 0;
        HideWaiting();
    } else if (ended->result == WebResult::ConnectionError && LocalServer::IsStarted() &&
               !std::exchange(request->hasFailed, true)) {
        // The game's own server has ended. It is started again at once, and nobody need notice.
        ReWebRequest(restartTime);
    } else if (IsTransportFailure(*ended)) {
        ReWebRequest(retryTime);
        onTransportFailure(*ended);
    } else {
        remainReqCheckTime = 0;
        answered = request;
        onReply(*ended);
        answered = nullptr;
    }
    SendNext();
    if (requests.empty())
        onEmpty();
}

NetworkReqData* RequestQueue::Answered() const {
    return !requests.empty() && requests.front() == answered ? answered.get() : nullptr;
}

void RequestQueue::Complete(const Json& reply) {
    if (!Answered())
        return;
    Promise promise = answered->promise;
    lastHeard = answered->numbers.own;
    requests.pop_front();
    promise.Resolve(reply);
}

void RequestQueue::ReWebRequest(float afterSeconds) { remainRetryTime = afterSeconds; }

void RequestQueue::Clear() {
    requests.clear();
    remainRetryTime = remainReqCheckTime = 0;
    HideWaiting();
}

void RequestQueue::GiveUp() {
    for (const auto& request : requests)
        onGivenUp(*request);
    Clear();
}

void RequestQueue::ShowWaiting(NetworkView::Waiting reason) {
    if (std::exchange(waitingShown, true))
        return;
    Clock::Pause(waitReason);
    if (NetworkView::instance)
        NetworkView::instance->ShowWaiting(reason);
}

void RequestQueue::HideWaiting() {
    if (!std::exchange(waitingShown, false))
        return;
    Clock::Resume(waitReason);
    if (NetworkView::instance)
        NetworkView::instance->ShowWaiting(NetworkView::Waiting::none);
}

void RequestQueue::Leave(const std::function<void()>& last) {
    // A reply that comes meanwhile may stop the game once more; that gets no time of its own.
    auto outer = leaveBy;
    leaveBy = outer.value_or(Time::now() + longestLeave);
    if (!outer && !ServerLink::lockStep)
        tellAt = Time::now() + silentLeave;
    RunEmpty();
    last();
    leaveBy = outer;
    if (!outer)
        tellAt.reset();
}

// Whether it is done by then. A window that stands still without a word looks broken.
bool RequestQueue::WaitLeaving(WebRequest& last, Time::time_point deadline) {
    if (tellAt && !last.WaitUntil(std::min(deadline, *tellAt))) {
        tellAt.reset();
        onLongLeave();
    }
    return last.WaitUntil(deadline);
}

void RequestQueue::RunEmpty() {
    // A reply that stops the game while it is handled is not asked for again.
    if (Answered())
        requests.pop_front();
    answered = nullptr;
    const auto end = *leaveBy - lastWords;
    while ((transfer || !requests.empty()) && Time::now() < end) {
        if (std::exchange(remainRetryTime, 0) > 0)
            std::this_thread::sleep_for(retryPauseWhileLeaving);
        SendNext();
        if (!transfer)
            std::this_thread::sleep_for(retryPauseWhileLeaving);
        else if (WaitLeaving(*transfer, end))
            OnTransferEnded();
    }
    GiveUp();
}

void RequestQueue::SendNow(const std::string& url, const Json& data) {
    auto deadline = std::min(Time::now() + longestCall, leaveBy.value_or(Time::time_point::max()));
    const WebRequest::Numbers numbers = NextNumbers();
    while (HasServer(url) && Time::now() < deadline) {
        auto last = Post(url, data, numbers);
        // Only the game's own server, which is just starting again, is worth another knock.
        if (last && (!WaitLeaving(*last, deadline) || last->error != WebRequest::cannotConnect ||
                     !LocalServer::IsStarted()))
            return;
        std::this_thread::sleep_for(retryPauseWhileLeaving);
    }
}
