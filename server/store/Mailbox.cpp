/*
 * Keeps a player's mails as rows that each carry the time of their end. Both ways of sending go
 * through Add, After lists what has not ended, and claimed or expired mails are deleted, not
 * marked.
 */
#include "server/store/Mailbox.h"

#include "server/store/SureClock.h"

namespace server {
namespace {
constexpr Time withoutEnd = INT64_MAX;  // beyond whatever a clock may show
}

void Mailbox::Send(const Settings& settings, std::string_view title, std::string_view message,
                   const Rewards& rewards) {
    // The game never reports that a mere message was read.
    int days = rewards.empty() ? settings.mails.messageDays : settings.mails.days;
    // The end is counted from LatestClock, whereas Add stores `now` as the time of creation.
    Add(title, message, rewards, LatestClock(db, now) + days * day);
}

void Mailbox::SendPaid(std::string_view title, std::string_view message, const Rewards& rewards) {
    Add(title, message, rewards, withoutEnd);
}

void Mailbox::Add(std::string_view title, std::string_view message, const Rewards& rewards,
                  Time until) {
    // The null leaves the number of the mail to the database. The rewards are kept as JSON text,
    // which After parses again.
    db.Run("INSERT INTO mails VALUES (NULL, ?, ?, ?, ?, ?, ?)",
           {userIdx, title, message, RewardsJson(InPieces(rewards)), now, until});
}

Json::List Mailbox::After(int64_t mailIdx) const {
    Json::List mails;
    // Only mails numbered above `mailIdx` are listed. One whose `until` equals `now` is already
    // left out, which matches the `<=` in DropExpired.
    for (const Json& row :
         db.Rows("SELECT * FROM mails WHERE userIdx = ? AND mailIdx > ? AND until > ? ORDER BY 1",
                 {userIdx, mailIdx, now}))
        mails.push_back(Json::Object(
            {{"mailIdx", row["mailIdx"]},
             {"title", row["title"]},
             {"message", row["message"]},
             {"rewards", Json::Parse(row["rewards"].AsText())},
             {"state", 1},
             {"createDate", DateText(row["created"].AsLong())},
             {"untilDate",
              row["until"].AsLong() == withoutEnd ? "" : DateText(row["until"].AsLong())}}));
    return mails;
}

void Mailbox::Claim(int64_t mailIdx) {
    // The userIdx keeps a player from deleting a mail of somebody else; a number that doesn't fit
    // changes nothing.
    db.Run("DELETE FROM mails WHERE mailIdx = ? AND userIdx = ?", {mailIdx, userIdx});
}

void Mailbox::DropExpired(Database& db, Time now) {
    db.Run("DELETE FROM mails WHERE until <= ?", {now});
}

}  // namespace server
