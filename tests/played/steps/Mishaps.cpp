/*
 * Keeps a table of named disturbances and runs one when a played session reaches its "mishap"
 * step. Some shift the simulated date or raise an application event, others stop the local server,
 * rewrite its settings or log in a second time. Draw picks from the same table but only writes the
 * step's text; nothing strikes until the session plays it. A new entry in the table is therefore
 * open to both.
 */
#include "played/steps/Mishaps.h"

#include <algorithm>
#include <stdexcept>

#include "app/HandMadeRequests.h"
#include "engine/app/PlayedSession.h"
#include "engine/input/Input.h"
#include "engine/loop/SimulatedDate.h"
#include "engine/res/DataFolder.h"
#include "engine/res/Resources.h"
#include "engine/text/DateTime.h"
#include "net/LocalServer.h"
#include "player/User.h"

namespace {
constexpr double minute = 60, hour = 60 * minute, day = 24 * hour;

// The game's own server reads it again with the next request. A session with --server-settings has
// another operator.
void Decide(const std::string& settings) {
    // The file is written whole, so each decision replaces the last: a gift after a maintenance
    // leaves no [maintenance] section.
    WriteWholeFile(DataFolder::Path() / "settings.ini", settings);
}

// No two are alike, so each is news.
std::string Number() {
    static int count = 0;
    // The count tells apart two calls within the same millisecond.
    return std::to_string(DateTimeOffset::Now().UnixMilliseconds()) + std::to_string(++count);
}

std::string In(double seconds) {
    // Seconds are cut off, not rounded: at 10:15:40 In(0) gives 10:15, a time already begun, and
    // twenty minutes on gives 10:35.
    return (DateTimeOffset::Now() + TimeSpan::FromSeconds(seconds)).ToString("yyyy-MM-dd HH:mm");
}

struct Mishap {
    const char* name;
    void (*strike)();
};

constexpr Mishap mishaps[] = {
    {"midnight",
     [] {
         constexpr double left = 1.5;
         double now = DateTimeOffset::Now().ToOffset(GameOffset).TimeOfDay().TotalSeconds();
         // At 23:00 `now` is 82800, so 86400 - 1.5 - 82800 = 3598.5 seconds are skipped and
         // midnight is 1.5 seconds away. Within the last 1.5 seconds the difference is negative,
         // and max keeps the date from going back.
         SimulatedDate::skipped += std::max(0.0, day - left - now);
     }},
    {"clock-put-back",
     [] {
         SimulatedDate::skipped -= 3 * hour;
         SimulatedDate::isPutBack = true;
     }},
    {"laptop-closed", [] { SimulatedDate::slept = 5 * hour; }},
    {"minimized", [] { AppEvents::eventPause(true); }},
    {"restored", [] { AppEvents::eventPause(false); }},
    {"server-crash", [] { LocalServer::Kill(); }},
    {"gift",
     [] {
         Decide("[gift]\nid = " + Number() + "\ntitle = A gift\nrewards = 5 dia, 3 arcadeTicket\n");
     }},
    {"sent-away",
     [] {
         if (User::instance)
             Decide("[ban]\nplayer = " + std::to_string(User::instance->userInfo->userIdx) +
                    "\nkind = once\nmessage = Please read this: " + Number() + "\n");
     }},
    {"maintenance",
     [] { Decide("[maintenance]\nfrom = " + In(0) + "\nuntil = " + In(20 * minute) + "\n"); }},
    {"second-device",
     [] {
         // The second login reuses this player's id and key, so without a user or a key there is
         // nothing to do.
         if (!User::instance || User::instance->userInfo->loginKey.empty())
             return;
         LocalServer::KeepRunning();
         const UserInfo& me = *User::instance->userInfo;
         HandMadeRequests::Ask(
             "/newLogin",
             Json::Object({{"userId", me.userId}, {"loginKey", me.loginKey}, {"language", "EN"}}));
     }},
};
}  // namespace

void Mishaps::OfferStep() {
    PlayedSession::OfferStep("mishap", [](const std::vector<std::string>& words) {
        // A step without a name already throws in at(0); an unknown name gets the message below.
        auto found = std::ranges::find(mishaps, words.at(0), &Mishap::name);
        if (found == std::end(mishaps))
            throw std::runtime_error("no mishap \"" + words[0] + "\"");
        found->strike();
        return true;
    });
}

std::string Mishaps::Draw(Random& dice) {
    // The result is used as an index, so the upper bound of Range has to be exclusive; 0 gives
    // "mishap midnight".
    return std::string("mishap ") + mishaps[dice.Range(0, int(std::size(mishaps)))].name;
}
