#pragma once

#include <map>

#include "engine/loop/Task.h"
#include "services/NotificationService.h"

// Reminders for as long as the game runs: each is written into the log when its time has come.
class LocalNotifications : public NotificationService {
public:
    std::optional<GameNotification> CreateNotification() override { return GameNotification(); }
    void Schedule(const GameNotification& notification) override;
    void Cancel(int id) override;
    void CancelAll() override;

private:
    std::map<int, CancelToken> waiting;
};
