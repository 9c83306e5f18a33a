/*
 * Grants the rewards of mails, notes the claims for the server and remembers which mails are done
 * with. A claim starts with CheckNoClaimWaits, since Record overwrites the list under "mails".
 * Claimed mails are remembered in this object, deleted messages in the device's preferences, and
 * IsDone consults both.
 */
#include "ui/social/mail/MailClaims.h"

#include "engine/res/Preferences.h"
#include "net/GameSaveDataManager.h"
#include "player/User.h"
#include "ui/framework/AlertUI.h"
#include "ui/framework/LocalizeString.h"
#include "ui/items/PopupReward.h"

namespace {
constexpr std::string_view deletedKey = "__deletedMessages__";  // stays when an account logs out

// With its date, since another server counts its mails from 1 too.
std::string MarkOf(const MailInfo& message) {
    // The marks are closed on both sides, so that mail 5 is not found within mail 15.
    return Format(";{0}@{1};", message.mailIdx, message.createDate.UnixMilliseconds());
}

void RewardMail(MailInfo& mail) {
    for (VEKReward& reward : mail.rewards)
        User::instance->GetReward(reward, {.eventName = "우편함",
                                           .type = "받기",
                                           .cause = std::to_string(mail.mailIdx),
                                           .detail = mail.title});
}
}  // namespace

bool MailClaims::CheckNoClaimWaits() {
    if (!GameSaveDataManager::instance->HasString("mails"))
        return true;
    AlertUI::Show("지금은 받을 수 없습니다.\n잠시후 다시 시도해주세요.");
    return false;
}

void MailClaims::Claim(std::vector<MailInfo> mails) {
    std::vector<VEKReward> rewards;
    for (MailInfo& mail : mails) {
        RewardMail(mail);
        // Gathered after the grant, so the popup shows the rewards as GetReward has left them.
        rewards.insert(rewards.end(), mail.rewards.begin(), mail.rewards.end());
    }
    // Recorded before the mails are deleted, because each deletion can make the mailbox ask
    // IsDone.
    Record(mails);
    PopupReward::instance->SetRewards(rewards, "", LC("우편물 수령"));
    for (const MailInfo& mail : mails)
        User::instance->DeleteMail(mail.mailIdx);
    GameSaveDataManager::instance->SaveToServerNow(false);
}

void MailClaims::DeleteMessage(const MailInfo& message) {
    constexpr size_t longest = 1000;  // some forty messages, the latest
    std::string deleted = Preferences::GetString(deletedKey) + MarkOf(message);
    // Two marks meet in ";;", and the cut falls between them: ";5@100;;6@200;" becomes ";6@200;".
    // A single mark is far shorter than the limit, so a text of marks that is too long has such a
    // seam.
    while (deleted.size() > longest)
        deleted.erase(0, deleted.find(";;") + 1);
    Preferences::SetString(deletedKey, deleted);
    Preferences::Save();
    User::instance->DeleteMail(message.mailIdx);
}

bool MailClaims::IsDone(const MailInfo& mail) const {
    return claimed.contains(mail.mailIdx) ||
           (mail.rewards.empty() &&
            Preferences::GetString(deletedKey).find(MarkOf(mail)) != std::string::npos);
}

void MailClaims::Record(const std::vector<MailInfo>& mails) {
    Json::List idxs;
    for (const MailInfo& mail : mails) {
        idxs.emplace_back(mail.mailIdx);
        claimed.insert(mail.mailIdx);
    }
    GameSaveDataManager::instance->SetString("mails", Json(std::move(idxs)).Text());
}
