/*
 * Fills the mailbox with a row for each mail and claims all gifts at once. Each change of the
 * user's mails passes through OnChangeMails, which first removes those that are already done with
 * and only then fills the rows. Rows reach the shared claims through their mailFrame.
 */
#include "ui/social/mail/MailFrame.h"

#include <algorithm>

#include "core/present/VnWidgetExtension.h"
#include "player/User.h"
#include "ui/framework/AlertUI.h"
#include "ui/social/SocialWidgets.h"

REGISTER_COMPONENT(MailFrame)

static bool IsGift(const MailInfo& mail) { return mail.state == 1 && !mail.rewards.empty(); }

void MailFrame::OnCreated() {
    Instance = this;
    buttonConfirmAll->eventClick.Add(this, &MailFrame::OnClickConfirmAll);
    User::instance->eventChangeMails.Add(this, &MailFrame::OnChangeMails);
}

void MailFrame::OnEnabled() {
    BaseFrame::OnEnabled();
    SetMailInfos(User::instance->mails);
}

void MailFrame::OnChangeMails() {
    User& user = *User::instance;
    auto again = std::ranges::find_if(user.mails,
                                      [this](const MailInfo& mail) { return claims.IsDone(mail); });
    // Each call removes one mail and raises the event again, until none is left that is done; that
    // innermost call fills the rows. The iterator must not be used after the deletion.
    if (again != user.mails.end())
        user.DeleteMail(again->mailIdx);  // which comes back here
    else
        SetMailInfos(user.mails);
}

void MailFrame::SetMailInfos(const std::vector<MailInfo>& mails) {
    SocialWidgets::FillRows(*baseMailItem, mails, [this](MailItem& row, const MailInfo& mail) {
        // Set for each row, since a click on it claims through this frame.
        row.mailFrame = this;
        row.SetMailInfo(mail);
    });
    objectEmpty->SetActive(mails.empty());
    objectGifts->SetActive(std::ranges::any_of(mails, IsGift));
}

void MailFrame::SetButtonsInteractable(bool value) {
    BaseFrame::SetButtonsInteractable(value);
    VnWidgetExtension::SetInteractableExt(buttonConfirmAll, value);
}

void MailFrame::OnClickConfirmAll() {
    if (!MailClaims::CheckNoClaimWaits())
        return;
    User& user = *User::instance;
    std::vector<MailInfo> mails;
    // A mail that is listed twice is taken once, or its rewards would be granted twice: 7, 7, 9
    // gives 7, 9. The copies stay valid while Claim deletes from the user's list.
    for (const MailInfo& mail : user.mails)
        if (IsGift(mail) && !std::ranges::count(mails, mail.mailIdx, &MailInfo::mailIdx))
            mails.push_back(mail);
    if (mails.empty())
        return AlertUI::Show("더 이상 받을 수 있는 우편이 없습니다.");
    claims.Claim(std::move(mails));
    user.DeleteAllConfirmMails();
}
