/*
 * Stands between the game and the notification manager and applies the player's consent to pushes.
 * Scheduling and cancelling first look for an initialised manager and quietly do nothing without
 * one. Consent is read from the current user at each call, so a change takes effect at once.
 */
#include "services/LocalNoti.h"

#include "engine/platform/DeviceClock.h"
#include "player/User.h"
#include "services/GameNotificationsManager.h"

namespace {
GameNotificationsManager* Manager() {
    // The flag is tested as well as the pointer because the manager's methods throw before
    // initialisation.
    GameNotificationsManager* manager = GameNotificationsManager::Instance;
    return manager && manager->Initialized ? manager : nullptr;
}

const UserInfo* Player() { return User::instance ? User::instance->userInfo.get() : nullptr; }
}  // namespace

int LocalNoti::ScheduleNoti(int notificationId, const std::string& title, const std::string& body,
                            DateTimeOffset deliveryTime, float customDataFloat, int customDataInt,
                            bool) {
    if (!Manager() || IsUserNotAllowedPush() || IsUserNotAllowedNightTimePush())
        return -1;
    return Manager()->SendNotificationWithId(notificationId, title, body, deliveryTime,
                                             customDataFloat, customDataInt, std::nullopt, true);
}

void LocalNoti::CancelNoti(int notificationId) {
    if (Manager())
        Manager()->CancelNotification(notificationId);
}

void LocalNoti::CancelAllNotis() {
    if (Manager())
        Manager()->CancelAllNotifications();
}

void LocalNoti::CancelNightTimeNotis() {
    if (!Manager())
        return;
    // The loop walks a copy, since CancelNotification erases from the manager's own list and would
    // invalidate the iteration. Entries without an id or a delivery time are passed over.
    for (const auto& [notification, reschedule] : std::vector(Manager()->PendingNotifications))
        if (notification.id && notification.deliveryTime && IsNightTime(*notification.deliveryTime))
            Manager()->CancelNotification(*notification.id);
}

// With no user loaded there is no consent to go by, so the answer is the same as for a refusal.
bool LocalNoti::IsUserNotAllowedPush() { return !Player() || Player()->adPushAgree == 0; }

bool LocalNoti::IsUserNotAllowedNightTimePush() {
    return (!Player() || Player()->nightPushAgree == 0) && IsNightTime(DeviceClock::Now());
}

bool LocalNoti::IsNightTime(DateTimeOffset dateTime) {
    // The hour alone decides: 19:59 is still day and 20:00 is night, 07:59 is night and 08:00 is
    // day.
    return dateTime.Hour() < 8 || dateTime.Hour() > 19;
}
