/*
 * Shows the days of a calendar, pays them out and, where it has the button, sells the opening of
 * the next one. Two numbers of a quest's record carry this: count is how many days are open, level
 * how many are claimed. MakeDays lays the items out once, and RefreshAttendances refills them when
 * the user's events report a change. A sale goes from OnClickOpen through the confirmation to
 * BuyDay, and from there to OpenDay when the purchase has gone through.
 */
#include "ui/quests/QuestAttendancePanel.h"

#include "data/GameConst.h"
#include "data/tables/ShopCsvData.h"
#include "player/Pledge.h"
#include "player/User.h"
#include "ui/framework/AlertUI.h"
#include "ui/framework/ListEntries.h"
#include "ui/framework/LocalizeString.h"
#include "ui/framework/PopupConfirm.h"
#include "ui/framework/TextReward.h"
#include "ui/quests/QuestRules.h"
#include "ui/quests/QuestWidgets.h"
#include "ui/shop/ShopItem.h"
#include "ui/store/StorePurchaseManager.h"

REGISTER_COMPONENT(QuestAttendancePanel)

using QuestWidgets::Record;

namespace {
constexpr int openPrice = GameConst::StarterAttendanceOpenPrice;
const std::string membership(GameConst::ShopMembershipId);

// The server has noted the purchase. Gems are only taken for a day that did open.
void OpenDay(const std::string& uniqueId) {
    User& user = *User::instance;
    const int before = Record(uniqueId).count;
    user.AddQuestCount(uniqueId, 1);
    const QuestInfo days = Record(uniqueId);
    // A count of 7 before and 7 after means that nothing opened, so it ends here without a charge.
    if (days.count <= before)
        return;
    user.userInfo->SubtractDia(openPrice, {.eventName = "이벤트",
                                           .type = "출석",
                                           .cause = "열기",
                                           .detail = std::to_string(days.count),
                                           .resourceType = "보석",
                                           .level = days.level,
                                           .count = days.count});
    // As long as earlier days can be claimed, the sheet shows nothing new.
    AlertUI::instance->ShowAlert(Format(LC("{0}일차가 열렸습니다."), days.count));
}

void BuyDay(const std::string& uniqueId) {
    if (!QuestWidgets::CheckDay())
        return;
    // The price is pledged before the purchase starts, and the callback holds on to the pledge
    // until it runs.
    auto pledge = Pledge::Take("allDia", openPrice);
    if (!pledge)
        return AlertUI::Show("보석이 부족합니다.");
    ShopItem::PurchaseProduct(uniqueId, "", "", 0, [uniqueId, pledge] {
        // Released first, or the price would be both pledged and taken while OpenDay subtracts it.
        pledge->Release();
        OpenDay(uniqueId);
    });
}
}  // namespace

void QuestAttendancePanel::OnCreated() {
    User& user = *User::instance;
    // The quest table has to hold a row named like the calendar.
    csvData = *QuestCsvData::dict.Find(QuestAttendanceItem::QuestOf(type));
    buttonGet->eventClick.Add(this, &QuestAttendancePanel::OnClickGet);
    if (buttonOpen) {
        buttonOpen->eventClick.Add(this, &QuestAttendancePanel::OnClickOpen);
        textOpenPrice->text = ToStringLC(openPrice, "N0");
    }
    // Dates and day texts are finished strings, so a change of language has to build them again
    // too.
    for (Event<>* event : {&user.eventStartGame, &user.eventAttendance,
                           &user.eventChangeServerEvent, &LocalizeManager::eventChangeLanguage})
        event->Add(this, &QuestAttendancePanel::OnServerEvents);
    user.EventChangeMyQuest.Add(this, [this](QuestType changed, int) {
        if (changed == QuestType::attendance)
            RefreshAttendances();
    });
    user.EventUpdateUserInfoInt.Add(this, [this](const std::string& key, int) {
        if (key == "attendanceDay")
            RefreshAttendances();
    });
    user.EventPurchaseProduct.Add(this, [this](const std::string& productId, int) {
        if (productId == membership)
            RefreshAttendances();
    });
    // Needs csvData, whose maxLevel can set the number of days. It also has to come before the
    // first refresh, which expects the items to exist.
    MakeDays();
    if (user.started)
        OnServerEvents();
}

// They share the sheet however large it is; the last of a line is wider.
void QuestAttendancePanel::MakeDays() {
    const int columns = QuestAttendanceItem::DaysPerLine(type);
    // Ten columns give 1 / 10.4, about .096 each. The last one starts at .865 and runs to 1, which
    // makes it 1.4 columns wide.
    const float width = 1 / (float(columns) + .4f);
    // The lines are rounded up, so 28 days in 7 columns take 4 lines of .25 each.
    const float height = 1 / float((DayCount() + columns - 1) / columns);
    for (int i = 0; i < DayCount(); ++i) {
        auto& day = ListEntries::At<QuestAttendanceItem>(*attendanceParent, i);
        // Anchors count from the bottom, so the first line starts at 1 and the later ones go down
        // from there.
        const float left = float(i % columns) * width, top = 1 - float(i / columns) * height;
        day.object->rect->SetAnchors({left, top - height},
                                     {i % columns == columns - 1 ? 1 : left + width, top});
    }
    QuestWidgets::WatchDots(*noticeObjectChild, *attendanceParent);
}

void QuestAttendancePanel::OnFirstRun() {
    if (!IsStarter() && StorePurchaseManager::instance)
        StorePurchaseManager::instance->ProcessReservedPending();
}

int QuestAttendancePanel::DayCount() const {
    // A starter calendar shows all its days at once, the daily one a page of them.
    return IsStarter() ? csvData->maxLevel : QuestRules::daysPerPage;
}

void QuestAttendancePanel::OnServerEvents() {
    const User& user = *User::instance;
    // The dates are written only while this calendar's own event runs; otherwise the text stays as
    // it is.
    if (IsStarter() && textDate && user.IsServerEvent(QuestAttendanceItem::EventOf(type)))
        textDate->text = QuestRules::DateRange(user.userInfo->serverEvent);
    RefreshAttendances();
}

VEKReward QuestAttendancePanel::GetDayReward(int day, bool isMembership) const {
    // isMembership matters for the daily calendar alone; both starter calendars ignore it.
    if (type == Type::starter)
        return QuestRules::StarterReward(day, csvData->maxLevel,
                                         User::instance->userInfo->serverEvent.season);
    return type == Type::starter2 ? QuestRules::SecondStarterReward(day, csvData->maxLevel)
                                  : QuestRules::AttendanceReward(day, isMembership);
}

void QuestAttendancePanel::RefreshAttendances() {
    // Stays 0 for a starter calendar, whose sheet therefore begins at day 1.
    int claimed = 0;
    if (!IsStarter()) {
        int memberDays = Record(membership).level;
        // While the membership covers the next day of its own track, that track picks the page.
        // Otherwise the page could turn before the member has claimed its last day.
        claimed = User::instance->IsPurchasedMembership(memberDays + 1)
                      ? memberDays
                      : Record(csvData->uniqueIdStr).level;
    }
    // If a page had 30 days, 29 claimed would still begin at day 1, and 30 claimed would turn to
    // day 31.
    const int firstDay = claimed - claimed % QuestRules::daysPerPage + 1;
    for (int i = 0; i < DayCount(); ++i)
        attendanceParent->Child(i)->GetComponent<QuestAttendanceItem>()->SetAttendance(
            type, firstDay + i, GetDayReward(firstDay + i, false));
}

void QuestAttendancePanel::OnClickGet() {
    User& user = *User::instance;
    const QuestInfo days = Record(csvData->uniqueIdStr);
    const int day = days.level + 1, memberDay = Record(membership).level + 1;
    if (IsStarter() && day > csvData->maxLevel)
        return AlertUI::Show("모든 보상을 다 받았습니다.");
    // The same order as in QuestAttendanceItem::RefreshInfo, and the two have to agree. With 5
    // days claimed and 3 on the member's track, this tap pays the member's day 4, and day 6 comes
    // only after the member's day 5. One tap pays one day.
    if (!IsStarter() && user.IsPurchasedMembership(memberDay) && memberDay < day &&
        memberDay <= days.count) {
        user.InsertQuestInfoFromCS(membership, 0, 0);  // nothing is paid without a record
        user.GetMissionAndAttendanceReward(membership, GetDayReward(memberDay, true), false);
    } else if (day <= days.count) {
        user.GetMissionAndAttendanceReward(csvData->uniqueIdStr, GetDayReward(day, false), false);
    } else {
        return AlertUI::Show("오늘은 더 이상 받을 수 없습니다.");
    }
    // The refusals above return early, so only a tap that led to a claim counts for the mission.
    user.AddQuestCount(
        IsStarter() ? QuestMission::rewardEAttendance : QuestMission::rewardAttendance, 1);
}

void QuestAttendancePanel::OnClickOpen() {
    const User& user = *User::instance;
    const std::string& id = csvData->uniqueIdStr;
    const ShopCsvData& starterShopCsvData = **ShopCsvData::dict.Find(id);
    // A quest that needs no event can be bought at any time.
    const bool runs =
        csvData->needEvent == ServerEventType::none || user.IsServerEvent(csvData->needEvent);
    // Count is compared here, not level: once all days are open there is nothing left to sell,
    // even if some are still unclaimed.
    if (!runs || Record(id).count >= csvData->maxLevel)
        return AlertUI::Show("더 이상 구입할 수 없습니다.");
    // Saves the player a dialog that could not succeed. BuyDay asks again, as gems may be spent
    // while the dialog is open.
    if (Pledge::Spare("allDia") < openPrice)
        return AlertUI::Show("보석이 부족합니다.");
    if (user.GetPeriodProduct(id) >= starterShopCsvData.dayLimit)
        return AlertUI::Show("오늘은 더 이상 구입할 수 없습니다.");
    // The lambda copies the string behind the reference, so the id stays valid however long the
    // dialog is open.
    PopupConfirm::instance->SetTitleAndDescAndPrice(
        LC("안내"), LC("보석을 소모하여\n다음 출석을 여시겠습니까?\n\n하루 1회만 구입 가능"),
        ToStringLC(openPrice, "N0"), TextReward::Icon(VEKReward::Type::dia), false,
        [id] { BuyDay(id); });
}
