/*
 * Fills one sheet of the notice board in the player's language, shows its link if it has one, and
 * takes the notice away once its time is over. The button is optional, so each use of it is
 * guarded.
 */
#include "ui/social/notices/NoticeItem.h"

#include "data/text/LocalizeManager.h"
#include "engine/ui/LayoutElement.h"
#include "net/HttpNetworkManager.h"
#include "player/User.h"
#include "ui/social/SocialWidgets.h"

REGISTER_COMPONENT(NoticeItem)

void NoticeItem::OnCreated() {
    if (buttonToURL)
        buttonToURL->eventClick.Add(this, &NoticeItem::OnClickToURL);
}

void NoticeItem::SetNoticeInfo(const NoticeInfo& notice) {
    // Stored first, because Url() reads from this copy further down.
    noticeInfo = notice;
    bool korean = LocalizeManager::IsKorean();
    textTitle->text = korean ? notice.title_kr : notice.title_en;
    textMessage->text = korean ? notice.message_kr : notice.message_en;
    textMessage->object->SetActive(!textMessage->text.empty());
    toDateTimeOffSet = DateTimeOffset::Parse(notice.toDate);
    std::optional<DateTimeOffset> from = DateTimeOffset::Parse(notice.fromDate);
    // Shown at the game's own offset, whatever the device's time zone; a date that can't be parsed
    // leaves the label empty.
    textDate->text = from ? from->ToOffset(GameOffset).ToString("yyyy-MM-dd\nHH:mm") : "";
    if (buttonToURL)
        buttonToURL->object->SetActive(!Url().empty());
    // Also without a message, the link needs room below the date.
    GetComponent<LayoutElement>()->minHeight = Url().empty() ? 0 : 160;
}

const std::string& NoticeItem::Url() const {
    return LocalizeManager::IsKorean() ? noticeInfo.url_kr : noticeInfo.url_en;
}

void NoticeItem::OnClickToURL() { HttpNetworkManager::OpenURL(Url()); }

void NoticeItem::OnFrame() {
    if (toDateTimeOffSet && SocialWidgets::SecondsUntil(*toDateTimeOffSet) <= 0)
        User::instance->DeleteNotice(noticeInfo.idx);
}
