#pragma once

#include "data/enums/ServerEventType.h"
#include "ui/framework/widgets/NoticeChild.h"
#include "ui/items/Item.h"

// The calendars: of every day, and of two events. Each is named like the quest that counts it.
ENUM(AttendanceType, attendance, starter, starter2)

// One day of a calendar: its reward, and a stamp once that is claimed.
class QuestAttendanceItem : public Component {
    COMPONENT(QuestAttendanceItem, Component, rewardItem, textDay, objectComplete,
              noticeChildCanComplte, noticeChildCanCashComplte, objectReady, imageSpecial)
    REQUIRED(rewardItem, textDay, objectComplete, noticeChildCanComplte)

    Ref<Item> rewardItem;
    Ref<Label> textDay;
    Ref<SceneObject> objectComplete;
    Ref<NoticeChild> noticeChildCanComplte, noticeChildCanCashComplte;
    Ref<SceneObject> objectReady;  // the day to claim
    Ref<Image> imageSpecial;       // behind a day that pays more

    AttendanceType type = AttendanceType::attendance;
    int itemDay = 0;
    bool _canCompleteAttendance = false, _canCompleteMembership = false;

    // Of the two calendars of events, the one that has to run.
    static ServerEventType EventOf(AttendanceType type);
    static std::string QuestOf(AttendanceType type) { return std::string(EnumName(type)); }

    // Every so many days pay more, and end a line of the calendar.
    static int DaysPerLine(AttendanceType type) {
        return type == AttendanceType::attendance ? 10 : 7;
    }

    void SetAttendance(AttendanceType kind, int day, const VEKReward& reward);
    void RefreshInfo();

    void OnEnabled() override;

private:
    void Stamp(bool claimed);
};
