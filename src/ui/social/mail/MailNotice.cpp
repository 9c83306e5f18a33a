/*
 * Switches the dot on while at least one mail has state 1, with or without rewards.
 */
#include "ui/social/mail/MailNotice.h"

#include <algorithm>

#include "player/User.h"

REGISTER_COMPONENT(MailNotice)

void MailNotice::OnCreated() {
    User::instance->eventChangeMails.Add(this, &MailNotice::OnChangeMails);
}

void MailNotice::OnChangeMails() {
    noticeObject->SetNotice(std::ranges::count(User::instance->mails, 1, &MailInfo::state) > 0);
}
