/*
 * Matches the event tabs, their pages and the door to the running seasons. Start, attendance, hot
 * time and season events all lead to OnServerEvents, which recomputes everything from the player's
 * data and then the red dot; a change of one tab's dot redoes only the latter.
 */
#include "ui/quests/ServerEventManager.h"

#include <algorithm>

#include "player/User.h"
#include "ui/framework/widgets/NoticeObject.h"
#include "ui/quests/QuestRules.h"

REGISTER_COMPONENT(ServerEventManager)

void ServerEventManager::OnCreated() {
    User& user = *User::instance;
    tabMenu->Init();
    for (TabItem* tab : tabMenu->tabItems) {
        tab->GetComponent<NoticeObject>()->Init();  // a hidden tab has not woken
        tab->GetComponent<NoticeChild>()->eventChangeNotice.Add(this,
                                                                [this](bool) { RefreshNotice(); });
    }
    for (Event<>* event : {&user.eventStartGame, &user.eventAttendance, &user.eventHotTimes,
                           &user.eventChangeServerEvent, &user.eventChangePassSeason})
        event->Add(this, &ServerEventManager::OnServerEvents);
    if (user.started)
        OnServerEvents();
}

void ServerEventManager::OnServerEvents() {
    const UserInfo& info = *User::instance->userInfo;
    TabItem* first = nullptr;
    bool selectionLost = false;
    // ShowsEventTab goes by this index, so the order of the tabs in the menu must match it.
    for (size_t i = 0; i < tabMenu->tabItems.size(); ++i) {
        TabItem& tab = *tabMenu->tabItems[i];
        bool shown = QuestRules::ShowsEventTab(i, info.passSeason.season, info.serverEvent.season);
        tab.object->SetActive(shown);
        tab.linkedObject->SetActive(shown && tab.IsActivated());
        if (shown && !first)
            first = &tab;
        selectionLost = selectionLost || (!shown && tab.IsActivated());
    }
    // Another tab is chosen only if the selected one is now hidden, so a refresh does not move the
    // player off an open page.
    if (selectionLost && first)
        first->Activate(false);
    if (door)
        door->SetActive(first != nullptr);
    // Comes after the loop, since the dot counts just the tabs left active.
    RefreshNotice();
}

void ServerEventManager::RefreshNotice() {
    noticeChild->SetNotice(std::ranges::any_of(tabMenu->tabItems, [](const TabItem* tab) {
        return tab->object->ActiveSelf() && tab->GetComponent<NoticeChild>()->IsNotice();
    }));
}
