/*
 * Runs a tab for each day, covers the list of a day that is still ahead, and hides the door once
 * the sevenDay quests have all reached their maxLevel. Refresh starts from the activated tab and
 * compares its place with sevenDayNum.
 */
#include "ui/quests/FirstWeekPage.h"

#include <algorithm>

#include "core/collections/DictionaryExtensions.h"
#include "data/tables/QuestCsvData.h"
#include "player/User.h"
#include "ui/framework/LocalizeString.h"
#include "ui/framework/widgets/NoticeChild.h"
#include "ui/quests/QuestWidgets.h"

REGISTER_COMPONENT(FirstWeekPage)

void FirstWeekPage::OnCreated() {
    tabMenu->Init();
    for (TabItem* tab : tabMenu->tabItems)
        tab->eventActivate.Add(this, [this](TabItem&) { Refresh(); });
    User& user = *User::instance;
    user.eventAttendance.Add(this, &FirstWeekPage::Refresh);
    user.eventAttendance.Add(this, &FirstWeekPage::RefreshDoor);
    user.eventStartGame.Add(this, &FirstWeekPage::RefreshDoor);
    // With the game already started, the door is set now and does not wait for an event.
    if (user.started)
        RefreshDoor();
}

void FirstWeekPage::RefreshDoor() {
    // An empty list counts as all done, so without such quests the door is hidden too.
    if (door)
        door->SetActive(!std::ranges::all_of(
            DictionaryExtensions::FindOrEmpty(QuestCsvData::typeListDict, QuestType::sevenDay),
            [](const QuestCsvData* quest) {
                return QuestWidgets::Record(quest->uniqueIdStr).level >= quest->maxLevel;
            }));
}

// It opens on the first day that has a reward waiting, or else on today.
void FirstWeekPage::OnEnabled() {
    const auto& tabs = tabMenu->tabItems;
    auto shown = std::ranges::find_if(
        tabs, [](const TabItem* tab) { return tab->GetComponent<NoticeChild>()->IsNotice(); });
    // Day 9 with seven tabs ends at the last one, day 0 at the first. There has to be at least one
    // tab.
    if (shown == tabs.end())
        shown = tabs.begin() +
                std::clamp(User::instance->userInfo->sevenDayNum, 1, int(tabs.size())) - 1;
    (*shown)->Activate(true);
    Refresh();
}

void FirstWeekPage::Refresh() {
    int day = 0;
    // The place in tabItems is the day, counted from 1. With sevenDayNum 3, the fourth tab is
    // covered and the third is not.
    for (TabItem* tab : tabMenu->tabItems) {
        tab->activateEffectTextMeshPro->text = Format(LC("{0}일차"), ++day);
        if (!tab->IsActivated())
            continue;
        objectAhead->SetActive(day > User::instance->userInfo->sevenDayNum);
        textAhead->text = Format(LC("{0}일차에 열립니다."), day);
    }
}
