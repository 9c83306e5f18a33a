/*
 * Schedules and cancels reminders through the platform's notification service and keeps its own
 * list of the pending ones in step. Sending and cancelling throw until Initialize has been called.
 * A reminder sent under a pending id takes the old one's place, so the list holds one entry for
 * that id.
 */
#include "services/GameNotificationsManager.h"

#include <algorithm>

#include "core/Error.h"
#include "services/Platform.h"

REGISTER_COMPONENT(GameNotificationsManager)

void GameNotificationsManager::RequireInitialized() const {
    if (!Initialized)
        throw Error("Must call Initialize() first.");
}

int GameNotificationsManager::SendNotificationWithId(
    int notificationId, const std::string& title, const std::string& body,
    DateTimeOffset deliveryTime, float customDataFloat, int customDataInt,
    std::optional<int> badgeNumber, bool reschedule, const std::string& channelId,
    const std::optional<std::string>& smallIcon, const std::optional<std::string>& largeIcon) {
    RequireInitialized();
    std::optional<GameNotification> made = Platform::notifications->CreateNotification();
    // This comes before the cancelling below, so when the platform makes nothing, an earlier
    // reminder with the same id stays in force.
    if (!made)
        return -1;
    if (std::ranges::any_of(PendingNotifications, [&](const PendingNotification& pending) {
            return pending.notification.id == notificationId;
        }))
        CancelNotification(notificationId);

    // A default reminder supplies the channel and icons that the caller left out. An empty channel
    // counts as left out, but an icon given as an empty text is kept.
    const GameNotification usual;
    made->id = notificationId;
    made->title = title;
    made->body = body;
    made->channel = channelId.empty() ? usual.channel : channelId;
    made->deliveryTime = deliveryTime;
    made->smallIcon = smallIcon.value_or(usual.smallIcon);
    made->largeIcon = largeIcon.value_or(usual.largeIcon);
    made->customDataFloat = customDataFloat;
    made->customDataInt = customDataInt;
    made->badgeNumber = badgeNumber;
    Platform::notifications->Schedule(*made);
    // Recorded only after Schedule returns, so an exception there leaves no entry for a reminder
    // that was not scheduled.
    PendingNotifications.push_back({*made, reschedule});
    return notificationId;
}

void GameNotificationsManager::CancelNotification(int notificationId) {
    RequireInitialized();
    // The platform is told even when the id isn't in the list; the erasing then simply finds
    // nothing.
    Platform::notifications->Cancel(notificationId);
    std::erase_if(PendingNotifications, [&](const PendingNotification& pending) {
        return pending.notification.id == notificationId;
    });
}

void GameNotificationsManager::CancelAllNotifications() {
    RequireInitialized();
    Platform::notifications->CancelAll();
    PendingNotifications.clear();
}
