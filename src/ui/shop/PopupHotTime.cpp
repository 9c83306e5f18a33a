/*
 * Shows the user's hot times and opens or closes itself as they change. All three events lead to
 * Announce, which closes an open popup when none are left, and otherwise refills the items before
 * opening.
 */
#include "ui/shop/PopupHotTime.h"

#include "player/User.h"

REGISTER_COMPONENT(PopupHotTime)

void PopupHotTime::OnCreated() {
    User& user = *User::instance;
    for (Event<>* event :
         {&user.eventCheckStartOffLineReward, &user.eventAttendance, &user.eventHotTimes})
        event->Add(this, &PopupHotTime::Announce);
    // Only fills the items; opening is left to the events.
    if (user.userInfo)
        SetHotTimeInfos();
}

void PopupHotTime::Announce() {
    bool isOver = User::instance->userInfo->hotTimes.empty();
    if (isOver && !usedByPanel && !IsHidden())
        return SetOff();
    SetHotTimeInfos();
    if (!usedByPanel && User::instance->started && !isOver)
        SetOn(false);
}

void PopupHotTime::SetHotTimeInfos() {
    const auto& hotTimes = User::instance->userInfo->hotTimes;
    // Items beyond the list get null and hide.
    for (size_t i = 0; i < hotTimeItems.size(); ++i)
        hotTimeItems[i]->SetHotTimeInfo(i < hotTimes.size() ? &hotTimes[i] : nullptr);
}

void PopupHotTime::AddBackButtonStack() {
    if (!usedByPanel)
        BaseFrame::AddBackButtonStack();
}

void PopupHotTime::RemoveBackButtonStack() {
    if (!usedByPanel)
        BaseFrame::RemoveBackButtonStack();
}
