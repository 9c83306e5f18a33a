/*
 * Runs one waiting task for each notification id and ends it early through the cancel token kept
 * under that id.
 */
#include "services/local/LocalNotifications.h"

#include "core/log/Trace.h"

namespace {
Task<> Deliver(GameNotification notification, CancelToken token) {
    DateTimeOffset due = notification.deliveryTime.value_or(DateTimeOffset());
    co_await When([due] { return DateTimeOffset::Now() >= due; }, token);
    vn::traceInfo("|-NOTI-|", notification.title, notification.body);
}
}  // namespace

void LocalNotifications::Schedule(const GameNotification& notification) {
    int id = notification.id.value_or(0);
    // Scheduling id 5 again ends the earlier 5, and all notifications without an id share 0.
    Cancel(id);
    Deliver(notification, waiting[id] = CancelToken::Make());
}

void LocalNotifications::Cancel(int id) {
    // Taking the entry out also lets the loop in CancelAll come to its end.
    if (auto found = waiting.extract(id))
        found.mapped().Cancel();
}

void LocalNotifications::CancelAll() {
    while (!waiting.empty())
        Cancel(waiting.begin()->first);
}
