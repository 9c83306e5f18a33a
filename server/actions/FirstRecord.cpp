/*
 * Fills a new account from a record, one kind of data after another. Heroes, items, quests and
 * upgrades go through Possessions, while counters, dates and the name gather in the Player until
 * players::Save. The guild comes last and works from the saved player. What the record names but
 * no table knows is logged and left out, and the rest still goes in.
 */
#include "server/actions/FirstRecord.h"

#include "core/io/FJson.h"
#include "engine/base/Log.h"
#include "server/actions/GuildLife.h"
#include "server/actions/SaveKeys.h"
#include "server/rules/Attendance.h"
#include "server/store/Players.h"

namespace server {
namespace {

void TakeTodayAsDone(Context& context, Player& player) {
    AnswerDay(context.settings, player, context.now);
    TakeOverDay(context.settings, player);
    // The game notes there which season its quests belong to.
    Possessions owned = context.PossessionsOf(player);
    owned.Put(GameConst::BattlePassId, Quest{0, player.passSeason.number});
    owned.Put("server_event", Quest{0, player.serverEvent.number});
}

void TakePossessions(Possessions owned, const Json& info) {
    auto leaveOut = [](const Json& entry) {
        Log::Warning("The record names \"" + entry["uniqueId"].AsText() +
                     "\", which no table has; it is left out");
    };
    for (const Json& entry : info["myCharacters"].Items()) {
        if (auto hero = ReadHero(entry["uniqueId"].AsText(), entry)) {
            hero->characterIdx = entry["characterIdx"].AsInt();
            owned.Put(*hero);
        } else {
            leaveOut(entry);
        }
    }
    // The place moves on only for an item that could be read, so one left out leaves no gap: of
    // three entries with an unknown second, the others get places 0 and 1.
    for (int place = 0; const Json& entry : info["equipments"].Items()) {
        if (auto item = ReadItem(entry))
            owned.Put(place++, *item);
        else
            leaveOut(entry);
    }
    for (const auto& [id, quest] : info["myQuests"].GetFields())
        owned.Put(id, Quest{quest["level"].AsInt(), quest["count"].AsInt()});
    for (const auto& [id, upgrade] : info["myUpgrades"].GetFields())
        owned.SetUpgradeLevel(id, upgrade["level"].AsInt());
}

void TakeFields(Player& player, const Json& info) {
    // A counter that the record lacks keeps the value the account already has.
    for (std::span<const std::string_view> keys : {SavedCounters(), KeptCounters()})
        for (std::string_view key : keys)
            if (info.Has(key))
                player.counters[std::string(key)] = info[key].AsLong();
    for (std::string_view key : KeptDamages())
        player.damages[std::string(key)] = info[key].AsNumber();

    // These have the same name and form in the record and here.
    Json same = Json::Object();
    // Only fields that the record has are copied, so FJson::Read is never handed an absent one as
    // null.
    for (const char* field : {"email", "nickChangeCount", "powerAll", "power5", "power1",
                              "profileImageId", "calledTitleKey", "teamCharacters", "adventures",
                              "autoSellOption", "randomShopIdxs", "attendanceDay", "sevenDayNum",
                              "purchasedProducts", "periodProducts", "totalPurchasedCash"})
        if (info.Has(field))
            same.Set(field, info[field]);
    FJson::Read(same, player);
    for (const Json& block : info["chatBlocks"].Items())
        player.chatBlocks[block["blockUserIdx"].AsInt()] = block["userNickName"].AsText();
}

void TakeDates(Player& player, const Json& info, Time now) {
    auto take = [](const Json& text, Time& time) {
        // A text that is no date leaves the time as it was.
        time = ParseDate(text.AsText()).value_or(time);
    };
    take(info["lastAttendanceDate"], player.lastAttendanceClientDate);
    for (auto [name, member] : RecordDates())
        take(info[name], player.*member);
    for (const auto& [key, date] : info["myDateTimes"].GetFields())
        take(date, player.myDateTimes[key]);
    // Without a date in the record the last fight counts as now; starting from 0 instead would
    // look like a very long absence.
    Time lastFight = now;
    take(info["savedCombatDateTime"], lastFight);
    player.away = std::min(Elapsed(lastFight, now), longestAbsence);
}

void TakeGuild(Context& context, const Player& player, const Json& file) {
    auto guild = guilds::Find(context.db, file["userInfo"]["guildIdx"].AsInt());
    if (!guild)
        return;
    guildLife::Admit(context, *guild, player.userIdx, player.userIdx);
    // A file without a rank counts as 2, and a number outside 0 to 2 goes to the nearer end, so 5
    // becomes 2.
    auto rank = GuildRank(std::clamp(GetFieldInt(file, "guildRank", 2), 0, 2));
    if (rank != GuildRank::member)
        guildLife::Appoint(context, *guild, player.userIdx, rank, player.userIdx);
}
}  // namespace

void StartFromRecord(Context& context, Player& player, const Json& file) {
    const Json& info = file["userInfo"];
    // This comes before the possessions, so entries of the record under the same quest ids are put
    // after the season's own.
    if (!info.Has("lastAttendanceDate"))
        TakeTodayAsDone(context, player);
    TakePossessions(context.PossessionsOf(player), info);
    TakeFields(player, info);
    TakeDates(player, info, context.now);
    // An empty name, or one already taken, is passed over without an error, and the account keeps
    // the name it had.
    if (const std::string& name = info["userNickName"].AsText();
        !name.empty() && !players::IsNameTaken(context.db, name, player.userIdx))
        player.name = name;
    // The last step gets the player as const, so nothing that it does needs a second save.
    players::Save(context.db, player);
    TakeGuild(context, player, file);
}

}  // namespace server
