/*
 * Answers ranking requests with up to 50 rows under "rankings" and the player's or guild's own
 * entry under "myRank". The handlers take an order from the standings, or build and sort rows for
 * made-up players, and pass it to TellRanking, which numbers the entries as they come and does not
 * sort. Lists of made-up players never contain the player, so the boss and defense handlers add an
 * entry with rank -1 afterwards.
 */
#include "server/actions/Action.h"
#include "server/actions/GuildLife.h"
#include "server/world/MadeUp.h"

// No action reports a player's damage, time or team battle, so those lists hold made-up players.
namespace server {
namespace {
constexpr size_t rowsShown = 50;

// Puts the top of `order` into the reply, or the rows around the own one, and that as "myRank".
template <class Entry>
void TellRanking(Call& call, const std::vector<Entry>& order, auto isOwn, auto rowOf,
                 bool aroundOwn = false) {
    auto ranked = [&](size_t place) { return Json(rowOf(order[place])).Set("rank", place + 1); };
    // Equals order.size() when there is no own entry. "myRank" then stays unset, which is what
    // TellNoPlace looks for.
    size_t own = size_t(std::ranges::find_if(order, isOwn) - order.begin());
    size_t count = std::min(order.size(), rowsShown), first = 0;
    if (own < order.size()) {
        call.reply.Set("myRank", ranked(own));
        // Starts half a window before the own row, but stays inside the list. Of 200 entries with
        // 50 shown, own place 100 starts at 75, place 10 at 0 and place 190 at 150.
        if (aroundOwn)
            first = std::min(own - std::min(own, count / 2), order.size() - count);
    }
    Json rows = Json::Array();
    for (size_t place = first; place < first + count; ++place)
        rows.Add(ranked(place));
    call.reply.Set("rankings", std::move(rows));
}

// Sorting and display are separate: the chapter ranking sorts by chapterNum but shows powerAll.
void TellPlayers(Call& call, Standings::Measure order, Standings::Measure power) {
    TellRanking(
        call, call.standings.By(order, call.db, call.now),
        [&](const Standing* player) { return player->userIdx == call.player.userIdx; },
        [&](const Standing* player) {
            return ProfileJson(*player)
                .Set("power", player->*power)
                .Set("chapterNum", int(player->chapterNum));
        });
}

// The made-up players for whom `rowOf` has a row, by that row's `field`.
void TellMadeUp(Call& call, std::string_view field, auto isBetter, auto rowOf) {
    Json::List rows;
    for (const Standing* player : call.standings.By(&Standing::power5, call.db, call.now))
        if (Json row = madeUp::Is(player->userIdx) ? rowOf(*player) : Json(); !row.IsNull())
            rows.push_back(std::move(row));
    // The sort is stable, so rows with equal values stay in the order in which the standings gave
    // them.
    std::ranges::stable_sort(rows, isBetter,
                             [&](const Json& row) { return row[field].AsNumber(); });
    TellRanking(call, rows, [](const Json&) { return false; }, std::identity());
}

// A player in no guild gets the guildIdx of an empty Member.
int OwnGuildIdx(const Call& call) {
    return guilds::FindMember(call.db, call.player.userIdx).value_or(Member()).guildIdx;
}

// Starts from the full guild record, so a field added to GuildJson also appears in the rankings
// unless it is removed here.
Json GuildRow(const Guild& guild) {
    Json row = guildLife::GuildJson(guild);
    for (const char* inner : {"guildDesc", "notice", "buffs", "joinType", "createDate"})
        row.Remove(inner);
    return row;
}

// The guilds whose made-up members have dealt damage, the most first.
Json::List GuildBattleRows(Call& call) {
    std::map<int, double> damages;
    for (const Standing* player : call.standings.By(&Standing::power5, call.db, call.now))
        if (madeUp::Is(player->userIdx))
            damages[player->guildIdx] += madeUp::BossDamage(*player, WeekStart(call.now));
    Json::List rows;
    // A guild with no made-up member gets no row, rather than one with damage 0. The check also
    // keeps damages[] from creating such an entry.
    for (const Guild& guild : call.standings.Guilds(call.db, call.now))
        if (damages.contains(guild.guildIdx))
            rows.push_back(GuildRow(guild).Set("damage", damages[guild.guildIdx]));
    std::ranges::stable_sort(rows, std::greater(),
                             [](const Json& row) { return row["damage"].AsNumber(); });
    return rows;
}

void PowerRanking(Call& call) {
    constexpr Standings::Measure tabs[] = {&Standing::powerAll, &Standing::power5,
                                           &Standing::power1};
    // A rankType out of range falls to the nearest tab: -1 shows powerAll and 7 shows power1.
    Standings::Measure power = tabs[std::clamp(call.Int("rankType"), 0, 2)];
    TellPlayers(call, power, power);
}

void ChapterRanking(Call& call) { TellPlayers(call, &Standing::chapterNum, &Standing::powerAll); }

void GuildRanking(Call& call) {
    // The own guild is looked up once, when the capture is made, and not for each row. A rankType
    // of 1 asks for the rows around that guild, other values for the top.
    TellRanking(
        call, call.standings.Guilds(call.db, call.now),
        [own = OwnGuildIdx(call)](const Guild& guild) { return guild.guildIdx == own; }, GuildRow,
        call.Int("rankType") == 1);
}

void TellGuildBattle(Call& call) {
    TellRanking(
        call, GuildBattleRows(call),
        [own = OwnGuildIdx(call)](const Json& row) { return row["guildIdx"].AsInt() == own; },
        std::identity());
}

// What each has added to the damage of the player's guild.
void TellGuildMembers(Call& call) {
    // With no guild each player yields a null row, so the list goes out empty.
    int own = OwnGuildIdx(call);
    TellMadeUp(call, "damage", std::greater(), [&](const Standing& player) {
        if (own == 0 || player.guildIdx != own)
            return Json();
        return Json(
            ProfileJson(player).Set("damage", madeUp::BossDamage(player, WeekStart(call.now))));
    });
}

// Without an entry of its own the game would go on showing the last one, with an old guild's place.
void TellNoPlace(Call& call, Json row) {
    // A place that TellRanking has found is kept, so this has to run after it.
    if (!call.reply.Has("myRank"))
        call.reply.Set("myRank", row.Set("rank", -1));
}

Json OwnProfile(const Call& call) {
    // The player must have a standing, since value() throws without one.
    return ProfileJson(StandingOf(call.db, call.player.userIdx).value());
}

void BossRanking(Call& call) {
    if (call.Text("type") == "Guild") {
        TellGuildBattle(call);
        // A player without a guild still gets an entry, in which level, humanNum and rank are all
        // -1.
        auto own = guilds::Find(call.db, OwnGuildIdx(call));
        return TellNoPlace(call,
                           own ? GuildRow(*own) : Json::Object({{"level", -1}, {"humanNum", -1}}));
    }
    if (call.Text("type") == "GuildMember")
        TellGuildMembers(call);
    else
        TellMadeUp(call, "damage", std::greater(), [&](const Standing& player) {
            // Damage counts from the start of the day here, but from the start of the week in the
            // guild lists.
            return ProfileJson(player).Set("damage",
                                           madeUp::BossDamage(player, DayStart(call.now)));
        });
    TellNoPlace(call, OwnProfile(call));
}

// Only a guild can have a place, through its made-up members.
void BossMyRank(Call& call) {
    if (call.Text("type") != "Guild")
        return;
    // Builds the whole list just to learn the place; the rows are thrown away when the reply is
    // replaced below.
    TellGuildBattle(call);
    // Copied out first, because the next line overwrites the reply that holds it. Here "myRank"
    // becomes a bare number, not a row as in the rankings.
    Json place = call.reply["myRank"]["rank"];
    call.reply = place.IsNull() ? Json::Object() : Json::Object({{"myRank", place}});
}

void DefenseRanking(Call& call) {
    // The shortest time comes first, and a player without a time for this defenseNum is left out.
    TellMadeUp(call, "recordTime", std::less(), [&](const Standing& player) {
        auto seconds = madeUp::DefenseSeconds(player, call.Int("defenseNum"));
        return seconds ? ProfileJson(player).Set("recordTime", *seconds) : Json();
    });
    TellNoPlace(call, OwnProfile(call));
}

void PvpRanking(Call& call) { TellMadeUp(call, "pvpPoint", std::greater(), madeUp::TeamBattleRow); }
void PvpHistory(Call& call) { call.reply.Set("histories", Json::Array()); }

constexpr Action actions[] = {{"/powerRanking", PowerRanking}, {"/chapterRanking", ChapterRanking},
                              {"/guildRanking", GuildRanking}, {"/bossRanking", BossRanking},
                              {"/bossMyRank", BossMyRank},     {"/defenseRanking", DefenseRanking},
                              {"/pvpRanking", PvpRanking},     {"/pvpHistory", PvpHistory}};
}  // namespace

Actions RankingActions() { return actions; }

}  // namespace server
