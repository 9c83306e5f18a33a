/*
 * Turns a request into a reply inside one database transaction and sends out what it caused after
 * the commit. Answer refreshes the settings, lets Keep do the due upkeep, serves the action and
 * stores the player's session; Sent learns later whether the reply went out. Tick drives the same
 * upkeep when no request comes. Work run by Transact collects pushes, dismissals and log lines in
 * an outbox, which Dispatch empties once the data is committed. Sessions live in memory alone, so
 * they are replaced after a commit and never before it.
 */
#include "server/GameServer.h"

#include <charconv>
#include <ctime>

#include "core/Error.h"
#include "engine/base/Log.h"
#include "engine/res/Resources.h"
#include "engine/text/Format.h"
#include "server/actions/Accounts.h"
#include "server/actions/DueSections.h"
#include "server/actions/GuildLife.h"
#include "server/base/Input.h"
#include "server/push/ChatStore.h"
#include "server/rules/Access.h"
#include "server/rules/GameTables.h"
#include "server/rules/Schedule.h"
#include "server/store/Players.h"
#include "server/store/SureClock.h"
#include "server/world/World.h"

namespace server {
namespace {
constexpr Time tellRoomsEvery = 5, forgetAfter = 2 * hour;

// Runs while the constructor initialises its members, so the game tables are loaded before any
// record is parsed or the database is opened.
SettingsFile SettingsOf(const Options& options) {
    if (Resources::Roots().empty())
        throw Error(
            ErrorKind::notFound,
            "the folder \"assets\" is missing: keep the program below the folder that has it");
    LoadGameTables();
    // Only a file named on the command line has to exist. The default settings.ini in the data
    // folder isn't checked here.
    if (!options.settings.empty() && !std::filesystem::is_regular_file(options.settings))
        throw Error(ErrorKind::notFound, "there is no settings file " + options.settings.string());
    auto file = options.settings.empty() ? options.data / "settings.ini" : options.settings;
    if (options.records.empty())
        return SettingsFile({"server/defaults.ini"}, file);
    return SettingsFile({"server/defaults.ini", "server/quiet.ini"}, file);
}

Json::List RecordsOf(const Options& options) {
    Json::List records;
    // A file that can't be read counts as empty text and ends in the same error. The order of the
    // list matters: its first record goes to the first account, the second to the next.
    for (const std::filesystem::path& file : options.records)
        if (!Json::TryParse(ReadWholeFile(file).value_or(""), records.emplace_back()) ||
            !records.back()["userInfo"].IsObject())
            throw Error(ErrorKind::format, file.string() + " is not a player's record");
    return records;
}

// Lets a simulated run look at what has been saved. It changes nothing and is no sign of life.
Json PeekAtRecord(const Context& context, const Json& body) {
    auto player = Authenticate(context.db, body["userIdx"].AsInt(), body["httpToken"].AsText());
    if (!player)
        return RefusalJson({reasons::duplicateConnect}, "");
    return Json::Object({{"success", true}, {"userInfo", accounts::UserInfo(context, *player)}});
}

// 0 when there is none.
int64_t NumberIn(std::string_view header) {
    // from_chars leaves the 0 when there are no digits or the number overflows, and stops at the
    // first character that doesn't fit: "12a" gives 12.
    int64_t number = 0;
    std::from_chars(header.data(), header.data() + header.size(), number);
    return number;
}

void RefuseUnknownPath(Call&) { throw Refusal{reasons::bad}; }

// The path of an unknown action is whatever the sender wrote, and stays out of the log.
void LogRefusal(const Call& call, const Action* action) {
    if (call.reply["success"].AsBool())
        return;
    // The log is in English whatever the player's language is.
    std::string reason =
        Translate(call.refusedFor.empty() ? reasons::duplicateConnect : call.refusedFor, "EN");
    std::ranges::replace(reason, '\n', ' ');
    Log::Warning(Format("Refused: player {0}, {1}, {2}", call.Int("userIdx"),
                        action ? action->path : "an unknown path", reason));
}

// Changes when something begins that connected games must hear of.
std::string WhatIsRunning(const Settings& settings, Time now) {
    // With gifts "a" and "b" running this gives "open a b". Keep compares the text with inForce,
    // and it is never empty, so an empty inForce always differs.
    std::string running = IsRunning(settings.maintenance, now) ? "maintenance" : "open";
    for (const Settings::Gift& gift : settings.gift)
        if (IsRunning(gift, now))
            running += ' ' + gift.id;
    return running;
}

// Without word of a room the start button of the guild battle's panel stays dead.
void TellBattleRooms(Context& context) {
    for (int userIdx : context.hub.ConnectedPlayers())
        if (guilds::FindMember(context.db, userIdx))
            context.Push(userIdx, "guildBattleRoomInfo",
                         Json::Object({{"members", Json::Array()}}));
}
}  // namespace

// Members are built in the order of the class. Settings and records come first, so a mistake in
// them throws before the database is opened, and secrets comes after db because it asks whether a
// player was ever made. The callbacks hold this, so the object must stay where it is.
GameServer::GameServer(const Options& options)
    : options(options),
      folder(options.data),
      settings(SettingsOf(options)),
      firstRecords(RecordsOf(options)),
      db(folder / "server.db", !exists(folder / "server.secret")),
      secrets(folder / "server.secret", players::AnyWasMade(db)) {
    // Asks about lasting bans only, while TellConnected asks about all of them.
    hub.admits = [this](int userIdx, const std::string& token) {
        auto player = Authenticate(db, userIdx, token);
        return player && !Barrier(db, settings.Current(), *player, Now(), Bans::lasting);
    };
    hub.onStoreEvent = std::bind_front(&GameServer::AnswerStore, this);
    hub.onSilence = std::bind_front(&GameServer::Doubt, this);
}

// A followed time replaces the machine's clock and stands still until Follow sets another.
Time GameServer::Now() const { return followed.value_or(std::time(nullptr)); }

void GameServer::Follow(std::string_view clockHeader) {
    // A header that can't be parsed leaves the earlier time as it was. The week at either end
    // leaves room for sums such as now + day.
    if (auto time = options.follow ? ParseDate(clockHeader) : std::nullopt)
        followed = std::clamp(*time, never + week, forever - week);
}

// If the work or the commit throws, Dispatch isn't reached and the outbox is dropped with its
// pushes, so nobody hears of a change that was undone.
void GameServer::Transact(const std::function<void(Context&)>& work) {
    Outbox outbox;
    // The clock is read once here, so the whole work sees the same now.
    Context context{db, settings.Current(), secrets, hub, standings, firstRecords, Now(), outbox};
    Database::Transaction transaction(db);
    work(context);
    transaction.Commit();
    Dispatch(outbox);
}

void GameServer::Dispatch(const Outbox& outbox) {
    for (const Outbox::Push& push : outbox.pushes) {
        hub.Emit(push.userIdx, push.event, push.payload);
        if (auto told = sessions.find(push.userIdx);
            told != sessions.end() && push.event == guildLife::newsEvent)
            told->second.guildNews = push.payload;
    }
    // Dismissals follow the pushes, so a player who is put out is sent the reason first.
    for (int userIdx : outbox.dismissed)
        hub.Dismiss(userIdx);
    if (!outbox.logLines.empty())
        folder.AppendToPlayerLog(outbox.logLines);
    // The transaction is committed by now. An exception leaving this block would make Answer
    // refuse a request that has already taken effect.
    try {
        for (const std::string& channel : outbox.channels)
            chatStore::Notify(db, hub, channel);
    } catch (const std::exception& error) {
        Log::Warning(std::string("New lines of the chat go out with the next: ") + error.what());
    }
}

GameServer::Reply GameServer::Answer(std::string_view path, std::string_view plainBody,
                                     std::string_view number, std::string_view heard) {
    const Json body = NestedJson(plainBody);
    if (!body.IsObject()) {
        Log::Warning("Refused: a request that can't be read, perhaps enciphered with other keys");
        return {RefusalJson({reasons::badRequest}, "").Set("serverTime", DateText(Now()))};
    }
    // Keep catches what its transaction throws, so an upkeep that fails doesn't stop the request.
    Keep(settings.Refresh(Now()));

    const Action* action = FindAction(path);
    Reply reply;
    Session session;
    try {
        Transact([&](Context& context) {
            // The peek leaves reply.userIdx at 0 and the act empty, so neither the session below
            // nor Sent touches the player.
            if (options.follow && path == "/getRecord") {
                reply.json = PeekAtRecord(context, body);
                return;
            }
            // The same number, path and body give the same hash, by which a repeated request can
            // be known.
            std::string request = std::string(number).append(path).append(plainBody);
            // Without word of what was heard the largest number stands in, so no request counts as
            // later than it.
            Call call{context, body, Sha256Hex(request), NumberIn(number),
                      heard.empty() ? INT64_MAX : NumberIn(heard)};
            // An unknown path still goes through Serve, with a handler that refuses it.
            Serve(call, action ? *action : Action{path, RefuseUnknownPath, Action::Kind::anonymous},
                  sessions);
            // Must come before the next statement, which moves the reply out of the call.
            LogRefusal(call, action);
            // Only the next number tells that a reply has arrived, not that it was written out.
            reply = {std::move(call.reply), call.player.userIdx,
                     call.IsNumbered() ? "" : call.player.actHash};
            session = std::move(call.session);
            // This is the time by which Keep forgets old sessions, unlike the parameter heard,
            // which is the number of a request.
            session.heard = call.now;
        });
        // Stored after Transact has returned: a commit that throws must not leave a session that
        // knows of undone news.
        if (reply.userIdx)
            sessions[reply.userIdx] = std::move(session);
    } catch (const DatabaseBusy& error) {
        TellWhyGamesWait(error.what());
        return {};
    } catch (const std::exception& error) {
        Log::Error(std::string(action ? action->path : "A request") +
                   " failed and is refused: " + error.what());
        // Replaces whatever the work had put into the reply. The player's number and the act are
        // empty again, and the language comes from the body.
        reply = {RefusalJson({reasons::bad}, body["language"].AsText())};
    }
    reply.json.Set("serverTime", DateText(Now()));
    return reply;
}

// Each game that waits asks again every few seconds, and a line now and then is enough.
void GameServer::TellWhyGamesWait(const std::string& why) {
    constexpr Time repeatAfter = 10 * minute;
    // Another reason is logged at once. The absolute difference lets a clock that was set far back
    // log again instead of staying silent until it catches up.
    if (why == gamesWaitFor && std::abs(Now() - toldWhyAt) < repeatAfter)
        return;
    gamesWaitFor = why;
    toldWhyAt = Now();
    Log::Warning("Games wait, for nothing can be saved now: " + why);
}

void GameServer::Doubt(int userIdx) {
    // A reply without a player carries 0, under which Answer stores no session.
    if (auto session = sessions.find(userIdx); session != sessions.end())
        session->second.Doubt();
}

void GameServer::Sent(const Reply& reply, bool completely) {
    if (!completely) {
        Doubt(reply.userIdx);
        return;
    }
    if (reply.act.empty())
        return;
    // From here on the same bytes are a new act.
    try {
        Transact([&](Context&) {
            // A later request may have put its own hash there meanwhile, and that one must stay
            // open.
            if (auto player = players::Find(db, reply.userIdx);
                player && player->actHash == reply.act) {
                player->actHash.clear();
                players::Save(db, *player);
            }
        });
    } catch (const std::exception& error) {
        Log::Warning(std::string("An act stays open until the next request: ") + error.what());
    }
}

Json GameServer::AnswerStore(PushHub::Link& link, const std::string& event, const Json& argument) {
    Json answer;
    try {
        // The answer may be filled in before the commit fails, so both handlers below overwrite
        // it.
        Transact(
            [&](Context& context) { answer = chatStore::Answer(context, link, event, argument); });
    } catch (const DatabaseBusy& error) {
        TellWhyGamesWait(error.what());
        answer = Json::Object({{"error", "unavailable"}});  // the game asks again
    } catch (const std::exception& error) {
        Log::Warning(std::string("The chat store refuses, the database says: ") + error.what());
        answer = Json::Object({{"error", "failed"}});
    }
    return answer;
}

void GameServer::Tick() {
    // A followed clock moves with the requests, and so does all that hangs on it.
    if (options.follow && !followed)
        return;
    // With a followed clock only changed settings lead to upkeep here; otherwise it waits for the
    // next request.
    if (bool changed = settings.Refresh(Now()); changed || !options.follow)
        Keep(changed);
}

// What happens without a request: at most once a second, and at once with new settings.
void GameServer::Keep(bool settingsChanged) {
    // Forces the comparison with what is running to differ, so the connected games are told anew.
    if (settingsChanged)
        inForce.clear();
    Time now = Now();
    if (std::exchange(keptAt, now) == now && !settingsChanged)
        return;
    // Whoever comes back after that is told everything again, as after a restart.
    if (std::abs(now - sessionsSweptAt) >= forgetAfter) {
        sessionsSweptAt = now;
        // A session can outlive the two hours until the next sweep: last heard one second after a
        // sweep, it is a second too young at the next one and goes at the one after that.
        std::erase_if(sessions, [&](const auto& entry) {
            return std::abs(now - entry.second.heard) >= forgetAfter;
        });
    }
    std::string running = WhatIsRunning(settings.Current(), now);
    // Copies of the sessions, changed during the transaction and put back once it is committed.
    // After a rollback the old ones still say what was really told.
    Sessions told;
    std::string strangers;
    std::pair<Season, Season> seasons;
    try {
        Transact([&](Context& context) {
            seasons = KnowSeasons(db, context.settings, now);
            // What is removed below can't be brought back, so it goes by this time and not by now
            // itself.
            Time past = SurelyPast(db, now);
            for (int userIdx : players::DueForRemoval(db, past))
                accounts::Remove(context, userIdx);
            Mailbox::DropExpired(db, past);
            strangers = FindTheBanned(db, context.settings);
            accounts::WatchGifts(context);
            world::Advance(context);
            if (running != inForce)
                for (int userIdx : hub.ConnectedPlayers())
                    TellConnected(context, userIdx, told[userIdx] = sessions[userIdx]);
            if (std::abs(now - roomsToldAt) >= tellRoomsEvery) {
                roomsToldAt = now;
                TellBattleRooms(context);
            }
        });
        settings.SetKnownSeasons(seasons.first, seasons.second);
        // A connection to the chat alone gets no word of a ban, and would go on reading.
        if (running != inForce) {
            hub.CloseUnadmitted();
            if (!strangers.empty())
                Log::Warning("A ban waits for a player who doesn't exist yet: " + strangers);
        }
        // Set last: if anything above throws, the old value stays and the next attempt tells the
        // games again.
        inForce = running;
        putOff.clear();
        for (auto& [userIdx, session] : told)
            sessions[userIdx] = std::move(session);
    } catch (const std::exception& error) {
        // Otherwise another call within this second would return early.
        keptAt = 0;
        // It is tried again every second, and one line is enough.
        if (std::exchange(putOff, error.what()) != error.what())
            Log::Warning("The upkeep is put off, the database says: " + putOff);
    }
}

void GameServer::TellConnected(Context& context, int userIdx, Session& session) {
    // The upkeep may have removed this account a moment ago in the same transaction, while its
    // connection lasts until Dispatch.
    std::optional<Player> player = players::Find(db, userIdx);
    if (!player)
        return;
    const Json& config = context.settings.remoteConfig;
    if (std::exchange(session.remoteConfigTold, config.Text()) != config.Text())
        context.Push(userIdx, "remoteConfig", Json::Object({{"remoteConfig", config}}));
    if (accounts::RenewGemBonus(context, *player))
        context.Push(userIdx, "resetShopDia");
    // Comes before the new mails are taken, so that a gift can be announced in the same round.
    accounts::DeliverGifts(context, *player);
    if (session.knowsMailbox)
        for (Json& mail : TakeNewMails(context, *player, session))
            context.Push(userIdx, "mail", std::move(mail));
    if (auto barrier = Barrier(context.db, context.settings, *player, context.now, Bans::all)) {
        if (barrier->reason == reasons::maintenance)
            context.Push(userIdx, "kickForMaintenance");
        else
            context.Push(userIdx, std::string(barrier->reason), barrier->fields);
        context.outbox.dismissed.push_back(userIdx);
    }
    // Keeps the marks of delivered gifts and the new gem round; without it they would come again.
    players::Save(db, *player);
}

}  // namespace server
