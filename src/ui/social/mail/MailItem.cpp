/*
 * Shows one mail in its row, counts down its time and handles its button. SetMailInfo copies the
 * mail into the row and may be called again with another one; OnFrame and the click work on that
 * copy. A mail with rewards is claimed at once, while a mere message is deleted after a question.
 */
#include "ui/social/mail/MailItem.h"

#include "core/present/VnWidgetExtension.h"
#include "core/text/StringUtil.h"
#include "data/text/TimeHelper.h"
#include "player/User.h"
#include "ui/framework/LocalizeString.h"
#include "ui/framework/PopupConfirm.h"
#include "ui/social/SocialWidgets.h"
#include "ui/social/mail/MailFrame.h"

REGISTER_COMPONENT(MailItem)

void MailItem::OnCreated() { buttonConfirm->eventClick.Add(this, &MailItem::OnClickConfirm); }

void MailItem::SetMailInfo(const MailInfo& mail) {
    mailInfo = mail;
    bool gift = !mail.rewards.empty();
    textTitle->text = LC(mail.title);
    textDesc->object->SetActive(!mail.message.empty());
    textDesc->text = LC(mail.message);
    // Without reward cells, the text has to keep the row at its height.
    textDesc->GetComponent<LayoutElement>()->minHeight = gift ? 0 : 98;
    imageMail->sprite = gift ? spriteGift : spriteMessage;
    objectTextGet->SetActive(gift);
    objectTextConfirm->SetActive(!gift);
    itemParent->SetActive(gift);

    SocialWidgets::FillRows(
        *itemParent->Child(0)->GetComponent<Item>(), mail.rewards,
        [](Item& item, const VEKReward& reward) { item.SetReward(reward, ""); });

    untilDateTimeOffSet = DateTimeOffset::Parse(mail.untilDate);
    // The first text is set here, as OnFrame writes only when the number of seconds changes.
    if (untilDateTimeOffSet)
        SetRemainTime(SocialWidgets::SecondsUntil(*untilDateTimeOffSet));
    else
        textDate->text = LC("무기한");
    VnWidgetExtension::SetInteractableExt(buttonConfirm, mail.state == 1);
}

void MailItem::SetRemainTime(int seconds) {
    intRemainTime = seconds;
    textDate->text = Format(LC("남은 시간 : {0}"), TimeHelper::GetShortTimeLocalString(seconds));
}

void MailItem::OnFrame() {
    if (!untilDateTimeOffSet)
        return;
    int seconds = SocialWidgets::SecondsUntil(*untilDateTimeOffSet);
    // Deleting makes the mailbox fill its rows again, perhaps this one with another mail, so
    // nothing may follow that relies on mailInfo.
    if (seconds <= 0)
        User::instance->DeleteMail(mailInfo.mailIdx);
    else if (seconds != intRemainTime)
        SetRemainTime(seconds);
}

void MailItem::OnClickConfirm() { mailInfo.rewards.empty() ? AskToDelete() : _ConfirmMail(); }

void MailItem::AskToDelete() {
    std::string title = LC(mailInfo.title);
    std::string text =
        mailInfo.message.empty()
            ? Format(LC("{0}\n확인한 우편은 삭제됩니다."), title)
            : Format(LC("{0}\n{1}\n확인한 우편물은 삭제됩니다."), title, LC(mailInfo.message));
    // Stripped after the text is put together, which covers the title and the message alike.
    text = StringUtil::StripTags(text);
    // A mail that arrives meanwhile moves every mail to another row.
    PopupConfirm::instance->SetTitleAndDesc(LC("우편 확인"), text, false, [message = mailInfo] {
        SocialWidgets::GoodNews(LC("우편이 삭제되었습니다."));
        // Needs neither the row nor the frame, so the answer may come after the row has changed.
        MailClaims::DeleteMessage(message);
    });
}

void MailItem::_ConfirmMail() {
    if (MailClaims::CheckNoClaimWaits())
        mailFrame->claims.Claim({mailInfo});
}
