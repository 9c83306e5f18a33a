#pragma once

#include <string>

#include "engine/text/DateTime.h"

// Reminders on the device, as far as the player allows them. Without an initialised manager
// nothing happens, and nothing fails.
class LocalNoti {
public:
    static void CancelAllNotis();
    static void CancelNightTimeNotis();

    static bool IsUserNotAllowedPush();
    static bool IsUserNotAllowedNightTimePush();
    static bool IsNightTime(DateTimeOffset dateTime);  // from 20:00 to 07:59

    // --- no caller in the game yet
    // Answers the id, or -1 when nothing was scheduled. Every reminder is rescheduled, whatever is
    // asked.
    static int ScheduleNoti(int notificationId, const std::string& title, const std::string& body,
                            DateTimeOffset deliveryTime, float customDataFloat = 0,
                            int customDataInt = 0, bool reschedule = true);
    static void CancelNoti(int notificationId);
};
