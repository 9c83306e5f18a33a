/*
 * Decides whether a player is kept out of the game or the chat, and with what answer. The bans of
 * the settings name players by text, while `Hits` compares numbers for both `Barrier` and
 * `ChatBan`; `FindTheBanned` links the two by storing a number for each name as a fact in the
 * database. A ban therefore has no effect until `FindTheBanned` has run and found somebody.
 * `Barrier` also writes to the player's record which one-time ban has been served.
 */
#include "server/rules/Access.h"

#include <set>

#include "data/text/ColorPlaceholders.h"
#include "engine/base/Log.h"
#include "engine/text/Format.h"
#include "engine/text/Utf.h"
#include "server/store/Players.h"

namespace server {
namespace {
using Ban = Settings::Ban;

// The pattern in `FindTheBanned` that looks for old facts spells this prefix out again, so the two
// must change together.
constexpr std::string_view banFact = "ban ";

std::string FactOf(const Ban& ban) { return std::string(banFact) + ban.player; }

bool Hits(Database& db, const Ban& ban, Ban::Kind kind, const Player& player, Time now) {
    return ban.kind == kind && now < ban.until && !ban.player.empty() &&
           facts::Get(db, FactOf(ban)) == player.userIdx;
}

// By number, `userId` or name; 0 when there is nobody.
int FindPlayer(Database& db, const std::string& who) {
    // Compared as text, so "007" is not player 7. The sorting settles a clash: for "12", player
    // number 12 comes before one whose `userId` is "12", and a mere name comes last.
    return db
        .Value(R"(SELECT userIdx FROM players WHERE CAST(userIdx AS TEXT) = ?1 OR userId = ?1
                      OR nameKey = ?2 ORDER BY CAST(userIdx AS TEXT) = ?1 DESC, userId = ?1 DESC)",
               {who, ToLower(who)})
        .AsInt();
}

Json BanFields(const Ban& ban) {
    Json fields = Json::Object();
    if (!ban.message.empty())
        fields.Set("message", ban.message);
    if (ban.until != forever)
        fields.Set("untilBlock", DateText(ban.until));
    return fields;
}

Json MaintenanceFields(const Settings::Maintenance& maintenance, std::string_view language,
                       Time now) {
    auto escaped = [](const std::string& title) { return ReplaceAll(title, "\n", "\\n"); };
    // Games try again at this time, so one without an end lets them try now and then.
    Time end = maintenance.until == never ? now + 10 * minute : maintenance.until;
    return Json::Object(
        {{"message",
          Json::Object({{"title_kr", escaped(maintenance.title_kr)},
                        {"title_en", escaped(TranslateNotice(maintenance.title_kr,
                                                             maintenance.title_en, language))},
                        {"url_kr", maintenance.url_kr},
                        {"url_en", maintenance.url_en},
                        {"toDate", DateText(end)},
                        {"serverTime", DateText(now)}})}});
}
}  // namespace

bool IsDeveloper(const Settings& settings, const Player& player) {
    return player.Counter("devGrade") > 0 ||
           std::ranges::count(settings.access.developers, player.userId);
}

std::optional<Refusal> Barrier(Database& db, const Settings& settings, Player& player, Time now,
                               Bans bans) {
    // Developers pass the maintenance, but the bans below hold for them too.
    if (IsRunning(settings.maintenance, now) && !IsDeveloper(settings, player))
        return Refusal{reasons::maintenance,
                       MaintenanceFields(settings.maintenance, player.language, now)};
    for (const Ban& ban : settings.ban) {
        if (Hits(db, ban, Ban::Kind::game, player, now))
            return Refusal{
                reasons::gameBlock,
                BanFields(ban).Set("userNickName", player.name).Set("userId", player.userId)};
        if (bans == Bans::lasting || !Hits(db, ban, Ban::Kind::once, player, now))
            continue;
        // The mark is made of the message, so two such bans with the same text are served as one.
        // When the mark is there already, the ban still answers as long as `sentAwayBy` names it,
        // so a repeated request gets the same refusal.
        if (std::string mark = "ban " + ban.message;
            player.MarkOnce(mark) || player.sentAwayBy == mark) {
            player.sentAwayBy = mark;
            return Refusal{reasons::onetimeBan, BanFields(ban)};
        }
    }
    return std::nullopt;
}

std::string FindTheBanned(Database& db, const Settings& settings) {
    std::set<std::string> named;
    std::string strangers;
    for (const Ban& ban : settings.ban) {
        // The name must enter `named` before its fact is looked up, or the loop at the end would
        // delete the facts found earlier. Several bans on the same name share one fact, and a
        // stranger is listed once.
        if (ban.player.empty() || !named.insert(FactOf(ban)).second ||
            facts::Get(db, FactOf(ban)) != 0)
            continue;
        int userIdx = FindPlayer(db, ban.player);
        if (userIdx == 0) {
            strangers += (strangers.empty() ? "" : ", ") + ban.player;
            continue;
        }
        facts::Set(db, FactOf(ban), userIdx);
        Log::Info(Format("The ban of \"{0}\" is for player {1}, {2}", ban.player, userIdx,
                         players::NameOf(db, userIdx)));
    }
    // A ban that has left the settings loses its fact, so if it comes back the name is looked up
    // afresh.
    for (const Json& row : db.Rows("SELECT name FROM facts WHERE name GLOB 'ban *'"))
        if (!named.contains(row["name"].AsText()))
            db.Run("DELETE FROM facts WHERE name = ?", {row["name"]});
    return strangers;
}

std::optional<Refusal> ChatBan(Database& db, const Settings& settings, const Player& player,
                               Time now) {
    for (const Ban& ban : settings.ban)
        if (Hits(db, ban, Ban::Kind::chat, player, now))
            return Refusal{reasons::chatBlock, BanFields(ban)};
    return std::nullopt;
}

}  // namespace server
