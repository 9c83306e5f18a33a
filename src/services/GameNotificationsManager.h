#pragma once

#include <vector>

#include "core/objects/Singletons.h"
#include "services/NotificationService.h"

// Keeps the reminders that wait for their time. It does nothing until it is initialised, which this
// game never asks for.
class GameNotificationsManager : public SceneDontDestroyedSingleton<GameNotificationsManager> {
    COMPONENT(GameNotificationsManager, SceneDontDestroyedSingleton<GameNotificationsManager>)

    struct PendingNotification {
        GameNotification notification;
        bool reschedule = false;
    };

    bool Initialized = false;
    std::vector<PendingNotification> PendingNotifications;

    void Initialize() { Initialized = true; }

    // Replaces one of the same id. Answers the id, or -1 when the platform makes none.
    int SendNotificationWithId(int notificationId, const std::string& title,
                               const std::string& body, DateTimeOffset deliveryTime,
                               float customDataFloat, int customDataInt,
                               std::optional<int> badgeNumber = {}, bool reschedule = false,
                               const std::string& channelId = "",
                               const std::optional<std::string>& smallIcon = {},
                               const std::optional<std::string>& largeIcon = {});
    void CancelNotification(int notificationId);
    void CancelAllNotifications();

private:
    void RequireInitialized() const;
};
