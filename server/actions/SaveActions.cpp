#include "engine/base/Log.h"
#include "engine/text/Format.h"
#include "server/actions/Action.h"
#include "server/actions/Payments.h"
#include "server/actions/SaveKeys.h"
#include "server/base/Input.h"

namespace server {
namespace {

bool IsEnvelope(std::string_view key) {
    constexpr std::string_view fields[] = {"userIdx", "httpToken", "buildNum", "subBuildStr",
                                           "platform"};
    return std::ranges::count(fields, key);
}

// A key that is of no use is skipped.
void TakeKeys(Call& call) {
    SaveKeys keys(call);
    payments::GiveBack(call);
    std::string skipped;
    int skippedCount = 0;
    // New heroes first: the body lists numbers before texts, so a hero's level may precede the
    // hero.
    for (bool heroes : {true, false})
        for (const auto& [key, value] : call.body.GetFields())
            if (key.starts_with("ci_") == heroes && !IsEnvelope(key) && !keys.Apply(key, value) &&
                ++skippedCount <= 5)
                skipped += ' ' + CleanText(key, 40);
    payments::TakeUnheard(call);
    if (skippedCount > 0)
        Log::Warning(Format("A save of player {0} had {1} keys that were skipped:{2}",
                            call.player.userIdx, skippedCount, skipped));
}

// Never refused, because that would end the game.
void SaveGameData(Call& call) {
    // The save with which a game leaves holds all that had no answer until then.
    if (call.number >= call.player.leftWith)
        TakeKeys(call);
    if (call.body["logout"].AsBool())
        call.player.leftWith = std::max(call.player.leftWith, call.number);
    call.player.savedDateTime = call.now;
    call.reply.Set("savedDateTime", DateText(call.now));
    call.reply.Set("savedCombatDateTime", DateText(call.now));
}

// For these the answer is the success itself, and the time and the sections that every reply has.
void JustAnswer(Call&) {}

void CheckEventAndNotice(Call& call) {
    if (!std::exchange(call.session.greeted, true)) {
        call.session.knowsMailbox = call.session.knowsGuild = false;
        call.session.told.erase("popNotices");
    }
}

void GetMails(Call& call) { call.session.knowsMailbox = false; }

using enum Action::Kind;
constexpr Action actions[] = {{"/saveGameData", SaveGameData, essential},
                              {"/checkEventAndNotice", CheckEventAndNotice, essential},
                              {"/checkUpdate", JustAnswer},
                              {"/checkServerTime", JustAnswer},
                              {"/getMails", GetMails}};
}  // namespace

Actions SaveActions() { return actions; }

}  // namespace server
