/*
 * Describes a reminder and the interface through which a platform makes, schedules and cancels it.
 */
#pragma once

#include <optional>
#include <string>

#include "engine/text/DateTime.h"

// The defaults for channel and icons are what GameNotificationsManager falls back on when a sender
// names none.
struct GameNotification {
    // Empty until a sender sets it; cancelling needs it.
    std::optional<int> id;
    std::string title, body;
    std::optional<DateTimeOffset> deliveryTime;
    std::string channel = "defaultGameChannel";
    std::string smallIcon = "icon_small", largeIcon = "icon_large";
    float customDataFloat = 0;
    int customDataInt = 0;
    std::optional<int> badgeNumber;
};

// Reminders that the device shows at their time.
class NotificationService {
public:
    virtual ~NotificationService() = default;
    // An empty result means that no reminder can be made, and the sender gives up.
    virtual std::optional<GameNotification> CreateNotification() = 0;
    virtual void Schedule(const GameNotification& notification) = 0;
    virtual void Cancel(int id) = 0;
    virtual void CancelAll() = 0;
};
