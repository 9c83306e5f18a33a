#pragma once

#include "ui/framework/BaseFrame.h"
#include "ui/framework/widgets/NoticeChild.h"
#include "ui/social/SocialWidgets.h"
#include "ui/social/notices/NoticeItem.h"

// The notice board. Its dot shows until the player has looked at the newest notice.
class NoticeFrame : public Visited<BaseFrame> {
    COMPONENT(NoticeFrame, BaseFrame, baseNoticeItem, objectEmpty, noticeChild)
    REQUIRED(baseNoticeItem, objectEmpty, noticeChild)

    Ref<NoticeItem> baseNoticeItem;
    Ref<SceneObject> objectEmpty;
    Ref<NoticeChild> noticeChild;

    void SetNoticeInfos(const std::vector<NoticeInfo>& notices);

    void OnCreated() override;
    void OnEnabled() override;

private:
    void OnVisit() override;
};
