#pragma once

#include <map>
#include <set>

#include "server/base/Refusal.h"
#include "server/base/Secrets.h"
#include "server/push/PushHub.h"
#include "server/settings/Settings.h"
#include "server/store/ChatLines.h"
#include "server/store/Mailbox.h"
#include "server/store/Player.h"
#include "server/store/Possessions.h"
#include "server/store/Standings.h"

namespace server {

// What leaves the server once the transaction that made it is on the disk.
struct Outbox {
    struct Push {
        int userIdx = 0;
        std::string event;
        Json payload;
    };
    std::vector<Push> pushes;
    std::vector<int> dismissed;      // players whose connections end, after the pushes
    std::set<std::string> channels;  // of the chat that have changed
    std::string logLines;
};

// The server as one transaction sees it.
struct Context {
    Database& db;
    const Settings& settings;
    const Secrets& secrets;
    const PushHub& hub;
    Standings& standings;
    const Json::List& firstRecords;  // that the folder's first accounts start from
    const Time now;
    Outbox& outbox;

    void Push(int userIdx, std::string event, Json payload = {}) {
        outbox.pushes.push_back({userIdx, std::move(event), std::move(payload)});
    }
    std::string Say(const std::string& channel, const ChatLine& line) {
        outbox.channels.insert(channel);
        return chatLines::Add(db, channel, line, now);
    }
    Mailbox MailboxOf(const Player& player) const { return {db, player.userIdx, now}; }
    Possessions PossessionsOf(const Player& player) const { return {db, player.userIdx}; }
};

// What a running game has been told. It lives in memory only: after a restart of the server, as
// after a reply that was lost, the game is told everything again.
struct Session {
    Time heard = 0;        // from its game
    bool greeted = false;  // by the reply to its first "/checkEventAndNotice"
    bool knowsMailbox = false, knowsGuild = false;
    bool showsGuild = false;  // it has been told of one, and perhaps not of its end
    Json guildNews = {};      // the last that it was told, until a request shows that it has heard
    int64_t lastMailIdx = 0;
    Time eventsOf = 0;                        // the day whose events it should have
    std::map<std::string, std::string> told;  // the text of each list, by section
    std::string maintenanceTold;              // its notice; empty: the game may have any
    static constexpr const char* noMaintenance = "none";
    std::string remoteConfigTold;
    std::string lastNewsFor;     // the hash of the last request, if its reply carried sections
    std::vector<Time> keyTries;  // of the last minute

    void Doubt() {
        knowsMailbox = knowsGuild = false;
        told.clear();
        if (maintenanceTold != noMaintenance)
            maintenanceTold.clear();
    }
};

// One request. `player` is the one who asks, and is saved afterwards.
struct Call : Context {
    const Json& body;
    const std::string bodyHash;  // the same for a request that is made again
    const int64_t number = 0;    // 0: an old game, which numbers nothing
    // The last request whose answer the game had heard when it wrote this one; an old game doesn't
    // tell, and counts as having heard all.
    const int64_t heard = INT64_MAX;
    Player player = {};
    Session session = {};
    bool repeated = false;  // this very act has been counted, and its reply may have been lost
    Json reply = Json::Object();
    std::string_view refusedFor = {};  // the reason in the words of the code

    bool IsNumbered() const { return number > 0; }
    int Int(std::string_view field) const { return body[field].AsInt(); }
    const std::string& Text(std::string_view field) const { return body[field].AsText(); }

    // Sections of the reply that several may add to.
    void UpdateUserInfo(std::string_view field, Json value);
    void TellDateTime(const std::string& key);  // that entry of the player's `myDateTimes`
};

}  // namespace server
