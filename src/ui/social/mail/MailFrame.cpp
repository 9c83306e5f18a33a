#include "ui/social/mail/MailFrame.h"

#include <algorithm>

#include "core/present/VnWidgetExtension.h"
#include "net/GameSaveDataManager.h"
#include "player/User.h"
#include "ui/framework/AlertUI.h"
#include "ui/framework/LocalizeString.h"
#include "ui/items/PopupReward.h"
#include "ui/social/SocialWidgets.h"

REGISTER_COMPONENT(MailFrame)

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
    auto again = std::ranges::find_if(
        user.mails, [this](const MailInfo& mail) { return claimed.contains(mail.mailIdx); });
    if (again != user.mails.end())
        user.DeleteMail(again->mailIdx);  // which comes back here
    else
        SetMailInfos(user.mails);
}

void MailFrame::SetMailInfos(const std::vector<MailInfo>& mails) {
    SocialWidgets::FillRows(*baseMailItem, mails, [this](MailItem& row, const MailInfo& mail) {
        row.mailFrame = this;
        row.SetMailInfo(mail);
    });
    objectEmpty->SetActive(mails.empty());
}

void MailFrame::SetButtonsInteractable(bool value) {
    BaseFrame::SetButtonsInteractable(value);
    VnWidgetExtension::SetInteractableExt(buttonConfirmAll, value);
}

void MailFrame::OnClickConfirmAll() {
    if (!CheckNoClaimWaits())
        return;
    std::vector<int64_t> mailIdxs;
    std::vector<VEKReward> rewards;
    for (MailItem* row : baseMailItem->object->Parent()->GetComponentsInChildren<MailItem>(false)) {
        if (!row->CanClaim() || std::ranges::count(mailIdxs, row->mailInfo.mailIdx))
            continue;
        row->RewardMail();
        row->ConfirmMail(rewards);
        mailIdxs.push_back(row->mailInfo.mailIdx);
    }
    if (mailIdxs.empty())
        return AlertUI::Show("더 이상 받을 수 있는 우편이 없습니다.");
    RecordClaims(mailIdxs);
    ShowRewards(rewards);
    User::instance->DeleteAllConfirmMails();
    PostClaims();
}

bool MailFrame::CheckNoClaimWaits() {
    if (!GameSaveDataManager::instance->HasString("mails"))
        return true;
    AlertUI::Show("지금은 받을 수 없습니다.\n잠시후 다시 시도해주세요.");
    return false;
}

void MailFrame::RecordClaims(const std::vector<int64_t>& mailIdxs) {
    claimed.insert(mailIdxs.begin(), mailIdxs.end());
    GameSaveDataManager::instance->SetString(
        "mails", Json(Json::List(mailIdxs.begin(), mailIdxs.end())).Text());
}

void MailFrame::ShowRewards(const std::vector<VEKReward>& rewards) {
    PopupReward::instance->SetRewards(rewards, "", LC("우편물 수령"));
}

void MailFrame::PostClaims() { GameSaveDataManager::instance->SaveToServerNow(false); }
