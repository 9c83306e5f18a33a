/*
 * Builds the offers of one exchange event from the table and keeps the page's coins, notices and
 * dates in step with the player's data. Creation makes an entry for each row of the event,
 * subscribes to the user's events and then calls both handlers itself, so the page is filled
 * before anything changes.
 */
#include "ui/shop/ChangeEventPanel.h"

#include "player/User.h"
#include "presentation/view/VfxUtil.h"
#include "ui/framework/ListEntries.h"
#include "ui/shop/ShopWidgets.h"

REGISTER_COMPONENT(ChangeEventPanel)

void ChangeEventPanel::OnCreated() {
    for (const ChangeEventCsvData* row : ChangeEventCsvData::list) {
        if (row->needEvent != eventType)
            continue;
        // The index is the number of offers made so far, not the row's place in the table, so rows
        // of other events leave no gaps.
        auto& entry =
            ListEntries::At<ChangeEventItem>(*changeEventParent, int(changeEventItems.size()));
        entry.object->name = "Offer" + std::to_string(row->num);
        entry.SetCsvData(*row, eventType);
        changeEventItems.push_back(&entry);
        // What can be bought without end would keep the tab's dot lit for ever.
        if (noticeObjectChild && row->limit != -1)
            noticeObjectChild->noticeChildren.push_back(entry.noticeChild);
    }
    changeEventParent->SetActive(!changeEventItems.empty());
    User& user = *User::instance;
    user.EventUpdateUserInfoInt.Add(this, &ChangeEventPanel::OnUpdateUserInfoInt);
    user.eventChangeServerEvent.Add(this, &ChangeEventPanel::OnServerEvents);
    user.eventServerEvents.Add(this, &ChangeEventPanel::OnServerEvents);
    OnUpdateUserInfoInt("eventCoin", user.userInfo->eventCoin);
    OnServerEvents();
}

void ChangeEventPanel::OnFirstRun() {
    VfxUtil::eventResizeScreenNextFrame.Add(this, &ChangeEventPanel::OnResizeScreen);
    OnResizeScreen();
}

void ChangeEventPanel::OnUpdateUserInfoInt(const std::string& key, int value) {
    if (key == "eventCoin")
        textEventCoin->text = ShopWidgets::Amount(value);
}

void ChangeEventPanel::OnServerEvents() {
    for (ChangeEventItem* entry : changeEventItems) {
        entry->RefreshNotice();
        entry->RefreshSoldOut();
    }
    const auto& dates = User::instance->userInfo->serverEvent.fromUntilDate;
    // An end at midnight belongs to the day before: until the 8th at 00:00 is shown as the 7th.
    // Without both dates the text stays as it was.
    if (User::instance->IsServerEvent(eventType) && dates.size() >= 2)
        textDate->text = dates[0].ToString("yyyy-MM-dd") + " ~ " +
                         (dates[1] - TimeSpan::FromSeconds(1)).ToString("yyyy-MM-dd");
}

void ChangeEventPanel::OnResizeScreen() { ShopWidgets::ShiftBySafeArea(contentsViewport); }
