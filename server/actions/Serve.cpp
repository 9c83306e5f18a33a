#include "server/actions/Serve.h"

#include "server/actions/Accounts.h"
#include "server/actions/DueSections.h"
#include "server/rules/Access.h"
#include "server/store/Players.h"

namespace server {
namespace {
using Kind = Action::Kind;

// True when it was not refused.
bool Run(Call& call, const Action& action) {
    Player before = call.player;
    Database::Transaction effects(call.db);
    try {
        if (action.kind != Kind::essential && action.kind != Kind::greeting &&
            call.Int("buildNum") < call.settings.access.lowestBuild)
            throw Refusal{reasons::needUpdate};
        action.run(call);
        effects.Commit();
        call.reply.Set("success", true);
        return true;
    } catch (const Refusal& refusal) {
        call.player = std::move(before);
        call.outbox = {};
        const std::string& known = call.player.language;
        call.reply = RefusalJson(refusal, known.empty() ? call.Text("language") : known);
        call.refusedFor = refusal.reason;
        return false;
    }
}

// A game whose account has just been removed still sends its last save and its logout.
void ServeStranger(Call& call, const Action& action) {
    bool wasRemoved = SameSecret(players::TokenHashOfRemoved(call.db, call.Int("userIdx")),
                                 Sha256Hex(call.Text("httpToken")));
    call.reply = wasRemoved && action.kind == Kind::essential
                     ? Json::Object({{"success", true}, {"savedDateTime", DateText(call.now)}})
                     : RefusalJson({reasons::duplicateConnect}, "");
}

// A game has one request on its way at a time. So what comes again after a later one was held up
// somewhere, and would bring back an old balance or count an act twice. Only the last ones of a
// session may overtake each other.
bool IsLateCopy(const Call& call, Player& player) {
    constexpr int64_t remembered = 62;
    int64_t ahead = call.number - player.newestRequest;
    if (!call.IsNumbered() || ahead == 0)
        return false;
    if (ahead > 0) {
        if (ahead > remembered && player.overtakenAfter == 0)
            player.overtakenAfter = player.newestRequest;
        player.requestsBefore =
            ahead > remembered ? 0 : (player.requestsBefore << 1 | 1) << (ahead - 1);
        player.requestsBefore &= (int64_t(1) << remembered) - 1;
        player.newestRequest = call.number;
        return false;
    }
    // Whether one of a long queue has been handled is no longer known, and none may be lost.
    if (-ahead > remembered)
        return player.overtakenAfter == 0 || call.number <= player.overtakenAfter;
    int64_t place = int64_t(1) << (-ahead - 1);
    bool isLate = player.requestsBefore & place;
    player.requestsBefore |= place;
    return isLate;
}

// It is answered like any other, in case somebody still waits, and changes nothing.
void AnswerLateCopy(Call& call, const Action& action) {
    Player player = call.player;
    Session session = call.session;
    Database::Transaction undone(call.db);
    call.repeated = true;
    Run(call, action);
    call.player = std::move(player);
    call.session = std::move(session);
    call.outbox = {};
}

// Of what runs. Another date of attendance would make the game begin its day anew.
void TellTimes(Call& call) {
    for (const auto& [key, time] : call.player.myDateTimes)
        call.TellDateTime(key);
    call.UpdateUserInfo("adventureRewardTime", DateText(call.player.adventureRewardTime));
}

void ServePlayer(Call& call, const Action& action) {
    Player& player = call.player;
    bool isClockPutBack = accounts::NoteRequest(player, call.now);
    if (!player.IsLeaving())
        player.dropAt = 0;
    // Some of what is essential may still come after the logout.
    if (action.kind != Kind::essential) {
        player.loggedOut = false;
        if (auto barrier = Barrier(call.db, call.settings, player, call.now, Bans::all)) {
            call.reply = RefusalJson(*barrier, player.language);
            call.refusedFor = barrier->reason;
            return;
        }
    }

    if (IsLateCopy(call, player))
        return AnswerLateCopy(call, action);
    call.repeated = std::exchange(player.actHash, {}) == call.bodyHash;
    // The same bytes twice in a row: the first reply may never have arrived. An idle game sends the
    // same bytes for hours, so what is told again does not count as news itself.
    bool mayBeLost = std::exchange(call.session.lastNewsFor, {}) == call.bodyHash || call.repeated;
    if (mayBeLost)
        call.session.Doubt();
    if (call.session.knowsGuild)
        call.session.guildNews = {};
    if (Run(call, action) && action.kind == Kind::counting)
        player.actHash = call.bodyHash;
    if (isClockPutBack)
        TellTimes(call);
    if (player.userIdx && AddDueSections(call) && (call.IsNumbered() || !mayBeLost))
        call.session.lastNewsFor = call.bodyHash;
}
}  // namespace

std::optional<Player> Authenticate(Database& db, int userIdx, const std::string& token) {
    std::optional<Player> player = players::Find(db, userIdx);
    return player && SameSecret(player->tokenHash, Sha256Hex(token)) ? player : std::nullopt;
}

void Serve(Call& call, const Action& action, const Sessions& sessions) {
    if (action.kind == Kind::anonymous || action.kind == Kind::greeting) {
        Run(call, action);
    } else if (auto player = Authenticate(call.db, call.Int("userIdx"), call.Text("httpToken"))) {
        call.player = std::move(*player);
        if (auto session = sessions.find(call.player.userIdx); session != sessions.end())
            call.session = session->second;
        ServePlayer(call, action);
    } else {
        ServeStranger(call, action);
    }
    if (call.player.userIdx)
        players::Save(call.db, call.player);
}

Json RefusalJson(const Refusal& refusal, std::string_view language) {
    return Json(refusal.fields)
        .Set("success", false)
        .Set("failReason", Translate(refusal.reason, language));
}

}  // namespace server
