#pragma once

#include <set>

#include "player/MailInfo.h"

// Claims mails. What they bring is granted at once; the server hears of it in the same save as of
// the rewards, so that it keeps both or neither.
class MailClaims {
public:
    // A save holds one list of claims, so the last must have left. The player is told to wait.
    static bool CheckNoClaimWaits();
    // Also shows what they brought, and takes them out of the mailbox.
    void Claim(std::vector<MailInfo> mails);
    // The server keeps a mere message for some days, whoever has read it, so that the device
    // remembers which ones the player has deleted.
    static void DeleteMessage(const MailInfo& message);
    // A reply that was written before the server heard of a claim can bring the mail again, and
    // every login brings the messages.
    bool IsDone(const MailInfo& mail) const;

private:
    void Record(const std::vector<MailInfo>& mails);

    std::set<int64_t> claimed;
};
