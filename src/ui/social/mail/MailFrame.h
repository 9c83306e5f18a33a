/*
 * Declares the mailbox window, which lists the mails and owns the record of what has been claimed.
 */
#pragma once

#include "ui/framework/BaseFrame.h"
#include "ui/social/mail/MailClaims.h"
#include "ui/social/mail/MailItem.h"

// The mailbox, with the newest mail first.
class MailFrame : public BaseFrame {
    COMPONENT(MailFrame, BaseFrame, buttonConfirmAll, baseMailItem, objectEmpty, objectGifts)
    REQUIRED(buttonConfirmAll, baseMailItem, objectEmpty, objectGifts)

    static inline Ref<MailFrame> Instance;
    Ref<Button> buttonConfirmAll;
    // The pattern from which the rows are filled.
    Ref<MailItem> baseMailItem;
    Ref<SceneObject> objectEmpty;
    Ref<SceneObject> objectGifts;  // active while there is something to take
    // Shared with the rows, so that single claims and the claim of all are remembered in one
    // place.
    MailClaims claims;

    void SetMailInfos(const std::vector<MailInfo>& mails);
    void OnClickConfirmAll();
    void SetButtonsInteractable(bool value) override;

    void OnCreated() override;
    void OnEnabled() override;

private:
    void OnChangeMails();
};
