#include "ui/quests/FirstWeekPage.h"

#include <algorithm>

#include "player/User.h"
#include "ui/framework/LocalizeString.h"
#include "ui/framework/widgets/NoticeChild.h"

REGISTER_COMPONENT(FirstWeekPage)

void FirstWeekPage::OnCreated() {
    tabMenu->Init();
    for (TabItem* tab : tabMenu->tabItems)
        tab->eventActivate.Add(this, [this](TabItem&) { Refresh(); });
    User::instance->eventAttendance.Add(this, &FirstWeekPage::Refresh);
}

// It opens on the first day that has a reward waiting, or else on today.
void FirstWeekPage::OnEnabled() {
    const auto& tabs = tabMenu->tabItems;
    auto shown = std::ranges::find_if(
        tabs, [](const TabItem* tab) { return tab->GetComponent<NoticeChild>()->IsNotice(); });
    if (shown == tabs.end())
        shown = tabs.begin() +
                std::clamp(User::instance->userInfo->sevenDayNum, 1, int(tabs.size())) - 1;
    (*shown)->Activate(true);
    Refresh();
}

void FirstWeekPage::Refresh() {
    int day = 0;
    for (TabItem* tab : tabMenu->tabItems) {
        tab->activateEffectTextMeshPro->text = Format(LC("{0}일차"), ++day);
        if (!tab->IsActivated())
            continue;
        objectAhead->SetActive(day > User::instance->userInfo->sevenDayNum);
        textAhead->text = Format(LC("{0}일차에 열립니다."), day);
    }
}
