// What the server has to tell: mails, notices and events.

#include <algorithm>

#include "battle/stage/StageView.h"
#include "core/io/Json.h"
#include "core/log/Trace.h"
#include "player/RequestPort.h"
#include "player/User.h"

namespace {
// Erases only the first item whose field equals the id, even if more match. The result tells
// callers whether anything changed, so that they raise their event only then.
template <class Item, class Id>
bool EraseFirst(std::vector<Item>& items, Id Item::* field, Id id) {
    auto item = std::ranges::find(items, id, field);
    if (item == items.end())
        return false;
    items.erase(item);
    return true;
}
}  // namespace

// The news come as sections of the reply, which whoever receives it hands to the setters below.
void User::CheckEventAndNotice(const std::string& where) {
    if (RequestPort::isFinishedNetwork())
        return;
    // Success needs nothing here. A refusal and a connection error both lead to setNeedRestart,
    // and the refusal also shows its reason. The place is copied into both handlers, because they
    // may run after this method has returned.
    auto onReply = [where](const Json& reply) {
        if (reply["success"].AsBool())
            return;
        StageView::eventToast({reply["failReason"].AsText()});
        RequestPort::setNeedRestart("공지 체크", where, reply["failReason"].AsText());
    };
    auto onError = [where](const std::string& error) {
        vn::traceError(error);
        RequestPort::setNeedRestart("공지 체크", where, error);
    };
    Ask("/checkEventAndNotice", Json::Object(), onReply, onError);
}

void User::SetMails(std::vector<MailInfo> all) {
    mails = std::move(all);
    eventChangeMails();
}

void User::AddMails(const std::vector<MailInfo>& addMails) {
    // Reverse iterators put the last added mail first: adding a, b to a list with x gives b, a, x.
    mails.insert(mails.begin(), addMails.rbegin(), addMails.rend());
    eventChangeMails();
}

void User::DeleteMail(int64_t mailIdx) {
    if (EraseFirst(mails, &MailInfo::mailIdx, mailIdx))
        eventChangeMails();
}

void User::DeleteAllConfirmMails() {
    if (std::erase_if(mails, [](const MailInfo& mail) { return mail.state == 0; }) > 0)
        eventChangeMails();
}

// Looks only at mails whose state is 1; an ad removal in a mail of another state doesn't count.
bool User::HasAdRemovalInMail() const {
    return std::ranges::any_of(mails, [](const MailInfo& mail) {
        return mail.state == 1 &&
               std::ranges::count(mail.rewards, RewardType::adRemove, &VEKReward::type) > 0;
    });
}

void User::SetNewNotices(std::vector<VEKNotice> notices) {
    if (maintenanceNotice)
        notices.insert(notices.begin(), *maintenanceNotice);
    userInfo->notices = std::move(notices);
    eventNotice(userInfo->notices);
}

void User::SetMaintenanceNotice(const VEKNotice& notice) {
    maintenanceNotice = std::make_shared<VEKNotice>(notice);
    SetNewNotices(userInfo->notices);
}

void User::SetPopNotices(std::vector<NoticeInfo> notices) {
    popNotices = std::move(notices);
    eventChangePopNotices();
}

void User::DeleteNotice(int noticeIdx) {
    if (EraseFirst(popNotices, &NoticeInfo::idx, noticeIdx))
        eventChangePopNotices();
}

// Rebuilds the dictionary from the list. When two events share a type, the dictionary keeps the
// first, while the list keeps both. The dates are converted before the entry is added, so that
// both hold them in the game's offset.
void User::SetServerEvents(std::vector<ServerEvent> events) {
    userInfo->serverEventDict.clear();
    for (ServerEvent& event : events) {
        event.fromDate = event.fromDate.ToOffset(GameOffset);
        event.toDate = event.toDate.ToOffset(GameOffset);
        if (!userInfo->serverEventDict.contains(event.type))
            userInfo->serverEventDict.Add(event.type, event);
    }
    userInfo->serverEvents = std::move(events);
    eventServerEvents();
}

void User::SetPassSeason(const ServerEventInfo& info) {
    userInfo->passSeason = info;
    eventChangePassSeason();
}

// Null when no event of the type is known. The pointer leads into the record's dictionary, which
// SetServerEvents clears, so don't keep it across an update.
const ServerEvent* User::GetServerEvent(ServerEventType type) const {
    return userInfo->serverEventDict.Find(type);
}
