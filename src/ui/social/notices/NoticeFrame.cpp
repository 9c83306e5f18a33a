/*
 * Lists the notices and runs the dot that tells of new ones. The dot compares the highest idx on
 * the board with popNoticeIdx in the user's data, which OnVisit raises.
 */
#include "ui/social/notices/NoticeFrame.h"

#include "player/User.h"

REGISTER_COMPONENT(NoticeFrame)

static int NewestOf(const std::vector<NoticeInfo>& notices) {
    // An empty board yields 0.
    int newest = 0;
    for (const NoticeInfo& notice : notices)
        newest = std::max(newest, notice.idx);
    return newest;
}

void NoticeFrame::OnCreated() {
    User::instance->eventChangePopNotices.Add(
        this, [this] { SetNoticeInfos(User::instance->popNotices); });
}

void NoticeFrame::OnEnabled() {
    Visited::OnEnabled();
    SetNoticeInfos(User::instance->popNotices);
}

void NoticeFrame::SetNoticeInfos(const std::vector<NoticeInfo>& notices) {
    SocialWidgets::FillRows(*baseNoticeItem, notices, std::mem_fn(&NoticeItem::SetNoticeInfo));
    noticeChild->SetNotice(NewestOf(notices) > User::instance->userInfo->popNoticeIdx);
    objectEmpty->SetActive(notices.empty());
}

void NoticeFrame::OnVisit() {
    if (!noticeChild->IsNotice())
        return;
    User& user = *User::instance;
    // With 9 seen and 12 the newest, the dot is on; a visit stores 12, and only a notice from 13
    // on lights it again.
    user.userInfo->popNoticeIdx = NewestOf(user.popNotices);
    user.InvokeEventUpdateUserInfoInt("popNoticeIdx", user.userInfo->popNoticeIdx, true);
    noticeChild->SetNotice(false);
}
