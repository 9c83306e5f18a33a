/*
 * Recounts on being enabled as well as at each change, so the dot starts out right.
 */
#pragma once

#include "ui/framework/widgets/NoticeChild.h"

// The red dot of the mailbox.
class MailNotice : public Component {
    COMPONENT(MailNotice, Component, noticeObject)
    REQUIRED(noticeObject)

    Ref<NoticeChild> noticeObject;

    void OnChangeMails();

    void OnCreated() override;
    void OnEnabled() override { OnChangeMails(); }
};
