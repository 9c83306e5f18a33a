#pragma once

#include "data/tables/QuestCsvData.h"
#include "ui/framework/widgets/NoticeObject.h"
#include "ui/quests/QuestAttendanceItem.h"

// A calendar that pays for each day on which the player came. The everyday one turns a page after
// 30 days and pays members twice; that of an event sells one more day, once a day.
class QuestAttendancePanel : public Component {
    COMPONENT(QuestAttendancePanel, Component, type, buttonGet, buttonOpen, attendanceParent,
              noticeObjectChild, textDate, textOpenPrice)
    REQUIRED(buttonGet, attendanceParent, noticeObjectChild)
    using Type = AttendanceType;

    Type type = Type::attendance;
    Ref<Button> buttonGet, buttonOpen;
    Ref<SceneObject> attendanceParent;  // its first child is the pattern of a day
    Ref<NoticeObject> noticeObjectChild;
    Ref<Label> textDate, textOpenPrice;

    void RefreshAttendances();
    VEKReward GetDayReward(int day, bool isMembership) const;
    void OnClickGet();
    void OnClickOpen();

    void OnCreated() override;
    void OnFirstRun() override;

private:
    bool IsStarter() const { return type != Type::attendance; }
    int DayCount() const;
    void MakeDays();
    void OnServerEvents();

    const QuestCsvData* csvData = nullptr;
};
