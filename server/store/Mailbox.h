#pragma once

#include "server/rules/Rewards.h"
#include "server/settings/Settings.h"
#include "server/store/Database.h"

namespace server {

// One player's mails. Whatever the server gives travels this way, because only the game adds to a
// purse. Titles and messages are Korean texts that the game translates.
class Mailbox {
public:
    Mailbox(Database& db, int userIdx, Time now) : db(db), userIdx(userIdx), now(now) {}

    void Send(const Settings& settings, std::string_view title, std::string_view message,
              const Rewards& rewards);
    // Waits until it is claimed.
    void SendPaid(std::string_view title, std::string_view message, const Rewards& rewards);
    Json::List After(int64_t mailIdx) const;  // oldest first, as the game reads them
    void Claim(int64_t mailIdx);

    static void DropExpired(Database& db, Time now);  // of all players

private:
    void Add(std::string_view title, std::string_view message, const Rewards& rewards, Time until);

    Database& db;
    int userIdx;
    Time now;
};

}  // namespace server
