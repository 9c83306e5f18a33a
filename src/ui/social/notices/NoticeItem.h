#pragma once

#include <optional>

#include "engine/text/DateTime.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "player/NoticeInfo.h"

// One sheet on the notice board, in Korean or else in English.
class NoticeItem : public Component {
    COMPONENT(NoticeItem, Component, textTitle, textMessage, textDate, buttonToURL)
    REQUIRED(textTitle, textMessage, textDate)

    Ref<Label> textTitle, textMessage, textDate;
    Ref<Button> buttonToURL;
    NoticeInfo noticeInfo;

    void SetNoticeInfo(const NoticeInfo& notice);
    void OnClickToURL();

    void OnCreated() override;
    void OnFrame() override;

private:
    const std::string& Url() const;

    std::optional<DateTimeOffset> toDateTimeOffSet;  // none: it stays
};
