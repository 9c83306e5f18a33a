#include "server/store/Mailbox.h"

#include "server/store/SureClock.h"

namespace server {

void Mailbox::Send(const Settings& settings, std::string_view title, std::string_view message,
                   const Rewards& rewards) {
    // The game never reports that a mere message was read.
    int days = rewards.empty() ? settings.mails.messageDays : settings.mails.days;
    db.Run("INSERT INTO mails VALUES (NULL, ?, ?, ?, ?, ?, ?)",
           {userIdx, title, message, RewardsJson(InPieces(rewards)), now,
            LatestClock(db, now) + days * day});
}

Json::List Mailbox::After(int64_t mailIdx) const {
    Json::List mails;
    for (const Json& row :
         db.Rows("SELECT * FROM mails WHERE userIdx = ? AND mailIdx > ? AND until > ? ORDER BY 1",
                 {userIdx, mailIdx, now}))
        mails.push_back(Json::Object({{"mailIdx", row["mailIdx"]},
                                      {"title", row["title"]},
                                      {"message", row["message"]},
                                      {"rewards", Json::Parse(row["rewards"].AsText())},
                                      {"state", 1},
                                      {"createDate", DateText(row["created"].AsLong())},
                                      {"untilDate", DateText(row["until"].AsLong())}}));
    return mails;
}

void Mailbox::Claim(int64_t mailIdx) {
    db.Run("DELETE FROM mails WHERE mailIdx = ? AND userIdx = ?", {mailIdx, userIdx});
}

void Mailbox::DropExpired(Database& db, Time now) {
    db.Run("DELETE FROM mails WHERE until <= ?", {now});
}

}  // namespace server
